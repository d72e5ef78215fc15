-- 柳岸小馆, a small restaurant in which every function has something to show.
-- It is put into a new database after the upgrade, and goes when the operator clears the data.

-- Codes of 14 characters belong to a day long ago, so that they never meet a number that is drawn.
create function pg_temp.Code(number bigint) returns text language sql as $$ select '0001010001' || to_char(number, 'FM0000') $$;
-- The first rights of a part of the suite, without some of them.
create function pg_temp.Rights(number integer, variadic without integer[] default '{}') returns text language sql as $$
  select string_agg(case when n <= number and n <> all (without) then '1' else '0' end, '' order by n) from generate_series(1, 200) n
$$;

update c_xtxx set xtxx_dwmc = '柳岸小馆';

-- ===== Staff: nobody has a password =====

insert into c_ygbm (ygbm_bh, ygbm_mc) values (pg_temp.Code(1), '餐厅部');
insert into c_yglx (yglx_bh, yglx_mc) values (pg_temp.Code(1), '服务员');
insert into c_ygxx (ygxx_bh, ygxx_mc, ygxx_mcjm, ygxx_xb, ygxx_yglxbh, ygxx_ygbmbh)
select person.*, yglx_bh, ygbm_bh from c_yglx, c_ygbm, (values
  ('1001', '王小梅', 'WXM', '女'),
  ('1002', '李小强', 'LXQ', '男'),
  ('1003', '陈小静', 'CXJ', '女')
) person;

insert into c_czyqx (czyqx_bh, czyqx_mc) values (pg_temp.Code(1), '收银员'), (pg_temp.Code(2), '领班');
insert into c_czyqxnr (czyqxnr_bh, czyqxnr_cyqt, czyqxnr_glsz, czyqxnr_hygl, czyqxnr_ydgl, czyqxnr_kcgl) values
  (pg_temp.Code(1), pg_temp.Rights(74, 27, 28, 33, 37, 38, 39, 41, 62, 63, 64, 65, 66, 67, 68),
                    pg_temp.Rights(0), pg_temp.Rights(0), pg_temp.Rights(0), pg_temp.Rights(0)),
  (pg_temp.Code(2), pg_temp.Rights(74, 41), pg_temp.Rights(20, 11), pg_temp.Rights(36), pg_temp.Rights(18), pg_temp.Rights(20));
insert into c_czy (czy_bh, czy_mc, czy_qxzbh, czy_kqdje, czy_kdzbl) values
  ('0002', '小张', pg_temp.Code(1), 0, 1),
  ('0003', '小刘', pg_temp.Code(2), 200, 0.8);

-- ===== Dishes =====

insert into c_dw (dw_mc, dw_xh, dw_syfw) values -- 0 goods and dishes, 1 goods, 2 dishes
  ('份', 1, 2), ('碗', 2, 2), ('扎', 3, 2), ('壶', 4, 2), ('位', 5, 2), ('斤', 6, 0), ('瓶', 7, 0), ('听', 8, 0), ('箱', 9, 1);

insert into c_cpdl (cpdl_bh, cpdl_mc) values ('02', '菜品'), ('03', '酒水');
insert into c_cpxl (cpxl_bh, cpxl_mc, cpxl_ssdlbh) values
  ('02', '凉菜', '02'), ('03', '热菜', '02'), ('04', '水产', '02'), ('05', '汤羹', '02'),
  ('06', '主食', '02'), ('07', '点心', '02'), ('08', '酒水', '03'), ('09', '套餐', '02');

