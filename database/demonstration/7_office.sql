-- Shifts, what guests left in the house's care, reminders and the log.

-- ===== Shifts: each leaves a float of 200 to the next =====

create temp table shift as
select ended, pg_temp.Cashier(ended) as giver, pg_temp.Cashier(ended + interval '1 minute') as receiver,
       lag(ended, 1, '-infinity') over (order by ended) as began,
       pg_temp.Stem(ended + interval '1 minute') || '0001' as number
  from (select pg_temp.Today() - days_ago + clock from generate_series(0, pg_temp.Today() - pg_temp.FirstDay()) days_ago,
                                                       unnest('{15:00,22:00,22:30}'::time[]) clock
        union
        select pg_temp.TakeOver()) handover (ended)
 where ended <= pg_temp.TakeOver();

create temp table taking as
select gone as moment, cash, stored, bank_card, voucher, 0 as prepaid, invoiced, charged from settlement
union all
select moment, 0, 0, amount, 0, 0, 0, 0 from repayment
union all
select came, 0, 0, 0, 0, prepaid, 0, 0 from bill
union all
select hycz_rq::text::timestamp, case hycz_fkfs when '现金' then hycz_czje else 0 end, 0, case hycz_fkfs when '银行卡' then hycz_czje else 0 end,
       0, 0, 0, 0 from c_hyczjl where hycz_rq::text >= pg_temp.FirstDay()::text;
create index on taking (moment);

insert into c_jbgl (jbgl_bh, jbgl_rq, jbgl_jczy, jbgl_xczy, jbgl_qbjy, jbgl_xjsk, jbgl_czksk, jbgl_yhksk, jbgl_djqsk, jbgl_bkyfje, jbgl_kfpje,
                    jbgl_gzzje, jbgl_yykzje, jbgl_jbzje, jbgl_sjyyk, jbgl_xfyyk)
select number, pg_temp.Stamp(ended), giver, receiver, carried, took.*, cash + prepaid, cash + prepaid + carried, cash + prepaid + carried - 200, 200
  from shift, lateral (select case when isfinite(began) then 200 else 0 end) float (carried),
       lateral (select coalesce(sum(cash), 0) as cash, coalesce(sum(stored), 0), coalesce(sum(bank_card), 0), coalesce(sum(voucher), 0),
                       coalesce(sum(prepaid), 0) as prepaid, coalesce(sum(invoiced), 0), coalesce(sum(charged), 0)
                  from taking where moment > began and moment <= ended) took
 order by ended;

update c_jbgl set jbgl_jczyid = giver.id, jbgl_xczyid = receiver.id from c_czy giver, c_czy receiver
 where giver.czy_mc = jbgl_jczy and receiver.czy_mc = jbgl_xczy;

insert into c_skjl (skjl_czyid, skjl_czy, skjl_rq, skjl_lx, skjl_djbh, skjl_hybh, skjl_fkfs, skjl_je, skjl_bz, skjl_jbid)
select coalesce(jbgl_jczyid, c_czy.id), coalesce(jbgl_jczy, taker), moment, kind, document, member, way, amount, note,
       case when moment::text < pg_temp.FirstDay()::text then 0 else shift.id end
  from (select bkjz_jzrq, '结账收款', bkjz_bh, bkjz_hybh, bkjz_czy, paid.* from c_bkjz,
               lateral (values (0, bkjz_xjfk, bkjz_jzbz), (1, bkjz_czkfk, bkjz_czkfkbz), (2, bkjz_yhkfk, bkjz_yhkfkbz),
                               (3, bkjz_djqfk, bkjz_djqfkbz), (6, bkjz_gzje + bkjz_hkje, ''), (7, bkjz_fpje, '')) paid
        union all select hyfk_fkrq, '结账收款', hyfk_bh, hyfk_hybh, hyfk_czy, 2, hyfk_yhkfk, hyfk_yhkfkbz from c_hyfk
        union all select hycz_rq, '会员充值', hycz_bh, hycz_hybh, hycz_czy, case hycz_fkfs when '现金' then 0 else 2 end, hycz_czje, hycz_bz
                    from c_hyczjl
        union all select bkkd_jdsj, '宾客押金', bkkd_bh, '', bkkd_czy, 0, bkkd_yjje, '' from c_bkkd)
       money (moment, kind, document, member, taker, way, amount, note)
  join c_czy on czy_mc = taker
  left join lateral (select * from c_jbgl where jbgl_rq >= moment order by jbgl_rq limit 1) shift on true
 where amount <> 0 order by moment, document;

