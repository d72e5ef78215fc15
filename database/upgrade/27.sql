-- Each transaction looks whether its operator has handed over since his login.
create index on c_jbgl (jbgl_jczyid, id);
drop index c_jbgl_jbgl_jczyid_idx;

alter table c_bkkdmx
  add bkkdmx_ybh citext; -- the bill that it was moved from 原开台单号; null = none
create index on c_bkkdmx (bkkdmx_ybh) where bkkdmx_ybh is not null;
