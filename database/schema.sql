-- The tables of the suite as they were first shipped (version 0). The steps in upgrade/ add what came later.
--
-- Names are initials of Chinese words: bkkd_jdsj = 宾客开单 进店时间, a bill's arrival time.
-- Dates and times are texts, "yyyy-mm-dd" and "yyyy-mm-dd HH:MM". Every text is citext: letter case never counts.
-- id is the order of entry. Columns of a unique key have no default, so that a forgotten code is an error.

create extension citext;

-- ===== Bills =====

-- Bills: one row for each opening of a table or sub-table, kept after settlement. (宾客开单)
create table c_bkkd (
  id             bigserial primary key,
  bkkd_bh        citext not null,                  -- number 编号: KD + yymmdd + operator code + 4 digits
  bkkd_posbh     citext not null default '',       -- always empty
  bkkd_ctqybh    citext not null default '',       -- area 餐台区域编号
  bkkd_ctbh      citext not null default '',       -- table 餐台编号
  bkkd_bkrs      integer not null default 0,       -- guests 宾客人数
  bkkd_jdcs      integer not null default 0,       -- always 0
  bkkd_sfzd      integer not null default 1,       -- 是否在店: 1 open, 0 settled
  bkkd_jdsj      citext not null default '',       -- arrival 进店时间
  bkkd_ldsj      citext not null default '',       -- leaving 离店时间, written by the settlement
  bkkd_sfsd      integer not null default 0,       -- always 0
  bkkd_czy       citext not null default '',       -- operator who opened it, by name
  bkkd_fwy       citext not null default '',       -- waiters 服务员: staff numbers joined by ","
  bkkd_hybh      citext not null default '',       -- member 会员编号, written by the settlement
  bkkd_qydwbh    citext not null default '',       -- always empty
  bkkd_ydbh      citext not null default '',       -- always empty
  bkkd_sfbd      citext not null default '*',      -- group mark 是否并单: * alone, M master, D member
  bkkd_zdbh      citext not null default '',       -- group's master bill 主单编号; empty when alone, the master carries its own
  bkkd_xfje      numeric(18,4) not null default 0, -- always 0
  bkkd_yjje      numeric(18,4) not null default 0, -- prepayment 押金金额
  bkkd_bz        citext not null default '',       -- opening note 备注
  bkkd_zctxlh    integer not null default 0,       -- sub-table number 子餐台序列号; 0 = first bill of the table
  bkkd_zctmc     citext not null default '',       -- display name 子餐台名称 (A1, A1+1); key of the table lock
  bkkd_yyzdbh    citext not null default '',       -- operating point 营业站点编号
  bkkd_xzbmbh    citext not null default '',       -- its department 行政部门编号
  bkkd_yxygbh    citext not null default '',       -- marketing manager 营销员工编号
  bkkd_yhfabh    citext not null default '',       -- preset discount plan 优惠方案编号; * = none chosen; empty = never preset, settled like *
  bkkd_htct      citext not null default '',       -- display name of the table that the guests came from 换台餐台
  bkkd_jzdbh     citext not null default '',       -- settlement 结账单编号; empty while open
  bkkd_jzsj      citext not null default '',       -- settled at 结账时间
  bkkd_jzczy     citext not null default '',       -- cashier's name 结账操作员
  bkkd_jzbz      integer not null default 0,       -- 结账标志: 3 settled by the front desk
  bkkd_sybz      citext not null default '',       -- settlement note 收银备注
  bkkd_sfje      numeric(18,4) not null default 0, -- only ever reset to 0 实付金额
  bkkd_yhje      numeric(18,4) not null default 0, -- only ever reset to 0 优惠金额
  bkkd_fwf       numeric(18,4) not null default 0, -- service fee 服务费
  bkkd_fwfdzl    numeric(18,4) not null default 1, -- rate on it 服务费打折率
  bkkd_zdxfbzje  numeric(18,4) not null default 0, -- make-up to the minimum charge 最低消费补足金额
  bkkd_zdxfbzdzl numeric(18,4) not null default 1, -- rate on it
  bkkd_fwyid     bigint[] not null default '{}',   -- ids of bkkd_fwy, in its order; 0 = nobody has that number. Written by a trigger
  bkkd_yxygid    bigint not null default 0,        -- id of bkkd_yxygbh, likewise
  unique (bkkd_bh)
);
create index on c_bkkd (bkkd_ctbh) where bkkd_sfzd = 1;
create index on c_bkkd (bkkd_zctmc) where bkkd_sfzd = 1;
create index on c_bkkd (bkkd_zdbh);
create index on c_bkkd (bkkd_jzdbh);
create index on c_bkkd (bkkd_jdsj);
create index on c_bkkd (bkkd_ldsj);
create index on c_bkkd (bkkd_jzsj);
alter table c_bkkd set (parallel_workers = 2); -- by its own size it would get one, but reports read ten lines for each bill

-- Lines of bills: dishes, returns and gifts. (宾客开单明细)
create table c_bkkdmx (
  id             bigserial primary key,
  bkkdmx_bh      citext not null default '',       -- bill; rows with an empty one are deleted when the front desk closes
  bkkdmx_kssj    citext not null default '',       -- ordered at 开始时间
  bkkdmx_jssj    citext not null default '',       -- last served at 结束时间
  bkkdmx_cpbh    citext not null default '',       -- dish 菜品编号; empty on a temporary dish
  bkkdmx_cpjm    citext not null default '',       -- mnemonic 简码
  bkkdmx_cpmc    citext not null default '',       -- dish name 名称
  bkkdmx_cpxlbh  citext not null default '',       -- small category 小类编号
  bkkdmx_cpdw    citext not null default '',       -- unit 单位
  bkkdmx_cpsl    numeric(18,4) not null default 0, -- quantity 数量; negative on a return
  bkkdmx_cpsfdz  integer not null default 0,       -- 1 = discounted 是否打折
  bkkdmx_cpzt    integer not null default 0,       -- serving state 状态: 0 叫起, 1 起菜, 2 即起, 3 急起, 4 缺菜, 5 制成, 6 已上, 7 退菜
  bkkdmx_cpywzt  integer not null default 0,       -- 业务状态: 0 normal, 1 return, 2 gift
  bkkdmx_cpdj    numeric(18,4) not null default 0, -- unit price 单价
  bkkdmx_scdj    numeric(18,4),                    -- unit price when it was first saved 首次单价; null = still the same
  bkkdmx_kqdj    numeric(18,4),                    -- unit price before the member's card 卡前单价; null = the card changed nothing
  bkkdmx_tjdj    numeric(18,4),                    -- special price at which it was ordered 特价; null = at another. Written by a trigger
  bkkdmx_sfxy    integer not null default 0,       -- 1 = its price was agreed when the guests booked 是否协议价: no card replaces it
  bkkdmx_dzxx    numeric(18,4) not null default 0, -- lowest rate that the operator who lowered the price may give 打折下限; 0 = any
  bkkdmx_cpdzl   numeric(18,4) not null default 1, -- discount rate 打折率; 1 = none
  bkkdmx_cpdzdj  numeric(18,4) not null default 0, -- discounted unit price 打折单价
  bkkdmx_cpzje   numeric(18,4) not null default 0, -- amount 总金额; 0 on a gift
  bkkdmx_cpcb    numeric(18,4) not null default 0, -- cost price 成本
  bkkdmx_yy      citext not null default '',       -- reason of a return or gift 原因
  bkkdmx_jdr     citext not null default '',       -- employee who took the order, by name 接单人
  bkkdmx_jdrid   bigint not null default 0,        -- his id
  bkkdmx_czy     citext not null default '',       -- operator's name 操作员
  bkkdmx_sflsc   integer not null default 0,       -- 1 = temporary dish 是否临时菜
  bkkdmx_sftc    integer not null default 0,       -- 1 = set menu 是否套餐
  bkkdmx_tcbh    citext not null default '',       -- set menu 套餐编号; only on lines that the system added
  bkkdmx_tcmc    citext not null default '',       -- its name, likewise
  bkkdmx_sfzdjd  integer not null default 0,       -- 1 = added by the system 是否自动加单: automatic item or booked dish
  bkkdmx_sfsjc   integer not null default 0,       -- 1 = market price 是否时价菜
  bkkdmx_bz      citext not null default '',       -- cooking requests as comma text 备注
  bkkdmx_cccs    integer not null default 0,       -- hurries 催菜次数
  bkkdmx_sfxycz  integer not null default 0,       -- 1 = to be weighed 是否需要称重
  bkkdmx_sfycz   integer not null default 0,       -- 1 = has been weighed 是否已称重: less than that is a return
  bkkdmx_qtfy    numeric(18,4) not null default 0, -- other fee 其它费用; not part of the amount
  bkkdmx_cphcsl  numeric(18,4) not null default 0, -- quantity that still counts 划菜数量; 0 on a return
  bkkdmx_tcmid   bigint not null default 0,        -- on a return: id of the returned line; else 0
  bkkdmx_ycphcsl numeric(18,4) not null default 0, -- served so far 已划菜数量
  bkkdmx_yyzdbh  citext not null default '',       -- operating point 营业站点编号
  bkkdmx_xzbmbh  citext not null default '',       -- its department 行政部门编号
  bkkdmx_hykkclx integer not null default 0,       -- 会员卡扣除类型: 0 none, 1 count card, 2 time card, -1 and -2 their unlimited kinds
  bkkdmx_hykkcsl numeric(18,4) not null default 0, -- counts or minutes taken from the card
  bkkdmx_hykkcje numeric(18,4) not null default 0, -- amount that the card covered
  bkkdmx_zdjsbh  citext not null default '',       -- technicians 值单技师: staff numbers joined by ","; only c_p_techer reads it
  bkkdmx_zdlx    citext not null default '',       -- clock mode 轮钟, 点钟, 加钟, 叫钟; likewise
  bkkdmx_zdkssj  citext not null default '',       -- service began; likewise
  bkkdmx_zdjssj  citext not null default ''        -- service ended; likewise
);
create index on c_bkkdmx (bkkdmx_bh);
create index on c_bkkdmx (bkkdmx_cpbh, bkkdmx_jdrid, bkkdmx_bh);
-- Tells the server that these go together, so that it sums a year's lines by dish without sorting them.
create statistics c_bkkdmx_dishes (ndistinct)
  on (bkkdmx_cpbh::text), (bkkdmx_cpmc::text), (bkkdmx_cpxlbh::text), (bkkdmx_cpdw::text), (bkkdmx_yyzdbh::text), bkkdmx_cpdj from c_bkkdmx;

-- Parts of the set menus on bills. (宾客开单套餐)
create table c_bkkdtc (
  id             bigserial primary key,
  bkkdtc_mxid    bigint not null default 0,        -- id of the set menu's line in c_bkkdmx 明细id
  bkkdtc_bh      citext not null default '',       -- bill
  bkkdtc_tcbh    citext not null default '',       -- set menu 套餐编号
  bkkdtc_tcmc    citext not null default '',       -- its name
  bkkdtc_tccpbh  citext not null default '',       -- dish 套餐菜品编号
  bkkdtc_tccpmc  citext not null default '',       -- its name
  bkkdtc_tccpdw  citext not null default '',       -- its unit
  bkkdtc_tccpsl  numeric(18,4) not null default 0, -- quantity for the whole line; negative on a return
  bkkdtc_tccpdj  numeric(18,4) not null default 0, -- always 0
  bkkdtc_tccpzje numeric(18,4) not null default 0, -- always 0
  bkkdtc_tccbj   numeric(18,4) not null default 0, -- cost price 成本价
  bkkdtc_cphcsl  numeric(18,4) not null default 0, -- quantity that still counts; 0 on parts that the ordering screen saved
  bkkdtc_ycphcsl numeric(18,4) not null default 0, -- served so far
  bkkdtc_cpzt    integer not null default 0,       -- serving state, as bkkdmx_cpzt
  bkkdtc_tcjssj  citext not null default ''        -- last served at
);
create index on c_bkkdtc (bkkdtc_bh);
create index on c_bkkdtc (bkkdtc_mxid);

