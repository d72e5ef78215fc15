-- Whoever earns with a bill or a line stands there by his id of c_ygxx: his number and name are given to others.
alter table c_bkkd
  add bkkd_fwyid  bigint[] not null default '{}', -- the waiters of bkkd_fwy, in its order; 0 = nobody has that number
  add bkkd_yxygid bigint not null default 0;      -- the marketing manager of bkkd_yxygbh
alter table c_bkkdmx
  add bkkdmx_jdrid bigint not null default 0,        -- who took the order, as bkkdmx_jdr
  add bkkdmx_dzxx  numeric(18,4) not null default 0; -- lowest rate that the operator who lowered the price may give 打折下限; 0 = any
alter table c_bkkdwl add bkkdwl_tlsl numeric(18,4) not null default 0; -- what guests gave back of it 退料数量; wlsl is without it
drop index c_bkkdmx_bkkdmx_cpbh_bkkdmx_jdr_bkkdmx_bh_idx;
create index on c_bkkdmx (bkkdmx_cpbh, bkkdmx_jdrid, bkkdmx_bh);

create function NoteStaff() returns trigger language plpgsql as $$
begin
  new.bkkd_fwyid := array(
    select coalesce(id, 0) from unnest(string_to_array(new.bkkd_fwy::text, ',')) with ordinality served (number, place)
      left join c_ygxx on ygxx_bh = btrim(number)::citext order by place);
  new.bkkd_yxygid := coalesce((select id from c_ygxx where ygxx_bh = new.bkkd_yxygbh), 0);
  return new;
end $$;
create trigger t_fwy before insert or update of bkkd_fwy, bkkd_yxygbh on c_bkkd for each row execute function NoteStaff();

update c_bkkd set bkkd_fwy = bkkd_fwy where bkkd_fwy <> '' or bkkd_yxygbh <> '';
update c_bkkdmx set bkkdmx_jdrid = c_ygxx.id from c_ygxx where bkkdmx_jdr <> '' and ygxx_mc = bkkdmx_jdr;

-- Money from before it was noted who took it. What he has handed over since counts in no other handover.
update c_jbgl set jbgl_jczyid = coalesce((select id from c_czy where czy_mc = jbgl_jczy), 0),
                  jbgl_xczyid = coalesce((select id from c_czy where czy_mc = jbgl_xczy), 0) where jbgl_jczyid = 0;

insert into c_skjl (skjl_czyid, skjl_czy, skjl_rq, skjl_lx, skjl_djbh, skjl_hybh, skjl_fkfs, skjl_je, skjl_jbid)
select coalesce(c_czy.id, 0), taker, moment, kind, document, member, way - 1, amount,
       case when c_czy.id is null or moment <= handed_over then 0 end
  from (select bkjz_jzrq, bkjz_czy, '结账收款', bkjz_bh, bkjz_hybh,
               array[bkjz_xjfk, bkjz_czkfk, bkjz_yhkfk, bkjz_djqfk, bkjz_qtfk1, bkjz_qtfk2, bkjz_gzje, bkjz_fpje, bkjz_zqje]
          from c_bkjz
        union all
        select hyfk_fkrq, hyfk_czy, '结账收款', hyfk_bh, hyfk_hybh,
               array[hyfk_xjfk, hyfk_czkfk, hyfk_yhkfk, hyfk_djqfk, hyfk_qtfk1, hyfk_qtfk2] from c_hyfk
        union all
        select hycz_rq, hycz_czy, '会员充值', hycz_bh, hycz_hybh, array_fill(0.0, array[coalesce(fkfs_wz, 0)]) || hycz_czje
          from c_hyczjl left join c_fkfs on fkfs_mc = hycz_fkfs where hycz_bz <> '导入会员时交费'
        union all
        select bkkd_jdsj, bkkd_czy, '宾客押金', bkkd_bh, '', array[bkkd_yjje] from c_bkkd)
       paid (moment, taker, kind, document, member, amounts)
 cross join unnest(amounts) with ordinality part (amount, way)
  left join c_czy on czy_mc = taker
  left join (select jbgl_jczyid, max(jbgl_rq) from c_jbgl group by 1) shift (giver, handed_over) on giver = c_czy.id
 where amount <> 0 and not exists (select from c_skjl where skjl_djbh = document);

-- What a member has spent doesn't shrink by what he had prepaid.
update c_hygl set m_xfje = m_xfje + prepaid
  from (select bkjz_hybh, sum(bkjz_yjje) from c_bkjz group by 1) settled (member, prepaid) where m_bh = member and prepaid <> 0;