-- A dish's code begins with its category. Its short number is spread over the days of the month in the same way.
insert into c_cpxx (cpxx_bh, cpxx_mc, cpxx_jm, cpxx_bzdj, cpxx_hydj, cpxx_dw, cpxx_xlbh, cpxx_dlbh, cpxx_dbh, cpxx_cbj)
select dish.*, cpxl_bh, cpxl_ssdlbh, cpxl_bh || '0' || right(code, 2), price * 0.4 from (values
  ('0201', '凉拌黄瓜',   'LBHG',   16,  14, '份'),
  ('0202', '皮蛋豆腐',   'PDDF',   18,  16, '份'),
  ('0203', '口水鸡',     'KSJ',    32,  28, '份'),
  ('0204', '蒜泥白肉',   'SNBR',   36,  32, '份'),
  ('0205', '老醋花生',   'LCHS',   15,  13, '份'),
  ('0301', '宫保鸡丁',   'GBJD',   38,  34, '份'),
  ('0302', '鱼香肉丝',   'YXRS',   34,  30, '份'),
  ('0303', '麻婆豆腐',   'MPDF',   24,  21, '份'),
  ('0304', '回锅肉',     'HGR',    42,  38, '份'),
  ('0305', '红烧肉',     'HSR',    58,  52, '份'),
  ('0306', '糖醋里脊',   'TCLJ',   42,  38, '份'),
  ('0307', '水煮牛肉',   'SZNR',   62,  56, '份'),
  ('0308', '番茄炒蛋',   'FQCD',   22,  19, '份'),
  ('0309', '酸辣土豆丝', 'SLTDS',  18,  16, '份'),
  ('0310', '干煸豆角',   'GBDJ',   26,  23, '份'),
  ('0311', '手撕包菜',   'SSBC',   20,  18, '份'),
  ('0401', '清蒸鲈鱼',   'QZLY',   68,  62, '斤'),
  ('0402', '水煮鱼',     'SZY',    78,  70, '份'),
  ('0403', '油焖大虾',   'YMDX',   88,  79, '份'),
  ('0404', '香辣蟹',     'XLX',   128, 115, '份'),
  ('0501', '番茄蛋汤',   'FQDT',   16,  14, '份'),
  ('0502', '酸辣汤',     'SLT',    18,  16, '份'),
  ('0503', '老鸭汤',     'LYT',    68,  61, '份'),
  ('0601', '米饭',       'MF',      2,   2, '碗'),
  ('0602', '扬州炒饭',   'YZCF',   22,  20, '份'),
  ('0603', '牛肉面',     'NRM',    26,  23, '碗'),
  ('0604', '葱油拌面',   'CYBM',   16,  14, '碗'),
  ('0605', '水饺',       'SJ',     24,  21, '份'),
  ('0701', '小笼包',     'XLB',    18,  16, '份'),
  ('0702', '南瓜饼',     'NGB',    22,  20, '份'),
  ('0703', '春卷',       'CJ',     16,  14, '份'),
  ('0801', '啤酒',       'PJ',      8,   7, '瓶'),
  ('0802', '可乐',       'KL',      6,   5, '听'),
  ('0803', '酸梅汤',     'SMT',    12,  10, '扎'),
  ('0804', '鲜榨橙汁',   'XZCZ',   26,  23, '扎'),
  ('0805', '菊花茶',     'JHC',    28,  25, '壶'),
  ('0806', '茶位',       'CW',      3,   3, '位'),
  ('0901', '双人套餐',   'SRTC',   68,  62, '份'),
  ('0902', '四人套餐',   'SRTC',  178, 160, '份')
) dish (code, name, mnemonic, price, member_price, unit) join c_cpxl on cpxl_bh = left(code, 2) order by code;

update c_cpxx set cpxx_sfxycz = 1, cpxx_sfsjc = 1 where cpxx_mc = '清蒸鲈鱼';
update c_cpxx set cpxx_sfgq = 1, cpxx_gqsl = 5 where cpxx_mc = '老鸭汤';
update c_cpxx set cpxx_sflsgq = 1 where cpxx_mc = '春卷';
update c_cpxx set cpxx_sftcxm = 1, cpxx_sfdytcmx = 1 where cpxx_xlbh = '09';

insert into c_cdmx (cdmx_cdbh, cdmx_cpbh, cdmx_cpbzdj, cdmx_cphydj)
  select '00000000000001', cpxx_bh, cpxx_bzdj, cpxx_hydj from c_cpxx order by id;
insert into c_tjcp (tjcp_cdbh, tjcp_cpbh, tjcp_bzdj, tjcp_hydj, tjcp_txgsl, tjcp_zxgsl, tjcp_xq) -- Monday to Friday
  select '00000000000001', cpxx_bh, 58, 52, 10, 2, '12345' from c_cpxx where cpxx_mc = '水煮鱼';

