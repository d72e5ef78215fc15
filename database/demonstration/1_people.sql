-- Two months in the life of 柳岸小馆, up to the moment in the setting cy.now. The files run in their order, in one transaction.
-- The rules would take a minute for so many bills. These statements write what they write, and a test checks the books.

set local cy.told = 'yes'; -- there is no head office to tell

-- Codes of 14 characters belong to a day long ago, like those of the quiet restaurant.
create or replace function pg_temp.Code(number bigint) returns text language sql as $$ select '0001010001' || to_char(number, 'FM0000') $$;

create function pg_temp.Present() returns timestamp language sql stable as $$ select current_setting('cy.now')::timestamp $$;
create function pg_temp.Today() returns date language sql stable as $$ select pg_temp.Present()::date $$;
create function pg_temp.FirstDay() returns date language sql stable as $$ select pg_temp.Today() - 62 $$;
create function pg_temp.Minutes(number double precision) returns interval language sql immutable as $$
  select make_interval(mins => floor(number)::integer)
$$;
-- That time of a day gone by; today it may be too early for it, and then it is now.
create function pg_temp.Past(days_ago integer, clock time) returns timestamp language sql stable as $$
  select least(pg_temp.Today() - days_ago + clock, pg_temp.Present())
$$;
-- So long ago, but today.
create function pg_temp.Lately(minutes integer) returns timestamp language sql stable as $$
  select greatest(pg_temp.Present() - pg_temp.Minutes(minutes), pg_temp.Today())
$$;
create function pg_temp.Stamp(moment timestamp) returns text language sql stable as $$
  select coalesce(to_char(moment, 'YYYY-MM-DD HH24:MI'), '')
$$;

-- Between 0 and 1, and always the same for the same question about the same thing.
create function pg_temp.Luck(thing text, question text) returns double precision language sql immutable as $$
  select (hashtextextended(thing || '/' || question, 0) & 1048575) / 1048576.0::double precision
$$;
create function pg_temp.OneOf(thing text, question text, variadic choices text[]) returns text language sql immutable as $$
  select choices[1 + floor(pg_temp.Luck(thing, question) * cardinality(choices))::integer]
$$;

-- 小张 has the till by day and 小刘 in the evening; admin closes it. A while ago admin took it over for today.
create function pg_temp.TakeOver() returns timestamp language sql stable as $$ select pg_temp.Lately(150) $$;
create function pg_temp.Cashier(moment timestamp) returns text language sql stable as $$
  select case when moment > pg_temp.TakeOver() or moment::time > '22:00' and moment::time <= '22:30' then 'admin'
              when moment::time > '15:00' and moment::time <= '22:00' then '小刘' else '小张' end
$$;
create function pg_temp.OperatorCode(name text) returns text language sql immutable as $$
  select case name when 'admin' then '0001' when '小张' then '0002' else '0003' end
$$;
-- Numbers begin with the day and the operator, and count from 1 for each such stem.
create function pg_temp.Stem(moment timestamp) returns text language sql stable as $$
  select to_char(moment, 'YYMMDD') || pg_temp.OperatorCode(pg_temp.Cashier(moment))
$$;
create function pg_temp.Numbered(moment timestamp, place bigint) returns text language sql stable as $$
  select pg_temp.Stem(moment) || lpad(place::text, 4, '0')
$$;

-- What the log will tell.
create temp table happening (moment timestamp, module text, kind text, words text, operator text);

-- ===== Staff =====

insert into c_yglx (yglx_bh, yglx_mc) values (pg_temp.Code(2), '营销经理'), (pg_temp.Code(3), '库管员');
insert into c_ygxx (ygxx_bh, ygxx_mc, ygxx_mcjm, ygxx_xb, ygxx_yglxbh, ygxx_ygbmbh) values
  ('1004', '刘小芳', 'LXF', '女', pg_temp.Code(1), pg_temp.Code(1)),
  ('2001', '周文华', 'ZWH', '男', pg_temp.Code(2), pg_temp.Code(1)),
  ('3001', '吴建国', 'WJG', '男', pg_temp.Code(3), pg_temp.Code(1));

insert into c_tcfa (tcfa_mc, tcfa_mr) values ('前厅提成', 1);
insert into c_ygtc (ygtc_famc, ygtc_yglxbh, ygtc_zd_cp, ygtc_tcfs, ygtc_tcjebl, ygtc_cpbh, ygtc_szfs) values
  ('前厅提成', pg_temp.Code(1), 1, 0, 0.01, '',     ''),
  ('前厅提成', pg_temp.Code(2), 1, 1, 10,   '',     ''),
  ('前厅提成', pg_temp.Code(1), 0, 0, 0.05, '0404', '轮钟'),
  ('前厅提成', pg_temp.Code(1), 0, 1, 2,    '0804', '轮钟');

-- ===== Members: the later ones joined in these two months, the last one today =====

