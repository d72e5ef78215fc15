-- Few bookings have several tables. By an index of all of them the planner expects a party to be half the table, and reads it whole.
drop index c_ydxx_ydxx_zh_idx;
create index on c_ydxx (ydxx_zh) where ydxx_zh <> '';
