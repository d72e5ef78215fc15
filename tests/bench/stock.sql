-- The stock of a busy house: 3,000 goods, and 100,000 documents of three lines over 1,000 days. Nine of ten are what settlements used.

insert into s_spxx (spxx_bh, spxx_mc, spxx_jm, spxx_txm, spxx_dw, spxx_dj, spxx_kcxx, spxx_lxbh)
  select 'GN' || 24010100010000 + n, '物料' || n, 'WL' || n, 6900000000000 + n, '斤', 1 + n % 50, 10, (select min(splx_bh) from s_splx)
    from generate_series(1, 3000) n;
insert into s_kc (kc_ckbh, kc_spbh, kc_sl, kc_cbj) select '00000000000001', spxx_bh, id % 200, spxx_dj from s_spxx where spxx_bh like 'GN%';

insert into s_djxx (djxx_bh, djxx_lx, djxx_kdrq, djxx_czrq, djxx_ywdwbh, djxx_ywdwmc, djxx_yfje, djxx_rkckbh, djxx_czy)
  select case when bought then 'RK' else 'CK' end || to_char(day, 'YYYYMMDD') || '0002' || to_char(n % 100 + 1, 'FM00000'),
         case when bought then 1 else 9 end, to_char(day, 'YYYY-MM-DD'), to_char(day, 'YYYY-MM-DD') || ' 18:30',
         '00000000000001', '默认出品部', 30, '00000000000001', '小张'
    from generate_series(0, 99999) n cross join lateral (select current_date - (999 - n / 100) as day, n % 10 = 0 as bought) d;
insert into s_djmx (djmx_bh, djmx_lx, djmx_rq, djmx_ckbh, djmx_spbh, djmx_spmc, djmx_dw, djmx_dj, djmx_zsl, djmx_zje)
  select djxx_bh, djxx_lx, djxx_kdrq, djxx_rkckbh, 'GN' || 24010100010000 + goods, '物料' || goods, '斤', 5, 2, 10
    from s_djxx cross join generate_series(1, 3) line cross join lateral (select (id * 7 + line * 1009) % 3000 + 1 as goods) g
   where djxx_lx <> 0 order by id;

vacuum analyze