-- Set menus.
insert into c_cpcf (cpcf_cpbh, cpcf_cfbh, cpcf_cflx, cpcf_cfsl)
select menu.cpxx_bh, dish.cpxx_bh, 1, quantity from (values
  ('双人套餐', '宫保鸡丁',   1),
  ('双人套餐', '酸辣土豆丝', 1),
  ('双人套餐', '番茄蛋汤',   1),
  ('双人套餐', '米饭',       2),
  ('四人套餐', '红烧肉',     1),
  ('四人套餐', '水煮鱼',     1),
  ('四人套餐', '麻婆豆腐',   1),
  ('四人套餐', '手撕包菜',   1),
  ('四人套餐', '酸辣汤',     1),
  ('四人套餐', '米饭',       4)
) part (menu, dish, quantity) join c_cpxx menu on menu.cpxx_mc = part.menu join c_cpxx dish on dish.cpxx_mc = part.dish
 order by menu.id, dish.id;

-- Drinks come from the bar, everything else from the kitchen.
insert into c_cpbm (cpbm_bh, cpbm_mc) values (pg_temp.Code(1), '吧台');
insert into c_cpfamx (cpfamx_cpfabh, cpfamx_cpxlbh, cpfamx_cpbmbh, cpfamx_cpckbh)
  select '00000000000001', cpxl_bh, case cpxl_bh when '08' then pg_temp.Code(1) else '00000000000001' end, '00000000000001'
    from c_cpxl order by id;

insert into c_jcsd (jcsd_bh, jcsd_mc, jcsd_kssj, jcsd_qc)
select pg_temp.Code(number), name, start, '就餐时段：' || name || '，开始时间：' || start || '。'
  from (values (1, '早餐', '06:00'), (2, '午餐', '10:30'), (3, '晚餐', '16:30')) period (number, name, start);
insert into c_zzyq (zzyq_bh, zzyq_mc, zzyq_jm) values
  ('01', '少辣', 'SL'), ('02', '不要香菜', 'BYXC'), ('03', '少盐', 'SY'), ('04', '打包', 'DB'), ('05', '等叫', 'DJ'), ('06', '忌口', 'JK'),
  ('07', '过敏', 'GM'), ('08', '不辣', 'BL'), ('09', '不要葱', 'BYC'), ('10', '不要蒜', 'BYS');
insert into c_tcyy (tcyy_bh, tcyy_mc) values ('01', '上菜太慢'), ('02', '点错了'), ('03', '口味不合');
insert into c_zcyy (zcyy_bh, zcyy_mc) values ('01', '老顾客'), ('02', '过生日');
insert into c_mdyy (mdyy_bh, mdyy_mc) values ('01', '店庆'), ('02', '菜品问题');

-- ===== Tables =====

insert into c_ctqy (ctqy_bh, ctqy_mc) values ('002', '大厅'), ('003', '包厢'), ('004', '庭院');
update c_yyzd set yyzd_ssbmbh = pg_temp.Code(1) where yyzd_bh = '00000000000001';
insert into c_yyzdqy (yyzdqy_zdbh, yyzdqy_qybh) select '00000000000001', ctqy_bh from c_ctqy where ctqy_xtnz = 0 order by id;

-- Private rooms have a minimum charge, a service fee, and tea for each guest.
insert into c_fwffa (fwffa_bh, fwffa_mc, fwffa_jflx, fwffa_jfje, fwffa_fdje) values (pg_temp.Code(1), '包厢服务费', '按消费金额', 0.1, 100);
insert into c_ctlx (ctlx_bh, ctlx_mc, ctlx_cdbh, ctlx_zdxfje, ctlx_fwfabh, ctlx_zdjdlx) values
  ('002', '散台', '00000000000001', 0, '', 0),
  ('003', '包厢', '00000000000001', 300, pg_temp.Code(1), 2);
insert into c_zdjd (zdjd_ctlxbh, zdjd_cpbh, zdjd_cpsl) select '003', cpxx_bh, 1 from c_cpxx where cpxx_mc = '茶位';

