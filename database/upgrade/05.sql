-- Counters of a printer; no program reads them.
alter table c_dyjxx
  add dyjxx_dyzcs  integer not null default 0,
  add dyjxx_dysbcs integer not null default 0;
