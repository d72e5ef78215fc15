-- A busy house after 1,000 days: 200 tables of which half are taken, 2,000 dishes, 20 waiters, a million bill lines,
-- 100,000 settlements and stock documents, 3,000 goods, 50,000 members, 50,000 old bookings and 300,000 rows of the log.

-- ===== Tables, staff, goods and dishes =====

insert into c_ctxx (ctxx_bh, ctxx_mc, ctxx_jm, ctxx_ctlxbh, ctxx_ctqybh, ctxx_rnrs, ctxx_ctzt)
  select 'T' || n, '大厅' || n || '号', 'DT' || n, '002', '00' || 2 + n % 3, 4, (n % 9 < 5)::integer from generate_series(1, 180) n;

insert into c_ygxx (ygxx_bh, ygxx_mc, ygxx_mcjm, ygxx_yglxbh)
  select 2000 + n, '服务员' || n, 'FWY' || n, (select min(yglx_bh) from c_yglx) from generate_series(0, 19) n;

insert into s_spxx (spxx_bh, spxx_mc, spxx_jm, spxx_txm, spxx_dw, spxx_dj, spxx_kcxx, spxx_lxbh)
  select 'GN' || 24010100010000 + n, '物料' || n, 'WL' || n, 6900000000000 + n, '斤', 1 + n % 50, 10, (select min(splx_bh) from s_splx)
    from generate_series(1, 3000) n;
insert into s_kc (kc_ckbh, kc_spbh, kc_sl, kc_cbj) select '00000000000001', spxx_bh, 100 + id % 200, spxx_dj from s_spxx where spxx_bh like 'GN%';

-- Each dish takes two goods, and one of a hundred has a special price.
insert into c_cpxx (cpxx_bh, cpxx_mc, cpxx_jm, cpxx_dw, cpxx_dlbh, cpxx_xlbh, cpxx_bzdj, cpxx_hydj, cpxx_cbj, cpxx_dbh, cpxx_sfyzhcf)
  select 'P' || n, '招牌菜品' || n, 'CP' || n, '份', '02', '0' || 2 + n % 6, 10 + n % 90, 9 + n % 90, 4 + n % 30, 1000 + n, 1
    from generate_series(1, 1960) n;
insert into c_cdmx (cdmx_cdbh, cdmx_cpbh, cdmx_cpbzdj, cdmx_cphydj)
  select '00000000000001', cpxx_bh, cpxx_bzdj, cpxx_hydj from c_cpxx where cpxx_bh like 'P%';
insert into c_cpcf (cpcf_cpbh, cpcf_cfbh, cpcf_cflx, cpcf_cfsl)
  select 'P' || n, 'GN' || 24010100010001 + (n + part * 1009) % 3000, 0, 0.5 from generate_series(1, 1960) n, generate_series(1, 2) part;
insert into c_tjcp (tjcp_cdbh, tjcp_cpbh, tjcp_bzdj, tjcp_hydj, tjcp_xq)
  select '00000000000001', 'P' || n, 9, 8, '1234567' from generate_series(100, 1960, 100) n;

-- Waiters earn on their bills, and on every twentieth dish.
insert into c_tcfa (tcfa_mc) values ('方案');
insert into c_ygtc (ygtc_famc, ygtc_yglxbh, ygtc_tcjebl, ygtc_zd_cp, ygtc_cpbh)
  select '方案', yglx_bh, 0.02, (n = 0)::integer, case when n = 0 then '' else 'P' || n end from c_yglx, generate_series(0, 1960, 20) n;

-- ===== Members =====

insert into c_hygl (m_bh, m_kh, m_mc, m_mcjm, m_xb, m_yddh, m_lxbh, m_knje, m_jrrq, m_csrq)
  select to_char(1000 + n, 'FM0000000000'), 1000000 + n, '会员' || n, 'HY' || n, '男', 13000000000 + n, (select min(hyjb_bh) from c_hyjb),
         1000 + n % 900, current_date - n % 1000, date '1970-01-01' + n % 15000 from generate_series(1, 50000) n;
insert into c_hyczjl (hycz_bh, hycz_hybh, hycz_czje, hycz_sjcrje, hycz_fkfs, hycz_rq, hycz_czy)
  select 'CZ' || n, to_char(1000 + n, 'FM0000000000'), 500, 550, '现金', to_char(current_date - n / 10, 'YYYY-MM-DD 12:00'), '小张'
    from generate_series(1, 10000) n;

-- ===== Bills: a hundred a day up to today, and a hundred that are open =====