-- Goods that the lines of bills use; taken from stock when the order is saved. What is returned comes off again. (宾客开单物料)
create table c_bkkdwl (
  id           bigserial primary key,
  bkkdwl_bh    citext not null,                  -- bill
  bkkdwl_mxid  bigint not null default 0,        -- id of the line in c_bkkdmx 明细id
  bkkdwl_dbh   citext not null default '',       -- output department that makes the dish 部门编号 (c_cpbm)
  bkkdwl_ckbh  citext not null,                  -- warehouse 仓库编号
  bkkdwl_wlbh  citext not null,                  -- goods 物料编号
  bkkdwl_wlmc  citext not null default '',       -- its name
  bkkdwl_wldw  citext not null default '',       -- its unit
  bkkdwl_wlsl  numeric(18,4) not null default 0, -- quantity 数量, without what guests gave back
  bkkdwl_tlsl  numeric(18,4) not null default 0, -- what they gave back 退料数量
  bkkdwl_wlcbj numeric(18,4) not null default 0, -- unit cost at which they left the stock 成本价
  unique (bkkdwl_bh, bkkdwl_mxid, bkkdwl_dbh, bkkdwl_ckbh, bkkdwl_wlbh)
);

-- Dishes reserved by orders that are being entered. A bill's rows go when its ordering screen opens and when its order is saved,
-- all of an operator's when he closes one.
create table c_tempa (
  id   bigserial primary key,
  djbh citext not null,                  -- bill
  cpbh citext not null,                  -- dish; empty for temporary dishes
  cpsl numeric(18,4) not null default 0, -- quantity; may be negative
  czy  citext not null,                  -- operator's name
  unique (djbh, cpbh, czy)
);
create index on c_tempa (cpbh);

-- Goods reserved by orders that are being entered.
create table c_tempb (
  id     bigserial primary key,
  djbh   citext not null,                  -- bill
  wlbh   citext not null,                  -- goods
  wlsl   numeric(18,4) not null default 0, -- quantity; may be negative
  ckckbh citext not null,                  -- warehouse 出库仓库编号
  czy    citext not null,                  -- operator's name
  unique (djbh, czy, ckckbh, wlbh)
);
create index on c_tempb (wlbh, ckckbh);

-- Belongings kept for guests. (寄存临时)
create table c_jcls (
  id        bigserial primary key,
  jcls_bh   citext not null,            -- number 编号: yymmdd + operator code + 4 digits
  jcls_jcrq citext not null default '', -- taken in at 寄存日期
  jcls_jcgh citext not null default '', -- locker 寄存柜号
  jcls_bkxm citext not null default '', -- guest 宾客姓名
  jcls_bkdh citext not null default '', -- telephone
  jcls_wpms citext not null default '', -- description 物品描述
  jcls_zt   integer not null default 0, -- 0 held, 1 handed out
  jcls_jcr  citext not null default '', -- operator who took it in 寄存人
  jcls_qzr  citext not null default '', -- operator who handed it out 取走人
  jcls_qzrq citext not null default '', -- handed out at
  jcls_bz   citext not null default '', -- note; each hand-out appends one
  unique (jcls_bh)
);
create index on c_jcls (jcls_jcrq);

-- Goods kept for guests. (寄存商品)
create table c_jcsp (
  id        bigserial primary key,
  jcsp_bh   citext not null,            -- number 编号: yymmdd + operator code + 4 digits
  jcsp_jcrq citext not null default '', -- taken in at 寄存日期
  jcsp_bkxm citext not null default '', -- guest 宾客姓名
  jcsp_bkdh citext not null default '', -- telephone
  jcsp_jcgh citext not null default '', -- locker 寄存柜号
  jcsp_dqrq citext not null default '', -- last day 到期日期; empty = none
  jcsp_czy  citext not null default '', -- operator's name
  jcsp_bz   citext not null default '', -- note
  unique (jcsp_bh)
);
create index on c_jcsp (jcsp_jcrq);

-- Lines of goods kept for guests; jcsl = qzsl + sysl. (寄存商品明细)
create table c_jcspmx (
  id           bigserial primary key,
  jcspmx_jcdbh citext not null default '',       -- deposit 寄存单编号
  jcspmx_spmc  citext not null default '',       -- name
  jcspmx_spdw  citext not null default '',       -- unit
  jcspmx_jcsl  numeric(18,4) not null default 0, -- taken in 寄存数量
  jcspmx_qzsl  numeric(18,4) not null default 0, -- taken out 取走数量
  jcspmx_sysl  numeric(18,4) not null default 0, -- left 剩余数量; never below 0
  jcspmx_czy   citext not null default ''        -- operator's name
);
create index on c_jcspmx (jcspmx_jcdbh);

-- Goods that guests took out again. (寄存商品取走)
create table c_jcspqz (
  id           bigserial primary key,
  jcspqz_jcdbh citext not null default '',       -- deposit 寄存单编号
  jcspqz_spmc  citext not null default '',       -- name
  jcspqz_spdw  citext not null default '',       -- unit
  jcspqz_qzsl  numeric(18,4) not null default 0, -- quantity 取走数量
  jcspqz_qzrq  citext not null default '',       -- time 取走日期
  jcspqz_czy   citext not null default '',       -- operator's name
  jcspqz_bz    citext not null default ''        -- note
);
create index on c_jcspqz (jcspqz_jcdbh);

-- ===== Settlement =====

-- Settlements: one row for each settled bill or group of bills. (宾客结账)
create table c_bkjz (
  id            bigserial primary key,
  bkjz_bh       citext not null,                  -- number 编号: JZ + yymmdd + operator code + 4 digits
  bkjz_jzrq     citext not null default '',       -- settled at 结账日期
  bkjz_ctmclb   citext not null default '',       -- table names 餐台名称列表 joined by "、"; 吧台零售 = bar-counter sale
  bkjz_hybh     citext not null default '000000', -- member 会员编号; 000000 = walk-in
  bkjz_xfzje    numeric(18,4) not null default 0, -- gross 消费总金额: sum of price × quantity
  bkjz_yjje     numeric(18,4) not null default 0, -- deposits used 押金金额
  bkjz_cskcje   numeric(18,4) not null default 0, -- covered by count and time cards 次时扣除金额
  bkjz_yhzje    numeric(18,4) not null default 0, -- total discount 优惠总金额 = zkyhje + mdyhje + mlyhje
  bkjz_zkyhje   numeric(18,4) not null default 0, -- item discount 折扣优惠金额
  bkjz_mdyhje   numeric(18,4) not null default 0, -- waived 免单优惠金额; a repayment's waiver adds to it
  bkjz_mlyhje   numeric(18,4) not null default 0, -- round-off 抹零优惠金额; may be negative
  bkjz_gzje     numeric(18,4) not null default 0, -- still owed by the member 挂账金额; repayments lower it
  bkjz_ysje     numeric(18,4) not null default 0, -- receivable 应收金额 = gross − deposits − total discount
  bkjz_ssje     numeric(18,4) not null default 0, -- received 实收金额; repayments add to it
  bkjz_xjfk     numeric(18,4) not null default 0, -- cash less change 现金付款; negative when a deposit is paid back
  bkjz_czkfk    numeric(18,4) not null default 0, -- stored value 储值卡付款
  bkjz_czksf    numeric(18,4) not null default 0, -- what of it the member had paid in 储值卡实付; it comes back with a reversal
  bkjz_yhkfk    numeric(18,4) not null default 0, -- bank card 银行卡付款
  bkjz_djqfk    numeric(18,4) not null default 0, -- voucher 代金券付款
  bkjz_qtfk1    numeric(18,4) not null default 0, -- other tender 1 其它付款1
  bkjz_qtfk2    numeric(18,4) not null default 0, -- other tender 2 其它付款2
  bkjz_mdyhbz   citext not null default '',       -- reason of the waiver 免单优惠备注
  bkjz_czkfkbz  citext not null default '',       -- note on the stored value
  bkjz_yhkfkbz  citext not null default '',       -- note on the bank card
  bkjz_djqfkbz  citext not null default '',       -- note on the voucher
  bkjz_qtfk1bz  citext not null default '',       -- note on other tender 1
  bkjz_qtfk2bz  citext not null default '',       -- note on other tender 2
  bkjz_jzbz     citext not null default '',       -- settlement note 结账备注
  bkjz_zlje     numeric(18,4) not null default 0, -- change 找零金额
  bkjz_fpje     numeric(18,4) not null default 0, -- invoice amount 发票金额
  bkjz_zqje     numeric(18,4) not null default 0, -- gift vouchers handed out 赠券金额
  bkjz_sffpyk   integer not null default 0,       -- 1 = invoice issued 是否发票已开
  bkjz_sfffzq   integer not null default 0,       -- 1 = gift vouchers handed out 是否发放赠券
  bkjz_fpykbz   citext not null default '',       -- invoice note 发票已开备注
  bkjz_ffzqbz   citext not null default '',       -- gift-voucher note 发放赠券备注
  bkjz_hybcjf   numeric(18,4) not null default 0, -- points earned 会员本次积分
  bkjz_fwfzje   numeric(18,4) not null default 0, -- service fees, summed 服务费总金额
  bkjz_zdxfbzje numeric(18,4) not null default 0, -- make-ups to the minimum charge, summed 最低消费补足金额
  bkjz_hyzjf    numeric(18,4) not null default 0, -- member's points afterwards 会员总积分
  bkjz_hyknje   numeric(18,4) not null default 0, -- member's balance afterwards 会员卡内金额
  bkjz_bkrs     integer not null default 0,       -- guests 宾客人数
  bkjz_yhfamc   citext not null default '',       -- discount plans' names 优惠方案名称, joined by a vertical bar
  bkjz_jdsj     citext not null default '',       -- earliest arrival 进店时间
  bkjz_czy      citext not null default '',       -- cashier's name 操作员
  bkjz_mdczybh  citext not null default '',       -- operator who granted the waiver 免单操作员编号
  bkjz_hkje     numeric(18,4) not null default 0, -- repaid so far 回款金额
  bkjz_fdzt     integer not null default 0,       -- 分店状态: 1 = the head office knows the member's totals
  unique (bkjz_bh)
);
create index on c_bkjz (bkjz_jzrq, id);
create index on c_bkjz (bkjz_czy, bkjz_jzrq, id); -- an operator's latest ones
create index on c_bkjz (bkjz_hybh);
create index on c_bkjz (bkjz_jzrq) where bkjz_gzje <> 0;
create index on c_bkjz (id) where bkjz_fdzt = 0 and bkjz_hybh not in ('', '000000');

-- Repayments of charged bills. (会员付款)
create table c_hyfk (
  id           bigserial primary key,
  hyfk_bh      citext not null,                  -- number 编号: HK + yymmdd + operator code + 4 digits
  hyfk_hybh    citext not null default '',       -- member 会员编号
  hyfk_fkrq    citext not null default '',       -- time 付款日期
  hyfk_fkzje   numeric(18,4) not null default 0, -- total repaid 付款总金额
  hyfk_xjfk    numeric(18,4) not null default 0, -- cash less change
  hyfk_czkfk   numeric(18,4) not null default 0, -- stored value
  hyfk_yhkfk   numeric(18,4) not null default 0, -- bank card
  hyfk_djqfk   numeric(18,4) not null default 0, -- voucher
  hyfk_qtfk1   numeric(18,4) not null default 0, -- other tender 1
  hyfk_qtfk2   numeric(18,4) not null default 0, -- other tender 2
  hyfk_czkfkbz citext not null default '',       -- note on the stored value
  hyfk_yhkfkbz citext not null default '',       -- note on the bank card
  hyfk_djqfkbz citext not null default '',       -- note on the voucher
  hyfk_qtfk1bz citext not null default '',       -- note on other tender 1
  hyfk_qtfk2bz citext not null default '',       -- note on other tender 2
  hyfk_fkbz    citext not null default '',       -- remark 付款备注
  hyfk_mdje    numeric(18,4) not null default 0, -- amount waived 免单金额
  hyfk_mdyy    citext not null default '',       -- reason of the waiver 免单原因
  hyfk_bcjf    numeric(18,4) not null default 0, -- points earned 本次积分
  hyfk_hyzjf   numeric(18,4) not null default 0, -- member's points afterwards
  hyfk_hyknje  numeric(18,4) not null default 0, -- member's balance afterwards
  hyfk_czy     citext not null default '',       -- operator's name
  unique (hyfk_bh)
);
create index on c_hyfk (hyfk_hybh);
create index on c_hyfk (hyfk_fkrq);

