-- A line knows the special that it was sold at: the price alone can't tell, since several may cost the same.
drop trigger t_tjdj on c_bkkdmx;
drop function NoteSpecialPrice();
alter table c_bkkdmx add bkkdmx_tjid bigint; -- id of the special whose price is bkkdmx_tjdj 特价; 0 = none, null = older than this column

-- A dish has a row for each special among its portions. It counts only these (tjsl), the row with 0 counts them all (cpsl).
alter table c_tempa add tjid bigint not null default 0; -- id of the special 特价
alter table c_tempa drop constraint c_tempa_djbh_cpbh_czy_key, add unique (djbh, cpbh, czy, tjid);
