-- What was agreed when a dish was ordered holds, wherever its guests go.
alter table c_bkkdmx add bkkdmx_hydj numeric(18,4); -- member price when it was ordered 会员单价; null = none, or older than this column
alter table c_tempa add tjsl numeric(18,4) not null default 0; -- how many of them at the special price 特价数量

-- A card's 有效期至 is its last day.
create or replace function StateToday(zt integer, yxq citext) returns integer language sql stable as $$
  select case when zt not in (0, 2) then zt
              when yxq::text <> '' and left(yxq::text, 10) < to_char(current_date, 'YYYY-MM-DD') then 2 else 0 end
$$;

-- An opening by mistake gives the booking back to the reception.
alter table c_bkkd add bkkd_ydyj numeric(18,4) not null default 0; -- deposit of the booking bkkd_ydbh, part of bkkd_yjje 预订押金
alter table c_ydxx add ydxx_blqs citext not null default ''; -- held from then on, when the guests are expected again 保留起始; else from their arrival