insert into c_ctxx (ctxx_bh, ctxx_mc, ctxx_jm, ctxx_ctqybh, ctxx_ctlxbh, ctxx_rnrs, ctxx_sfpt, ctxx_dbh)
select code, name, mnemonic, area, type, seats, shared, to_char(1 + row_number() over (order by area, length(code), code), 'FM000') from (
  select 'A' || n, 'A' || n, 'A' || n, '002', '002', case when n > 8 then 8 else 4 end, (n > 8)::integer from generate_series(1, 10) n
  union all
  select 'C' || n, 'C' || n, 'C' || n, '004', '002', 4, 0 from generate_series(1, 5) n
  union all
  select room.*, '003', '003', 10, 0
    from (values ('B1', '牡丹', 'MD'), ('B2', '荷花', 'HH'), ('B3', '桂花', 'GH'), ('B4', '梅花', 'MH'), ('B5', '兰花', 'LH')) room
) place (code, name, mnemonic, area, type, seats, shared) order by area, length(code), code;

-- ===== Goods and stock =====

insert into s_wldw (wldw_bh, wldw_lx, wldw_mc, wldw_mcjm, wldw_mr) values (pg_temp.Code(1), 0, '城南粮油批发', 'CNLYPF', 1);
insert into s_splx (splx_bh, splx_mc) values (pg_temp.Code(1), '食材'), (pg_temp.Code(2), '酒水');
insert into s_spxx (spxx_bh, spxx_mc, spxx_jm, spxx_dw, spxx_dj, spxx_kcxx, spxx_lxbh)
select goods.*, splx_bh from (values
  ('101', '鸡胸肉', 'JXR', '斤',  12,  5),
  ('102', '五花肉', 'WHR', '斤',  18,  8),
  ('103', '鲈鱼',   'LY',  '斤',  28,  5),
  ('104', '土豆',   'TD',  '斤',   2, 10),
  ('105', '鸡蛋',   'JD',  '斤',   5,  5),
  ('106', '大米',   'DM',  '斤',   3, 20),
  ('107', '啤酒',   'PJ',  '瓶',   4, 24),
  ('108', '可乐',   'KL',  '听', 2.5, 24)
) goods (code, name, mnemonic, unit, cost, alarm) join s_splx on splx_mc = case unit when '斤' then '食材' else '酒水' end order by code;

-- Drinks are bought by the case and sold as they are, never beyond stock.
update s_spxx set spxx_zjxs = 1, spxx_fkcck = 1, spxx_xsbh = cpxx_bh from c_cpxx where cpxx_mc = spxx_mc;
insert into c_dwzh (dwzh_spbh, dwzh_ddw, dwzh_ddwzhbl) values ('107', '箱', 12), ('108', '箱', 24);

-- What one portion of a dish uses.
insert into c_cpcf (cpcf_cpbh, cpcf_cfbh, cpcf_cflx, cpcf_cfsl)
select cpxx_bh, spxx_bh, 0, quantity from (values
  ('宫保鸡丁',   '鸡胸肉', 0.5),
  ('口水鸡',     '鸡胸肉', 0.6),
  ('红烧肉',     '五花肉', 1),
  ('回锅肉',     '五花肉', 0.6),
  ('清蒸鲈鱼',   '鲈鱼',   1),
  ('酸辣土豆丝', '土豆',   0.8),
  ('番茄炒蛋',   '鸡蛋',   0.5),
  ('番茄蛋汤',   '鸡蛋',   0.2),
  ('米饭',       '大米',   0.2),
  ('啤酒',       '啤酒',   1),
  ('可乐',       '可乐',   1)
) recipe (dish, goods, quantity) join c_cpxx on cpxx_mc = dish join s_spxx on spxx_mc = goods order by c_cpxx.id;
update c_cpxx set cpxx_sfyzhcf = 1 where cpxx_bh in (select cpcf_cpbh from c_cpcf);

-- Each goods item has its opening balance: the stock, and the document that explains it.
insert into s_kc (kc_ckbh, kc_spbh, kc_sl, kc_cbj)
select '00000000000001', spxx_bh, quantity, spxx_dj
  from (values ('101', 20), ('102', 30), ('103', 15), ('104', 40), ('105', 25), ('106', 100), ('107', 120), ('108', 8)) stock (code, quantity)
  join s_spxx on spxx_bh = code order by code;
insert into s_djxx (djxx_bh, djxx_lx, djxx_kdrq, djxx_czrq, djxx_sl, djxx_rkckbh, djxx_czy, djxx_bz)
  select 'RK200001010001' || to_char(id, 'FM00000'), 0, '2000-01-01 00:00', '2000-01-01 00:00', kc_sl, kc_ckbh, 'admin', '期初建账'
    from s_kc order by id;
