-- The special price at which a dish was ordered 特价; null = at another. Specials are changed and deleted, sales stay.
alter table c_bkkdmx add bkkdmx_tjdj numeric(18,4);

create function NoteSpecialPrice() returns trigger language plpgsql as $$
begin
  if exists (select from c_tjcp where tjcp_cpbh = new.bkkdmx_cpbh and tjcp_bzdj = new.bkkdmx_cpdj) then
    new.bkkdmx_tjdj := new.bkkdmx_cpdj;
  end if;
  return new;
end $$;
create trigger t_tjdj before insert on c_bkkdmx for each row execute function NoteSpecialPrice();

update c_bkkdmx set bkkdmx_tjdj = tjcp_bzdj from c_tjcp
 where tjcp_cpbh <> '' and bkkdmx_cpbh = tjcp_cpbh and coalesce(bkkdmx_kqdj, bkkdmx_cpdj) = tjcp_bzdj;
