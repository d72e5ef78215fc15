-- The number of the house that sold a count card, as far as the numbers of its payment and its member tell.
create function BranchInNumber(payment text, member text) returns citext language sql immutable as $$
  select case length(payment) when 16 then substr(payment, 7, 2) else left(member, 2) end::citext
$$;

-- A house that joined its chain before step 21 has an empty number in c_bdxx. Step 24 took it for a branch, and its cards for the head
-- office's, also when it was that itself. A head office may have saved its number since.
update c_hyjcjl set hyjcjl_fdmc = ''
 where (select bool_and(bdxx_bh in ('', '00')) from c_bdxx)
   and hyjcjl_fdmc in (select '总店' union all select fdxx_mc from c_fdxx where fdxx_bh = '00');

-- What older branches have sent since then is theirs.
update c_hyjcjl set hyjcjl_fdmc = fdxx_mc from c_fdxx
 where hyjcjl_fdmc = '' and fdxx_bh <> '00' and fdxx_bh not in (select bdxx_bh from c_bdxx) and length(hyjcjl_hyczbh) = 16
   and fdxx_bh = BranchInNumber(hyjcjl_hyczbh, hyjcjl_hybh);

-- A branch that joined before step 21 doesn't know its number, and may stand itself in the list of branches that it has copied from its
-- head office. Its count cards would be another house's. Who has heard from branches (c_hyjs), or has a '00' in that list, may be the head
-- office, and has their cards, too: there only those are its own whose payment it took.
update c_hyjcjl set hyjcjl_fdmc = ''
 where exists (select from c_bdxx where bdxx_bh = '')
   and (exists (select from c_skjl where skjl_djbh = hyjcjl_hyczbh)
        or not exists (select from c_hyjs) and not exists (select from c_fdxx where fdxx_bh = '00'))
    or hyjcjl_fdmc in (select bdxx_mc from c_bdxx where bdxx_mc <> ''); -- it has saved its number since

create or replace function StoreBranchRecords(records jsonb) returns citext language plpgsql as $$
declare
  newcomers citext[] := array(select m_bh from jsonb_populate_recordset(null::c_hygl, records -> 'c_hygl'));
  taken citext := (select m_kh from jsonb_populate_recordset(null::c_hygl, records -> 'c_hygl') given join c_hygl m using (m_kh)
                    where m.m_bh <> given.m_bh);
  tbl text;
  given text;
begin
  if taken is not null then records := jsonb_set(records, '{c_hygl,0,m_kh}', to_jsonb('~' || newcomers[1])); end if;
  if not records -> 'c_hyjcjl' -> 0 ? 'hyjcjl_fdmc' then -- an older branch doesn't say that it has sold them
    records := jsonb_set(records, '{c_hyjcjl}', (
      select jsonb_agg(card || jsonb_build_object('hyjcjl_fdmc', coalesce(
               (select fdxx_mc from c_fdxx where fdxx_bh = BranchInNumber(card ->> 'hyjcjl_hyczbh', card ->> 'hyjcjl_hybh')), '分店')))
        from jsonb_array_elements(records -> 'c_hyjcjl') card));
  end if;
  delete from c_hyczjl where hycz_hybh = any(newcomers);
  delete from c_hyjcjl where hyjcjl_hybh = any(newcomers);
  delete from c_hyjfjl where hyjfjl_hybh = any(newcomers);
  delete from c_hyzid where m_bh = any(newcomers);
  foreach tbl in array '{c_hygl, c_hyzid, c_hyczjl, c_hyjcjl, c_hyjfjl, c_hyzz, c_hyhk}'::text[] loop
    select string_agg(quote_ident(attname), ', ') into given from pg_attribute
     where attrelid = tbl::regclass and attnum > 0 and attname <> 'id' and records -> tbl -> 0 ? attname::text;
    if given is not null then
      execute format('insert into %I (%2$s) select %2$s from jsonb_populate_recordset(null::%1$I, $1)', tbl, given) using records -> tbl;
    end if;
  end loop;
  perform RemoveMember(hysc_hybh) from jsonb_populate_recordset(null::c_hysc, records -> 'c_hysc') where hysc_hybh <> '000000';
  return taken;
end $$;
