-- Staff reports and questions from outside, made anew after every upgrade, in one transaction.
-- Texts that are compared with columns are citext, like the columns. Pass parameters without a type.

-- A function's result can't be changed in place, so each is dropped and made anew.
drop function if exists c_p_isonLine, c_p_poslogout, c_p_waiter, c_p_waiter2, c_p_techer, SplitStaff;

-- 1 when the operator is online in that module. Name and address are accepted, not used.
create function c_p_isonLine(U_Name citext, Soft_Name citext, IP_Add citext, uid citext)
returns table (linedata integer) language sql as $$
  select count(*)::integer from c_online o where o.uid = $4 and o.soft_name = $2 and IsOnline(o.id)
$$;

-- Logs off whoever carries this station text: 1 when there was one.
create function c_p_poslogout(posid citext) returns table (outdata integer) language sql as $$
  with gone as (delete from c_online o where ltrim(o.pos_id)::citext = ltrim(posid)::citext returning o.id)
  select (count(*) > 0)::integer from gone
$$;

-- Staff numbers of a list such as "0001,,0002, 0003": each piece before a comma as it stands,
-- the last one without leading blanks and only when something is left of it.
create function SplitStaff(list citext) returns setof citext language sql immutable parallel safe as $$
  select case when n < cardinality(p) then p[n] else ltrim(p[n]) end::citext
    from string_to_array(list, ',') p, generate_subscripts(p, 1) n
   where n < cardinality(p) or ltrim(p[n]) <> ''
   order by n
$$;

-- Who served the bills settled between two times: a bill counts once for each of its waiters, with what was consumed
-- on it, whatever else was settled together. A waiter who is no longer an employee keeps his row, with empty number and name.
-- Read the rows directly; usid, once the name of a work table, is ignored here and below.
create function c_p_waiter(vs citext, ve citext, wname citext, usid citext)
returns table (bkjz_bh citext, bkkd_zctmc citext, bkjz_ysje numeric, ygxx_bh citext, ygxx_mc citext,
               bkkd_bkrs integer, bkkd_jdsj citext, bkkd_ldsj citext) language sql stable parallel safe as $$
  select k.bkkd_jzdbh, k.bkkd_zctmc, k.bkkd_fwf * k.bkkd_fwfdzl + k.bkkd_zdxfbzje * k.bkkd_zdxfbzdzl + lines,
         coalesce(y.ygxx_bh, ''), coalesce(y.ygxx_mc, ''), k.bkkd_bkrs, k.bkkd_jdsj, k.bkkd_ldsj
    from c_bkkd k
   cross join lateral (select coalesce(sum(bkkdmx_cpzje), 0) from c_bkkdmx where bkkdmx_bh = k.bkkd_bh) consumed (lines)
   cross join lateral (select distinct * from unnest(string_to_array(k.bkkd_fwy::text, ','), k.bkkd_fwyid)) s (number, employee)
    left join c_ygxx y on y.id = s.employee
   where k.bkkd_sfzd = 0 and k.bkkd_jzsj between vs and ve and (btrim(wname) = '' or y.ygxx_mc = wname)
$$;

-- The waiters of each bill settled between two times: sid is c_bkkd.id.
create function c_p_waiter2(vs citext, ve citext, wname citext, usid citext)
returns table (sid bigint, sbh citext) language sql stable parallel safe as $$
  select k.id, coalesce(y.ygxx_bh, s.number::citext)
    from c_bkkd k cross join unnest(string_to_array(k.bkkd_fwy::text, ','), k.bkkd_fwyid) s (number, employee)
    left join c_ygxx y on y.id = s.employee
   where k.bkkd_sfzd = 0 and k.bkkd_jzsj between vs and ve and (btrim(wname) = '' or y.ygxx_mc = wname)
   order by k.id + 0 -- sorts the few, and doesn't walk through all bills in their order
$$;

-- Commissions of technicians: one row for each technician of a settled item whose service ended between
-- two times. cpjetc is his share of the amount, cpcstc a fixed sum, cptczje both. stablename is ignored.
create function c_p_techer(vs citext, ve citext, planname citext, stablename citext)
returns table (sid bigint, sbh citext, ygxx_mc citext, ygxx_xb citext, yglx_bh citext, yglx_mc citext,
               cpxx_bh citext, cpxx_mc citext, bkkdmx_zdlx citext, bkkdmx_cphcsl numeric, bkkd_jzdbh citext,
               bkkd_ctbh citext, bkkdmx_zdkssj citext, bkkdmx_zdjssj citext, bkkdmx_bz citext, cpxl_mc citext,
               cpxl_bh citext, cpjetc numeric, cpcstc numeric, cptczje numeric) language sql stable as $$
  select m.id, s, y.ygxx_mc, y.ygxx_xb, coalesce(l.yglx_bh, ''), coalesce(l.yglx_mc, ''),
         coalesce(c.cpxx_bh, ''), coalesce(c.cpxx_mc, ''), m.bkkdmx_zdlx, m.bkkdmx_cphcsl, k.bkkd_jzdbh,
         k.bkkd_ctbh, m.bkkdmx_zdkssj, m.bkkdmx_zdjssj, m.bkkdmx_bz, coalesce(x.cpxl_mc, ''),
         coalesce(x.cpxl_bh, ''), a.share, a.fixed, a.share + a.fixed
    from c_bkkdmx m
    join c_bkkd k on k.bkkd_bh = m.bkkdmx_bh and k.bkkd_jzdbh <> ''
   cross join SplitStaff(m.bkkdmx_zdjsbh) s
    join c_ygxx y on y.ygxx_bh = s
    join c_ygtc t on t.ygtc_famc = planname and t.ygtc_zd_cp = 0 and t.ygtc_yglxbh = y.ygxx_yglxbh
                 and t.ygtc_cpbh = m.bkkdmx_cpbh and t.ygtc_szfs = m.bkkdmx_zdlx
    left join c_yglx l on l.yglx_bh = y.ygxx_yglxbh
    left join c_cpxx c on c.cpxx_bh = m.bkkdmx_cpbh
    left join c_cpxl x on x.cpxl_bh = c.cpxx_xlbh
   cross join lateral (select
         case when t.ygtc_tcfs = 0 then m.bkkdmx_cpsl * m.bkkdmx_cpdzdj * t.ygtc_tcjebl else 0 end as share,
         case when t.ygtc_tcfs = 1 then t.ygtc_tcjebl else 0 end as fixed) a
   where m.bkkdmx_cphcsl <> 0 and m.bkkdmx_zdjssj between vs and ve
   order by m.id, s
$$;