insert into c_hygl (m_bh, m_kh, m_mc, m_mcjm, m_xb, m_lxbh, m_yddh, m_csrq, m_jrrq, m_czy, m_yxyg)
select lpad(n::text, 10, '0'), 800000 + n, name, mnemonic, sex, pg_temp.Code(case when n % 3 = 0 then 1 else 2 end), 10000000000 + n,
       date '1965-01-01' + (pg_temp.Luck(name, 'born') * 12000)::integer,
       pg_temp.Today() - case when n <= 24 then 400 - n * 13 else (40 - n) * 4 end, '小刘', case when n % 4 = 0 then '周文华' else '' end
  from unnest(string_to_array(
         '王建军 WJJ 男,陈丽华 CLH 女,刘志远 LZY 男,杨秀英 YXY 女,黄海波 HHB 男,周雅琴 ZYQ 女,吴国平 WGP 男,徐晓燕 XXY 女,胡德明 HDM 男,'
         '朱慧敏 ZHM 女,高振宇 GZY 男,林婉如 LWR 女,何永康 HYK 男,郭美玲 GML 女,马俊杰 MJJ 男,罗静怡 LJY 女,梁家豪 LJH 男,宋雨晴 SYQ 女,'
         '郑光辉 ZGH 男,谢春兰 XCL 女,韩立新 HLX 男,唐思敏 TSM 女,冯浩然 FHR 男,董玉梅 DYM 女,程学文 CXW 男,曹欣悦 CXY 女,袁绍峰 YSF 男,'
         '邓佳琪 DJQ 女,许文博 XWB 男,沈月华 SYH 女,彭子轩 PZX 男,吕淑芬 LSF 女,苏明哲 SMZ 男,蒋依琳 JYL 女,蔡宏伟 CHW 男,丁若楠 DRN 女', ','))
       with ordinality entry (person, place),
       lateral (select place::integer + 4, split_part(person, ' ', 1), split_part(person, ' ', 2), split_part(person, ' ', 3))
         part (n, name, mnemonic, sex)
 order by n;
update c_hygl set m_jrrq = pg_temp.Today() - 400 where m_jrrq = '2000-01-01' and m_xtnz = 0;

-- Three of them sign for their firms, two of three of the others pay with their cards.
create temp table member as
select m_bh::text as code, m_kh::text as card, m_mc::text as name, n, m_jrrq::text::date as joined, m_lxbh = pg_temp.Code(1) as is_gold,
       case when n in (5, 7, 11) then '挂账' when n % 3 <> 1 or n < 5 then '储值卡' end as tender
  from c_hygl, lateral (select m_bh::text::integer) number (n) where m_xtnz = 0;
update c_hygl set m_bz = '单位签单，半月一结' from member where code = m_bh::text and tender = '挂账';

-- ===== Suppliers and their goods =====

update s_wldw set wldw_lxr = '钱老板', wldw_lxdh = '10000000101' where wldw_bh = pg_temp.Code(1);
insert into s_wldw (wldw_bh, wldw_lx, wldw_mc, wldw_mcjm, wldw_lxr, wldw_lxdh, wldw_mr) values
  (pg_temp.Code(2), 0, '东市肉禽行', 'DSRQH', '孟师傅', '10000000102', 0),
  (pg_temp.Code(3), 0, '湖畔水产',   'HPSC',  '江大姐', '10000000103', 0),
  (pg_temp.Code(4), 0, '四季酒水行', 'SJJSH', '白经理', '10000000104', 0),
  (pg_temp.Code(5), 1, '邻里茶馆',   'LLCG',  '叶掌柜', '10000000105', 1);
insert into s_ckxx (ckxx_bh, ckxx_mc) values (pg_temp.Code(1), '干货仓');
insert into s_splx (splx_bh, splx_mc) values (pg_temp.Code(3), '调料耗材');
insert into s_spxx (spxx_bh, spxx_mc, spxx_jm, spxx_dw, spxx_dj, spxx_kcxx, spxx_lxbh) values
  ('109', '牛肉',   'NR',  '斤', 38, 0, pg_temp.Code(1)),
  ('110', '草鱼',   'CY',  '斤', 9,  0, pg_temp.Code(1)),
  ('111', '大虾',   'DX',  '斤', 36, 0, pg_temp.Code(1)),
  ('112', '食用油', 'SYY', '斤', 7,  0, pg_temp.Code(3)),
  ('113', '生抽',   'SC',  '瓶', 9,  0, pg_temp.Code(3));
insert into c_cpcf (cpcf_cpbh, cpcf_cfbh, cpcf_cflx, cpcf_cfsl) values
  ('0307', '109', 0, 0.6), ('0603', '109', 0, 0.2), ('0402', '110', 0, 2.5), ('0403', '111', 0, 1);
update c_cpxx set cpxx_sfyzhcf = 1 where cpxx_bh in (select cpcf_cpbh from c_cpcf);