insert into s_djmx (djmx_bh, djmx_lx, djmx_rq, djmx_czy, djmx_ckbh, djmx_spbh, djmx_spmc, djmx_dw, djmx_jbdw, djmx_ddw,
                    djmx_dj, djmx_cb, djmx_zsl, djmx_jbdwsl, djmx_dqsl, djmx_zje)
  select djxx_bh, djxx_lx, djxx_kdrq, djxx_czy, djxx_rkckbh, spxx_bh, spxx_mc, spxx_dw, spxx_dw, coalesce(dwzh_ddw, ''),
         kc_cbj, kc_cbj, kc_sl, kc_sl, kc_sl, kc_sl * kc_cbj
    from s_djxx join s_kc on s_kc.id = s_djxx.id join s_spxx on spxx_bh = kc_spbh left join c_dwzh on dwzh_spbh = spxx_bh
   order by s_kc.id;

-- ===== Tickets: files in folders beside the programs, until there are printers =====

-- A cook gets a ticket for each dish, the bar one for all drinks, and so does the pass, where served dishes are ticked off.
insert into c_xpfldy (xpfldy_lx, xpfldy_cpxlbh, xpfldy_sfdy, xpfldy_xpys1mc, xpfldy_xpdyjpp, xpfldy_xpdyj,
                      xpfldy_fddy, xpfldy_zddy, xpfldy_zddyzt, xpfldy_fddyzt, xpfldy_dykhsl, xpfldy_zdqz)
  select kind, cpxl_bh, 1, '80mm大字样式', '通用打印机', './tickets/' || place || '/',
         (place = 'kitchen')::integer, (place <> 'kitchen')::integer, 3, 3, 3, 1
    from generate_series(0, 1) kind, c_cpxl,
         lateral (select case when kind = 1 then 'pass' when cpxl_bh = '08' then 'bar' else 'kitchen' end) target (place)
   where cpxl_xtnz = 0 order by kind, cpxl_bh;

-- ===== Members: their telephones reach nobody =====

insert into c_yhfa (yhfa_bh, yhfa_mc, yhfa_zddzbl) values (pg_temp.Code(1), '会员九折', 0.9);
insert into c_yhfamx (yhfamx_fabh, yhfamx_yhlx, yhfamx_xmbh, yhfamx_dzbl) values (pg_temp.Code(1), 0, '03', 1); -- drinks at full price
insert into c_hyjffa (hyjffa_bh, hyjffa_mc, hyjffa_jffs, hyjffa_xfje, hyjffa_jf, hyjffa_bz) values
  (pg_temp.Code(1), '消费积分', 1, 1, 1, '每消1.00元积1分');
insert into c_hyjb (hyjb_bh, hyjb_mc, hyjb_yhfabh, hyjb_jffabh) values
  (pg_temp.Code(1), '金卡', pg_temp.Code(1), pg_temp.Code(1)),
  (pg_temp.Code(2), '普通卡', '', pg_temp.Code(1));
insert into c_hycz (hycz_bh, hycz_mc, hycz_czje, hycz_zsje) values (pg_temp.Code(1), '充500送50', 500, 50), (pg_temp.Code(2), '充1000送150', 1000, 150);

insert into c_hygl (m_bh, m_kh, m_mc, m_mcjm, m_xb, m_knje, m_jf, m_csrq, m_csrq_zt, m_yddh, m_sfje, m_lxbh, m_jrrq, m_czy)
select member.*, balance, hyjb_bh, '2000-01-01', 'admin' from (values
  ('0000000001', '800001', '张先生', 'ZXS', '男', 1000,   1200, '1980-05-01', 0, '10000000001'),
  ('0000000002', '800002', '李女士', 'LNS', '女', 350.50,  860, '1985-08-15', 1, '10000000002'), -- lunar
  ('0000000003', '800003', '赵先生', 'ZXS', '男', 0,        45, '',           0, '10000000003'),
  ('0000000004', '800004', '孙女士', 'SNS', '女', 200,       0, '1992-12-31', 0, '10000000004')
) member (code, card, name, mnemonic, sex, balance) join c_hyjb on hyjb_mc = case when code <= '0000000002' then '金卡' else '普通卡' end order by code;
