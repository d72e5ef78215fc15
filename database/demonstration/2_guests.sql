-- Who sat where, and what they ordered.

-- One row for each bill. The tables of a party are settled together; `gone` is null while it is still there.
create temp table visit (party text, place text, guests integer, came timestamp, gone timestamp, member text, tender text,
                         prepaid numeric default 0, note text default '', has_mishaps boolean default false, from_package integer default 0);

-- Two sittings at lunch and two at dinner, fuller at the weekend. On Saturday evenings two rooms are one party.
insert into visit (party, place, guests, came, gone)
select party, ctxx_bh, ctxx_rnrs - floor(pg_temp.Luck(party || ctxx_bh, 'guests') * (2 + ctxx_rnrs / 4)), came, gone
  from generate_series(0, pg_temp.Today() - pg_temp.FirstDay()) days_ago, c_ctxx,
       (values (1, time '11:00', 0.45), (2, '12:50', 0.12), (3, '17:30', 0.55), (4, '19:30', 0.2)) sitting (number, start, fullness),
       lateral (select pg_temp.Today() - days_ago, extract(isodow from pg_temp.Today() - days_ago)) date (day, weekday),
       lateral (select weekday = 6 and number = 3 and ctxx_bh in ('B1', 'B2')) banquet (is_banquet),
       lateral (select concat_ws('-', days_ago, number, case when is_banquet then 'banquet' else ctxx_bh::text end)) key (party),
       lateral (select day + start + pg_temp.Minutes(pg_temp.Luck(party, 'came') * 40)) arrival (came),
       lateral (select came + pg_temp.Minutes(40 + pg_temp.Luck(party, 'stay') * 30)) leaving (gone)
 where ctxx_xtnz = 0 and gone <= pg_temp.Present() - interval '150 minutes'
   and (is_banquet or pg_temp.Luck(party, 'comes') < fullness * case when weekday >= 5 then 1.5 else 1 end
                                                              * case when ctxx_rnrs > 4 then 0.6 else 1 end);

update visit set member = code, tender = member.tender
  from member where n = 1 + floor(pg_temp.Luck(party, 'member') * 170) and joined < came::date;
update visit set tender = pg_temp.OneOf(party, 'tender', '现金', '现金', '现金', '现金', '银行卡', '银行卡', '银行卡', '银行卡', '银行卡', '代金券')
 where tender is null;

-- A member has come twice for the dumplings of her package.
insert into visit (party, place, guests, came, gone, member, tender, from_package)
select 'dumplings-' || days_ago, 'C5', 2, pg_temp.Past(days_ago, '15:10'), pg_temp.Past(days_ago, '15:55'), '0000000002', '现金', portions
  from (values (4, 2), (1, 1)) snack (days_ago, portions);

-- At whatever hour the restaurant is first seen, some guests have just left …
insert into visit (party, place, guests, came, gone, member, tender, has_mishaps)
select 'left-' || place, place, guests, pg_temp.Lately(ago) - interval '55 minutes', pg_temp.Lately(ago), member, tender, place = 'A2'
  from (values ('A2', 4, 80, null, '现金'), ('C1', 2, 66, null, '银行卡'), ('B3', 8, 47, '0000000005', '挂账'),
               ('A7', 3, 31, '0000000001', '储值卡'), ('C3', 4, 18, null, '代金券'), ('A5', 2, 6, null, '现金'))
       party (place, guests, ago, member, tender);
update c_ctxx set ctxx_ctzt = 3 where ctxx_bh = 'A5'; -- not cleared yet

-- … and others are at their tables.
insert into visit (party, place, guests, came, prepaid, note)
select party, place, guests, pg_temp.Present() - pg_temp.Minutes(ago), prepaid, note from (values
  ('birthday', 'B1', 10, 72, 500, '生日宴'),
  ('birthday', 'B2',  8, 72,   0, '生日宴'),
  ('family',   'A3',  4, 54,   0, ''),
  ('couple',   'C2',  2, 41,   0, ''),
  ('office',   'A9',  6, 33,   0, ''),
  ('friends',  'A6',  3, 19,   0, '有小孩'),
  ('latest',   'A8',  2,  7,   0, '')
) party (party, place, guests, ago, prepaid, note);

create temp table bill as
select visit.*, 'KD' || pg_temp.Numbered(came, row_number() over (partition by pg_temp.Stem(came) order by came, place)) as number,
       row_number() over (order by came, place) as id, ctxx_mc::text as place_name, ctxx_ctqybh::text as area, ctxx_ctlxbh = '003' as is_room,
       pg_temp.OneOf(party || place, 'waiter', '1001', '1001', '1002', '1002', '1003', '1003', '1004') as waiter, coalesce(is_gold, false) as is_gold
  from visit join c_ctxx on ctxx_bh::text = place left join member on code = visit.member;
