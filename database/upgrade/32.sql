-- Few bookings have several tables. By an index of all of them the planner expects a party to be half the table, and reads it whole.
drop index c_ydxx_ydxx_zh_idx;
create index on c_ydxx (ydxx_zh) where ydxx_zh <> '';

-- A branch that joined before step 21 doesn't know its number, and may stand itself in the list of branches that it has copied from its
-- head office. Its count cards would be another house's. Who has heard from branches (c_hyjs), or has a '00' in that list, may be the head
-- office, and has their cards, too: there only those are its own whose payment it took.
update c_hyjcjl set hyjcjl_fdmc = ''
 where exists (select from c_bdxx where bdxx_bh = '')
   and (exists (select from c_skjl where skjl_djbh = hyjcjl_hyczbh)
        or not exists (select from c_hyjs) and not exists (select from c_fdxx where fdxx_bh = '00'))
    or hyjcjl_fdmc in (select bdxx_mc from c_bdxx where bdxx_mc <> ''); -- it has saved its number since
