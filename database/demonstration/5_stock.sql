-- What came into the warehouses, and what left them.

-- The lines of all documents. Those of one type, moment and partner are one document.
create temp table entry (type integer, moment timestamp, partner text, goods text, quantity numeric, price numeric, settlement text default '',
                         warehouse text default '00000000000001');

-- Each settlement has a document for each department.
insert into entry (type, moment, partner, goods, quantity, settlement)
select 9, settlement.gone, department, goods, sum(quantity), settlement.number
  from used join bill on bill.id = bill join settlement using (party) group by 2, 3, 4, 6;

-- Fresh goods come every other morning and the rest once a week, in whole packs: enough until the next delivery.
create temp table supply (goods, supplier, days, pack) as values
  ('101', 2, 2, 5), ('102', 2, 2, 5), ('105', 2, 2, 5), ('109', 2, 2, 5), ('103', 3, 2, 5), ('110', 3, 2, 10), ('111', 3, 2, 5),
  ('104', 1, 7, 20), ('106', 1, 7, 50), ('107', 4, 7, 12), ('108', 4, 7, 24);
insert into entry (type, moment, partner, goods, quantity, price)
select 1, pg_temp.Today() - days_ago + time '00:00', pg_temp.Code(supplier), goods, packs * pack,
       round(spxx_dj * (0.92 + pg_temp.Luck(goods || days_ago, 'price') * 0.16)::numeric, 1)
  from (select goods, supplier, pack, days_ago, need, sum(need) over (partition by goods order by days_ago desc) as so_far
          from (select goods, supplier, pack, (pg_temp.Today() - came::date + days - 1) / days * days as days_ago, sum(quantity) as need
                  from used join bill on bill.id = bill join supply using (goods) group by 1, 2, 3, 4) needs) running
  join s_spxx on spxx_bh::text = goods,
       lateral (select ceil(so_far / pack) - ceil((so_far - need) / pack) + (so_far = need)::integer * 2) delivery (packs)
 where packs > 0;
update entry set moment = greatest(moment, least(moment + interval '8 hours 30 minutes', pg_temp.Present() - interval '150 minutes')) where type = 1;

-- Oil and sauce lie in the dry store, from which the kitchen draws them.
insert into entry (type, moment, partner, goods, quantity, price, warehouse)
select type, pg_temp.Past(days_ago, clock), partner, goods, quantity * times, null, pg_temp.Code(1)
  from (values ('112', 40), ('113', 6)) dry (goods, quantity),
       (values (1, 21, time '09:00', pg_temp.Code(1), 3.5), (8, 7, '09:30', '00000000000001', 1)) habit (type, days, clock, partner, times),
       generate_series(63, 0, -days) days_ago;

-- Everything else happened once.
insert into entry (type, moment, partner, goods, quantity, price, warehouse)
select type, pg_temp.Past(days_ago, clock::time), partner, goods, quantity, price, coalesce(warehouse, '00000000000001') from (values
  (7,  9, '10:00', pg_temp.Code(3),  '103',  3, null, null),             -- back to the supplier
  (3,  6, '21:00', '00000000000001', '113',  2, null, pg_temp.Code(1)),  -- back from the kitchen
  (6,  5, '15:30', pg_temp.Code(5),  '107', 24, 5,    null),             -- sold to a neighbour,
  (2,  2, '15:30', pg_temp.Code(5),  '107',  6, 5,    null),             -- who brings some back
  (11, 0, '09:40', '',               '112', 20, null, pg_temp.Code(1)),  -- moved from the dry store
  (12, 0, '09:40', '',               '112', 20, null, null),             -- to the kitchen's
  (10, 31, '22:00', '',              '105',  2, null, null),             -- counted: too little
  (10, 0, '08:00', '',               '104',  3, null, null),
  (5,  0, '08:00', '',               '106',  4, null, null)              -- too much
) once (type, days_ago, clock, partner, goods, quantity, price, warehouse);
update entry set price = spxx_dj from s_spxx where spxx_bh::text = goods and price is null;

-- ===== The ledger =====

