-- No program reads it: the head office goes by bkjz_fdzt.
alter table c_bkkd add bkkd_fdzt integer not null default 0;
