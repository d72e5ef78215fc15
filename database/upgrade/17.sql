-- What branches write at their head office goes through functions that take values, never statements.
alter table c_hyfs
  drop hyfs_yj,
  add hyfs_jl jsonb not null default '{}'; -- records for the head office 记录: rows by table; one of c_hysc deletes its member

drop function if exists HearFromBranch(uuid, text, jsonb), WouldHearFromBranch(uuid, text, jsonb, text),
                        TakeBranchNumber(citext, citext, citext);
alter function RemoveMember(citext) security invoker;

-- Gives the name of the branch that has the number; `was` is the asking one's earlier name.
create function TakeBranchNumber(number citext, name citext, was citext) returns citext language plpgsql as $$
begin
  if number !~ '^[0-9][0-9]$' or btrim(name) = '' then raise check_violation using message = 'no branch: ' || number; end if;
  insert into c_fdxx as w values (number, name) on conflict (fdxx_bh) do update set fdxx_mc = name where w.fdxx_mc = was;
  return (select fdxx_mc from c_fdxx where fdxx_bh = number);
end $$;

-- Copies a branch's rows. A new member brings all of his; some may be here already. Gives the card that is another member's: the
-- new one has none until he gets another.
create function StoreBranchRecords(records jsonb) returns citext language plpgsql as $$
declare
  newcomers citext[] := array(select m_bh from jsonb_populate_recordset(null::c_hygl, records -> 'c_hygl'));
  taken citext := (select m_kh from jsonb_populate_recordset(null::c_hygl, records -> 'c_hygl') given join c_hygl m using (m_kh)
                    where m.m_bh <> given.m_bh);
  tbl text;
  given text;
begin
  if taken is not null then records := jsonb_set(records, '{c_hygl,0,m_kh}', to_jsonb('~' || newcomers[1])); end if;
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

-- Takes a branch's push (c_hyfs), but only once. Answers '' or what of its records it didn't take; the members' values change in any
-- case, since they have changed at the branch.
create function HearFromBranch(mark uuid, records jsonb, changes jsonb) returns text language plpgsql as $$
declare
  refusal text := '';
  told c_hybd;
begin
  insert into c_hyjs values (mark) on conflict do nothing;
  if not found then return ''; end if;
  perform set_config('cy.told', 'yes', true);
  changes := jsonb_path_query_array(changes, '$[*] ? (@.hybd_hybh != "000000")'); -- nobody's: the guests without a card
  perform from c_hygl where m_bh = any(array(select hybd_hybh from jsonb_populate_recordset(null::c_hybd, changes)))
    order by m_bh for update;
  update c_hygl set m_knje = m_knje + hybd_knje, m_sfje = m_sfje + hybd_sfje, m_xfje = m_xfje + hybd_xfje, m_jf = m_jf + hybd_jf,
      m_zt = coalesce(hybd_zt, m_zt)
    from jsonb_populate_recordset(null::c_hybd, changes) where m_bh = hybd_hybh;
  for told in select * from jsonb_populate_recordset(null::c_hybd, changes) where hybd_xg <> '{}' loop
    if not EditMember(told.hybd_hybh, told.hybd_xg) then refusal := 'card ' || (told.hybd_xg ->> 'm_kh'); end if;
  end loop;
  begin
    refusal := coalesce('card ' || StoreBranchRecords(records), refusal);
  exception when integrity_constraint_violation or data_exception then
    refusal := sqlerrm;
  end;
  return refusal;
end $$;

-- The same answer, but nothing is kept. One statement: no member stays locked while a line is slow.
-- `payers`, members joined by ",", get money or pass it on: they must have it.
create function WouldHearFromBranch(mark uuid, records jsonb, changes jsonb, payers text) returns text language plpgsql as $$
declare
  refusal text;
begin
  refusal := HearFromBranch(mark, records, changes);
  if exists (select from c_hygl where m_bh = any(string_to_array(payers, ',')::citext[]) and m_knje < 0) then
    refusal := 'balance';
  end if;
  raise transaction_rollback;
exception when transaction_rollback then
  if refusal is null then raise; end if; -- a real one
  return refusal;
end $$;
