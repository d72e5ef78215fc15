-- What is edited of a member goes to the other houses of the chain: all his columns but these. There is no other list of them.
create function EditedMemberColumns() returns text[] language sql stable as $$
  select array_agg(attname::text order by attnum) from pg_attribute
   where attrelid = 'c_hygl'::regclass and attnum > 0 and not attisdropped
     and attname not in ('id', 'm_bh', 'm_knje', 'm_sfje', 'm_xfje', 'm_jf', 'm_zt', 'm_czy', 'm_xtnz', 'm_fdmc', 'm_zhxfrq',
                         'm_srsms_zt', 'm_zp') -- a photo stays in its house
$$;

-- The columns that were changed, and only those: another branch may have changed the others meanwhile.
create or replace function NoteEditedColumns() returns trigger language plpgsql as $$
declare
  edited jsonb;
begin
  if current_setting('cy.told', true) = 'yes' then return null; end if;
  new.m_zp := null;
  old.m_zp := null;
  select jsonb_object_agg(key, now.value) into edited
    from jsonb_each(to_jsonb(new)) now join jsonb_each(to_jsonb(old)) was using (key)
   where now.value <> was.value and key = any(EditedMemberColumns());
  if edited is not null then perform NoteMemberEdit(new.m_bh, edited); end if;
  return null;
end $$;

drop trigger t_hyxg on c_hygl;
create trigger t_hyxg after update on c_hygl for each row execute function NoteEditedColumns();

-- Takes over what was edited in another house (see hybd_xg). False when the card belongs to another member here: then he has none
-- until one of them gets a new card, for his old one may be stolen.
create or replace function EditMember(member citext, edited jsonb) returns boolean language plpgsql as $$
declare
  has_card boolean := not exists (select from c_hygl where m_kh = (edited ->> 'm_kh')::citext and m_bh <> member);
begin
  if not has_card then edited := edited || jsonb_build_object('m_kh', '~' || member); end if;
  execute format('update c_hygl m set (%1$s) = (select %1$s from jsonb_populate_record(m, $1)) where m_bh = $2',
                 array_to_string(EditedMemberColumns(), ', ')) using edited - 'id' - 'm_zp', member;
  if edited ? 'm_zbh' then
    delete from c_hyzid where m_bh = member;
    insert into c_hyzid (m_bh, m_zbh) select member, jsonb_array_elements_text(edited -> 'm_zbh');
  end if;
  return has_card;
end $$;