-- One row for each settlement that a repayment reached. (会员付款明细)
create table c_hyfkmx (
  id            bigserial primary key,
  hyfkmx_bh     citext not null default '',       -- repayment
  hyfkmx_jzdbh  citext not null default '',       -- settlement 结账单编号; emptied when it is reversed or deleted
  hyfkmx_hybh   citext not null default '',       -- member
  hyfkmx_fkrq   citext not null default '',       -- time 付款日期
  hyfkmx_fkje   numeric(18,4) not null default 0, -- repaid on it 付款金额
  hyfkmx_mdje   numeric(18,4) not null default 0, -- waived on it 免单金额
  hyfkmx_hybcjf numeric(18,4) not null default 0, -- points earned 会员本次积分
  hyfkmx_bz     citext not null default '',       -- 账单回款：回款金额 … 免单金额 …
  hyfkmx_czy    citext not null default ''        -- operator's name
);
create index on c_hyfkmx (hyfkmx_bh);
create index on c_hyfkmx (hyfkmx_jzdbh);

-- Money that came in or went out, a row for each way to pay. It counts in the next handover of who took it. (收款记录)
create table c_skjl (
  id         bigserial primary key,
  skjl_czyid bigint not null,                    -- operator, the id of c_czy; 0 = he was deleted while he was logged in
  skjl_czy   citext not null default '',         -- his name then 操作员
  skjl_rq    citext not null default '',         -- time 日期
  skjl_lx    citext not null default '',         -- 类型: 结账收款, 会员充值, 宾客押金
  skjl_djbh  citext not null default '',         -- document 单据编号: settlement, repayment, movement of stored value; a prepayment's bill
  skjl_hybh  citext not null default '',         -- member 会员编号
  skjl_fkfs  integer not null default 0,         -- 付款方式: 0 cash, 1 stored value, 2 bank card, 3 voucher, 4 and 5 the others;
                                                 -- no money: 6 charged, 7 invoiced, 8 vouchers handed out
  skjl_je    numeric(18,4) not null default 0,   -- amount 金额; negative = paid out
  skjl_bz    citext not null default '',         -- note 备注
  skjl_jbid  bigint                              -- the handover that counted it, the id of c_jbgl; null = none yet
);
create index on c_skjl (skjl_czyid) where skjl_jbid is null;
create index on c_skjl (skjl_rq);
create index on c_skjl (skjl_djbh);

-- Shift handovers. (交班管理)
create table c_jbgl (
  id           bigserial primary key,
  jbgl_bh      citext not null,                  -- number 编号: yymmdd + receiving operator's code + 4 digits
  jbgl_rq      citext not null default '',       -- end of the shift 日期
  jbgl_jczy    citext not null default '',       -- who hands over, by name 交操作员
  jbgl_jczyid  bigint not null default 0,        -- the same, the id of c_czy
  jbgl_xczy    citext not null default '',       -- who takes over, by name 下操作员
  jbgl_xczyid  bigint not null default 0,        -- the same, the id of c_czy
  jbgl_qbjy    numeric(18,4) not null default 0, -- carried balance 前班结余
  jbgl_xjsk    numeric(18,4) not null default 0, -- cash 现金收款
  jbgl_czksk   numeric(18,4) not null default 0, -- stored value 储值卡收款
  jbgl_yhksk   numeric(18,4) not null default 0, -- bank card 银行卡收款
  jbgl_djqsk   numeric(18,4) not null default 0, -- voucher 代金券收款
  jbgl_qtsk1   numeric(18,4) not null default 0, -- other 1 其它收款1
  jbgl_qtsk2   numeric(18,4) not null default 0, -- other 2 其它收款2
  jbgl_bkyfje  numeric(18,4) not null default 0, -- prepayments 宾客预付金额
  jbgl_kfpje   numeric(18,4) not null default 0, -- invoiced 开发票金额
  jbgl_ffdjqje numeric(18,4) not null default 0, -- vouchers handed out 发放代金券金额
  jbgl_yykzje  numeric(18,4) not null default 0, -- total takings 营业款总金额
  jbgl_jbzje   numeric(18,4) not null default 0, -- total handed over 交班总金额
  jbgl_sjyyk   numeric(18,4) not null default 0, -- handed up 上缴营业款
  jbgl_xfyyk   numeric(18,4) not null default 0, -- float left 下放营业款
  jbgl_gzzje   numeric(18,4) not null default 0, -- charged to accounts 挂账总金额
  jbgl_jbbz    citext not null default '',       -- note 交班备注
  unique (jbgl_bh)
);
create index on c_jbgl (jbgl_jczyid);
create index on c_jbgl (jbgl_rq);

-- Payment methods, at most six. (付款方式)
create table c_fkfs (
  id        bigserial primary key,
  fkfs_bh   citext not null,            -- code 编号
  fkfs_mc   citext not null default '', -- name 名称
  fkfs_srlx integer not null default 0, -- 收入类型: 0 现金收入, 1 非现金收入
  fkfs_syfw citext not null default '', -- scope 适用范围: captions joined by ","
  fkfs_xh   integer not null default 0, -- display order 序号
  fkfs_bz   citext not null default '', -- note 备注
  fkfs_jy   integer not null default 0, -- 1 = no longer used 禁用
  fkfs_xtnz integer not null default 0, -- 1 = built in 系统内置
  fkfs_wz   integer not null,           -- place at the tills 位置: 0 cash, 1 stored value, 2 bank card, 3 voucher, 4 and 5 the others
  unique (fkfs_bh),
  unique (fkfs_wz)
);

-- Service-fee plans. (服务费方案)
create table c_fwffa (
  id         bigserial primary key,
  fwffa_bh   citext not null,                  -- code 编号
  fwffa_mc   citext not null default '',       -- name 名称
  fwffa_jflx citext not null default '按房台数量',  -- way 计费类型, stored as text: 按房台数量, 按宾客人数, 按消费金额, 按消费小时, 按固定金额
  fwffa_jfje numeric(18,4) not null default 0, -- amount, or share of the consumption (0.1 = 10 %) 计费金额
  fwffa_fdje numeric(18,4) not null default 0, -- cap 封顶金额; 0 = none
  fwffa_jy   integer not null default 0,       -- 1 = disabled 禁用
  fwffa_bz   citext not null default '',       -- note 备注
  unique (fwffa_bh)
);

-- Discount plans. (优惠方案)
create table c_yhfa (
  id          bigserial primary key,
  yhfa_bh     citext not null,                  -- code 编号
  yhfa_mc     citext not null default '',       -- name 名称
  yhfa_zddzbl numeric(18,4) not null default 1, -- whole-bill rate 整单打折比例; above 1 = none
  yhfa_jcsdbh citext not null default '*',      -- meal period 就餐时段编号; * = all
  yhfa_sfyxq  integer not null default 0,       -- 1 = has a validity period 是否有效期
  yhfa_yxqks  citext not null default '',       -- first day 有效期开始
  yhfa_yxqjs  citext not null default '',       -- last day 有效期结束
  yhfa_sfjy   integer not null default 0,       -- 1 = stopped 是否禁用
  unique (yhfa_bh)
);

-- Special rates of discount plans, applied in the order of id. (优惠方案明细)
create table c_yhfamx (
  id            bigserial primary key,
  yhfamx_fabh   citext not null default '',       -- plan 方案编号
  yhfamx_yhlx   integer not null default 0,       -- 优惠类型: 0 big category, 1 small category, 2 dish
  yhfamx_xmbh   citext not null default '',       -- category or dish code 项目编号
  yhfamx_dzbl   numeric(18,4) not null default 1, -- rate 打折比例, 0 to 1
  yhfamx_sftjje integer not null default 0,       -- 1 = only from an amount on 是否条件金额
  yhfamx_tjje   numeric(18,4) not null default 0, -- that amount 条件金额
  yhfamx_sftjxm integer not null default 0,       -- 1 = only with a certain dish on the bill 是否条件项目
  yhfamx_tjxmbh citext not null default ''        -- that dish 条件项目编号
);

-- Reasons for waiving a bill. (免单原因)
create table c_mdyy (
  id      bigserial primary key,
  mdyy_bh citext not null,            -- code 编号, 2 digits
  mdyy_mc citext not null default '', -- reason 名称, up to 20 characters
  unique (mdyy_bh)
);

-- ===== Catalogue =====

-- Big dish categories. (菜品大类)
create table c_cpdl (
  id        bigserial primary key,
  cpdl_bh   citext not null,            -- code 编号, 2 digits
  cpdl_mc   citext not null default '', -- name 名称, up to 10 characters
  cpdl_bz   citext not null default '', -- note 备注
  cpdl_xtnz integer not null default 0, -- 1 = built in 系统内置
  unique (cpdl_bh)
);

-- Small dish categories. (菜品小类)
create table c_cpxl (
  id                  bigserial primary key,
  cpxl_bh             citext not null,            -- code 编号: 2 digits, or 14 characters when made in stockroom
  cpxl_mc             citext not null default '', -- name 名称
  cpxl_ssdlbh         citext not null default '', -- big category 所属大类编号
  cpxl_bz             citext not null default '', -- note 备注
  cpxl_printbackbill  integer not null default 0, -- 1 = not on kitchen tickets
  cpxl_printcheckbill integer not null default 0, -- 1 = not on dish-check tickets
  cpxl_xtnz           integer not null default 0, -- 1 = built in 系统内置
  unique (cpxl_bh)
);

-- Dishes and everything else that is sold. (菜品信息)
create table c_cpxx (
  id            bigserial primary key,
  cpxx_bh       citext not null,                  -- code 编号: FN + yymmdd + operator code + 4 digits, or typed; no "/"
  cpxx_mc       citext not null default '',       -- name 名称
  cpxx_mc1      citext not null default '',       -- first alias 名称1
  cpxx_mc2      citext not null default '',       -- second alias 名称2
  cpxx_jm       citext not null default '',       -- mnemonic 简码
  cpxx_jm1      citext not null default '',       -- its mnemonic
  cpxx_jm2      citext not null default '',       -- its mnemonic
  cpxx_dlbh     citext not null default '',       -- big category 大类编号, as of the last save
  cpxx_xlbh     citext not null default '',       -- small category 小类编号
  cpxx_txm      citext not null default '',       -- barcode 条形码
  cpxx_jgsj     numeric(18,4) not null default 0, -- processing minutes 加工时间
  cpxx_dw       citext not null default '',       -- unit 单位, by name
  cpxx_cbj      numeric(18,4) not null default 0, -- cost price 成本价
  cpxx_jjfs     integer not null default 0,       -- 计价方式: 0 fixed, 1 by time
  cpxx_bzdj     numeric(18,4) not null default 0, -- standard price 标准单价; proposed when the dish is put on a menu
  cpxx_hydj     numeric(18,4) not null default 0, -- member price 会员单价; likewise
  cpxx_jsfabh   citext not null default '',       -- hourly plan 计时方案编号 (c_jszd)
  cpxx_sftcxm   integer not null default 0,       -- 1 = set menu 是否套餐项目
  cpxx_sfyzhcf  integer not null default 0,       -- 1 = has components in c_cpcf 是否有组合成份
  cpxx_sfsjc    integer not null default 0,       -- 1 = market price 是否时价菜
  cpxx_sfcyzdxf integer not null default 0,       -- 1 = doesn't count towards the minimum charge
  cpxx_sfxycz   integer not null default 0,       -- 1 = to be weighed 是否需要称重
  cpxx_sfjy     integer not null default 0,       -- 1 = no longer sold 是否禁用
  cpxx_sfdytcmx integer not null default 0,       -- 1 = kitchen tickets list the set menu's parts 是否打印套餐明细
  cpxx_sfgq     integer not null default 0,       -- 1 = sold against a count 是否沽清
  cpxx_gqsl     numeric(18,4) not null default 0, -- what is left of it 沽清数量
  cpxx_sflsgq   integer not null default 0,       -- 1 = sold out for now 是否临时沽清
  cpxx_bz       citext not null default '',       -- remark 备注; searched when ordering
  cpxx_dbh      citext not null default '',       -- short number 短编号: day of the month + 3 digits
  cpxx_xtnz     integer not null default 0,       -- 1 = built in 系统内置
  unique (cpxx_bh)
);

