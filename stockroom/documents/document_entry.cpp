/*
 * Takes documents one after the other: lines are gathered in the grid, the header supplies the
 * kind and the other particulars, and Savedj posts both as one StockEntry and empties the grid.
 * Lines come from a typed or scanned code, the goods picker, an Excel file, a purchase plan or an
 * earlier document. The earlier document is kept in taken_, so that its return can follow the same
 * partner and refund and leave out what went back before. The grid's onChanged keeps the payable
 * amount current and drops the source once no lines are left.
 */
#include "stockroom/documents/document_entry.h"

#include "core/tdm.h"
#include "rules/receipts/stock_document_print.h"
#include "rules/stock/document_queries.h"
#include "rules/stock/goods_search.h"
#include "rules/stock/purchase_plans.h"
#include "rules/stock/stock_posting.h"
#include "stockroom/documents/tf_excel_in.h"
#include "stockroom/documents/tf_tempsp.h"
#include "stockroom/plans/tf_jhcgd.h"
#include "ui/forms/boxes.h"
#include "ui/forms/captioned_field.h"
#include "ui/forms/commands.h"
#include "ui/forms/popup_menu.h"
#include "ui/forms/reader_keys.h"
#include "ui/forms/remembered_tick.h"

#include <QTableView>

namespace stockroom {

constexpr int longestCode = 100; // a barcode may be as long as the goods editor lets it be

DocumentEntry::DocumentEntry(const DocumentProfile &profile)
    : StockForm(profile.word + "登记"), profile_(profile), header_(new DocumentHeader(profile, settings_)),
      code_(new CodeEdit({}, longestCode)), lines_(new LineGrid),
      printsOnSaving_(new RememberedTick("保存后打印单据", settings_, profile.name, "CheckBox1"))
{
    auto *layout = new QVBoxLayout(this);
    layout->setContentsMargins(14, 4, 14, 8);
    layout->addWidget(header_);
    layout->addLayout(MakeCommandRow());
    layout->addWidget(lines_, 1);
    layout->addLayout(header_->bottomRow);
    header_->bottomRow->addWidget(printsOnSaving_);
    QPushButton *save = AddMainCommand(header_->bottomRow, {.caption = "保存(F5)", .run = [this] { Savedj(); }});
    setTabOrder(printsOnSaving_, save);
    setTabOrder(save, AddCommand(header_->bottomRow, Leave()));

    header_->onEnter = [this] { Savedj(); };
    header_->onKindChosen = [this] {
        ShowSource();
        FollowTaken();
    };
    lines_->onChanged = [this] {
        header_->SetPayable(AmountOf(lines_->Lines()));
        code_->setFocus(); // the next one may be scanned
        // With the last line gone the link to its source must go too, or goods entered next could
        // be posted as the return of a document they never came from.
        if (!lines_->IsEmpty()) return;
        if (std::exchange(taken_, {})) header_->SetRefund({});
        plan_ = 0;
    };
    lines_->SetEmptyText("还没有商品：扫描条码、输入编号，或按 F2 添加。");
    code_->setPlaceholderText("输入编号或条码查询");
    code_->setFixedWidth(200);
    OnEnter(code_, [this] { EnterCode(); });
    SteerFrom(code_, lines_);
    ReadCodesInto(*code_, lines_->View());
    ShowSource();
    setFocusProxy(code_);
}

bool DocumentEntry::MayClose() const
{
    return lines_->IsEmpty() || IsCautionConfirmed("有商品正在" + profile_.word + "，确定要退出吗？");
}

QHBoxLayout *DocumentEntry::MakeCommandRow()
{
    auto *row = new QHBoxLayout;
    AddCaptioned(row, "物料编号：", code_);
    Commands commands{{"添加(F2)", "plus", [this] { PickGoods(); }},
                      {"修改(F3)", "pencil", [this] { lines_->ChangeCurrent(); }},
                      {"删除(F4)", "bin", [this] { DeleteLine(); }}};
    for (const Command &command : commands) AddCommand(row, command);
    // The caption is empty here because it depends on the kind; ShowSource fills it in.
    if (!profile_.IsTransfer()) source_ = AddCommand(row, {"", "folder", [this] { TakeFromSource(); }});
    row->addStretch();
    const Commands files{{"导入", "import", [this] { Import(); }},
                         {"导出", "export", [this] { ExportGridToXls(*lines_, windowTitle()); }},
                         {"打印", "print", [this] { Print(); }}};
    for (const Command &command : files) AddCommand(row, command);

    // The callback runs after this method has returned, so it holds copies of both command lists.
    // The source button's caption and state are read only then, as they change with the kind.
    OfferMenu(*lines_, [=, this](PopupMenu &menu) {
        AddToMenu(menu, commands);
        if (source_)
            menu.Add(
                source_->text(), [this] { TakeFromSource(); }, source_->isEnabled());
        AddToMenu(menu, files);
    });
    lines_->OnDoubleClick([this] { lines_->ChangeCurrent(); });
    // An item view receives its mouse events at the viewport, so a filter on the view itself would
    // miss them.
    lines_->View().viewport()->installEventFilter(this);
    return row;
}

// A double click on the empty list adds lines.
bool DocumentEntry::eventFilter(QObject *watched, QEvent *event)
{
    // When there are lines the event passes on, and the grid's own double click changes the
    // current one.
    if (event->type() != QEvent::MouseButtonDblClick || !lines_->IsEmpty())
        return StockForm::eventFilter(watched, event);
    RunCommand([this] { PickGoods(); });
    return true;
}

// Other tabs may have added what can be chosen here, or used the number.
void DocumentEntry::showEvent(QShowEvent *event)
{
    StockForm::showEvent(event);
    // Spontaneous shows come from the window system, as after minimising, and don't count. The
    // first other one merely sets wasShown_; returning to the tab later reloads the header.
    if (event->spontaneous() || !std::exchange(wasShown_, true)) return;
    ShowErrorsOf([this] { header_->Load(); });
}

void DocumentEntry::ShowSource()
{
    if (!source_) return;
    const DocumentProfile::Kind &kind = header_->Kind();
    // A kind without a source disables the button and leaves the former caption on it.
    source_->setEnabled(kind.fromPlan || kind.source);
    if (kind.fromPlan) source_->setText("计划采购单");
    else if (kind.source) source_->setText(TF_djxx::NameOf(*kind.source));
}

void DocumentEntry::EnterCode()
{
    if (code_->Value().isEmpty()) return;
    // Selected before the lookup: an unknown code throws below, and the next scan then overwrites
    // it instead of being appended.
    code_->selectAll();
    const auto goods = GoodsSearch(DM().db).Scanned(code_->Value());
    if (!goods) throw Error("查找的商品不存在，请重新查询！");
    code_->clear();
    lines_->Enter(*goods);
}

void DocumentEntry::PickGoods()
{
    // Unless stock comes in, the warehouse must be known first, because the picker is built with
    // it.
    if (!profile_.IsStockIn()) header_->MustHaveWarehouse("请先选择出货仓库！");
    TF_tempsp picker(header_->Warehouse());
    if (picker.exec() == Accepted) lines_->Append(picker.Picked());
}

void DocumentEntry::DeleteLine()
{
    if (lines_->Current() && ShowCautionBox("是否要删除该商品信息？") == BoxAnswer::Confirmed) lines_->DeleteCurrent();
}

void DocumentEntry::TakeFromSource()
{
    if (const auto type = header_->Kind().source) TakeDocument(*type);
    else TakePlan();
}

void DocumentEntry::TakePlan()
{
    const auto plan = TF_jhcgd().Run();
    if (!plan) return;
    QStringList odd;
    // Deliveries already booked today for this plan are put before the operator, since taking the
    // plan again might enter the same goods twice. Nothing has been replaced yet, so declining
    // leaves the lines as they were.
    for (const Row &delivery : PurchasePlans(DM().db).DeliveredToday(plan->id))
        odd << "[" + plan->name + "]今天已经入库：" + delivery.Text("djxx_ywdwmc") + "，" +
                   delivery.Amount("djxx_yfje").Text() + "元。";
    if (!lines_->MayTakeOver(odd)) return;
    lines_->SetLines(plan->lines);
    // A plan takes the place of an earlier document, which Post must no longer name as the source
    // of these lines.
    taken_.reset();
    plan_ = plan->id;
}

void DocumentEntry::TakeDocument(StockDocumentType::Code type)
{
    auto document = TF_djxx(type).Run();
    if (!document || !lines_->MayTakeOver()) return;
    lines_->SetLines(document->lines);
    header_->SetWarehouse(document->warehouse);
    plan_ = 0;
    // Moved last, because the lines and the warehouse are still read from it above. FollowTaken
    // needs taken_ to be set.
    taken_ = std::move(document);
    FollowTaken();
}

bool DocumentEntry::IsReturnOfTaken() const
{
    const DocumentProfile::Kind &kind = header_->Kind();
    // Both conditions count: the kind must draw on the type that was taken, and it must be a
    // return. Otherwise the document has only lent its lines.
    return taken_ && kind.source == taken_->type && StockDocumentType::Of(kind.type).IsReturn();
}

// What is returned goes back the way it came: to the same partner, and nobody pays back what was never paid.
void DocumentEntry::FollowTaken()
{
    if (!IsReturnOfTaken()) return;
    header_->SetCounterparty(taken_->counterparty);
    header_->SetRefund(taken_->refund);
    // LeaveOutReturned replaces the whole list, so it is held back while typed lines would be
    // lost.
    if (lines_->TypedLines() == 0) LeaveOutReturned();
}

void DocumentEntry::LeaveOutReturned()
{
    const Rows goneBack = std::exchange(taken_->goneBack, {}); // it is told once
    QStringList told;
    for (const Row &goods : goneBack)
        if (const Quantity back = goods.Quantity("back"); back != Quantity{})
            told << "[" + goods.Text("mc") + "]" + back.Shortest() + goods.Text("dw");
    // This is also the way out on a second call for the same document, as goneBack was emptied by
    // the first.
    if (told.empty()) return;
    // If nothing remains, the emptied grid can make onChanged drop taken_, so the code below reads
    // only local values.
    lines_->SetLines(DocumentQueries::Remaining(taken_->lines, goneBack));
    ShowMessageBox("这张单据已经退回" + told.join("、") +
                   (lines_->IsEmpty() ? "，没有可以再退的商品。" : "，现在只列出其余的商品。"));
}

void DocumentEntry::Import()
{
    if (!lines_->IsEmpty() && !IsConfirmed("有商品正在" + profile_.word + "是否要导入Excel文件?")) return;
    TF_Excel_IN(*lines_).exec();
}

void DocumentEntry::Print()
{
    if (lines_->IsEmpty()) return;
    // This entry is built for the printer alone and isn't posted; Savedj builds its own through
    // Post.
    StockEntry entry = header_->Shown();
    entry.lines = lines_->Lines();
    PrintStockEntry(DM(), entry);
}

std::optional<StockEntry> DocumentEntry::Post()
{
    try {
        StockEntry entry = header_->Checked();
        entry.lines = lines_->Lines();
        // The taken document is recorded only for its return. Lines borrowed from it for another
        // kind don't name it as their source.
        if (IsReturnOfTaken()) entry.source = taken_->id;
        else if (header_->Kind().fromPlan) entry.source = plan_;
        try {
            entry.number = PostStockEntry(DM().db, entry);
        } catch (const UnlikelyEntry &slip) {
            // An unlikely entry is a question, not a refusal. If confirmed, the same entry is
            // posted again with isMeant set; if not, nothing is returned and the lines stay for
            // correction. An Error from the second attempt still reaches the outer catch.
            if (ShowUnlikelyBox(slip.Text()) != BoxAnswer::Confirmed) return {};
            entry.isMeant = true;
            entry.number = PostStockEntry(DM().db, entry);
        }
        return entry;
    } catch (const Error &) {
        header_->Load(); // what was chosen may be gone, and must not be offered again
        throw;
    }
}

// Once it is stored it leaves the screen, whatever goes wrong after that.
void DocumentEntry::Savedj()
{
    if (lines_->IsEmpty()) RefuseAt(code_, "请选择要保存的商品！");
    const auto entry = Post();
    if (!entry) return;
    // Emptied before anything else can fail, so that another F5 can't post the document twice.
    // Printing uses the returned entry, which has its own lines. Resetting and printing report
    // their errors separately, so one failing stops neither the other nor the final message.
    lines_->SetLines({});
    code_->setFocus();
    ShowErrorsOf([this] { header_->Reset(); });
    if (printsOnSaving_->isChecked()) ShowErrorsOf([&] { PrintStockEntry(DM(), *entry); });
    ShowSuccessBox("保存完成！");
}

} // namespace stockroom
