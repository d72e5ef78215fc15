-- Marks of tickets that were printed again; always 0.
alter table c_xpdl
  add xpdl_sfbddj integer not null default 0,
  add xpdl_bddjcs integer not null default 0;