-- Recipes (goods) and parts of set menus (dishes). (菜品成份)
create table c_cpcf (
  id        bigserial primary key,
  cpcf_cpbh citext not null default '',       -- dish 菜品编号
  cpcf_cfbh citext not null default '',       -- component 成份编号
  cpcf_cflx integer not null default 0,       -- 成份类型: 0 goods, 1 dish
  cpcf_cfsl numeric(18,4) not null default 0  -- quantity in one portion 成份数量
);
create index on c_cpcf (cpcf_cpbh);
create index on c_cpcf (cpcf_cfbh);

-- Menus. (菜单)
create table c_cd (
  id      bigserial primary key,
  cd_bh   citext not null,            -- code 编号
  cd_mc   citext not null default '', -- name 名称
  cd_mr   integer not null default 0, -- 1 = default menu 默认, at most one
  cd_bz   citext not null default '', -- note 备注
  cd_xtnz integer not null default 0, -- 1 = built in 系统内置
  unique (cd_bh)
);

-- Dishes of a menu and the prices that guests pay. (菜单明细)
create table c_cdmx (
  id          bigserial primary key,
  cdmx_cdbh   citext not null,                  -- menu 菜单编号
  cdmx_cpbh   citext not null,                  -- dish 菜品编号
  cdmx_cpbzdj numeric(18,4) not null default 0, -- standard price 菜品标准单价
  cdmx_cphydj numeric(18,4) not null default 0, -- member price 菜品会员单价
  unique (cdmx_cdbh, cdmx_cpbh)
);

-- Special prices. (特价菜品)
create table c_tjcp (
  id         bigserial primary key,
  tjcp_cdbh  citext not null default '',       -- menu 菜单编号
  tjcp_cpbh  citext not null default '',       -- dish 菜品编号
  tjcp_bzdj  numeric(18,4) not null default 0, -- price 标准单价
  tjcp_hydj  numeric(18,4) not null default 0, -- member price 会员单价
  tjcp_sdbh  citext not null default '*',      -- meal period 时段编号; * = all
  tjcp_txgsl numeric(18,4) not null default 0, -- portions a day 天限供数量; 0 = any
  tjcp_zxgsl numeric(18,4) not null default 0, -- portions a table 桌限供数量; 0 = any
  tjcp_xq    citext not null default ''        -- weekdays 星期: digits, 7 Sunday, 1 Monday … 6 Saturday; empty = never
);
create index on c_tjcp (tjcp_cdbh, tjcp_cpbh);

-- Meal periods; one ends where the next begins. (就餐时段)
create table c_jcsd (
  id        bigserial primary key,
  jcsd_bh   citext not null,            -- code 编号
  jcsd_mc   citext not null default '', -- name 名称, up to 48 characters; bookings refer to it
  jcsd_kssj citext not null default '', -- start 开始时间 HH:MM
  jcsd_qc   citext not null default '', -- remark 全称, built from name and start
  jcsd_mkbh integer not null default 0, -- module 模块编号: 0 catering
  unique (jcsd_bh)
);

-- Units of measure; referred to by name. (单位)
create table c_dw (
  id      bigserial primary key,
  dw_mc   citext not null,            -- name 名称
  dw_xh   integer not null default 0, -- display order 序号
  dw_syfw integer not null default 0, -- 适用范围: 0 物料和菜品, 1 仅用于物料, 2 仅用于菜品
  unique (dw_mc)
);

-- Cooking requests. (制作要求)
create table c_zzyq (
  id          bigserial primary key,
  zzyq_bh     citext not null,                  -- code 编号, 2 digits
  zzyq_mc     citext not null default '',       -- request 名称, up to 20 characters
  zzyq_jm     citext not null default '',       -- mnemonic 简码
  zzyq_fyje   numeric(18,4) not null default 0, -- extra charge 费用金额
  zzyq_cpxlbh citext not null default '-1',     -- small category 菜品小类编号; -1 = all
  unique (zzyq_bh)
);

-- Reasons for returning a dish. (退菜原因)
create table c_tcyy (
  id      bigserial primary key,
  tcyy_bh citext not null,            -- code 编号, 2 digits
  tcyy_mc citext not null default '', -- reason 名称, up to 20 characters
  unique (tcyy_bh)
);

-- Reasons for giving a dish free. (赠菜原因)
create table c_zcyy (
  id      bigserial primary key,
  zcyy_bh citext not null,            -- code 编号, 2 digits
  zcyy_mc citext not null default '', -- reason 名称, up to 20 characters
  unique (zcyy_bh)
);

-- Output departments: kitchens and bars. (出品部门)
create table c_cpbm (
  id        bigserial primary key,
  cpbm_bh   citext not null,            -- code 编号
  cpbm_mc   citext not null default '', -- name 名称
  cpbm_bz   citext not null default '', -- note 备注
  cpbm_xtnz integer not null default 0, -- 1 = built in 系统内置
  unique (cpbm_bh)
);

-- Output plans: who makes what and from which warehouse. (出品方案)
create table c_cpfa (
  id        bigserial primary key,
  cpfa_bh   citext not null,            -- code 编号
  cpfa_mc   citext not null default '', -- name 名称
  cpfa_mr   integer not null default 0, -- 1 = default plan 默认, at most one
  cpfa_bz   citext not null default '', -- note 备注
  cpfa_xtnz integer not null default 0, -- 1 = built in 系统内置
  unique (cpfa_bh)
);

-- One row for each plan and small category. (出品方案明细)
create table c_cpfamx (
  id            bigserial primary key,
  cpfamx_cpfabh citext not null,            -- plan 出品方案编号
  cpfamx_cpxlbh citext not null,            -- small category 菜品小类编号
  cpfamx_cpbmbh citext not null default '', -- output department 出品部门编号; may be empty
  cpfamx_cpckbh citext not null default '', -- warehouse 出品仓库编号; may be empty
  unique (cpfamx_cpfabh, cpfamx_cpxlbh)
);

-- Hourly billing plans. (计时钟点)
create table c_jszd (
  id          bigserial primary key,
  jszd_bh     citext not null,                  -- code 编号
  jszd_mc     citext not null default '',       -- name 名称
  jszd_fdje   numeric(18,4) not null default 0, -- cap 封顶金额; 0 = none
  jszd_sj1    numeric(18,4) not null default 0, -- first step, minutes 时间1
  jszd_je1    numeric(18,4) not null default 0, -- its price 金额1
  jszd_sj2    numeric(18,4) not null default 0, -- second step, minutes
  jszd_je2    numeric(18,4) not null default 0, -- its price
  jszd_sj3    numeric(18,4) not null default 0, -- each further period, minutes
  jszd_je3    numeric(18,4) not null default 0, -- its price
  jszd_dwsj   numeric(18,4) not null default 0, -- billing unit, minutes 单位时间
  jszd_bzyxs  integer not null default 0,       -- part of an hour 不足一小时: 0 counts as 60 minutes, 1 as one unit
  jszd_sfzdxh integer not null default 0,       -- 1 = in cycles 是否自动循环
  jszd_xhsj   numeric(18,4) not null default 0, -- length of a cycle, minutes 循环时间
  jszd_xhfdje numeric(18,4) not null default 0, -- cap of a cycle 循环封顶金额
  jszd_sfzdzh integer not null default 0,       -- 1 = turns into an all-day plan 是否自动转换
  jszd_sj4    numeric(18,4) not null default 0, -- after so many minutes
  jszd_sj5    citext not null default '',       -- after this time of day HH:MM
  unique (jszd_bh)
);

-- All-day billing plans. (计时全天)
create table c_jsqt (
  id         bigserial primary key,
  jsqt_bh    citext not null,                  -- code 编号
  jsqt_mc    citext not null default '',       -- name 名称
  jsqt_sj1   citext not null default '',       -- arrival after it counts as a new day HH:MM
  jsqt_sj2   citext not null default '',       -- leaving after it adds half a day HH:MM
  jsqt_sj3   citext not null default '',       -- leaving after it adds a day HH:MM
  jsqt_kxsj  numeric(18,4) not null default 0, -- grace minutes 宽限时间
  jsqt_btayt integer not null default 0,       -- 1 = part of a day counts as a day 不足一天按一天
  unique (jsqt_bh)
);

-- ===== Tables and operating points =====

-- Areas. (餐台区域)
create table c_ctqy (
  id        bigserial primary key,
  ctqy_bh   citext not null,            -- code 编号, 3 digits
  ctqy_mc   citext not null default '', -- name 名称, up to 20 characters
  ctqy_bz   citext not null default '', -- note 备注
  ctqy_mkbh integer not null default 0, -- module 模块编号, 0
  unique (ctqy_bh)
);

-- Table types. (餐台类型)
create table c_ctlx (
  id            bigserial primary key,
  ctlx_bh       citext not null,                  -- code 编号, 3 digits
  ctlx_mc       citext not null default '',       -- name 名称, up to 20 characters
  ctlx_cdbh     citext not null default '',       -- menu 菜单编号
  ctlx_zdxfje   numeric(18,4) not null default 0, -- minimum charge 最低消费金额
  ctlx_zdxflx   integer not null default 0,       -- 最低消费类型: 0 for the table, 1 for each guest
  ctlx_fwfabh   citext not null default '',       -- service-fee plan 服务方案编号; may be empty
  ctlx_yhfabh   citext not null default '',       -- discount plan 优惠方案编号; may be empty
  ctlx_zdjdlx   integer not null default 0,       -- 自动加单类型: 0 none, 1 for the table, 2 for each guest
  ctlx_mkbh     integer not null default 0,       -- module 模块编号, 0
  ctlx_lxxz     integer not null default 0,       -- always 0
  ctlx_jffs     citext not null default '',       -- always empty
  ctlx_qtjffabh citext not null default '',       -- always empty
  ctlx_qtjfdj   numeric(18,4) not null default 0, -- always 0
  unique (ctlx_bh)
);

-- Items that opening a table of a type adds by itself. (自动加单)
create table c_zdjd (
  id          bigserial primary key,
  zdjd_ctlxbh citext not null default '',       -- table type 餐台类型编号
  zdjd_cpbh   citext not null default '',       -- dish 菜品编号
  zdjd_cpsl   numeric(18,4) not null default 0  -- quantity 菜品数量, above 0
);
create index on c_zdjd (zdjd_ctlxbh);

-- Tables. (餐台信息)
create table c_ctxx (
  id          bigserial primary key,
  ctxx_bh     citext not null,                  -- code 编号, typed; no "/"
  ctxx_mc     citext not null default '',       -- name 名称; key of the table lock
  ctxx_jm     citext not null default '',       -- mnemonic 简码
  ctxx_ctlxbh citext not null default '',       -- table type 餐台类型编号
  ctxx_ctqybh citext not null default '',       -- area 餐台区域编号
  ctxx_ctzt   integer not null default 0,       -- 餐台状态: 0 可供, 1 占用, 2 预订, 3 脏台, 4 停用, 5 锁定 (counts as 1)
  ctxx_rnrs   integer not null default 0,       -- seats 容纳人数
  ctxx_sfpt   integer not null default 0,       -- 1 = shared by several bills 是否拼台
  ctxx_ktsj   citext not null default '',       -- always empty
  ctxx_xfje   numeric(18,4) not null default 0, -- always 0
  ctxx_xfsc   citext not null default '',       -- always empty
  ctxx_bkrs   integer not null default 0,       -- always 0
  ctxx_ktbz   citext not null default '',       -- always empty
  ctxx_ktsd   citext not null default '',       -- always empty
  ctxx_ttkdbh citext not null default '',       -- always empty
  ctxx_dbh    citext not null default '',       -- short number 短编号, 3 digits
  ctxx_mkbh   integer not null default 0,       -- module 模块编号, 0
  ctxx_lxxz   integer not null default 0,       -- always 0
  ctxx_spnm   citext not null default '',       -- always empty
  unique (ctxx_bh)
);

-- Operating points. (营业站点)
create table c_yyzd (
  id          bigserial primary key,
  yyzd_bh     citext not null,            -- code 编号
  yyzd_mc     citext not null default '', -- name 名称
  yyzd_ssbmbh citext not null default '', -- department 所属部门编号
  yyzd_cpfabh citext not null default '', -- output plan 出品方案编号
  yyzd_bz     citext not null default '', -- note 备注
  yyzd_mkbh   integer not null default 0, -- module 模块编号, 0
  yyzd_xtnz   integer not null default 0, -- 1 = built in 系统内置
  unique (yyzd_bh)
);

-- Areas that a point works on. (营业站点区域)
create table c_yyzdqy (
  id          bigserial primary key,
  yyzdqy_zdbh citext not null, -- point 站点编号
  yyzdqy_qybh citext not null, -- area 区域编号
  unique (yyzdqy_zdbh, yyzdqy_qybh)
);

