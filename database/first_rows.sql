-- What a new database starts with. Columns that aren't named keep their defaults.

-- ===== Who may log in =====

insert into c_czy (czy_bh, czy_mc, czy_qxzbh, czy_kqdje) values ('0001', 'admin', '00000000000001', 9999999999);
insert into c_czyqx (czyqx_bh, czyqx_mc, czyqx_xtnz) values ('00000000000001', '系统管理员', 1);
insert into c_czyqxnr (czyqxnr_bh, czyqxnr_glsz, czyqxnr_cyqt, czyqxnr_hygl, czyqxnr_ydgl, czyqxnr_kcgl)
  values ('00000000000001', rpad(repeat('1', 20), 200, '0'), rpad(repeat('1', 74), 200, '0'), rpad(repeat('1', 36), 200, '0'),
          rpad(repeat('1', 18), 200, '0'), rpad(repeat('1', 20), 200, '0'));

-- ===== Built in: kitchen, warehouse, menu, operating point =====

insert into c_cpbm (cpbm_bh, cpbm_mc, cpbm_xtnz) values ('00000000000001', '默认出品部', 1);
insert into s_ckxx (ckxx_bh, ckxx_mc, ckxx_mr, ckxx_xtnz) values ('00000000000001', '默认仓库', 1, 1);
insert into c_cpfa (cpfa_bh, cpfa_mc, cpfa_mr, cpfa_xtnz) values ('00000000000001', '默认出品方案', 1, 1);
insert into c_cd (cd_bh, cd_mc, cd_mr, cd_xtnz) values ('00000000000001', '默认菜单', 1, 1);
insert into c_yyzd (yyzd_bh, yyzd_mc, yyzd_cpfabh) values ('00000000000001', '默认营业站点', '00000000000001');

-- ===== The house's time zone: that of the computer that holds the data. Each session takes it over =====

do $$ begin execute format('alter database %I set timezone to %L', current_database(), current_setting('timezone')); end $$;

-- ===== Tables that always have one row =====

insert into c_xtsz default values;
insert into c_xtxx default values;
insert into c_sms default values;

-- ===== Payment methods; the fifth is stopped until the house uses it =====

insert into c_fkfs (fkfs_bh, fkfs_mc, fkfs_srlx, fkfs_syfw, fkfs_xh, fkfs_jy, fkfs_xtnz, fkfs_wz) values
  ('00000000000001', '现金',      0, '宾客结账,商品外卖,押金收取,挂账回款,会员充值', 1, 0, 1, 0),
  ('00000000000002', '储值卡',    1, '宾客结账,商品外卖,押金收取,挂账回款',          2, 0, 1, 1),
  ('00000000000003', '银行卡',    1, '宾客结账,商品外卖,押金收取,挂账回款,会员充值', 3, 0, 1, 2),
  ('00000000000004', '代金券',    1, '宾客结账,商品外卖,押金收取,挂账回款,会员充值', 4, 0, 1, 3),
  ('00000000000005', '其它付款1', 1, '宾客结账',                                     5, 1, 0, 4);

-- ===== Tickets and receipts =====

-- The same ticket for the kitchen (0) and the check desk (1).
insert into c_xpys1 (xpys1_lx, xpys1_mc, xpys1_kd, xpys1_xtnz, xpys1_djlx, xpys1_sxh, xpys1_czy, xpys1_ctbh, xpys1_bkrs, xpys1_dysj,
                     xpys1_xmmc, xpys1_xmmckd, xpys1_xmsl, xpys1_xmslkd, xpys1_xmdw, xpys1_xmdwkd, xpys1_xmdjkd, xpys1_zhdjkd,
                     xpys1_xmjekd, xpys1_yhhjekd, xpys1_zzyq, xpys1_dymxbt)
  select kind, '58mm小票样式', 32, 1, 1, 1, 1, 1, 1, 1,
         1, 20, 1, 6, 1, 6, 8, 8,
         8, 8, 1, 1
    from generate_series(0, 1) kind;

