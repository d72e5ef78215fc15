-- A busy house after a few years: 200 tables of which half are taken, 2,000 dishes, a million bill lines, 50,000 old bookings.

insert into c_ctxx (ctxx_bh, ctxx_mc, ctxx_jm, ctxx_ctlxbh, ctxx_ctqybh, ctxx_rnrs, ctxx_ctzt)
  select 'T' || n, '大厅' || n || '号', 'DT' || n, '002', '00' || 2 + n % 3, 4, n % 2 from generate_series(1, 180) n;

insert into c_cpxx (cpxx_bh, cpxx_mc, cpxx_jm, cpxx_dw, cpxx_dlbh, cpxx_xlbh, cpxx_bzdj, cpxx_hydj, cpxx_dbh)
  select 'P' || n, '菜品' || n, 'CP' || n, '份', '02', '0' || 2 + n % 6, 10 + n % 90, 9 + n % 90, 1000 + n from generate_series(1, 1960) n;
insert into c_cdmx (cdmx_cdbh, cdmx_cpbh, cdmx_cpbzdj, cdmx_cphydj)
  select '00000000000001', cpxx_bh, cpxx_bzdj, cpxx_hydj from c_cpxx where cpxx_bh like 'P%';

-- Ten lines a bill. The last hundred are still open.
insert into c_bkkd (bkkd_bh, bkkd_ctqybh, bkkd_ctbh, bkkd_zctmc, bkkd_bkrs, bkkd_jdsj, bkkd_sfzd, bkkd_jzdbh, bkkd_czy, bkkd_fwy)
  select 'KD' || to_char(day, 'YYMMDD') || '0002' || to_char(n % 100 + 1, 'FM0000'), '002', 'T' || n % 180 + 1, '大厅' || n % 180 + 1 || '号', 4,
         to_char(day, 'YYYY-MM-DD') || ' 18:30', 0, 'JZ' || n, '小张', '1001,1002'
    from generate_series(1, 99900) n cross join lateral (select current_date - (1000 - n / 100) as day) d;
insert into c_bkkd (bkkd_bh, bkkd_ctqybh, bkkd_ctbh, bkkd_zctmc, bkkd_bkrs, bkkd_jdsj, bkkd_czy, bkkd_fwy)
  select 'KD' || to_char(current_date, 'YYMMDD') || '0002' || to_char(n, 'FM0000'), ctxx_ctqybh, ctxx_bh, ctxx_mc, 4,
         to_char(localtimestamp, 'YYYY-MM-DD HH24:MI'), '小张', '1001,1002'
    from (select row_number() over (order by id) as n, * from c_ctxx where ctxx_ctzt = 1) taken;
insert into c_bkkdmx (bkkdmx_bh, bkkdmx_kssj, bkkdmx_cpbh, bkkdmx_cpmc, bkkdmx_cpxlbh, bkkdmx_cpdw, bkkdmx_cpsl, bkkdmx_cpdj, bkkdmx_cpdzdj,
                      bkkdmx_cpzje, bkkdmx_cphcsl, bkkdmx_czy, bkkdmx_cpzt)
  select bkkd_bh, bkkd_jdsj, cpxx_bh, cpxx_mc, cpxx_xlbh, cpxx_dw, 1, cpxx_bzdj, cpxx_bzdj, cpxx_bzdj, 1, bkkd_czy, 2
    from c_bkkd cross join generate_series(1, 10) line join c_cpxx on cpxx_bh = 'P' || (c_bkkd.id * 7 + line * 13) % 1960 + 1;

insert into c_ydxx (ydxx_id, ydxx_ctbh, ydxx_ydsj, ydxx_blsc, ydxx_zt)
  select 'Y' || n, 'T' || n % 180 + 1, to_char(localtimestamp - n * interval '20 minutes', 'YYYY-MM-DD HH24:MI'), 30, 1 from generate_series(1, 50000) n;

vacuum analyze;