-- Base stations of wireless handsets. (基站设置)
create table c_jzsz (
  id      bigserial primary key,
  jzsz_bh integer not null,           -- number 编号, 1 to 9
  jzsz_jk citext not null,            -- serial port 接口, COM1 to COM8
  jzsz_bz citext not null default '', -- description: 1号基站，接口：COM1
  unique (jzsz_bh, jzsz_jk)
);

-- Wireless handsets. (点菜宝设置)
create table c_dcbsz (
  id           bigserial primary key,
  dcbsz_bh     citext not null,            -- number 编号, typed
  dcbsz_xlh    citext not null default '', -- factory number 序列号
  dcbsz_jzbh   integer not null default 0, -- its base station 基站编号
  dcbsz_jcjk   citext not null default '', -- port of the base 接口
  dcbsz_yyzdbh citext not null default '', -- operating point 营业站点编号
  dcbsz_bz     citext not null default '', -- note 备注
  unique (dcbsz_bh)
);

-- ===== Staff and rights =====

-- Operators: who may log in. (操作员)
create table c_czy (
  id        bigserial primary key,
  czy_bh    citext not null,                                            -- login number 编号, 4 digits; part of every document number
  czy_mc    citext not null,                                            -- name 名称; bills, reports and handovers refer to it
  czy_mm    citext not null default 'd41d8cd98f00b204e9800998ecf8427e', -- password 密码: MD5 in lower-case hexadecimal; the default is the empty password
  czy_zt    integer not null default 1,                                 -- 状态: 1 may log in
  czy_qxzbh citext not null default '',                                 -- rights group 权限组编号; 00000000000001 holds every right
  czy_kqdje numeric(18,4) not null default 0,                           -- highest amount to waive 可签单金额
  czy_kdzbl numeric(18,4) not null default 0,                           -- lowest discount rate to give 可打折比例: 0 any, 0.8 at most 20 % off, 1 none
  czy_bz    citext not null default '',                                 -- note 备注
  unique (czy_bh),
  unique (czy_mc)
);

-- Rights groups. (操作员权限)
create table c_czyqx (
  id         bigserial primary key,
  czyqx_bh   citext not null,            -- code 编号
  czyqx_mc   citext not null default '', -- name 名称
  czyqx_bz   citext not null default '', -- note 备注
  czyqx_xtnz integer not null default 0, -- 1 = built in 系统内置
  unique (czyqx_bh)
);

-- Rights of a group: five texts of 200 characters; "1" at place n grants the n-th right. (操作员权限内容)
create table c_czyqxnr (
  id           bigserial primary key,
  czyqxnr_bh   citext not null,            -- group
  czyqxnr_glsz citext not null default '', -- management settings 管理设置: 20 rights
  czyqxnr_cyqt citext not null default '', -- front desk 餐饮前台: 74
  czyqxnr_hygl citext not null default '', -- members 会员管理: 36
  czyqxnr_ydgl citext not null default '', -- bookings 预订管理: 18
  czyqxnr_kcgl citext not null default '', -- stock 库存管理: 20
  unique (czyqxnr_bh)
);

-- Employees. (员工信息)
create table c_ygxx (
  id          bigserial primary key,
  ygxx_bh     citext not null,              -- staff number 工号, typed
  ygxx_mc     citext not null default '',   -- name 名称
  ygxx_mcjm   citext not null default '',   -- mnemonic 名称简码
  ygxx_xb     citext not null default '男',  -- sex 性别: 男, 女
  ygxx_csrq   citext not null default '',   -- birthday 出生日期
  ygxx_lxdh   citext not null default '',   -- phone 联系电话
  ygxx_lxdz   citext not null default '',   -- address 联系地址
  ygxx_sfzh   citext not null default '',   -- identity card 身份证号
  ygxx_yglxbh citext not null default '',   -- employee type 员工类型编号
  ygxx_ygbmbh citext not null default '',   -- department 员工部门编号
  ygxx_zw     citext not null default '',   -- position 职务
  ygxx_gzzt   citext not null default '正常', -- 工作状态: at work unless 停用
  ygxx_sycy   integer not null default 1,   -- 1 = serves catering 适用餐饮
  ygxx_sykf   integer not null default 1,   -- 1 = serves rooms 适用客房
  ygxx_syxy   integer not null default 1,   -- 1 = serves leisure 适用洗浴
  ygxx_bz     citext not null default '',   -- note 备注
  unique (ygxx_bh)
);

-- Employee types. (员工类型)
create table c_yglx (
  id      bigserial primary key,
  yglx_bh citext not null,            -- code 编号
  yglx_mc citext not null default '', -- name 名称
  yglx_bz citext not null default '', -- note 备注
  unique (yglx_bh)
);

-- Administrative departments. (员工部门)
create table c_ygbm (
  id      bigserial primary key,
  ygbm_bh citext not null,            -- code 编号
  ygbm_mc citext not null default '', -- name 名称
  ygbm_bz citext not null default '', -- note 备注
  unique (ygbm_bh)
);

-- Commission plans. (提成方案)
create table c_tcfa (
  id      bigserial primary key,
  tcfa_mc citext not null unique,     -- name 名称
  tcfa_mr integer not null default 0, -- 1 = default plan 默认, at most one
  tcfa_bz citext not null default ''  -- note 备注
);

-- Commission rules; a plan is the rows of one name. (员工提成)
create table c_ygtc (
  id          bigserial primary key,
  ygtc_famc   citext not null default '',       -- plan 方案名称 (c_tcfa)
  ygtc_yglxbh citext not null default '',       -- employee type 员工类型编号
  ygtc_tcfs   integer not null default 0,       -- 提成方式: 0 share of the amount, 1 fixed amount each time
  ygtc_tcjebl numeric(18,4) not null default 0, -- share or amount 提成金额比例
  ygtc_zd_cp  integer not null default 0,       -- 整单/菜品: 1 whole bill, 0 dish
  ygtc_cpbh   citext not null default '',       -- dish 菜品编号; empty on whole-bill rules
  ygtc_szfs   citext not null default ''        -- clock mode 上钟方式: 轮钟, 点钟, 加钟, 叫钟; empty on whole-bill rules
);

-- ===== Members =====

-- Members. The walk-in guest, 000000, is a row too. (会员管理)
create table c_hygl (
  id         bigserial primary key,
  m_bh       citext not null,                  -- number 编号: branch (2) + 8 digits; never changes
  m_kh       citext not null,                  -- card number 卡号
  m_mc       citext not null default '',       -- name 名称
  m_mcjm     citext not null default '',       -- mnemonic 名称简码, at most 50 letters
  m_lxbh     citext not null default '',       -- member type 类型编号 (c_hyjb)
  m_xb       citext not null default '',       -- sex 性别: 男, 女
  m_yddh     citext not null default '',       -- mobile phone 移动电话
  m_mm       citext not null default '',       -- password 密码, as the store function made it; empty = none
  m_gddh     citext not null default '',       -- fixed phone 固定电话
  m_knje     numeric(18,4) not null default 0, -- stored value 卡内金额
  m_sfje     numeric(18,4) not null default 0, -- what of it was paid in 实付金额; the rest is bonus, which nobody pays out
  m_xfje     numeric(18,4) not null default 0, -- spent so far 消费金额
  m_jf       numeric(18,4) not null default 0, -- points 积分
  m_zt       integer not null default 0,       -- 状态: 0 可用, 1 禁用, 3 挂失, 4 注销; 2 到期 comes from StateToday
  m_csrq_zt  integer not null default 0,       -- calendar of the birthday: 0 公历, 1 农历
  m_csrq     citext not null default '',       -- birthday 出生日期; may be empty
  m_yxq      citext not null default '',       -- expires on 有效期; empty = never
  m_zjhm     citext not null default '',       -- identity document 证件号码
  m_dzyj     citext not null default '',       -- e-mail 电子邮件
  m_idkh     citext not null default '',       -- inner number of an ID card
  m_yxyg     citext not null default '',       -- sales employee's name 营销员工
  m_jrrq     citext not null default '',       -- joined on 加入日期
  m_sfyzk    integer not null default 0,       -- 1 = has sub-cards 是否有子卡
  m_lxdz     citext not null default '',       -- postal address 联系地址
  m_bz       citext not null default '',       -- note 备注
  m_czy      citext not null default '',       -- operator who added the member, by name 操作员
  m_xtnz     integer not null default 0,       -- 1 = built in 系统内置
  m_fdmc     citext not null default '',       -- branch that added the member 分店名称
  m_zp       bytea,                            -- photo 照片, JPEG; null = none
  m_zhxfrq   citext not null default '',       -- last spent at 最后消费日期; empty = never
  m_srsms_zt citext not null default '',       -- year of the last birthday message 生日短信状态
  unique (m_bh),
  unique (m_kh)
);
create index on c_hygl (m_yddh);
create index on c_hygl (m_gddh);
create index on c_hygl (m_mc);

-- Sub-cards. (会员子ID)
create table c_hyzid (
  id    bigserial primary key,
  m_bh  citext not null default '', -- member
  m_zbh citext not null default ''  -- sub-card number 子编号
);
create index on c_hyzid (m_bh);
create index on c_hyzid (m_zbh);

-- Member types. (会员级别)
create table c_hyjb (
  id          bigserial primary key,
  hyjb_bh     citext not null,            -- code 编号
  hyjb_mc     citext not null default '', -- name 名称
  hyjb_yhfabh citext not null default '', -- discount plan 优惠方案编号; may be empty
  hyjb_jffabh citext not null default '', -- points plan 积分方案编号; may be empty
  unique (hyjb_bh)
);

-- Points plans. (会员积分方案)
create table c_hyjffa (
  id          bigserial primary key,
  hyjffa_bh   citext not null,                  -- code 编号
  hyjffa_mc   citext not null default '',       -- name 名称
  hyjffa_jffs integer not null default 0,       -- 积分方式: 0 by gross amount, 1 by discounted amount, 2 for each visit
  hyjffa_xfje numeric(18,4) not null default 0, -- yuan for one step 消费金额; 0 earns nothing
  hyjffa_jf   numeric(18,4) not null default 0, -- points for a step or visit 积分
  hyjffa_zt   integer not null default 1,       -- 状态: 1 usable
  hyjffa_bhmx integer not null default 0,       -- 1 = has exclusions 包含明细
  hyjffa_bz   citext not null default '',       -- description 备注, built at each save
  unique (hyjffa_bh)
);

-- What earns no points in a plan. (会员积分方案明细)
create table c_hyjffamx (
  id              bigserial primary key,
  hyjffamx_jffabh citext not null default '', -- plan 积分方案编号
  hyjffamx_lx     integer not null default 0, -- 类型: 0 small category, 1 dish
  hyjffamx_bh     citext not null default ''  -- category or dish code 编号
);

-- Top-up amounts that bring a bonus. (会员储值)
create table c_hycz (
  id        bigserial primary key,
  hycz_bh   citext not null,                  -- code 编号
  hycz_mc   citext not null default '',       -- name 名称
  hycz_czje numeric(18,4) not null default 0, -- amount paid 储值金额
  hycz_zsje numeric(18,4) not null default 0, -- bonus 赠送金额
  unique (hycz_bh)
);

-- Other top-up settings; no or one row. (会员储值其它设置)
create table c_hyczqtsz (
  id          bigserial primary key,
  qtsz_zdbl   numeric(18,4) not null default 0, -- factor for all other amounts 折兑比例; 0 = none
  qtsz_xgzdje integer not null default 0        -- 1 = the credited amount may be edited 修改折兑金额
);

-- Movements of stored value. (会员储值记录)
create table c_hyczjl (
  id          bigserial primary key,
  hycz_bh     citext not null,                  -- number 编号: yymmdd + branch (2, only memberhall) + operator code + 4 digits
  hycz_hybh   citext not null default '',       -- member 会员编号
  hycz_czje   numeric(18,4) not null default 0, -- paid 储值金额
  hycz_sjcrje numeric(18,4) not null default 0, -- credited 实际存入金额; negative = taken off
  hycz_lx     citext not null default '',       -- 类型: 充值交费, 套餐交费, 转账扣除, 转账增加, 会员充值交费, 导入余额
  hycz_fkfs   citext not null default '',       -- payment method's name 付款方式
  hycz_rq     citext not null default '',       -- time 日期
  hycz_czy    citext not null default '',       -- operator's name
  hycz_bz     citext not null default '',       -- note 备注
  hycz_dqje   numeric(18,4) not null default 0, -- balance afterwards 当前金额
  hycz_fdmc   citext not null default '',       -- branch 分店名称; only memberhall
  unique (hycz_bh)
);
create index on c_hyczjl (hycz_hybh);
create index on c_hyczjl (hycz_rq);

