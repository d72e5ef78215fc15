-- Locks, presence, hand-over, changes of members and what branches send: functions that belong to the schema.
-- Texts that are compared with columns are citext, like the columns. Pass parameters without a type.

-- A lock belongs to a database session and ends with it, however it ends: nothing stale stays behind.
-- Transactions don't touch it. Kinds: 1 a dining table, 2 an operator's presence, 3 a hand-over.
create function LockKey(kind integer, name text) returns bigint language sql immutable as $$
  select hashtextextended(upper(btrim(name)), kind)
$$;

-- The server process whose session holds the lock; null when it is free.
create function LockHolder(kind integer, name text) returns integer language sql as $$
  select l.pid from pg_locks l, LockKey(kind, name) key
   where l.locktype = 'advisory' and l.objsubid = 1 and l.granted
     and l.database = (select oid from pg_database where datname = current_database())
     and l.classid = (key >> 32 & 4294967295)::oid and l.objid = (key & 4294967295)::oid
$$;

-- Locks a dining table by its display name. Mode 0 takes, 1 releases, 2 tests.
-- Answers 1 when the table is locked and stays so, else 0. Whoever takes a table twice is refused;
-- releasing another session's lock answers 0 and changes nothing.
create function LockTable(name text, mode integer) returns integer language plpgsql as $$
declare
  holder integer := LockHolder(1, name);
begin
  if mode = 1 then
    if holder = pg_backend_pid() then perform pg_advisory_unlock(LockKey(1, name)); end if;
    return 0;
  end if;
  if holder is not null then return 1; end if;
  if mode = 0 then return 1 - pg_try_advisory_lock(LockKey(1, name))::integer; end if;
  return 0;
end $$;

-- A row of c_online counts only while the session that made it lives.
create function IsOnline(id bigint) returns boolean language sql as $$
  select LockHolder(2, id::text) is not null
$$;

-- Logs an operator on to a module: 0 done, 1 he is online there already.
create function p_LineData(name citext, module citext, ip citext, code citext)
returns table (linedata integer) language plpgsql as $$
declare
  new_id bigint;
begin
  perform pg_advisory_xact_lock(LockKey(2, 'p_LineData'));  -- one station at a time
  delete from c_online o where o.uid = code and o.soft_name = module and not IsOnline(o.id);
  insert into c_online (uid, u_name, soft_name, ip_add) values (code, name, module, ip)
    on conflict (uid, soft_name) do nothing returning id into new_id;
  if new_id is not null then perform pg_advisory_lock(LockKey(2, new_id::text)); end if;
  return query select (new_id is null)::integer;
end $$;

-- Logs him off again while the session goes on: shift change, a login that fails later, return to the login.
create function LeaveLine(code citext, module citext) returns void language plpgsql as $$
declare
  old_id bigint;
begin
  delete from c_online o where o.uid = code and o.soft_name = module
     and LockHolder(2, o.id::text) = pg_backend_pid() returning o.id into old_id;
  if old_id is not null then perform pg_advisory_unlock(LockKey(2, old_id::text)); end if;
end $$;

-- Hands an operator over to a sibling program. The token works once, for that module,
-- and only while the giving session lives.
create function GiveOperator(code citext, point citext, module citext) returns citext language plpgsql as $$
declare
  given c_handover;
begin
  delete from c_handover h where LockHolder(3, h.id::text) is null;
  insert into c_handover (token, czy_bh, yyzd_bh, soft_name)
    values (gen_random_uuid()::text, code, point, module) returning * into given;
  perform pg_advisory_lock(LockKey(3, given.id::text));
  return given.token;
end $$;

-- Operator and point of a token; no row when it isn't valid.
create function TakeOperator(given citext, module citext)
returns table (czy_bh citext, yyzd_bh citext) language sql as $$
  delete from c_handover h where h.token = given and h.soft_name = module
     and LockHolder(3, h.id::text) is not null
  returning h.czy_bh, h.yyzd_bh
$$;

-- Undoes the transaction and tells the operator why, also from a statement whose answer nobody reads.
create function Refuse(why text) returns void language plpgsql as $$
begin
  raise exception '%', why;
end $$;