insert into c_bkkd (bkkd_bh, bkkd_ctqybh, bkkd_ctbh, bkkd_zctmc, bkkd_bkrs, bkkd_jdsj, bkkd_ldsj, bkkd_jzsj, bkkd_sfzd, bkkd_jzdbh,
                    bkkd_czy, bkkd_yyzdbh, bkkd_fwy, bkkd_yxygbh)
  select 'KD' || number, '002', 'T' || n % 180 + 1, '大厅' || n % 180 + 1 || '号', 4, to_char(came, 'YYYY-MM-DD HH24:MI'), paid, paid, 0,
         'JZ' || number, '小张', '00000000000001', 2000 + n % 20 || ',' || 2000 + (n + 1 + n / 20 % 19) % 20,
         case when n % 10 = 0 then '1001' else '' end
    from generate_series(0, 99999) n,
         lateral (select current_date - (999 - n / 100) + interval '11 hours' + n % 100 * interval '6 minutes' as came) arrival,
         lateral (select to_char(came, 'YYMMDD') || '0002' || to_char(n % 100 + 1, 'FM0000') as number,
                         to_char(came + interval '90 minutes', 'YYYY-MM-DD HH24:MI') as paid) settlement;
insert into c_bkkd (bkkd_bh, bkkd_ctqybh, bkkd_ctbh, bkkd_zctmc, bkkd_bkrs, bkkd_jdsj, bkkd_czy, bkkd_yyzdbh, bkkd_fwy)
  select 'KD' || to_char(current_date, 'YYMMDD') || '0003' || to_char(n, 'FM0000'), ctxx_ctqybh, ctxx_bh, ctxx_mc, 4,
         to_char(localtimestamp, 'YYYY-MM-DD HH24:MI'), '小刘', '00000000000001', '1001,1002'
    from (select row_number() over (order by id) as n, * from c_ctxx where ctxx_ctzt = 1 and ctxx_bh like 'T%') taken;

-- Ten lines a bill. Of a hundred settled ones, one is a return and one a gift. Every fifth bill got a tenth off.
insert into c_bkkdmx (bkkdmx_bh, bkkdmx_kssj, bkkdmx_cpbh, bkkdmx_cpjm, bkkdmx_cpmc, bkkdmx_cpxlbh, bkkdmx_cpdw, bkkdmx_cpsl, bkkdmx_cphcsl,
                      bkkdmx_cpdj, bkkdmx_cpdzl, bkkdmx_cpdzdj, bkkdmx_cpzje, bkkdmx_cpcb, bkkdmx_cpywzt, bkkdmx_cpzt, bkkdmx_czy, bkkdmx_jdr,
                      bkkdmx_jdrid, bkkdmx_yyzdbh, bkkdmx_xzbmbh)
  select bkkd_bh, bkkd_jdsj, cpxx_bh, cpxx_jm, cpxx_mc, cpxx_xlbh, cpxx_dw, quantity, greatest(quantity, 0), cpxx_bzdj, rate, cpxx_bzdj * rate,
         case when kind = 2 then 0 else quantity * cpxx_bzdj * rate end, cpxx_cbj, kind, 2, bkkd_czy, '服务员' || c_bkkd.id % 20,
         (select min(id) from c_ygxx where ygxx_bh = '2000') + c_bkkd.id % 20,
         bkkd_yyzdbh, (select min(ygbm_bh) from c_ygbm)
    from c_bkkd cross join generate_series(1, 10) line
   cross join lateral (select case when bkkd_sfzd = 0 and line = 10 and c_bkkd.id % 10 < 3 then c_bkkd.id % 10 else 0 end as kind,
                              case when bkkd_sfzd = 0 and c_bkkd.id % 5 = 0 then 0.9 else 1 end as rate) marks
   cross join lateral (select case when kind = 1 then -1 else 1 end as quantity) portions
    join c_cpxx on cpxx_bh = 'P' || (c_bkkd.id * 11 + line * 13) % 1960 + 1
   order by c_bkkd.id, line;
update c_bkkdmx set bkkdmx_tjdj = bkkdmx_cpdj where bkkdmx_cpbh in (select tjcp_cpbh from c_tjcp);

insert into c_bkkdwl (bkkdwl_bh, bkkdwl_mxid, bkkdwl_dbh, bkkdwl_ckbh, bkkdwl_wlbh, bkkdwl_wlsl, bkkdwl_wlcbj)
  select bkkd_bh, c_bkkdmx.id, '00000000000001', '00000000000001', cpcf_cfbh, sum(cpcf_cfsl), 5
    from c_bkkd join c_bkkdmx on bkkdmx_bh = bkkd_bh join c_cpcf on cpcf_cpbh = bkkdmx_cpbh where bkkdmx_cpywzt <> 1 group by 1, 2, 5;