-- Count and time packages. (会员计次)
create table c_hyjc (
  id          bigserial primary key,
  hyjc_bh     citext not null,                  -- code 编号
  hyjc_mc     citext not null default '',       -- name 名称
  hyjc_zdczje numeric(18,4) not null default 0, -- price 最低充值金额; 0 = any
  hyjc_zt     integer not null default 1,       -- 状态: 1 usable
  unique (hyjc_bh)
);

-- Items of a package. (会员计次明细)
create table c_hyjcmx (
  id            bigserial primary key,
  hyjcmx_hyjcbh citext not null default '', -- package 会员计次编号
  hyjcmx_cpbh   citext not null default '', -- dish 菜品编号
  hyjcmx_lx     integer not null default 0, -- 类型: 0 count, 1 time
  hyjcmx_xcxs   integer not null default 0, -- 限次限时: 0 limited, 1 unlimited for some days
  hyjcmx_xcxssl integer not null default 0, -- uses, minutes or days 限次限时数量
  hyjcmx_dckc   integer not null default 1, -- taken each time 单次扣除
  hyjcmx_bz     citext not null default ''  -- description 备注
);

-- Count and time cards that members hold: one row for each item bought. (会员计次记录)
create table c_hyjcjl (
  id            bigserial primary key,
  hyjcjl_hybh   citext not null default '',       -- member 会员编号
  hyjcjl_cpbh   citext not null default '',       -- dish 菜品编号
  hyjcjl_lx     integer not null default 0,       -- 类型: 0 count card, 1 time card
  hyjcjl_xcxs   integer not null default 0,       -- 限次限时: 0 limited, 1 unlimited for some days
  hyjcjl_xcxssl numeric(18,4) not null default 0, -- uses or minutes left, or days bought 限次限时数量
  hyjcjl_dckc   integer not null default 1,       -- taken each time 单次扣除
  hyjcjl_czy    citext not null default '',       -- operator's name
  hyjcjl_rq     citext not null default '',       -- bought at 日期
  hyjcjl_hyczbh citext not null default '',       -- the payment in c_hyczjl; empty = not paid for
  hyjcjl_bz     citext not null default ''        -- remark
);
create index on c_hyjcjl (hyjcjl_hybh);

-- What settlements did to a member's account that a clearing has removed since: one row for each member. (会员结转)
create table c_hyjz (
  hyjz_hybh citext primary key,                 -- member 会员编号
  hyjz_knje numeric(18,4) not null default 0,   -- change of stored value 卡内金额
  hyjz_xfje numeric(18,4) not null default 0,   -- spent 消费金额
  hyjz_jf   numeric(18,4) not null default 0    -- points 积分
);

-- Movements of points. (会员积分记录)
create table c_hyjfjl (
  id          bigserial primary key,
  hyjfjl_hybh citext not null default '',       -- member 会员编号
  hyjfjl_rq   citext not null default '',       -- time 日期
  hyjfjl_jfzj numeric(18,4) not null default 0, -- points added 积分增加
  hyjfjl_jfjs numeric(18,4) not null default 0, -- points taken 积分减少
  hyjfjl_dqjf numeric(18,4) not null default 0, -- points afterwards 当前积分
  hyjfjl_czy  citext not null default '',       -- operator's name
  hyjfjl_bz   citext not null default ''        -- remark
);
create index on c_hyjfjl (hyjfjl_hybh);

-- Card replacements. (会员换卡)
create table c_hyhk (
  id         bigserial primary key,
  hyhk_bh    citext not null,            -- number 编号
  hyhk_jhykh citext not null default '', -- old card 旧会员卡号
  hyhk_xhykh citext not null default '', -- new card 新会员卡号
  hyhk_bz    citext not null default '', -- remark
  hyhk_czy   citext not null default '', -- operator's name
  hyhk_rq    citext not null default '', -- time 日期
  unique (hyhk_bh)
);

-- Transfers between members. (会员转账)
create table c_hyzz (
  id          bigserial primary key,
  hyzz_bh     citext not null,                  -- number 编号
  hyzz_hybh   citext not null default '',       -- giver 会员编号
  hyzz_zrhybh citext not null default '',       -- receiver 转入会员编号
  hyzz_zrje   numeric(18,4) not null default 0, -- amount 转入金额
  hyzz_rq     citext not null default '',       -- time 日期
  hyzz_czy    citext not null default '',       -- operator's name
  hyzz_bz     citext not null default '',       -- remark
  unique (hyzz_bh)
);

-- ===== Stock =====

-- Goods types. (商品类型)
create table s_splx (
  id      bigserial primary key,
  splx_bh citext not null,            -- code 编号
  splx_mc citext not null default '', -- name 名称
  splx_bz citext not null default '', -- note 备注
  unique (splx_bh)
);

-- Goods (物料). (商品信息)
create table s_spxx (
  id         bigserial primary key,
  spxx_bh    citext not null,                  -- code 编号: GN + yymmdd + operator code + 4 digits, or typed
  spxx_mc    citext not null default '',       -- name 名称
  spxx_jm    citext not null default '',       -- mnemonic 简码
  spxx_txm   citext not null default '',       -- barcode 条形码
  spxx_lxbh  citext not null default '',       -- type 类型编号; may be empty
  spxx_dw    citext not null default '',       -- base unit 单位, by name
  spxx_dj    numeric(18,4) not null default 0, -- unit cost 单价; proposed on new lines
  spxx_kcxx  numeric(18,4) not null default 0, -- alarm below 库存下限
  spxx_bzq   numeric(18,4) not null default 0, -- shelf life in days 保质期
  spxx_zjxs  integer not null default 0,       -- 1 = sold as it is, through a linked dish 直接销售
  spxx_xsbh  citext not null default '',       -- that dish 销售编号
  spxx_fkcck integer not null default 0,       -- 负库存出库: 1 = the front desk refuses to sell beyond stock
  spxx_jy    integer not null default 0,       -- 禁用: 1 = no longer used
  spxx_bz    citext not null default '',       -- note 备注
  unique (spxx_bh)
);

-- Big and small unit of a goods item. (单位转换)
create table c_dwzh (
  id           bigserial primary key,
  dwzh_spbh    citext not null,                  -- goods 商品编号
  dwzh_xdw     citext not null default '',       -- small unit 小单位; may be empty
  dwzh_xdwzhbl numeric(18,4) not null default 0, -- small units in one base unit 小单位转换比例; 0 = none
  dwzh_ddw     citext not null default '',       -- big unit 大单位; may be empty
  dwzh_ddwzhbl numeric(18,4) not null default 0, -- base units in one big unit 大单位转换比例; 0 = none
  unique (dwzh_spbh)
);

-- Warehouses. (仓库信息)
create table s_ckxx (
  id        bigserial primary key,
  ckxx_bh   citext not null,            -- code 编号
  ckxx_mc   citext not null default '', -- name 名称
  ckxx_mr   integer not null default 0, -- 1 = default 默认, at most one
  ckxx_jy   integer not null default 0, -- 禁用: 1 = no longer used
  ckxx_bz   citext not null default '', -- note 备注
  ckxx_xtnz integer not null default 0, -- 1 = built in 系统内置
  unique (ckxx_bh)
);

-- Stock: one row for each warehouse and goods item. (库存)
create table s_kc (
  id      bigserial primary key,
  kc_ckbh citext not null,                  -- warehouse 仓库编号
  kc_spbh citext not null,                  -- goods 商品编号
  kc_sl   numeric(18,4) not null default 0, -- quantity 数量 in base units; may be negative
  kc_cbj  numeric(18,4) not null default 0, -- average unit cost 成本价
  kc_fdbh citext not null default '',       -- always empty
  unique (kc_ckbh, kc_spbh)
);
create index on s_kc (kc_spbh);

-- Stock documents. (单据信息)
create table s_djxx (
  id          bigserial primary key,
  djxx_bh     citext not null,                  -- number 编号: RK, CK or DB + yyyymmdd + operator code + 5 digits
  djxx_lx     integer not null default 0,       -- 类型: 0 期初建账, 1 采购入库, 2 销售退货, 3 领料退回, 4 消耗退回, 5 盘盈, 6 销售出库, 7 采购退货, 8 领料出库, 9 消耗出库, 10 盘亏, 11 调拨
  djxx_kdrq   citext not null default '',       -- document date 开单日期; on opening balances and settlements with the time, so compare the first 10 characters
  djxx_ywdwbh citext not null default '',       -- partner 业务单位编号 (s_wldw; types 3, 4, 8, 9: c_cpbm); empty on counts, opening balances and transfers
  djxx_ywdwmc citext not null default '',       -- its name; filters compare it
  djxx_yfje   numeric(18,4) not null default 0, -- payable 应付金额
  djxx_sfje   numeric(18,4) not null default 0, -- paid 实付金额; supplier payments add to it
  djxx_yhje   numeric(18,4) not null default 0, -- discount 优惠金额; likewise
  djxx_sl     numeric(18,4) not null default 0, -- 数量: number of lines; total quantity on counts, opening balances and settlements
  djxx_rkckbh citext not null default '',       -- warehouse 入库仓库编号, also of issues; a transfer's receiving warehouse by NAME; empty on settlements
  djxx_ckckbh citext not null default '',       -- 出库仓库编号: a transfer's issuing warehouse by NAME; the warehouse on settlements; else empty
  djxx_jbr    citext not null default '',       -- handler's name 经办人
  djxx_czrq   citext not null default '',       -- saved at 操作日期
  djxx_czy    citext not null default '',       -- operator's name 操作员
  djxx_bz     citext not null default '',       -- note 备注
  djxx_fdbh   citext not null default '',       -- always empty
  djxx_jzdbh  citext not null default '',       -- settlement that made the document 结账单编号
  unique (djxx_bh)
);
create index on s_djxx (djxx_kdrq);
create index on s_djxx (djxx_jzdbh);
create index on s_djxx (djxx_lx, djxx_kdrq); -- nearly all are the settlements' consumption
create index on s_djxx (djxx_ywdwbh) where djxx_lx in (1, 2, 5, 6, 7, 10);

-- Lines of stock documents. (单据明细)
create table s_djmx (
  id          bigserial primary key,
  djmx_bh     citext not null default '',       -- document
  djmx_spbh   citext not null default '',       -- goods 商品编号
  djmx_spmc   citext not null default '',       -- its name then
  djmx_dw     citext not null default '',       -- base unit 单位
  djmx_dj     numeric(18,4) not null default 0, -- unit price 单价
  djmx_zsl    numeric(18,4) not null default 0, -- quantity 总数量 in base units; never signed, the type gives the direction
  djmx_zje    numeric(18,4) not null default 0, -- amount 总金额
  djmx_jbdw   citext not null default '',       -- base unit 基本单位
  djmx_jbdwsl numeric(18,4) not null default 0, -- entered in base units 基本单位数量
  djmx_ddw    citext not null default '',       -- big unit 大单位
  djmx_ddwsl  numeric(18,4) not null default 0, -- entered in big units 大单位数量
  djmx_xdw    citext not null default '',       -- small unit 小单位
  djmx_xdwsl  numeric(18,4) not null default 0, -- entered in small units 小单位数量
  djmx_czy    citext not null default '',       -- operator's name
  djmx_ckbh   citext not null default '',       -- warehouse 仓库编号
  djmx_lx     integer not null default 0,       -- 类型 of the document; transfers: 11 out, 12 in
  djmx_cb     numeric(18,4) not null default 0, -- unit cost afterwards 成本
  djmx_dqsl   numeric(18,4),                    -- stock afterwards 当前数量; null = settled goods without a stock row
  djmx_rq     citext not null default ''        -- date 日期, as djxx_kdrq
);
create index on s_djmx (djmx_bh);
create index on s_djmx (djmx_spbh, djmx_ckbh, djmx_lx);
create index on s_djmx (djmx_rq);

