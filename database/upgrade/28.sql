-- Half past midnight is tonight: who arrives before 4:00 is booked for the evening before. A time that was typed badly stops no list.
create function BookedDay(arrival citext) returns citext language sql stable as $$
  select case when arrival::text ~ '^[12][0-9]{3}-(0[1-9]|1[0-2])-[0-3][0-9] 0[0-3]:'
              then to_char((left(arrival::text, 8) || '01')::date + substr(arrival::text, 9, 2)::int - 2, 'YYYY-MM-DD')
              else left(arrival::text, 10) end::citext
$$;

-- Few bookings have several tables. By an index of all of them the planner expects a party to be half the table, and reads it whole.
drop index c_ydxx_ydxx_zh_idx;
create index on c_ydxx (ydxx_zh) where ydxx_zh <> '';
