-- No program reads it.
alter table c_xtsz add xtsz_num integer not null default 0;