-- Stock counts: a sheet is the rows of one warehouse, time and state. (库存盘点)
create table s_kcpd (
  id        bigserial primary key,
  kcpd_ckbh citext not null default '',       -- warehouse 仓库编号
  kcpd_rq   citext not null default '',       -- time 日期, with seconds on sheets
  kcpd_ygmc citext not null default '',       -- who counted, by name 员工名称
  kcpd_bz   citext not null default '',       -- note 备注
  kcpd_zt   integer not null default 0,       -- 状态: 0 sheet, 1 posted
  kcpd_spbh citext not null default '',       -- goods 商品编号
  kcpd_kcsl numeric(18,4) not null default 0, -- stock then 库存数量
  kcpd_pdsl numeric(18,4) not null default 0, -- counted 盘点数量
  kcpd_pdzt integer not null default 0,       -- 盘点状态: 0 not counted yet, 1 counted, 2 counted before the stock last moved
  kcpd_czy  citext not null default ''        -- operator's name
);
create index on s_kcpd (kcpd_ckbh, kcpd_rq);
create index on s_kcpd (kcpd_zt, kcpd_rq);

-- Purchase plans. (计划采购单)
create table s_jhcgd (
  id         bigserial primary key,
  jhcgd_bh   citext not null,            -- number 编号: yymmdd + operator code + 4 digits
  jhcgd_mc   citext not null default '', -- plan name 名称
  jhcgd_rq   citext not null default '', -- made at 日期
  jhcgd_ygbh citext not null default '', -- handler 员工编号
  jhcgd_czy  citext not null default '', -- operator's name
  jhcgd_bz   citext not null default '', -- description 备注
  unique (jhcgd_bh)
);

-- Lines of purchase plans. (计划采购单明细)
create table s_jhcgdmx (
  id              bigserial primary key,
  jhcgdmx_jhcgdbh citext not null default '',       -- plan
  jhcgdmx_spbh    citext not null default '',       -- goods 商品编号
  jhcgdmx_dw      citext not null default '',       -- base unit 单位
  jhcgdmx_dj      numeric(18,4) not null default 0, -- unit price 单价
  jhcgdmx_sl      numeric(18,4) not null default 0, -- quantity 数量 in base units
  jhcgdmx_jbdw    citext not null default '',       -- base unit 基本单位
  jhcgdmx_jbsl    numeric(18,4) not null default 0, -- entered in base units 基本数量
  jhcgdmx_ddw     citext not null default '',       -- big unit 大单位
  jhcgdmx_dsl     numeric(18,4) not null default 0, -- entered in big units 大数量
  jhcgdmx_xdw     citext not null default '',       -- small unit 小单位
  jhcgdmx_xsl     numeric(18,4) not null default 0  -- entered in small units 小数量
);
create index on s_jhcgdmx (jhcgdmx_jhcgdbh);

-- Suppliers and customers. (往来单位)
create table s_wldw (
  id        bigserial primary key,
  wldw_bh   citext not null,                  -- code 编号: yymmdd + operator code + 4 digits
  wldw_lx   integer not null default 0,       -- 类型: 0 supplier 供货商, 1 customer 客户
  wldw_mc   citext not null default '',       -- name 名称
  wldw_mcjm citext not null default '',       -- mnemonic 名称简码, at most 50 letters
  wldw_lxr  citext not null default '',       -- contact 联系人
  wldw_lxdh citext not null default '',       -- telephone 联系电话
  wldw_lxdz citext not null default '',       -- address 联系地址
  wldw_qcje numeric(18,4) not null default 0, -- opening debt 期初欠款; only shown
  wldw_mr   integer not null default 0,       -- 1 = default of its type 默认
  wldw_jy   integer not null default 1,       -- 1 = USABLE, unlike ckxx_jy and spxx_jy
  wldw_bz   citext not null default '',       -- note 备注
  wldw_fdbh citext not null default '',       -- always empty
  unique (wldw_bh)
);

-- Payments to suppliers. (供货商付款)
create table s_ghsfk (
  id           bigserial primary key,
  ghsfk_bh     citext not null,                  -- number 编号: yymmdd + operator code + 4 digits
  ghsfk_fkrq   citext not null default '',       -- date 付款日期
  ghsfk_ghsbh  citext not null default '',       -- supplier 供货商编号
  ghsfk_fkje   numeric(18,4) not null default 0, -- paid 付款金额
  ghsfk_yhje   numeric(18,4) not null default 0, -- discount 优惠金额
  ghsfk_jbr    citext not null default '',       -- handler's name 经办人
  ghsfk_djxxbh citext not null default '',       -- document paid 单据信息编号
  ghsfk_bz     citext not null default '',       -- note 备注
  ghsfk_czy    citext not null default '',       -- operator's name
  unique (ghsfk_bh)
);
create index on s_ghsfk (ghsfk_djxxbh);

-- ===== Bookings =====

-- Bookings: one row for each booked table. (预订信息)
create table c_ydxx (
  id          bigserial primary key,
  ydxx_id     citext not null,                  -- number: yymmdd + operator code + 4 digits
  ydxx_ctbh   citext not null default '',       -- table 餐台编号
  ydxx_khmc   citext not null default '',       -- customer 客户名称
  ydxx_lxdh   citext not null default '',       -- phone 联系电话
  ydxx_ydsd   citext not null default '',       -- meal period's NAME 预订时段
  ydxx_ydsj   citext not null default '',       -- arrival 预订时间
  ydxx_tjsj   citext not null default '',       -- saved at 添加时间
  ydxx_xfrs   integer not null default 0,       -- guests of the whole booking 消费人数
  ydxx_blsc   integer not null default 30,      -- minutes 保留时长: shown so long before the arrival, held so long after it
  ydxx_ydyj   numeric(18,4) not null default 0, -- deposit of the whole booking 预订押金
  ydxx_ygmc   citext not null default '',       -- employee's name 员工名称
  ydxx_bzxx   citext not null default '',       -- note 备注信息
  ydxx_czy    citext not null default '',       -- operator's name
  ydxx_zt     integer not null default 0,       -- 状态: 0 预订, 1 过期 (over or taken up), 2 退订
  ydxx_ydcpbh citext not null default '',       -- group of ordered dishes 预订菜品编号; may be empty
  ydxx_zh     citext not null default '',       -- ties the tables of one booking 组号: ydxx_id of the first; empty for a single table
  unique (ydxx_id)
);
create index on c_ydxx (ydxx_ydsj);
create index on c_ydxx (ydxx_ydsj) where ydxx_zt = 0;
create index on c_ydxx (ydxx_zh);
create index on c_ydxx (ydxx_tjsj);
create index on c_ydxx (ydxx_lxdh);
create index on c_ydxx (ydxx_ydcpbh);

-- Dishes ordered with a booking. (预订菜品)
create table c_ydcp (
  id        bigserial primary key,
  ydcp_bh   citext not null default '',       -- group: yymmdd + operator code + 4 digits
  ydcp_cpbh citext not null default '',       -- dish 菜品编号
  ydcp_sl   numeric(18,4) not null default 0, -- quantity 数量
  ydcp_dj   numeric(18,4) not null default 0, -- price 单价
  ydcp_bz   citext not null default '',       -- note 备注
  ydcp_sfxy integer not null default 0        -- 1 = the price was agreed with the guests 是否协议价; 0: the table's menu says it
);
create index on c_ydcp (ydcp_bh);

-- Calls that the caller-ID box reported. (客户来电)
create table c_khld (
  id      bigserial primary key,
  ld_khdh citext not null default '', -- caller's number 客户电话
  ld_rq   citext not null default '', -- time 日期
  ld_khmc citext not null default ''  -- caller's name 客户名称; empty = unknown
);
create index on c_khld (ld_rq);

-- ===== Printing =====

-- Ticket styles of kitchen and dish-check. (小票样式)
create table c_xpys1 (
  id            bigserial primary key,
  xpys1_mc      citext not null,             -- style name 名称
  xpys1_lx      integer not null,            -- 类型: 0 kitchen, 1 dish-check
  xpys1_kd      integer not null default 32, -- line width 宽度 in GBK bytes
  xpys1_xtnz    integer not null default 0,  -- 1 = built in 系统内置
  xpys1_djlx    integer not null default 0,  -- type of the ticket 单据类型
  xpys1_sxh     integer not null default 0,  -- running number 顺序号
  xpys1_czy     integer not null default 0,  -- operator 操作员
  xpys1_ctbh    integer not null default 0,  -- table 餐台
  xpys1_bkrs    integer not null default 0,  -- guests 宾客人数
  xpys1_dysj    integer not null default 0,  -- time 打印时间
  xpys1_xmmc    integer not null default 0,  -- dish 项目名称
  xpys1_xmmckd  integer not null default 0,  -- width of this column
  xpys1_xmdj    integer not null default 0,  -- unit price 项目单价
  xpys1_xmdjkd  integer not null default 0,  -- width
  xpys1_zhdj    integer not null default 0,  -- discounted price 折后单价
  xpys1_zhdjkd  integer not null default 0,  -- width
  xpys1_xmsl    integer not null default 0,  -- quantity 项目数量
  xpys1_xmslkd  integer not null default 0,  -- width
  xpys1_xmje    integer not null default 0,  -- amount 项目金额
  xpys1_xmjekd  integer not null default 0,  -- width
  xpys1_yhhje   integer not null default 0,  -- discounted amount 优惠后金额
  xpys1_yhhjekd integer not null default 0,  -- width
  xpys1_xmdw    integer not null default 0,  -- unit 项目单位
  xpys1_xmdwkd  integer not null default 0,  -- width
  xpys1_zzyq    integer not null default 0,  -- cooking request 制作要求
  xpys1_dymxbt  integer not null default 0,  -- column headings 打印明细标题
  unique (xpys1_lx, xpys1_mc)
);

-- Receipt styles: nineteen rows each, in the order of id. (小票样式)
create table c_xpys2 (
  id           bigserial primary key,
  xpys2_mc     citext not null,             -- style name 名称
  xpys2_kd     integer not null default 32, -- line width 宽度 in GBK bytes, the same on all rows of a style
  xpys2_nr     citext not null,             -- item 内容: one of nineteen keys
  xpys2_nrsfxs integer not null default 0,  -- 1 = printed 是否显示
  xpys2_nrcd   integer not null default 0,  -- width 长度
  xpys2_nrszh  integer not null default 0,  -- header line 所在行; 0 = column of the dish lines
  xpys2_nrsx   integer not null default 0,  -- place in the line or among the columns 顺序
  xpys2_xtnz   integer not null default 0,  -- 1 = built in 系统内置
  unique (xpys2_mc, xpys2_nr)
);

-- The receipt style that an operator is editing. (临时小票)
create table c_tempxp (
  id           bigserial primary key,
  xpys2_mc     citext not null default '',  -- as in c_xpys2
  xpys2_kd     integer not null default 32, -- likewise
  xpys2_nr     citext not null,             -- likewise
  xpys2_nrsfxs integer not null default 0,  -- likewise
  xpys2_nrcd   integer not null default 0,  -- likewise
  xpys2_nrszh  integer not null default 0,  -- likewise
  xpys2_nrsx   integer not null default 0,  -- likewise
  xpys2_czy    citext not null,             -- operator's name
  unique (xpys2_czy, xpys2_nr)
);

-- Sample lines for previews; never changed. (小票数据)
create table c_xpsj (
  id            bigserial primary key,
  bkkdmx_cpmc   citext not null default '',       -- dish 菜品名称
  bkkdmx_cpsl   numeric(18,4) not null default 0, -- quantity; negative = returned
  bkkdmx_cpdj   numeric(18,4) not null default 0, -- unit price
  bkkdmx_cpdzl  numeric(18,4) not null default 1, -- discount rate
  bkkdmx_cpdzdj numeric(18,4) not null default 0, -- discounted price
  bkkdmx_cpdw   citext not null default '',       -- unit
  bkkdmx_cpxlbh citext not null default '',       -- small category
  bkkdmx_cpdlbh citext not null default '',       -- big category
  bkkdmx_kssj   citext not null default '',       -- ordered at
  bkkdmx_zzyq   citext not null default '',       -- cooking request
  cpxl_mc       citext not null default '',       -- small category's name
  cpdl_mc       citext not null default ''        -- big category's name
);

