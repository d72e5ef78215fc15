/*
 * Shows the documents of suppliers with what is owed on them, and in a second list the payments
 * made. Both lists read the days and the supplier field whenever they are queried, so that field
 * has to exist before the base class is built. Picking a supplier in the panel fills the field and
 * queries again. Payments are entered in TF_ghshk, starting from a document row.
 */
#include "stockroom/partners/tf_ghszw.h"

#include "rules/receipts/stock_document_print.h"
#include "rules/stock/partners.h"
#include "rules/stock/supplier_accounts.h"
#include "stockroom/common/document_lists.h"
#include "stockroom/partners/tf_ghshk.h"
#include "ui/forms/click_selects.h"
#include "ui/forms/commands.h"
#include "ui/theme/theme.h"

#include <QAction>

namespace stockroom {

namespace {

// Text of the field that means no supplier filter; it becomes an empty partner name in the query.
const QString allSuppliers = "全部供货商";
// In the order of the lists in Accounts, because ListInFront() is compared with these values.
enum List { Documents, Payments };

ReportPage::Description Accounts(const TextEdit *supplier)
{
    const SupplierAccounts accounts(DM().db);
    // Holds only the pointer to the field, so a query sees its current text. The field must
    // therefore live as long as the page can ask.
    const auto filterOf = [=](const Asked &asked) {
        return StockFilter{.days = asked.days,
                           .partner = supplier->Value() == allSuppliers ? QString() : supplier->Value()};
    };
    return {
        .filters = {.range = Days("查询日期："), .tick = "只显示欠款记录"},
        .lists =
            {
                {
                    .title = "供货商单据",
                    .columns = DocumentColumns({{"供货商名称", "djxx_ywdwmc"},
                                                {"仓库名称", "ckxx_mc"},
                                                Summed("应付金额", "djxx_yfje"),
                                                Summed("实付金额", "djxx_sfje"),
                                                Summed("优惠金额", "djxx_yhje"),
                                                Summed("退货冲抵", "djxx_cdje"),
                                                Summed("欠款金额", "qkje")}),
                    .rows = [=](const Asked &asked) { return accounts.Documents(filterOf(asked), asked.ticked); },
                    .key = "djxx_bh",
                    .details = {DocumentLinesDetail()},
                },
                {
                    .title = "供货商还款记录",
                    .columns = {{"还款时间", "ghsfk_fkrq"},
                                {"供货商名称", "wldw_mc"},
                                Summed("还款金额", "ghsfk_fkje"),
                                Summed("优惠金额", "ghsfk_yhje"),
                                {"还款入库单", "ghsfk_djxxbh"},
                                {"经办人", "ghsfk_jbr"},
                                {"操作员", "ghsfk_czy"},
                                {"备注", "ghsfk_bz"}},
                    .rows = [=](const Asked &asked) { return accounts.Payments(filterOf(asked)); },
                },
            },
    };
}

} // namespace

// Delegates so that the field is made first: a member could not be ready before the base class,
// whose lists need it.
TF_ghszw::TF_ghszw() : TF_ghszw(new SearchEdit(allSuppliers)) {}

TF_ghszw::TF_ghszw(TextEdit *supplier) : StockReport("供货商账务", Accounts(supplier)), supplier_(supplier)
{
    AddSupplierFilter();
    // A document on which nothing is owed is refused before the payment dialog opens.
    const Command pay = ChangingRow("还款", "bills", [](const Row &document) {
        SupplierAccounts::MustBeOwed(document);
        TF_ghshk(document).Run();
    });
    const Command view = OnRow("查看单据", "look-into",
                               [](const Row &document) { PrintStockDocument(DM(), document.Text("djxx_bh")); });
    // The buttons are added while the capture is initialised, hence just once and in this order.
    // Both act on a document row, so they are disabled while the payments are in front.
    Page().onListTurned = [this, buttons = std::array{AddCommand(pay), AddCommand(view)}] {
        for (QPushButton *button : buttons) button->setEnabled(Page().ListInFront() == Documents);
    };
    OfferCommands(GetGrid(), {pay, {}, view, ExportCommand(), PrintCommand()});
    GetGrid().OnDoubleClick(view.run);
    GetGrid().HideWhileEmpty({"djxx_cdje"});
    Query();
}

void TF_ghszw::AddSupplierFilter()
{
    supplier_->setFixedWidth(220);
    SelectTextOnClick(*supplier_);
    Page().Filters().Add("供货商名称：", supplier_);
    suppliers_ = new PickPanel(this, supplier_,
                               {{"供货商名称", "wldw_mc"},
                                {"联系人", "wldw_lxr"},
                                {"联系电话", "wldw_lxdh"},
                                {"联系地址", "wldw_lxdz"},
                                {"备注", "wldw_bz"}},
                               [this](const Row &supplier) { ChooseSupplier(supplier.Text("wldw_mc")); });
    suppliers_->AddButton("查询全部供货商", [this] { ChooseSupplier(allSuppliers); });
    // Any answered query closes the panel, even one started from another filter.
    Page().onAnswered = [this] { suppliers_->hide(); };

    // Serves typing, with the text typed, and the search icon, with no text at all, whatever the
    // field holds.
    const auto offer = [this](const QString &text) {
        suppliers_->Offer(Partners(DM().db).List({Partner::Supplier, text}));
    };
    // Listens to textEdited and not textChanged: setText in ChooseSupplier would otherwise open
    // the panel again.
    connect(supplier_, &QLineEdit::textEdited, this, [=](const QString &text) { ShowErrorsOf([&] { offer(text); }); });
    QAction *listAll = supplier_->addAction(ThemeIcon("search"), QLineEdit::TrailingPosition);
    listAll->setToolTip("查询供货商信息");
    OnCommand(listAll, [=] { offer({}); });
}

// The text has to be set before Query, which reads the supplier from the field. It is left
// selected, so the next typing replaces it, which is handy when it reads 全部供货商.
void TF_ghszw::ChooseSupplier(const QString &name)
{
    suppliers_->hide();
    supplier_->setText(name);
    supplier_->setFocus();
    supplier_->selectAll();
    Query();
}

} // namespace stockroom