-- {quantity, unit cost} after goods came in at a price or went out.
create function pg_temp.Posted(stock numeric[], opening numeric[], change numeric, price numeric) returns numeric[] language sql immutable as $$
  select array[had[1] + change, case when change > 0 then round((had[1] * had[2] + change * price) / (had[1] + change), 4) else had[2] end]
    from coalesce(stock, opening) had
$$;
create aggregate pg_temp.StockAfter(numeric[], numeric, numeric) (sfunc = pg_temp.Posted, stype = numeric[]);

insert into s_kc (kc_ckbh, kc_spbh) select distinct warehouse, goods from entry order by 1, 2 on conflict do nothing;

-- 吴建国 keeps the stores, and 小刘 types for him.
create temp table ledger as
select typed.*, row_number() over (order by moment, kind, partner, settlement, goods, type) as place,
       stem || lpad((dense_rank() over (partition by stem order by moment, kind, partner, settlement))::text, 5, '0') as number,
       pg_temp.StockAfter(array[kc_sl, kc_cbj], case when type <= 5 or type = 12 then quantity else -quantity end, price)
         over (partition by warehouse, goods order by moment, kind, partner, settlement rows unbounded preceding) as stock
  from (select entry.*, least(type, 11) as kind, operator, case when type = 9 then pg_temp.Stamp(moment) else moment::date::text end as date,
               case when type <= 5 then 'RK' when type <= 10 then 'CK' else 'DB' end || to_char(moment, 'YYYYMMDD') || pg_temp.OperatorCode(operator) as stem
          from entry, lateral (select case when type = 9 then pg_temp.Cashier(moment) else '小刘' end) typist (operator)) typed
  join s_kc on kc_ckbh::text = warehouse and kc_spbh::text = goods;

-- What guests use leaves at its cost.
update ledger set price = stock[2] where type = 9;
analyze ledger, c_bkkd, c_bkkdwl;
update c_bkkdwl set bkkdwl_wlcbj = price from ledger, c_bkkd
 where bkkd_bh = bkkdwl_bh and bkkd_jzdbh::text = settlement and type = 9 and goods = bkkdwl_wlbh::text and partner = bkkdwl_dbh::text;

insert into s_djmx (djmx_bh, djmx_lx, djmx_rq, djmx_czy, djmx_ckbh, djmx_spbh, djmx_spmc, djmx_dw, djmx_jbdw, djmx_dj, djmx_zsl, djmx_jbdwsl,
                    djmx_zje, djmx_cb, djmx_dqsl)
select number, type, date, operator, warehouse, goods, spxx_mc, spxx_dw, spxx_dw, price, quantity, quantity, quantity * price,
       case when type = 9 then price else stock[2] end, stock[1]
  from ledger join s_spxx on spxx_bh::text = goods order by place;

create temp table document as
select number, kind, moment, date, operator, partner, settlement, warehouse, min(place) as place, sum(round(quantity * price, 4)) as amount,
       case when kind in (5, 9, 10) then sum(quantity) else count(*) end as count
  from ledger where type <> 12 group by 1, 2, 3, 4, 5, 6, 7, 8;

-- The fishmonger is paid at the door, the other suppliers ten days later.
create temp table supplier_payment as
select number as document, partner, amount, date::date + 10 as day from document
 where kind = 1 and partner <> pg_temp.Code(3) and moment::date + 10 <= pg_temp.Today();

insert into s_djxx (djxx_bh, djxx_lx, djxx_kdrq, djxx_czrq, djxx_czy, djxx_jbr, djxx_ywdwbh, djxx_ywdwmc, djxx_yfje, djxx_sfje, djxx_sl,
                    djxx_rkckbh, djxx_ckckbh, djxx_bz, djxx_jzdbh)
select number, kind, date, pg_temp.Stamp(moment), operator, case when kind in (5, 9, 10) then '' else '吴建国' end, partner,
       coalesce(wldw_mc, cpbm_mc, ''), value, case when is_owed then 0 else value end, count,
       case kind when 9 then '' when 11 then '默认仓库' else warehouse end, case kind when 9 then warehouse when 11 then '干货仓' else '' end,
       case kind when 9 then '宾客消费菜品产生的物料消耗' when 5 then '盘点报溢' when 10 then '盘点报损' else '' end, settlement
  from document left join s_wldw on wldw_bh::text = partner and kind in (1, 2, 6, 7) -- a department may have the same code
       left join c_cpbm on cpbm_bh::text = partner and kind in (3, 4, 8, 9),
       lateral (select case when kind in (5, 10) then 0 else amount end,
                       kind = 1 and partner <> pg_temp.Code(3) and number not in (select document from supplier_payment)) money (value, is_owed)
 order by place;

