#include "stockroom/documents/document_entry.h"

#include "core/tdm.h"
#include "rules/receipts/stock_document_print.h"
#include "rules/stock/goods_search.h"
#include "rules/stock/stock_posting.h"
#include "stockroom/documents/tf_djxx.h"
#include "stockroom/documents/tf_excel_in.h"
#include "stockroom/documents/tf_tempsp.h"
#include "stockroom/plans/tf_jhcgd.h"
#include "ui/forms/boxes.h"
#include "ui/forms/captioned_field.h"
#include "ui/forms/commands.h"
#include "ui/forms/popup_menu.h"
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
    header_->onKindChosen = [this] { ShowSource(); };
    lines_->onChanged = [this] { header_->SetPayable(AmountOf(lines_->Lines())); };
    lines_->SetEmptyText("还没有商品：扫描条码、输入编号，或按 F2 添加。");
    code_->setPlaceholderText("输入编号或条码查询");
    code_->setFixedWidth(200);
    OnEnter(code_, [this] { EnterCode(); });
    SteerFrom(code_, lines_);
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
    if (!profile_.IsTransfer()) source_ = AddCommand(row, {"", "folder", [this] { TakeFromSource(); }});
    row->addStretch();
    const Commands files{{"导入", "import", [this] { Import(); }},
                         {"导出", "export", [this] { ExportGridToXls(*lines_, windowTitle()); }},
                         {"打印", "print", [this] { Print(); }}};
    for (const Command &command : files) AddCommand(row, command);

    OfferMenu(*lines_, [=, this](PopupMenu &menu) {
        AddToMenu(menu, commands);
        if (source_)
            menu.Add(
                source_->text(), [this] { TakeFromSource(); }, source_->isEnabled());
        AddToMenu(menu, files);
    });
    lines_->OnDoubleClick([this] { lines_->ChangeCurrent(); });
    lines_->View().viewport()->installEventFilter(this);
    return row;
}

// A double click on the empty list adds lines.
bool DocumentEntry::eventFilter(QObject *watched, QEvent *event)
{
    if (event->type() != QEvent::MouseButtonDblClick || !lines_->IsEmpty())
        return StockForm::eventFilter(watched, event);
    RunCommand([this] { PickGoods(); });
    return true;
}

// Other tabs may have added what can be chosen here, or used the number.
void DocumentEntry::showEvent(QShowEvent *event)
{
    StockForm::showEvent(event);
    if (event->spontaneous() || !std::exchange(wasShown_, true)) return;
    ShowErrorsOf([this] { header_->Load(); });
}

void DocumentEntry::ShowSource()
{
    if (!source_) return;
    const DocumentProfile::Kind &kind = header_->Kind();
    source_->setEnabled(kind.fromPlan || kind.source);
    if (kind.fromPlan) source_->setText("计划采购单");
    else if (kind.source) source_->setText(TF_djxx::NameOf(*kind.source));
}

void DocumentEntry::EnterCode()
{
    if (code_->Value().isEmpty()) return;
    code_->selectAll();
    const auto goods = GoodsSearch(DM().db).Scanned(code_->Value());
    if (!goods) throw Error("查找的商品不存在，请重新查询！");
    code_->clear();
    lines_->Enter(*goods);
}

void DocumentEntry::PickGoods()
{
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
    const DocumentProfile::Kind &kind = header_->Kind();
    if (!kind.source) {
        if (const auto lines = TF_jhcgd().Run()) lines_->SetLines(*lines);
        return;
    }
    const auto document = TF_djxx(*kind.source).Run();
    if (!document) return;
    lines_->SetLines(document->lines);
    // What is returned goes back the way it came: the same warehouse, the same partner.
    header_->SetWarehouse(document->warehouse);
    const bool hasSamePartner = StockDocumentType::Of(*kind.source).counterparty ==
                                StockDocumentType::Of(kind.type).counterparty;
    if (hasSamePartner) header_->SetCounterparty(document->counterparty);
    header_->SetOwed(hasSamePartner ? document->owed : Money{});
}

void DocumentEntry::Import()
{
    if (!lines_->IsEmpty() && !IsConfirmed("有商品正在" + profile_.word + "是否要导入Excel文件?")) return;
    TF_Excel_IN(*lines_).exec();
}

void DocumentEntry::Print()
{
    if (lines_->IsEmpty()) return;
    StockEntry entry = header_->Shown();
    entry.lines = lines_->Lines();
    PrintStockEntry(DM(), entry);
}

StockEntry DocumentEntry::Post()
{
    try {
        StockEntry entry = header_->Checked();
        entry.lines = lines_->Lines();
        entry.number = PostStockEntry(DM().db, entry);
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
    const StockEntry entry = Post();
    lines_->SetLines({});
    code_->setFocus();
    ShowErrorsOf([this] { header_->Reset(); });
    if (printsOnSaving_->isChecked()) ShowErrorsOf([&] { PrintStockEntry(DM(), entry); });
    ShowSuccessBox("保存完成！");
}

} // namespace stockroom
