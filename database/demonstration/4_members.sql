-- What happened on the members' cards.

create temp table movement (member text, moment timestamp, kind text, paid numeric, credited numeric, note text default '');

-- A card is topped up just before a bill would empty it: a gold one with 1000, the others with 500.
insert into movement
select member, gone - interval '2 minutes', '充值交费', paid, credited
  from (select member, gone, is_gold, stored, sum(stored) over (partition by member order by gone, number) as spent
          from settlement where stored > 0) spending,
       lateral (select case when is_gold then 1000 else 500 end, case when is_gold then 1150 else 550 end) offer (paid, credited),
       generate_series(ceil((spent - stored) / credited) + 1, ceil(spent / credited));

-- Who joined lately began with a top-up. Two bought a package, and one passed money on to his wife.
insert into movement
select code, pg_temp.Past(pg_temp.Today() - joined, '12:10'), '充值交费', 500, 550 from member where joined >= pg_temp.FirstDay();
insert into movement values
  ('0000000002', pg_temp.Past(62, '10:40'), '充值交费', 1000, 1150, ''),
  ('0000000001', pg_temp.Past(4, '18:20'),  '充值交费', 1000, 1150, ''),
  ('0000000001', pg_temp.Past(3, '12:30'),  '转账扣除',    0, -200, '转入到会员：800004 '),
  ('0000000004', pg_temp.Past(3, '12:30'),  '转账增加',    0,  200, '转出会员：800001 '),
  ('0000000002', pg_temp.Past(6, '12:50'),  '套餐交费',  150,    0, ''),
  ('0000000009', pg_temp.Lately(100),       '套餐交费',  150,    0, '');

insert into c_hyczjl (hycz_bh, hycz_hybh, hycz_czje, hycz_sjcrje, hycz_lx, hycz_fkfs, hycz_rq, hycz_czy, hycz_bz)
select overlay(pg_temp.Numbered(moment, row_number() over (partition by pg_temp.Stem(moment) order by moment, member))
               placing '00' from 7 for 0), -- the head office's number follows the day
       member, paid, credited, kind,
       case when paid = 0 then '' when moment::date = pg_temp.FirstDay() then '现金' else pg_temp.OneOf(member, 'pays', '现金', '银行卡') end,
       pg_temp.Stamp(moment), pg_temp.Cashier(moment), note
  from movement order by moment, member;
insert into c_hyzz (hyzz_bh, hyzz_hybh, hyzz_zrhybh, hyzz_zrje, hyzz_rq, hyzz_czy)
select pg_temp.Numbered(moment, 1), member, '0000000004', -credited, pg_temp.Stamp(moment), pg_temp.Cashier(moment)
  from movement where kind = '转账扣除';

insert into c_hyjc (hyjc_bh, hyjc_mc, hyjc_zdczje) values (pg_temp.Code(1), '小笼包十次卡', 150);
insert into c_hyjcmx (hyjcmx_hyjcbh, hyjcmx_cpbh, hyjcmx_xcxssl, hyjcmx_bz)
values (pg_temp.Code(1), '0701', 10, '限次刷卡，单次充值可刷卡总次数10');
insert into c_hyjcjl (hyjcjl_hybh, hyjcjl_cpbh, hyjcjl_xcxssl, hyjcjl_czy, hyjcjl_rq, hyjcjl_hyczbh, hyjcjl_bz)
select hycz_hybh, hyjcmx_cpbh, hyjcmx_xcxssl - (select coalesce(sum(from_package), 0) from bill where member = hycz_hybh::text),
       hycz_czy, hycz_rq, hycz_bh, hyjcmx_bz
  from c_hyczjl, c_hyjcmx where hycz_lx = '套餐交费' order by hycz_rq;

insert into c_hyjfjl (hyjfjl_hybh, hyjfjl_rq, hyjfjl_jfzj, hyjfjl_jfjs, hyjfjl_czy, hyjfjl_bz)
select member, pg_temp.Stamp(moment), added, taken, pg_temp.Cashier(moment), note from (values
  ('0000000002', pg_temp.Past(20, '19:10'), 500,   0, '生日赠送'),
  ('0000000002', pg_temp.Past(5, '13:00'),    0, 300, '兑换茶具一套'),
  ('0000000006', pg_temp.Lately(40),        100,   0, '推荐新会员')
) points (member, moment, added, taken, note);

update c_hygl set m_kh = '800101' where m_kh = '800013';
insert into c_hyhk (hyhk_bh, hyhk_jhykh, hyhk_xhykh, hyhk_bz, hyhk_czy, hyhk_rq)
select pg_temp.Numbered(moment, 1), '800013', '800101', '旧卡损坏', pg_temp.Cashier(moment), pg_temp.Stamp(moment) from pg_temp.Lately(120) moment;
update c_hygl set m_zt = 3 where m_kh = '800022'; -- lost

-- ===== Each record shows the account as it stood afterwards =====

create temp table account as
select source, id, member, stamp, spent, sum(money) over so_far as balance, sum(points) over so_far as points
  from (select 1 as source, id, hycz_hybh::text as member, hycz_rq::text as stamp, hycz_sjcrje as money, 0 as points, 0 as spent from c_hyczjl
        union all
        select 2, id, hyjfjl_hybh, hyjfjl_rq, 0, hyjfjl_jfzj - hyjfjl_jfjs, 0 from c_hyjfjl
        union all
        select 3, id, bkjz_hybh, bkjz_jzrq, -bkjz_czkfk, bkjz_hybcjf, bkjz_yjje + bkjz_ssje + bkjz_cskcje - bkjz_hkje from c_bkjz
        union all
        select 4, id, hyfk_hybh, hyfk_fkrq, 0, hyfk_bcjf, hyfk_fkzje from c_hyfk) record
window so_far as (partition by member order by stamp, source, id);

update c_hyczjl set hycz_dqje = balance from account where source = 1 and account.id = c_hyczjl.id;
update c_hyjfjl set hyjfjl_dqjf = points from account where source = 2 and account.id = c_hyjfjl.id;
update c_bkjz set bkjz_hyknje = balance, bkjz_hyzjf = points, bkjz_czksf = round(bkjz_czkfk / 1.15, 2) from account where source = 3 and account.id = c_bkjz.id;
update c_hyfk set hyfk_hyknje = balance, hyfk_hyzjf = points from account where source = 4 and account.id = c_hyfk.id;
update c_hygl set m_knje = balance, m_sfje = round(balance / 1.15, 2), m_jf = points, m_xfje = total, m_zhxfrq = coalesce(last_bill, '')
  from (select distinct on (member) member, balance, points, sum(spent) over own as total, max(stamp) filter (where source = 3) over own as last_bill
          from account window own as (partition by member) order by member, stamp desc, source desc, id desc) latest
 where m_bh::text = member;

insert into happening
select moment, '会员管理', '会员充值', format('会员姓名：[%s]，充值金额：[%s]，实际存入：[%s]', name, paid, credited)
  from movement join member on code = member where kind = '充值交费';

-- Only the record of messages: none waits to be sent.
insert into c_smsjl (rq, tel, nr, zt, bz)
select hycz_rq || ':00', m_yddh, format('%s您好，您在柳岸小馆充值%s元，卡内余额%s元。', m_mc, trim_scale(hycz_czje), trim_scale(hycz_dqje)), '发送完成！', '会员充值'
  from c_hyczjl join c_hygl on m_bh = hycz_hybh where hycz_lx = '充值交费' and hycz_rq::text >= (pg_temp.Today() - 14)::text order by c_hyczjl.id;