-- A member's state today. 到期 (2) is never stored: his card expires on the day that it names.
create function StateToday(zt integer, yxq citext) returns integer language sql stable as $$
  select case when zt not in (0, 2) then zt
              when yxq::text <> '' and left(yxq::text, 10) <= to_char(current_date, 'YYYY-MM-DD') then 2 else 0 end
$$;

-- Collects in c_hybd what the head office hasn't heard of a member: how far his balance and spending have moved, and his new state.
-- A transaction that tells it itself says so first: select set_config('cy.told', 'yes', true)
create function NoteMemberChange() returns trigger language plpgsql as $$
begin
  if new.m_bh <> '000000' and (new.m_knje, new.m_sfje, new.m_xfje, new.m_zt) <> (old.m_knje, old.m_sfje, old.m_xfje, old.m_zt)
     and current_setting('cy.told', true) is distinct from 'yes' then
    insert into c_hybd as w (hybd_hybh, hybd_knje, hybd_sfje, hybd_xfje, hybd_zt)
      values (new.m_bh, new.m_knje - old.m_knje, new.m_sfje - old.m_sfje, new.m_xfje - old.m_xfje,
              case when new.m_zt <> old.m_zt then new.m_zt end)
      on conflict (hybd_hybh) do update set hybd_knje = w.hybd_knje + excluded.hybd_knje,
        hybd_sfje = w.hybd_sfje + excluded.hybd_sfje, hybd_xfje = w.hybd_xfje + excluded.hybd_xfje,
        hybd_zt = coalesce(excluded.hybd_zt, w.hybd_zt);
  end if;
  return null;
end $$;

create trigger t_hybd after update of m_knje, m_sfje, m_xfje, m_zt on c_hygl
  for each row execute function NoteMemberChange();

create function NoteMemberEdit(member citext, edited jsonb) returns void language sql as $$
  insert into c_hybd as w (hybd_hybh, hybd_xg) select member, edited where member <> '000000'
    on conflict (hybd_hybh) do update set hybd_xg = w.hybd_xg || excluded.hybd_xg
$$;

-- The columns that were changed, and only those: another branch may have changed the others meanwhile. A photo stays in its house.
create function NoteEditedColumns() returns trigger language plpgsql as $$
declare
  edited jsonb;
begin
  if current_setting('cy.told', true) = 'yes' then return null; end if;
  new.m_zp := null;
  old.m_zp := null;
  select jsonb_object_agg(key, now.value) into edited
    from jsonb_each(to_jsonb(new)) now join jsonb_each(to_jsonb(old)) was using (key)
   where now.value <> was.value
     and key not in ('m_bh', 'm_knje', 'm_sfje', 'm_xfje', 'm_jf', 'm_zt', 'm_czy', 'm_xtnz', 'm_fdmc', 'm_zhxfrq', 'm_srsms_zt');
  if edited is not null then perform NoteMemberEdit(new.m_bh, edited); end if;
  return null;
end $$;

create trigger t_hyxg after update of m_kh, m_mc, m_mcjm, m_lxbh, m_xb, m_yddh, m_mm, m_gddh, m_csrq_zt, m_csrq, m_yxq, m_zjhm, m_dzyj,
                                      m_idkh, m_yxyg, m_jrrq, m_sfyzk, m_lxdz, m_bz on c_hygl
  for each row execute function NoteEditedColumns();

-- Takes over what was edited in another house (see hybd_xg). False when the card belongs to another member here: then he has none
-- until one of them gets a new card, for his old one may be stolen.
create function EditMember(member citext, edited jsonb) returns boolean language plpgsql as $$
declare
  has_card boolean := not exists (select from c_hygl where m_kh = (edited ->> 'm_kh')::citext and m_bh <> member);
begin
  if not has_card then edited := edited || jsonb_build_object('m_kh', '~' || member); end if;
  update c_hygl m
     set (m_kh, m_mc, m_mcjm, m_lxbh, m_xb, m_yddh, m_mm, m_gddh, m_csrq_zt, m_csrq, m_yxq, m_zjhm, m_dzyj, m_idkh, m_yxyg, m_jrrq,
          m_sfyzk, m_lxdz, m_bz) =
         (select m_kh, m_mc, m_mcjm, m_lxbh, m_xb, m_yddh, m_mm, m_gddh, m_csrq_zt, m_csrq, m_yxq, m_zjhm, m_dzyj, m_idkh, m_yxyg, m_jrrq,
                 m_sfyzk, m_lxdz, m_bz from jsonb_populate_record(m, edited - 'id' - 'm_zp'))
   where m_bh = member;
  if edited ? 'm_zbh' then
    delete from c_hyzid where m_bh = member;
    insert into c_hyzid (m_bh, m_zbh) select member, jsonb_array_elements_text(edited -> 'm_zbh');
  end if;
  return has_card;
