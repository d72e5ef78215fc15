-- Locks, presence, hand-over and changes of members: functions that belong to the schema.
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

-- Collects in c_hybd what the head office hasn't heard of a member's stored value and state.
-- A transaction that tells it itself says so first: select set_config('cy.told', 'yes', true)
create function NoteMemberChange() returns trigger language plpgsql as $$
begin
  if new.m_bh <> '000000' and (new.m_knje <> old.m_knje or new.m_zt <> old.m_zt)
     and current_setting('cy.told', true) is distinct from 'yes' then
    insert into c_hybd as w (hybd_hybh, hybd_knje, hybd_zt)
      values (new.m_bh, new.m_knje - old.m_knje, case when new.m_zt <> old.m_zt then new.m_zt end)
      on conflict (hybd_hybh) do update set hybd_knje = w.hybd_knje + excluded.hybd_knje,
        hybd_zt = coalesce(excluded.hybd_zt, w.hybd_zt);
  end if;
  return null;
end $$;

create trigger t_hybd after update of m_knje, m_zt on c_hygl
  for each row execute function NoteMemberChange();

-- Codes come back. A dialog that has stood open asks here whether a code still means the row that it showed.
-- Numbers of bills and settlements don't: they stand on slips and receipts that guests have.
create function WasDeletedWithin(tbl citext, code citext, milliseconds bigint) returns boolean language sql stable as $$
  select exists (select 1 from c_scbh where scbh_bm = tbl and scbh_bh = code
                    and scbh_sj > statement_timestamp() - milliseconds * interval '1 ms')
$$;

create function NoteDeletedCode() returns trigger language plpgsql as $$
begin
  insert into c_scbh values (tg_table_name, to_jsonb(old) ->> (substr(tg_table_name, 3) || '_bh'), clock_timestamp())
    on conflict (scbh_bm, scbh_bh) do update set scbh_sj = excluded.scbh_sj;
  return null;
end $$;

do $$
declare
  tbl text;
begin
  foreach tbl in array '{c_bkjz, c_bkkd, c_cd, c_cpbm, c_cpdl, c_cpfa, c_cpxl, c_cpxx, c_ctlx, c_ctqy, c_ctxx, c_czy, c_czyqx, c_dcbsz, c_fkfs,
      c_fwffa, c_hycz, c_hyjb, c_hyjc, c_hyjffa, c_jcsd, c_jsqt, c_jszd, c_ygbm, c_yglx, c_ygxx, c_yhfa, c_yyzd, c_zzyq,
      s_ckxx, s_splx, s_spxx, s_wldw}'::text[] loop
    execute format('create trigger t_scbh after delete on %I for each row execute function NoteDeletedCode()', tbl);
  end loop;
end $$;

-- At the head office: takes a branch's push (c_hyfs), but only once. Answers '' or why its records were refused;
-- the members' values change in any case, since they have changed at the branch.
create function HearFromBranch(mark uuid, records text, changes jsonb) returns text language plpgsql as $$
declare
  refusal text := '';
begin
  insert into c_hyjs values (mark) on conflict do nothing;
  if not found then return ''; end if;
  perform set_config('cy.told', 'yes', true);
  perform from c_hygl where m_bh = any(array(select hybd_hybh from jsonb_populate_recordset(null::c_hybd, changes)))
    order by m_bh for update;
  update c_hygl set m_knje = m_knje + hybd_knje, m_xfje = m_xfje + hybd_xfje, m_jf = m_jf + hybd_jf, m_zt = coalesce(hybd_zt, m_zt)
    from jsonb_populate_recordset(null::c_hybd, changes) where m_bh = hybd_hybh;
  begin
    if records <> '' then execute records; end if;
  exception when integrity_constraint_violation or data_exception then
    refusal := sqlerrm;
  end;
  return refusal;
end $$;

-- The same answer, but nothing is kept. One statement: no member stays locked while a line is slow.
create function WouldHearFromBranch(mark uuid, records text, changes jsonb) returns text language plpgsql as $$
declare
  refusal text;
begin
  refusal := HearFromBranch(mark, records, changes);
  raise transaction_rollback;
exception when transaction_rollback then
  if refusal is null then raise; end if; -- a real one
  return refusal;
end $$;
