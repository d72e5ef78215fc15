-- What a return gives back, or which plan a purchase follows, is named by its id: numbers are given out again.
alter table s_djxx add djxx_ydid bigint; -- 原单: id of that document; on a purchase (type 1) that of its plan in s_jhcgd; null = none
update s_djxx later set djxx_ydid = source.id from s_djxx source
 where later.djxx_ydbh <> '' and source.djxx_bh = later.djxx_ydbh and later.djxx_lx <> 1;
update s_djxx set djxx_ydid = s_jhcgd.id from s_jhcgd where djxx_ydbh <> '' and jhcgd_bh = djxx_ydbh and djxx_lx = 1;
alter table s_djxx drop djxx_ydbh;
create index on s_djxx (djxx_ydid) where djxx_ydid is not null;