-- Lines of the receipt that an operator prints from the settlement screen. (临时小票数据)
create table c_tempxpsj (
  id      bigserial primary key,
  ctmc    citext not null default '',       -- table name 餐台名称
  xmbh    citext not null default '',       -- dish 项目编号
  xmmc    citext not null default '',       -- dish with its marks 项目名称, at most 20 GBK bytes
  xmtxm   citext not null default '',       -- barcode 项目条形码
  xmsl    numeric(18,4) not null default 0, -- quantity 项目数量
  xmdw    citext not null default '',       -- unit 项目单位
  xmyj    numeric(18,4) not null default 0, -- price before discount 项目原价
  xmdj    numeric(18,4) not null default 0, -- discounted price 项目单价
  xmdzl   numeric(18,4) not null default 1, -- discount rate 项目打折率
  xmje_zq numeric(18,4) not null default 0, -- amount before discount 折前
  xmje_zh numeric(18,4) not null default 0, -- amount after discount 折后
  xmyhje  numeric(18,4) not null default 0, -- discount amount 优惠金额
  xmdlbh  citext not null default '',       -- big category
  xmxlbh  citext not null default '',       -- small category
  xmdlmc  citext not null default '',       -- its name
  xmxlmc  citext not null default '',       -- its name
  czy     citext not null default ''        -- operator's name
);
create index on c_tempxpsj (czy);

-- Where tickets of one kind and small category go. (小票分类打印)
create table c_xpfldy (
  id             bigserial primary key,
  xpfldy_lx      integer not null,           -- 类型: 0 kitchen, 1 dish-check
  xpfldy_cpxlbh  citext not null,            -- small category 菜品小类编号
  xpfldy_sfdy    integer not null default 0, -- 1 = printed 是否打印
  xpfldy_xpys1mc citext not null default '', -- ticket style 小票样式名称
  xpfldy_xpdyj   citext not null default '', -- printer 小票打印机: name of the queue, or dyjxx_mc in network printing
  xpfldy_xpdyjpp citext not null default '', -- its brand as text 打印机品牌; unknown = 通用打印机
  xpfldy_zddy    integer not null default 1, -- 1 = one ticket for all dishes 总单打印
  xpfldy_zddysl  integer not null default 1, -- its copies
  xpfldy_zddyzt  integer not null default 0, -- its size: 0 正常, 1 倍高, 2 倍宽, 3 both
  xpfldy_fddy    integer not null default 0, -- 1 = a ticket for each dish 分单打印
  xpfldy_fddysl  integer not null default 1, -- their copies
  xpfldy_fddyzt  integer not null default 0, -- their size
  xpfldy_dykhsl  integer not null default 3, -- empty lines after a ticket 空行数量
  xpfldy_dytxm   integer not null default 0, -- 1 = barcodes 打印条形码
  xpfldy_zdqz    integer not null default 0, -- 1 = cut 自动切纸
  unique (xpfldy_lx, xpfldy_cpxlbh)
);

-- Queue of kitchen and dish-check tickets; never emptied. (小票队列)
create table c_xpdl (
  id          bigserial primary key,
  xpdl_lx     integer not null default 0, -- 类型: 0 kitchen, 1 dish-check
  xpdl_bh     integer not null default 0, -- as xpdl_sxh
  xpdl_sxh    integer not null default 0, -- running number 顺序号: highest of the kind + 1; may repeat
  xpdl_xpbt   citext not null default '', -- title 小票标题: 增菜, 退菜, 催菜, 转台 …
  xpdl_xpys   citext not null default '', -- ticket style 小票样式
  xpdl_dyjmc  citext not null default '', -- printer 打印机名称
  xpdl_dyjpp  citext not null default '', -- its brand as text 打印机品牌
  xpdl_zddy   integer not null default 0, -- 1 = one ticket for all dishes 总单打印
  xpdl_fddy   integer not null default 0, -- 1 = a ticket for each dish 分单打印; exactly one of the two is 1
  xpdl_zddyzt integer not null default 0, -- size: 0 正常, 1 倍高, 2 倍宽, 3 both
  xpdl_fddyzt integer not null default 0, -- size, likewise
  xpdl_dykhsl integer not null default 0, -- empty lines, already in the text
  xpdl_dytxm  integer not null default 0, -- 1 = has barcodes
  xpdl_zdqz   integer not null default 0, -- 1 = has cuts
  xpdl_dynr   citext not null default '', -- text to print 打印内容, lines ended by CR LF
  xpdl_dyzt   integer not null default 0, -- 打印状态: 0 waiting, 1 printed
  xpdl_dycs   integer not null default 0, -- times printed 打印次数
  xpdl_dysj   citext not null default '', -- printed at 打印时间; empty while waiting
  xpdl_tjsj   citext not null default '', -- queued at 提交时间
  xpdl_czy    citext not null default ''  -- operator's name 操作员
);
create index on c_xpdl (xpdl_lx, xpdl_sxh);
create index on c_xpdl (xpdl_tjsj) where xpdl_dyzt = 0;

-- ===== Settings and log =====

-- Settings of the whole house; always one row, only ever updated. (系统设置)
create table c_xtsz (
  id           bigserial primary key,
  xtsz_wyfkssj citext not null default '00:00', -- midnight rate from 午夜房开始时间 HH:MM
  xtsz_wyfjssj citext not null default '12:00'  -- until 午夜房结束时间 HH:MM
);

-- The company; always one row, only ever updated. (系统信息)
create table c_xtxx (
  id        bigserial primary key,
  xtxx_dwmc citext not null default '', -- name 单位名称
  xtxx_dwdh citext not null default '', -- telephone 单位电话
  xtxx_dzxx citext not null default '', -- e-mail 电子信箱
  xtxx_lxdz citext not null default ''  -- address 联系地址
);

-- SMS account and member messages; always one row. (短信设置)
create table c_sms (
  id         bigserial primary key,
  sms_name   citext not null default '', -- account 短信账号
  sms_pass   citext not null default '', -- its password, scrambled
  sms_net    integer not null default 0, -- line 网络线路: 0 网通, 1 电信
  sms_srtx   integer not null default 0, -- 1 = birthday messages 生日提醒
  sms_srnr   citext not null default '', -- their template
  sms_srtxsj integer not null default 0, -- days ahead 生日提醒时间
  sms_hycz   integer not null default 0, -- 1 = top-up messages 会员充值
  sms_hycznr citext not null default '', -- their template
  sms_hyxf   integer not null default 0, -- 1 = spending messages 会员消费
  sms_hyxfnr citext not null default '', -- their template
  sms_hyxflx integer not null default 0  -- who gets them: 0 all, 1 who paid with stored value, 2 all others
);

-- Messages waiting to be sent. (短信状态)
create table c_smszt (
  id  bigserial primary key,
  tel citext not null default '', -- number, scrambled
  nr  citext not null default '', -- text 内容
  zt  integer not null default 0, -- 状态: 0 waiting, 1 sent, 2 failed
  bz  citext not null default '', -- kind: 会员充值, 会员消费, 生日提醒
  cs  integer not null default 0, -- how often the gateway refused it 次数
  sj  timestamptz not null default '-infinity' -- not tried before 时间
);
create index on c_smszt (id) where zt = 0;

-- Messages sent. (短信记录)
create table c_smsjl (
  id  bigserial primary key,
  rq  citext not null default '', -- time 日期, with seconds
  tel citext not null default '', -- number, or one on each line
  nr  citext not null default '', -- text 内容
  zt  citext not null default '', -- result as text 状态
  bz  citext not null default ''  -- kind 备注
);

-- Reminders. (提醒)
create table c_tx (
  id      bigserial primary key,
  tx_txsj citext not null default '',   -- when, as text 提醒时间
  tx_txdx citext not null default '-1', -- for whom 提醒对象: operator code; -1 = everybody
  tx_txnr citext not null default '',   -- text 提醒内容, up to 800 characters
  tx_txfs integer not null default 1,   -- 提醒方式: 1 once, 2 weekly, 3 monthly, 4 yearly, 5 daily, 6 every so many hours and minutes
  tx_czy  citext not null default '',   -- who edited it last, by name 操作员
  tx_tjsj citext not null default '',   -- edited at 添加时间
  tx_txbz integer not null default 0    -- always 0
);

-- System log. (系统日志)
create table c_xtrz (
  id          bigserial primary key,
  xtrz_rq     citext not null default '', -- time 日期
  xtrz_lx     citext not null default '', -- kind 类型: 操作员登录, 宾客开台 …
  xtrz_nr     citext not null default '', -- text 内容
  xtrz_czy    citext not null default '', -- operator's name 操作员
  xtrz_yyzdmc citext not null default '', -- operating point's name 营业站点名称
  xtrz_rjmc   citext not null default '', -- program 软件名称
  xtrz_mkmc   citext not null default '', -- module 模块名称: 系统登录, 前台营业 …
  xtrz_jsjmc  citext not null default ''  -- computer 计算机名称
);
create index on c_xtrz (xtrz_rq);

-- ===== Between the programs =====

-- Who is logged in where. A row counts only while the session that made it lives.
create table c_online (
  id        bigserial primary key,
  uid       citext not null,                                 -- operator code
  u_name    citext not null default '',                      -- operator's name
  soft_name citext not null,                                 -- module: 餐饮前台, 会员管理, 预订管理, 库存管理
  ip_add    citext not null default '',                      -- address of the station
  dlsj      timestamp(3) not null default localtimestamp(3), -- logged in at 登录时间, by the server's clock
  pos_id    citext,                                          -- text that c_p_poslogout looks for; null in our programs
  unique (uid, soft_name)
);

-- One-time tokens that hand an operator over to a sibling program.
create table c_handover (
  id        bigserial primary key,
  token     citext not null,                                 -- random text
  czy_bh    citext not null default '',                      -- operator handed over
  yyzd_bh   citext not null default '',                      -- operating point handed over
  soft_name citext not null default '',                      -- module that may use it
  made      timestamp(3) not null default localtimestamp(3), -- made at, by the server's clock
  unique (token)
);

-- What the head office hasn't heard of a member yet. A trigger on c_hygl notes stored value and state, HeadOffice::Owe the rest. (会员变动)
create table c_hybd (
  id        bigserial primary key,
  hybd_hybh citext not null,                  -- member
  hybd_knje numeric(18,4) not null default 0, -- change of stored value 卡内金额
  hybd_sfje numeric(18,4) not null default 0, -- change of what of it was paid in 实付金额
  hybd_xfje numeric(18,4) not null default 0, -- change of the amount spent 消费金额
  hybd_jf   numeric(18,4) not null default 0, -- change of points 积分
  hybd_zt   integer,                          -- new state 状态; null = unchanged
  hybd_xg   jsonb not null default '{}',      -- changed columns of c_hygl with their new values 修改; m_zbh = all his sub-cards
  unique (hybd_hybh)
);

-- What a branch sends to its head office: stored with the change that it tells of, emptied once it is heard. (会员发送)
create table c_hyfs (
  id        bigserial primary key,
  hyfs_bz   uuid not null default gen_random_uuid(), -- mark 标志
  hyfs_jl   jsonb not null default '{}',             -- records for the head office 记录: rows by table; one of c_hysc deletes its member
  hyfs_bd   jsonb not null default '[]',             -- rows taken from c_hybd 变动
  hyfs_zt   integer not null default 0               -- 状态: 0 waiting, 1 heard
);
create index on c_hyfs (id) where hyfs_zt = 0;

-- The numbers of deleted members. They are never given again. (会员删除)
create table c_hysc (
  hysc_hybh citext primary key -- member
);

-- At the head office: its branches. (分店信息)
create table c_fdxx (
  fdxx_bh citext primary key, -- number, which heads those of its members
  fdxx_mc citext not null     -- name 店名
);

-- Numbers of deleted bills and settlements, which are never given again. Written by triggers. (删除编号)
create table c_scbh (
  scbh_bm citext not null,      -- table 表名
  scbh_bh citext not null,      -- code or number
  scbh_sj timestamptz not null, -- deleted at 时间
  primary key (scbh_bm, scbh_bh)
);

-- At the head office: the marks of what it has heard from its branches. (会员接收)
create table c_hyjs (
  hyjs_bz uuid primary key -- mark 标志
);

-- The random mark of each connection's latest transaction. After a commit that got no answer, it is there or it isn't. (提交标志)
create table c_tjbz (
  tjbz_bz uuid primary key,                   -- mark 标志
  tjbz_sj timestamptz not null default now() -- stored at 时间
);
