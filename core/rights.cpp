/*
 * Decides whether the operator who is logged in may do something. RightsOf gives the names of the
 * rights, while ishaveright looks up a position in the operator's string for that module.
 * CheckRight and RequireRight share one test and differ in how they report a refusal. RightInUse
 * keeps a list of rights that can be tested again later.
 */
#include "core/rights.h"

#include "core/tdm.h"

namespace {

// Shared by all RightInUse objects. Each destructor takes off the last entry, so they have to end
// in the reverse order of their making, as local variables do.
std::vector<Right> inUse;

QString WhyNot(const Right &right)
{
    // Position 0 passes before the login is looked at. An empty answer means that he may.
    if (right.position == 0 || ishaveright(right.module, right.position)) return {};
    return "当前操作员不具备[" + right.caption + "]的操作权限！";
}

} // namespace

const std::vector<RightsGroup> &RightsOf(Module module)
{
    // Positions run on across the headings: the first one has 8 leaves, so "仓库设置" is position 9.
    static const std::vector<RightsGroup> management = {
        {"基本设置",
         {"就餐时段设置", "制作要求设置", "退菜原因设置", "赠菜原因设置", "免单原因设置", "付款方式设置",
          "服务费收取方案", "计时计费设置"}},
        {"",
         {"仓库设置", "员工设置", "操作员设置", "会员设置", "出品方案设置", "物料设置", "菜品设置", "菜单设置",
          "促销设置", "餐台设置", "营业站点", "无线点菜设置"}},
    };
    // A caption can occur twice and still be two rights: "打印清单" is position 17 under the second
    // heading and 30 under the third. Only the position tells them apart.
    static const std::vector<RightsGroup> frontDesk = {
        {"餐台操作",
         {"宾客开台", "直接开台", "团体开台", "修改开台", "餐台状态", "合并账单", "拆分账单", "增加餐台", "调换餐台",
          "取消开台"}},
        {"点单消费",
         {"点菜加单", "复制账单", "临时菜", "顾客催菜", "菜品转台", "漏单补打", "打印清单", "宾客退菜", "赠送菜品",
          "菜品做法"}},
        {"结账收款",
         {"宾客结账", "宾客预付", "优惠预设", "会员刷卡", "会员挂账", "方案折扣", "任意折扣", "免单", "打开钱箱",
          "打印清单"}},
        {"财务管理", {"账单管理", "挂账回款管理", "反结账", "回款"}},
        {"", {"会员管理", "预订管理"}},
        {"系统管理", {"前台设置", "管理设置", "时价菜设置", "修改操作员密码", "数据清理", "系统日志"}},
        {"", {"出品划菜", "菜品沽清"}},
        {"营业查询", {"计算器",           "便签记录",         "记事本",       "消费餐台信息",       "消费明细查询",
                      "账单信息查询",     "挂账回款查询",     "收款信息查询", "值台服务生统计",     "班次交接信息统计",
                      "特价菜消费统计",   "退菜情况统计",     "赠菜情况统计", "出品部物料消耗统计", "菜品销售成本统计",
                      "菜品消费分类统计", "短信发送历史查询", "营业综合分析", "日营业情况统计",     "月营业情况统计",
                      "营业趋势分析",     "菜品消费排行",     "员工提成统计", "餐台翻台率统计"}},
        {"", {"寄存管理"}},
        {"业务辅助", {"增强型计算器", "便签记录", "手动群发短信(会员)", "手动发短信(自定义)"}},
        {"", {"交班管理"}},
    };
    static const std::vector<RightsGroup> members = {
        {"会员信息",
         {"增加会员", "修改会员", "删除会员", "储值交费", "计次交费", "导入会员资料", "导出会员资料", "打印会员资料",
          "其它操作"}},
        {"会员充值管理", {"储值交费", "计次交费", "补打小票", "导出充值记录", "打印充值记录"}},
        {"会员积分管理", {"积分增加", "积分减少", "导出积分变更记录", "打印积分变更记录"}},
        {"会员消费记录", {"导出消费记录", "打印消费记录"}},
        {"会员消费分析", {"导出消费分析数据", "打印消费分析数据", "发送短信"}},
        {"会员余额/次统计", {"导出余额/次统计数据", "打印余额/次统计数据"}},
        {"其它查询", {"会员转账记录", "会员换卡记录", "会员到期查询", "会员生日提醒", "会员充值提醒"}},
        {"", {"会员类型设置", "储值折兑设置", "优惠方案", "会员积分设置", "会员计次设置", "打印小票设置"}},
    };
    // "增加会员" is position 7 here but 1 among the members' rights, and each is looked up in its own
    // module's string.
    static const std::vector<RightsGroup> bookings = {
        {"预订管理", {"增加预订", "修改预订", "取消预订", "恢复预订", "导出预订记录", "打印预订记录"}},
        {"会员管理",
         {"增加会员", "修改会员", "删除会员", "储值交费", "计次交费", "导入会员资料", "导出会员资料", "打印会员资料",
          "其它操作"}},
        {"", {"房态浏览", "来电记录", "短信群发"}},
    };
    // "库存查询" stands here three times, as positions 2, 8 and 14.
    static const std::vector<RightsGroup> stock = {
        {"", {"变动查询", "库存查询"}},
        {"库存管理",
         {"计划采购单", "入库管理", "库存调拨", "出库管理", "库存报警", "库存查询", "库存盘点", "盘点查询"}},
        {"统计信息", {"供货商账务", "进价分析", "库存变动查询", "库存查询"}},
        {"系统设置", {"仓库设置", "往来单位", "货品或计价单位设置", "员工设置", "期初建账", "报表设计"}},
    };
    switch (module) {
    case Module::Management: return management;
    case Module::FrontDesk: return frontDesk;
    case Module::Members: return members;
    case Module::Bookings: return bookings;
    case Module::Stock: return stock;
    }
    return management;
}

bool ishaveright(Module module, int position)
{
    const LoginState &login = DM().login;
    if (login.OperatorRightsGroup == superGroup) return true;
    // Management and a value outside the enumeration both end at RightsGlsz, just as RightsOf
    // falls back to the management tree.
    const auto granted = [&]() -> const QString & {
        switch (module) {
        case Module::FrontDesk: return login.RightsCyqt;
        case Module::Members: return login.RightsHygl;
        case Module::Bookings: return login.RightsYdgl;
        case Module::Stock: return login.RightsKcgl;
        case Module::Management: break;
        }
        return login.RightsGlsz;
    }();
    // Positions count from 1. With "101", position 1 is granted and 2 is not; 4 lies behind the
    // end and is refused, so a short string simply lacks the later rights.
    return position >= 1 && position <= granted.size() && granted[position - 1] == '1';
}

bool CheckRight(const Right &right)
{
    const QString refusal = WhyNot(right);
    if (!refusal.isEmpty()) DM().prompts.Say(refusal);
    return refusal.isEmpty();
}

void RequireRight(const Right &right)
{
    if (const QString refusal = WhyNot(right); !refusal.isEmpty()) throw Error(refusal);
}

// This only records the right and doesn't test it; that is up to the caller.
RightInUse::RightInUse(const Right &right) { inUse.push_back(right); }

RightInUse::~RightInUse() { inUse.pop_back(); }

QString RightInUse::WhyNot()
{
    // Each call tests against the login as it is now. The "::" is needed because the member hides
    // the free function of the same name.
    for (const Right &right : inUse)
        if (const QString refusal = ::WhyNot(right); !refusal.isEmpty()) return refusal;
    return {};
}
