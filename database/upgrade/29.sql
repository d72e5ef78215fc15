-- A card's 有效期至 is its last day, and that day goes on until 4:00 for guests who came in the evening.
create or replace function StateToday(zt integer, yxq citext) returns integer language sql stable as $$
  select case when zt not in (0, 2) then zt
              when yxq::text <> '' and left(yxq::text, 10) < to_char(localtimestamp - interval '4 hours', 'YYYY-MM-DD') then 2 else 0 end
$$;