-- Every fifth guest is a member. Of today's bills his are charged to an account.
insert into c_bkjz (bkjz_bh, bkjz_jzrq, bkjz_jdsj, bkjz_ctmclb, bkjz_bkrs, bkjz_czy, bkjz_hybh, bkjz_xfzje, bkjz_ysje, bkjz_gzje, bkjz_ssje,
                    bkjz_xjfk, bkjz_yhkfk)
  select bkkd_jzdbh, bkkd_jzsj, bkkd_jdsj, bkkd_zctmc, bkkd_bkrs, case when today then 'admin' else bkkd_czy end,
         case when id % 5 > 0 then '000000' when today then '0000000004' else to_char(1001 + id % 50000, 'FM0000000000') end,
         500, 500, owed, 500 - owed, (500 - owed) * (id % 2), (500 - owed) * (1 - id % 2)
    from c_bkkd, lateral (select bkkd_jzsj >= current_date::text::citext as today) day,
         lateral (select case when today and id % 5 = 0 then 100 else 0 end as owed) debt
   where bkkd_sfzd = 0 order by id;
insert into c_jbgl (jbgl_bh, jbgl_rq, jbgl_jczy, jbgl_jczyid)
  select 'JB' || n, to_char(current_date - n, 'YYYY-MM-DD 00:00'), 'admin', 1 from generate_series(999, 0, -1) n;
insert into c_skjl (skjl_czyid, skjl_czy, skjl_rq, skjl_lx, skjl_djbh, skjl_hybh, skjl_fkfs, skjl_je, skjl_jbid)
  select 1, 'admin', bkjz_jzrq, '结账收款', bkjz_bh, bkjz_hybh, case when bkjz_xjfk <> 0 then 0 else 2 end, bkjz_ssje,
         (select id from c_jbgl where jbgl_rq >= bkjz_jzrq order by jbgl_rq limit 1)
    from c_bkjz order by id;
insert into c_skjl (skjl_czyid, skjl_czy, skjl_rq, skjl_lx, skjl_djbh, skjl_hybh, skjl_fkfs, skjl_je, skjl_jbid)
  select 1, 'admin', hycz_rq, '会员充值', hycz_bh, hycz_hybh, 0, hycz_czje, 0 from c_hyczjl order by id;

-- ===== Stock documents of three lines. Nine of ten are what settlements used =====

insert into s_djxx (djxx_bh, djxx_lx, djxx_kdrq, djxx_czrq, djxx_ywdwbh, djxx_ywdwmc, djxx_yfje, djxx_rkckbh, djxx_czy)
  select case when bought then 'RK' else 'CK' end || to_char(day, 'YYYYMMDD') || '0002' || to_char(n % 100 + 1, 'FM00000'),
         case when bought then 1 else 9 end, to_char(day, 'YYYY-MM-DD'), to_char(day, 'YYYY-MM-DD') || ' 18:30',
         '00000000000001', '默认出品部', 30, '00000000000001', '小张'
    from generate_series(0, 99999) n cross join lateral (select current_date - (999 - n / 100) as day, n % 10 = 0 as bought) d;
insert into s_djmx (djmx_bh, djmx_lx, djmx_rq, djmx_ckbh, djmx_spbh, djmx_spmc, djmx_dw, djmx_dj, djmx_zsl, djmx_zje)
  select djxx_bh, djxx_lx, djxx_kdrq, djxx_rkckbh, 'GN' || 24010100010000 + goods, '物料' || goods, '斤', 5, 2, 10
    from s_djxx cross join generate_series(1, 3) line cross join lateral (select (id * 7 + line * 1009) % 3000 + 1 as goods) g
   where djxx_ywdwmc = '默认出品部' and djxx_czy = '小张' and djxx_yfje = 30 order by id;

-- ===== Bookings, past and to come, and the log =====

insert into c_ydxx (ydxx_id, ydxx_ctbh, ydxx_ydsj, ydxx_blsc, ydxx_zt)
  select 'Y' || n, 'T' || n % 180 + 1, to_char(localtimestamp - n * interval '20 minutes', 'YYYY-MM-DD HH24:MI'), 30, 3
    from generate_series(50000, 1, -1) n;
insert into c_ydxx (ydxx_id, ydxx_ctbh, ydxx_lxdh, ydxx_ydsd, ydxx_ydsj)
  select 'N' || n, 'T' || n % 180 + 1, 13000000000 + n, '早餐', to_char(current_date + 1 + n % 29, 'YYYY-MM-DD 08:00')
    from generate_series(1, 2000) n;

insert into c_xtrz (xtrz_rq, xtrz_lx, xtrz_nr, xtrz_czy)
  select to_char(current_date + 1 - n * interval '3 minutes', 'YYYY-MM-DD HH24:MI'), '宾客开台', '餐台：A' || n % 200 || ',宾客人数：4', 'admin'
    from generate_series(300000, 1, -1) n;
