-- What the guests paid, and how.

-- Private rooms add their service fee, and what is missing to their minimum charge.
create temp table priced as
select bill.*, gross + fee + make_up as gross, gross - amount as discount, covered, fee, make_up
  from bill join (select bill, sum(quantity * price) as gross, sum(quantity * price * rate) filter (where not is_gift) as amount,
                         sum(covered * price * rate) as covered,
                         sum(quantity * first_price) filter (where not is_gift) as consumed from line group by 1) sums on sums.bill = bill.id,
       lateral (select case when is_room and gone is not null then least(consumed * 0.1, 100) else 0 end,
                       case when is_room and gone is not null then greatest(300 - consumed, 0) else 0 end) room (fee, make_up);

-- Who pays in cash is let off the small change. Now and then the head waiter waives ten yuan.
create temp table settlement as
select party.*, 'JZ' || pg_temp.Numbered(gone, row_number() over (partition by pg_temp.Stem(gone) order by gone, party)) as number,
       waived, round_off, due, voucher, cash, case when member is null then 0 else round(gross - discount) end as points,
       case tender when '储值卡' then due else 0 end as stored, case tender when '银行卡' then due else 0 end as bank_card,
       case tender when '挂账' then due else 0 end as charged, case when pg_temp.Luck(party, 'invoice') < 0.12 and tender = '银行卡' then due else 0 end as invoiced
  from (select party, came, gone, member, tender, is_gold, string_agg(place_name, '、' order by id) as places, sum(guests) as guests,
               sum(gross) as gross, sum(discount) as discount, sum(covered) as covered, sum(fee) as fee, sum(make_up) as make_up
          from priced where gone is not null group by 1, 2, 3, 4, 5, 6) party,
       lateral (select case when pg_temp.Luck(party, 'waived') < 0.02 and gross - discount - covered > 50 then 10 else 0 end) waiver (waived),
       lateral (select case tender when '现金' then (gross - discount - covered) % 1 else 0 end) change (round_off),
       lateral (select gross - discount - covered - waived - round_off) price (due),
       lateral (select case tender when '代金券' then least(due, 50) else 0 end) paper (voucher),
       lateral (select case when tender in ('现金', '代金券') then due - voucher else 0 end) rest (cash);
analyze settlement;

insert into c_bkkd (bkkd_bh, bkkd_ctqybh, bkkd_ctbh, bkkd_zctmc, bkkd_bkrs, bkkd_jdsj, bkkd_czy, bkkd_fwy, bkkd_yxygbh, bkkd_yjje, bkkd_bz,
                    bkkd_yyzdbh, bkkd_xzbmbh, bkkd_yhfabh, bkkd_sfbd, bkkd_zdbh, bkkd_sfzd, bkkd_jzbz, bkkd_ldsj, bkkd_jzsj, bkkd_jzczy,
                    bkkd_jzdbh, bkkd_hybh, bkkd_fwf, bkkd_zdxfbzje)
select bill.number, area, place, place_name, bill.guests, pg_temp.Stamp(bill.came), pg_temp.Cashier(bill.came), waiter,
       case when is_room then '2001' else '' end, prepaid, note, '00000000000001', pg_temp.Code(1), '*',
       case when count(*) over together = 1 then '*' when bill.id = min(bill.id) over together then 'M' else 'D' end,
       case when count(*) over together = 1 then '' else min(bill.number) over together end,
       is_open::integer, case when is_open then 0 else 3 end, pg_temp.Stamp(bill.gone), pg_temp.Stamp(bill.gone),
       case when is_open then '' else pg_temp.Cashier(bill.gone) end, coalesce(settlement.number, ''),
       case when is_open then '' else coalesce(bill.member, '000000') end, bill.fee, bill.make_up
  from priced bill left join settlement using (party), lateral (select bill.gone is null) state (is_open)
window together as (partition by party) order by bill.id;
update c_ctxx set ctxx_ctzt = 1 where ctxx_bh::text in (select place from bill where gone is null);

insert into c_bkjz (bkjz_bh, bkjz_jzrq, bkjz_jdsj, bkjz_czy, bkjz_ctmclb, bkjz_bkrs, bkjz_hybh, bkjz_yhfamc, bkjz_xfzje, bkjz_fwfzje,
                    bkjz_zdxfbzje, bkjz_zkyhje, bkjz_mdyhje, bkjz_mdyhbz, bkjz_mdczybh, bkjz_mlyhje, bkjz_yhzje, bkjz_ysje, bkjz_gzje, bkjz_ssje,
                    bkjz_xjfk, bkjz_zlje, bkjz_czkfk, bkjz_yhkfk, bkjz_djqfk, bkjz_fpje, bkjz_sffpyk, bkjz_hybcjf, bkjz_cskcje)
select number, pg_temp.Stamp(gone), pg_temp.Stamp(came), pg_temp.Cashier(gone), places, guests, coalesce(member, '000000'),
       case when is_gold then '会员九折' else '' end, gross, fee, make_up, discount, waived, case when waived > 0 then '菜品问题' else '' end,
       case when waived > 0 then '0003' else '' end, round_off, discount + waived + round_off, due + covered, charged, due - charged,
       cash, ceil(cash / 50) * 50 - cash, stored, bank_card, voucher, invoiced, (invoiced > 0)::integer, points, covered
  from settlement order by gone, number;

insert into happening select gone, '前台结账', '宾客结账', format('结账餐台：%s结账单号：%s', places, number) from settlement;

-- ===== The firms repay each fortnight what is two weeks old; the last time was today =====

create temp table repaid as
select number as settlement, member, charged as amount, round(charged) as points, pg_temp.Past((fortnight - 1) * 14, '10:45') as moment
  from settlement, lateral (select (pg_temp.Today() - gone::date) / 14) age (fortnight) where charged > 0 and fortnight > 0;
create temp table repayment as
select member, moment, sum(amount) as amount, sum(points) as points,
       'HK' || pg_temp.Numbered(moment, row_number() over (partition by moment order by member)) as number
  from repaid group by 1, 2;

insert into c_hyfk (hyfk_bh, hyfk_hybh, hyfk_fkrq, hyfk_fkzje, hyfk_yhkfk, hyfk_bcjf, hyfk_czy)
select number, member, pg_temp.Stamp(moment), amount, amount, points, pg_temp.Cashier(moment) from repayment order by number;
insert into c_hyfkmx (hyfkmx_bh, hyfkmx_jzdbh, hyfkmx_hybh, hyfkmx_fkrq, hyfkmx_fkje, hyfkmx_hybcjf, hyfkmx_bz, hyfkmx_czy)
select number, settlement, member, pg_temp.Stamp(moment), repaid.amount, repaid.points,
       format('账单回款：回款金额 %s免单金额0 ', trim_scale(repaid.amount)), pg_temp.Cashier(moment)
  from repaid join repayment using (member, moment) order by number, settlement;
update c_bkjz set bkjz_gzje = 0, bkjz_ssje = amount, bkjz_hkje = amount from repaid where bkjz_bh::text = settlement;

insert into happening
select moment, '前台营业', '挂账回款', format('会员：%s,卡号：%s进行还款。还款单号：%s', name, card, number) from repayment join member on code = member;
