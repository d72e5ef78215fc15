alter table c_bkkdmx
  add bkkdmx_zsr citext not null default ''; -- operator who gave the dish away 赠送人

-- What a member brought along stays on record like what he paid: it may have been paid out.
create or replace function RemoveMember(member citext) returns boolean language plpgsql as $$
begin
  insert into c_hysc values (member) on conflict do nothing;
  if exists (select from c_bkjz where bkjz_hybh = member and bkjz_gzje <> 0) then
    update c_hygl set m_zt = 4 where m_bh = member and m_zt <> 4;
    return false;
  end if;
  delete from c_hyjcjl where hyjcjl_hybh = member;
  delete from c_hyczjl where hycz_hybh = member and hycz_czje = 0 and hycz_lx <> '导入余额';
  delete from c_hyjfjl where hyjfjl_hybh = member;
  delete from c_hyzid where m_bh = member;
  delete from c_hygl where m_bh = member;
  delete from c_hybd where hybd_hybh = member;
  return true;
end $$;
