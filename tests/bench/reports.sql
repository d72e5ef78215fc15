-- The old bills of the busy house get their settlements, and the waiters a commission plan.

update c_bkkd set bkkd_jzsj = left(bkkd_jdsj, 11) || '20:00', bkkd_ldsj = left(bkkd_jdsj, 11) || '20:00' where bkkd_sfzd = 0 and bkkd_jzsj = '';
insert into c_bkjz (bkjz_bh, bkjz_jzrq, bkjz_ctmclb, bkjz_bkrs, bkjz_xfzje, bkjz_ysje, bkjz_ssje, bkjz_xjfk, bkjz_czy)
  select bkkd_jzdbh, bkkd_jzsj, bkkd_zctmc, bkkd_bkrs, 500, 500, 500, 500, bkkd_czy from c_bkkd where bkkd_sfzd = 0 on conflict do nothing;
insert into c_ygtc (ygtc_famc, ygtc_yglxbh, ygtc_tcjebl, ygtc_zd_cp, ygtc_cpbh)
  select '方案', yglx_bh, 0.02, (dish = '')::integer, dish from c_yglx, unnest('{"",P1,P2,P3}'::text[]) dish;

vacuum analyze;