end $$;

-- Deletes a member with his records, but for the money that he paid: it stays in the cashier's shift. His number isn't given again,
-- and the branches of a head office delete him too.
-- False while he owes: then he stays, cancelled.
create function RemoveMember(member citext) returns boolean language plpgsql as $$
begin
  insert into c_hysc values (member) on conflict do nothing;
  if exists (select from c_bkjz where bkjz_hybh = member and bkjz_gzje <> 0) then
    update c_hygl set m_zt = 4 where m_bh = member and m_zt <> 4;
    return false;
  end if;
  delete from c_hyjcjl where hyjcjl_hybh = member;
  delete from c_hyczjl where hycz_hybh = member and hycz_czje = 0;
  delete from c_hyjfjl where hyjfjl_hybh = member;
  delete from c_hyzid where m_bh = member;
  delete from c_hygl where m_bh = member;
  delete from c_hybd where hybd_hybh = member;
  return true;
end $$;

-- Numbers of bills and settlements stand on slips and receipts that guests have: those of deleted ones don't come back.
create function NoteDeletedCode() returns trigger language plpgsql as $$
begin
  insert into c_scbh values (tg_table_name, to_jsonb(old) ->> (substr(tg_table_name, 3) || '_bh'), clock_timestamp())
    on conflict (scbh_bm, scbh_bh) do update set scbh_sj = excluded.scbh_sj;
  return null;
end $$;

create trigger t_scbh after delete on c_bkjz for each row execute function NoteDeletedCode();
create trigger t_scbh after delete on c_bkkd for each row execute function NoteDeletedCode();

-- Whoever earns with a bill stands there by his id: his number and name are given to others.
create function NoteStaff() returns trigger language plpgsql as $$
begin
  new.bkkd_fwyid := array(
    select coalesce(id, 0) from unnest(string_to_array(new.bkkd_fwy::text, ',')) with ordinality served (number, place)
      left join c_ygxx on ygxx_bh = btrim(number)::citext order by place);
  new.bkkd_yxygid := coalesce((select id from c_ygxx where ygxx_bh = new.bkkd_yxygbh), 0);
  return new;
end $$;
create trigger t_fwy before insert or update of bkkd_fwy, bkkd_yxygbh on c_bkkd for each row execute function NoteStaff();

-- Specials are changed and deleted; what was sold at one stays.
create function NoteSpecialPrice() returns trigger language plpgsql as $$
begin
  if exists (select from c_tjcp where tjcp_cpbh = new.bkkdmx_cpbh and tjcp_bzdj = new.bkkdmx_cpdj) then
    new.bkkdmx_tjdj := new.bkkdmx_cpdj;
  end if;
  return new;
end $$;
create trigger t_tjdj before insert on c_bkkdmx for each row execute function NoteSpecialPrice();

-- What branches write at their head office goes through these functions, which take values, never statements.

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

-- Takes sub-cards from these members that are another one's cards, and gives one of them.
create function DropSubCardsOfOthers(members citext[]) returns citext language sql as $$
  with dropped as (
    delete from c_hyzid z where m_bh = any(members)
       and (exists (select from c_hygl where m_kh = z.m_zbh and m_bh <> z.m_bh)
            or exists (select from c_hyzid earlier where m_zbh = z.m_zbh and m_bh <> z.m_bh and id < z.id))
    returning m_zbh)
  select min(m_zbh) from dropped
$$;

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
  return coalesce('card ' || DropSubCardsOfOthers(array(
    select hybd_hybh from jsonb_populate_recordset(null::c_hybd, changes) where hybd_xg ? 'm_zbh' union all
    select m_bh from jsonb_populate_recordset(null::c_hygl, records -> 'c_hygl'))), refusal);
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
