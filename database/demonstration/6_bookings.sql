-- Who booked a table: for evenings gone by, for today and for the next week.

create temp table booking (party text, place text, guests integer, due timestamp, state integer default 0, deposit numeric default 0,
                           note text default '');

-- The evening's first guests in the private rooms had booked.
insert into booking (party, place, guests, due, state)
select party, place, sum(guests) over (partition by party), date_bin('30 minutes', came, pg_temp.Today()), 3
  from bill where is_room and came::date < pg_temp.Today() and came::time between '17:00' and '19:00';

insert into booking (party, place, guests, due, state, note)
select party, place, ctxx_rnrs - floor(pg_temp.Luck(party, 'guests') * 3), due,
       case when days_ahead > 0 and pg_temp.Luck(party, 'cancels') < 0.12 then 2 when due < pg_temp.Present() then 1 else 0 end,
       pg_temp.OneOf(party, 'occasion', '', '', '', '家宴', '同学聚会', '商务宴请', '要宝宝椅')
  from generate_series(0, 7) days_ahead, unnest('{A1,A2,A4,A7,A10,B1,B2,B3,B4}'::text[]) place join c_ctxx on ctxx_bh::text = place,
       (values (time '08:30', 0.2), ('11:30', 0.3), ('18:00', 0.7)) meal (start, fullness),
       lateral (select concat_ws('-', 'booked', days_ahead, start, place)) key (party),
       lateral (select pg_temp.Today() + days_ahead + start + pg_temp.Minutes(floor(pg_temp.Luck(party, 'late') * 2) * 30)) arrival (due)
 where case when days_ahead = 0 then place in ('B4', 'A10') and start = '18:00'
            else pg_temp.Luck(party, 'books') < fullness * (1 - days_ahead / 10.0) end;

-- One party is due within the hour, and has chosen its dishes; another takes three tables in the courtyard.
insert into booking (party, place, guests, due, deposit, note) values
  ('soon', 'B5', 8, date_bin('15 minutes', pg_temp.Present(), pg_temp.Today()) + interval '1 hour', 200, '已点菜');
insert into booking (party, place, guests, due, deposit, note)
select 'wedding', place, 12, pg_temp.Today() + 2 + time '18:00', 500, '订婚宴' from unnest('{C3,C4,C5}'::text[]) place;

create temp table booked as
select booking.*, made, name, phone,
       pg_temp.Numbered(made, row_number() over (partition by pg_temp.Stem(made) order by made, party, place)) as number
  from booking
  join (select n, name, (10000000000 + n)::text as phone from member) guest
    on n = case party when 'soon' then 25 else 1 + floor(pg_temp.Luck(party, 'guest') * 24) end,
       lateral (select pg_temp.Past(greatest(pg_temp.Today() - due::date + 1, 0) + floor(pg_temp.Luck(party, 'ahead') * 3)::integer,
                                    time '10:00' + pg_temp.Minutes(pg_temp.Luck(party, 'calls') * 600))) call (called),
       lateral (select case when party = 'soon' then pg_temp.Lately(25) else called end) entry (made);

insert into c_ydxx (ydxx_id, ydxx_zh, ydxx_ctbh, ydxx_khmc, ydxx_lxdh, ydxx_ydsd, ydxx_ydsj, ydxx_tjsj, ydxx_xfrs, ydxx_blsc, ydxx_ydyj,
                    ydxx_ygmc, ydxx_bzxx, ydxx_czy, ydxx_zt, ydxx_ydcpbh)
select number, case when count(*) over together > 1 then min(number) over together else '' end, place, name, phone,
       coalesce((select jcsd_mc from c_jcsd where jcsd_kssj::text::time <= due::time order by jcsd_kssj desc limit 1), '晚餐'),
       pg_temp.Stamp(due), pg_temp.Stamp(made), guests, case when party = 'soon' then 60 else 30 end, deposit, '周文华', note,
       pg_temp.Cashier(made), state, case when party = 'soon' then number else '' end
  from booked window together as (partition by party) order by made, number;
insert into c_ydcp (ydcp_bh, ydcp_cpbh, ydcp_sl, ydcp_dj)
select number, cpxx_bh, 1, cpxx_bzdj from booked, c_cpxx
 where party = 'soon' and cpxx_mc in ('口水鸡', '蒜泥白肉', '红烧肉', '油焖大虾', '香辣蟹', '酸辣汤') order by cpxx_bh;

insert into c_khld (ld_khdh, ld_rq, ld_khmc) select distinct phone, pg_temp.Stamp(made), name from booked order by 2;

insert into happening
select made, '预订管理', '添加预订', format('预订餐台：[%s]，客户电话：%s', ctxx_mc, phone) from booked join c_ctxx on ctxx_bh::text = place;