insert into s_ghsfk (ghsfk_bh, ghsfk_fkrq, ghsfk_ghsbh, ghsfk_fkje, ghsfk_jbr, ghsfk_djxxbh, ghsfk_czy)
select to_char(day, 'YYMMDD') || '0003' || to_char(row_number() over (partition by day order by document), 'FM0000'), day, partner, amount,
       '吴建国', document, '小刘'
  from supplier_payment order by day, document;

-- What the guests at the tables ordered has left the stock too, though it has no document yet.
update s_kc set kc_cbj = stock[2], kc_sl = stock[1] - coalesce((select sum(quantity) from used join bill on bill.id = bill
                                                                 where gone is null and used.goods = latest.goods and warehouse = '00000000000001'), 0)
  from (select distinct on (warehouse, goods) * from ledger order by warehouse, goods, place desc) latest
 where kc_ckbh::text = warehouse and kc_spbh::text = goods;

update c_bkkdwl set bkkdwl_wlcbj = kc_cbj from c_bkkd, s_kc
 where bkkd_bh = bkkdwl_bh and bkkd_sfzd = 1 and kc_ckbh = bkkdwl_ckbh and kc_spbh = bkkdwl_wlbh;

-- ===== Counts, and what is to be bought =====

insert into s_kcpd (kcpd_ckbh, kcpd_rq, kcpd_ygmc, kcpd_bz, kcpd_zt, kcpd_czy, kcpd_spbh, kcpd_kcsl, kcpd_pdsl)
select warehouse, pg_temp.Stamp(moment), '吴建国', '例行盘点', 1, operator, goods, stock[1] + case type when 5 then -quantity else quantity end, stock[1]
  from ledger where type in (5, 10) order by place;
insert into s_kcpd (kcpd_ckbh, kcpd_rq, kcpd_ygmc, kcpd_bz, kcpd_zt, kcpd_czy, kcpd_spbh, kcpd_kcsl, kcpd_pdsl, kcpd_pdzt)
select kc_ckbh, pg_temp.Stamp(pg_temp.Past(0, '09:50')) || ':00', '吴建国', '干货仓抽查', 0, '小刘', kc_spbh, kc_sl, kc_sl - 1, 1
  from s_kc where kc_ckbh = pg_temp.Code(1) order by id;

-- Two goods are below their alarm, and a plan to buy them is made.
update s_spxx set spxx_kcxx = (floor(kc_sl / 12) + 1) * 12 from s_kc where kc_spbh = spxx_bh and spxx_mc in ('鲈鱼', '可乐');
insert into s_jhcgd (jhcgd_bh, jhcgd_mc, jhcgd_rq, jhcgd_ygbh, jhcgd_czy)
values (to_char(pg_temp.Today(), 'YYMMDD') || '00030001', '明日补货', pg_temp.Stamp(pg_temp.Lately(20)), '3001', '小刘');
insert into s_jhcgdmx (jhcgdmx_jhcgdbh, jhcgdmx_spbh, jhcgdmx_dw, jhcgdmx_jbdw, jhcgdmx_dj, jhcgdmx_sl, jhcgdmx_jbsl)
select jhcgd_bh, spxx_bh, spxx_dw, spxx_dw, spxx_dj, spxx_kcxx, spxx_kcxx from s_jhcgd, s_spxx where spxx_mc in ('鲈鱼', '可乐') order by spxx_bh;

insert into happening
select moment, '库存管理', saving, format('%s：[%s]，商品数量：%s,总金额：%s', saving, number, count, trim_scale(amount)), operator
  from document, lateral (select case when kind < 5 then '保存入库单' when kind < 11 then '保存出库单' else '保存调拨单' end) log (saving)
 where kind not in (5, 9, 10);