analyze bill;

-- ===== Orders =====

-- How likely a table of four is to order a dish. What is sold out, or sold against a count, is left to the new owner.
create temp table liking as
select cpxx_bh::text as dish, cpxx_xlbh::text as category, cpxx_bzdj as price, cpxx_hydj as member_price,
       case when cpxx_mc = '米饭' then 0.75 when cpxx_mc = '啤酒' then 0.35 when cpxx_xlbh = '09' then 0.03
            else (0.4 + pg_temp.Luck(cpxx_mc, 'liked') * 1.2) * case cpxx_xlbh when '03' then 0.22 when '02' then 0.16 else 0.09 end end as chance
  from c_cpxx where cpxx_xtnz = 0 and cpxx_sfgq = 0 and cpxx_sflsgq = 0 and cpxx_mc <> '茶位';

create temp table ordered as
select bill.id as bill, dish, case dish when '0601' then guests when '0801' then guests + floor(luck * 4) when '0802' then least(guests, 3)
                                        when '0401' then 1.5 else 1 end::numeric as quantity,
       case when category in ('02', '03', '04') then pg_temp.OneOf(party || dish, 'wish', variadic array_fill(''::text, '{18}') || '{少辣,少盐}') else '' end as wish,
       category <> '09' and luck < 0.008 as is_returned,
       category in ('02', '07') and luck > 0.96 as is_gift
  from bill, liking, lateral (select pg_temp.Luck(party || place || dish, 'extra')) chance (luck)
 where pg_temp.Luck(party || place || dish, 'ordered') < chance * (guests + 1) / 5
    or dish = pg_temp.OneOf(party || place, 'main dish', '0301', '0302', '0304', '0305', '0307', '0402');
insert into ordered select id, '0806', guests, '', false, false from bill where is_room;
delete from ordered using bill where id = bill and has_mishaps and dish in ('0203', '0402', '0702');
insert into ordered select id, mishap.* from bill,
  (values ('0203', 1, '', true, false), ('0402', 1, '少辣', false, false), ('0702', 1, '', false, true)) mishap where has_mishaps;
delete from ordered using bill where id = bill and from_package > 0 and dish = '0701';
insert into ordered select id, '0701', from_package, '', false, false from bill where from_package > 0;

-- At the weekend another dish is special.
insert into c_tjcp (tjcp_cdbh, tjcp_cpbh, tjcp_bzdj, tjcp_hydj, tjcp_txgsl, tjcp_zxgsl, tjcp_xq)
  values ('00000000000001', '0302', 28, 26, 20, 2, '67');

-- A return is a line of its own, after the dish. The settlement gives members their prices.
create temp table line as
select row_number() over (order by bill, dish, back) as id, bill, dish, wish, is_returned, back as is_return, is_gift and not back as is_gift,
       case when back then -quantity else quantity end as quantity, case dish when '0701' then from_package else 0 end as covered,
       came + pg_temp.Minutes(case when back then 6 else 3 end) as moment,
       case when member is null then coalesce(tjcp_bzdj, cpxx_bzdj) else coalesce(tjcp_hydj, cpxx_hydj) end as price,
       coalesce(tjcp_bzdj, cpxx_bzdj) as first_price, tjcp_bzdj as special_price, coalesce(c_tjcp.id, 0) as special,
       coalesce(tjcp_hydj, cpxx_hydj) as member_price, case when is_gold and cpxx_dlbh <> '03' then 0.9 else 1 end as rate
  from ordered join bill on bill.id = bill join c_cpxx on cpxx_bh::text = dish
  left join c_tjcp on tjcp_cpbh::text = dish and strpos(tjcp_xq::text, extract(isodow from came)::text) > 0
  join (values (false), (true)) kind (back) on is_returned or not back;
analyze line;

