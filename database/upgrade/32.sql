-- Few bookings have several tables. By an index of all of them the planner expects a party to be half the table, and reads it whole.
drop index c_ydxx_ydxx_zh_idx;
create index on c_ydxx (ydxx_zh) where ydxx_zh <> '';

-- A branch that joined before step 21 doesn't know its number, and may stand itself in the list of branches that it has copied from its
-- head office. Its count cards would be another house's. A head office that had entered itself is the only one with a '00' there.
update c_hyjcjl set hyjcjl_fdmc = ''
 where exists (select from c_bdxx where bdxx_bh = '') and not exists (select from c_fdxx where fdxx_bh = '00');
