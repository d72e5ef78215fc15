-- Nearly every change of a member is a payment, which edits nothing: that is seen at once, before the columns are looked through.
create or replace function NoteEditedColumns() returns trigger language plpgsql as $$
declare
  edited jsonb;
begin
  if current_setting('cy.told', true) = 'yes' then return null; end if;
  new.m_zp := null;
  old.m_zp := null;
  old.m_knje := new.m_knje;
  old.m_sfje := new.m_sfje;
  old.m_xfje := new.m_xfje;
  old.m_jf := new.m_jf;
  old.m_zt := new.m_zt;
  old.m_zhxfrq := new.m_zhxfrq;
  if old *= new then return null; end if; -- this one minds letter case
  -- Only what was changed: another branch may have changed the other columns meanwhile.
  select jsonb_object_agg(key, now.value) into edited
    from jsonb_each(to_jsonb(new)) now join jsonb_each(to_jsonb(old)) was using (key)
   where now.value <> was.value and key = any(EditedMemberColumns());
  if edited is not null then perform NoteMemberEdit(new.m_bh, edited); end if;
  return null;
end $$;