insert into c_xpys2 (xpys2_mc, xpys2_kd, xpys2_xtnz, xpys2_nr, xpys2_nrsfxs, xpys2_nrcd, xpys2_nrszh, xpys2_nrsx)
select '58mm小票样式', 32, 1, item.* from (values
  ('账单标识', 1, 32, 1, 1),
  ('结账单号', 1, 32, 2, 1),
  ('餐台名称', 1, 20, 3, 1),
  ('服务生',   0, 32, 4, 1),
  ('宾客人数', 1, 12, 3, 2),
  ('进店时间', 1, 32, 5, 1),
  ('离店时间', 0, 32, 6, 1),
  ('打印时间', 1, 32, 7, 1),
  ('收银员',   1, 32, 8, 1),
  ('项目名称', 1, 12, 0, 1),
  ('项目单价', 1,  7, 0, 2),
  ('折后单价', 0,  8, 0, 3),
  ('折扣',     0,  6, 0, 4),
  ('项目数量', 1,  6, 0, 5),
  ('项目单位', 0,  6, 0, 6),
  ('合计金额', 0,  8, 0, 7),
  ('惠后金额', 1,  7, 0, 8),
  ('优惠金额', 0,  8, 0, 9),
  ('签字区域', 1, 32, 0, 1)
) item;

-- Tickets for wide paper. The first is for print that is twice as high and wide: a line holds seven characters of a dish, its
-- quantity and unit, enough to be read across a kitchen.
insert into c_xpys1 (xpys1_lx, xpys1_mc, xpys1_kd, xpys1_djlx, xpys1_sxh, xpys1_czy, xpys1_ctbh, xpys1_bkrs, xpys1_dysj,
                     xpys1_xmmc, xpys1_xmmckd, xpys1_xmsl, xpys1_xmslkd, xpys1_xmdw, xpys1_xmdwkd, xpys1_zzyq, xpys1_dymxbt)
  select kind, style.name, 48, 1, 1, 1, 1, 1, 1, 1, style.dish, 1, style.quantity, 1, style.unit, 1, style.headings
    from generate_series(0, 1) kind, (values ('80mm大字样式', 15, 5, 4, 0), ('80mm小票样式', 32, 8, 8, 1))
         style (name, dish, quantity, unit, headings);

-- Guests' receipts for wide paper.
insert into c_xpys2 (xpys2_mc, xpys2_kd, xpys2_nr, xpys2_nrsfxs, xpys2_nrcd, xpys2_nrszh, xpys2_nrsx)
select '80mm小票样式', 48, item.* from (values
  ('账单标识', 1, 24, 1, 1),
  ('结账单号', 1, 48, 2, 1),
  ('餐台名称', 1, 24, 3, 1),
  ('服务生',   0, 48, 5, 1),
  ('宾客人数', 1, 24, 3, 2),
  ('进店时间', 1, 24, 4, 1),
  ('离店时间', 0, 48, 6, 1),
  ('打印时间', 1, 24, 4, 2),
  ('收银员',   1, 24, 1, 2),
  ('项目名称', 1, 20, 0, 1),
  ('项目单价', 1,  8, 0, 2),
  ('折后单价', 0,  8, 0, 3),
  ('折扣',     0,  6, 0, 4),
  ('项目数量', 1,  6, 0, 5),
  ('项目单位', 1,  6, 0, 6),
  ('合计金额', 0,  8, 0, 7),
  ('惠后金额', 1,  8, 0, 8),
  ('优惠金额', 0,  8, 0, 9),
  ('签字区域', 1, 48, 0, 1)
) item;

-- Sample lines for previews: gross 115, discount 10, one dish returned.
insert into c_xpsj (bkkdmx_cpmc, bkkdmx_cpsl, bkkdmx_cpdj, bkkdmx_cpdzl, bkkdmx_cpdzdj, bkkdmx_cpdw,
                    bkkdmx_cpxlbh, bkkdmx_cpdlbh, bkkdmx_kssj, bkkdmx_zzyq, cpxl_mc, cpdl_mc) values
  ('凉拌黄瓜',    1, 10,   1, 10, '份', '01', '01', '2013-01-01 11:31', '',     '凉菜', '菜品'),
  ('宫保鸡丁',    1, 30,   1, 30, '份', '02', '01', '2013-01-01 11:32', '',     '热菜', '菜品'),
  ('水煮鱼',      1, 50, 0.8, 40, '份', '02', '01', '2013-01-01 11:33', '少辣', '热菜', '菜品'),
  ('酸辣土豆丝',  1, 18,   1, 18, '份', '02', '01', '2013-01-01 11:34', '',     '热菜', '菜品'),
  ('米饭',        5,  2,   1,  2, '碗', '03', '01', '2013-01-01 11:35', '',     '主食', '菜品'),
  ('啤酒',        3,  5,   1,  5, '瓶', '04', '02', '2013-01-01 11:36', '',     '酒水', '酒水'),
  ('酸辣土豆丝', -1, 18,   1, 18, '份', '02', '01', '2013-01-01 11:50', '',     '热菜', '菜品');