insert into c_bkkdmx (id, bkkdmx_bh, bkkdmx_kssj, bkkdmx_jssj, bkkdmx_cpbh, bkkdmx_cpjm, bkkdmx_cpmc, bkkdmx_cpxlbh, bkkdmx_cpdw, bkkdmx_cpsl,
                      bkkdmx_cpzt, bkkdmx_cpywzt, bkkdmx_cpdj, bkkdmx_cpdzl, bkkdmx_cpdzdj, bkkdmx_cpzje, bkkdmx_cpcb, bkkdmx_yy, bkkdmx_jdr,
                      bkkdmx_jdrid, bkkdmx_czy, bkkdmx_sftc, bkkdmx_sfzdjd, bkkdmx_sfsjc, bkkdmx_bz, bkkdmx_cphcsl, bkkdmx_ycphcsl, bkkdmx_tcmid,
                      bkkdmx_yyzdbh, bkkdmx_xzbmbh, bkkdmx_hykkclx, bkkdmx_hykkcsl, bkkdmx_hykkcje, bkkdmx_tjdj, bkkdmx_tjid, bkkdmx_hydj,
                      bkkdmx_kqdj)
select line.id, number, pg_temp.Stamp(moment), pg_temp.Stamp(served), dish, cpxx_jm, cpxx_mc, cpxx_xlbh, cpxx_dw, quantity,
       case when is_return then 7 when served is null then 0 else 6 end, case when is_return then 1 when line.is_gift then 2 else 0 end,
       price, rate, price * rate, case when line.is_gift then 0 else quantity * price * rate end, cpxx_cbj,
       case when is_return then pg_temp.OneOf(party, 'returned', '上菜太慢', '点错了', '口味不合')
            when line.is_gift then pg_temp.OneOf(party, 'gift', '老顾客', '过生日') else '' end,
       ygxx_mc, c_ygxx.id, pg_temp.Cashier(moment), cpxx_sftcxm, (dish = '0806')::integer, cpxx_sfsjc, wish,
       case when is_returned then 0 else quantity end, case when served is null then 0 else quantity end,
       case when is_return then line.id - 1 else 0 end, '00000000000001', pg_temp.Code(1),
       (covered > 0)::integer, covered, covered * price * rate, special_price, special, member_price,
       nullif(first_price, price)
  from line join bill on bill.id = bill join c_cpxx on cpxx_bh::text = dish join c_ygxx on ygxx_bh::text = waiter,
       lateral (select moment + pg_temp.Minutes(6 + pg_temp.Luck(party || dish, 'cooked') * 28)) kitchen (cooked),
       lateral (select case when cooked <= pg_temp.Present() and not is_returned then cooked end) pass (served)
 order by line.id;
select setval('c_bkkdmx_id_seq', max(id)) from line;

insert into c_bkkdtc (bkkdtc_mxid, bkkdtc_bh, bkkdtc_tcbh, bkkdtc_tcmc, bkkdtc_tccpbh, bkkdtc_tccpmc, bkkdtc_tccpdw, bkkdtc_tccpsl, bkkdtc_tccbj)
select c_bkkdmx.id, bkkdmx_bh, bkkdmx_cpbh, bkkdmx_cpmc, cpxx_bh, cpxx_mc, cpxx_dw, bkkdmx_cpsl * cpcf_cfsl, cpxx_cbj
  from c_bkkdmx join c_cpcf on cpcf_cpbh = bkkdmx_cpbh and cpcf_cflx = 1 join c_cpxx on cpxx_bh = cpcf_cfbh
 where bkkdmx_sftc = 1 order by c_bkkdmx.id, c_cpcf.id;

-- The goods that the recipes take, for each line. What was returned took none.
create temp table used as
select bill, line, cpfamx_cpbmbh::text as department, cpcf_cfbh::text as goods, sum(quantity * cpcf_cfsl) as quantity
  from (select bill, id as line, dish, quantity from line where not is_returned
        union all
        select bill, line.id, bkkdtc_tccpbh::text, bkkdtc_tccpsl from c_bkkdtc join line on line.id = bkkdtc_mxid) portions
  join c_cpcf on cpcf_cpbh::text = dish and cpcf_cflx = 0
  join c_cpxx on cpxx_bh::text = dish join c_cpfamx on cpfamx_cpxlbh = cpxx_xlbh
 group by 1, 2, 3, 4;
analyze used;
insert into c_bkkdwl (bkkdwl_bh, bkkdwl_mxid, bkkdwl_dbh, bkkdwl_ckbh, bkkdwl_wlbh, bkkdwl_wlmc, bkkdwl_wldw, bkkdwl_wlsl, bkkdwl_wlcbj)
select number, line, department, '00000000000001', goods, spxx_mc, spxx_dw, quantity, spxx_dj
  from used join bill on bill.id = bill join s_spxx on spxx_bh::text = goods order by line, goods;

insert into happening
select came, '前台营业', '宾客开台', format('餐台：%s,宾客人数：%s,开台单号：%s', place_name, guests, number) from bill;