insert into happening
select ended, '交班管理', '操作员交班', format('交班操作员：%s,接班操作员：%s。交班单号：%s', giver, receiver, number), receiver from shift;

-- ===== Bottles and belongings =====

create temp table bottle as
select pg_temp.Numbered(moment, 1) as number, moment, pg_temp.Cashier(moment) as operator, kept.*
  from (values (23, '王建军', '10000000005', '1', '高粱酒', 4, 1), (9, '张先生', '10000000001', '2', '干红葡萄酒', 3, 2),
               (0, '周雅琴', '10000000010', '3', '花雕酒', 2, 0)) kept (days_ago, guest, phone, locker, name, quantity, taken),
       pg_temp.Past(days_ago, '13:05') moment;
insert into c_jcsp (jcsp_bh, jcsp_jcrq, jcsp_bkxm, jcsp_bkdh, jcsp_jcgh, jcsp_dqrq, jcsp_czy)
select number, pg_temp.Stamp(moment), guest, phone, locker, moment::date + 90, operator from bottle;
insert into c_jcspmx (jcspmx_jcdbh, jcspmx_spmc, jcspmx_spdw, jcspmx_jcsl, jcspmx_qzsl, jcspmx_sysl, jcspmx_czy)
select number, name, '瓶', quantity, taken, quantity - taken, operator from bottle;
insert into c_jcspqz (jcspqz_jcdbh, jcspqz_spmc, jcspqz_spdw, jcspqz_qzsl, jcspqz_qzrq, jcspqz_czy)
select number, name, '瓶', taken, pg_temp.Stamp(moment + interval '7 days'), operator from bottle where taken > 0;

insert into c_jcls (jcls_bh, jcls_jcrq, jcls_jcgh, jcls_bkxm, jcls_bkdh, jcls_wpms, jcls_jcr)
select pg_temp.Numbered(moment, 1), pg_temp.Stamp(moment), '5', '陈丽华', '10000000006', '生日蛋糕一盒，需冷藏', pg_temp.Cashier(moment)
  from pg_temp.Lately(70) moment;

-- ===== Reminders: for the cashiers, so that none interrupts the new owner =====

insert into c_tx (tx_txsj, tx_txfs, tx_txdx, tx_txnr, tx_czy, tx_tjsj) values
  ('每天 21:30:00',  5, '0003', '打烊前检查燃气和冰柜。', 'admin', pg_temp.Stamp(pg_temp.Past(40, '10:00'))),
  ('每周1 10:00:00', 2, '0002', '核对上周的挂账单。',     'admin', pg_temp.Stamp(pg_temp.Past(12, '10:00')));

-- ===== The log =====

insert into c_xtrz (xtrz_rq, xtrz_mkmc, xtrz_lx, xtrz_nr, xtrz_czy, xtrz_yyzdmc, xtrz_rjmc, xtrz_jsjmc)
select pg_temp.Stamp(moment), module, kind, words, coalesce(operator, pg_temp.Cashier(moment)), '默认营业站点',
       case module when '库存管理' then module else '餐饮管理' end, '收银台'
  from happening order by moment;

-- The first reports are planned with the tables as they are now.
set local default_statistics_target = 10;
analyze c_bkkd, c_bkkdmx, c_bkkdwl, c_bkjz, c_skjl, s_djxx, s_djmx, c_xtrz;
