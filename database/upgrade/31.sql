-- A return knows what it gives back, so that nothing goes back twice and nobody pays for it.
alter table s_djxx
  add djxx_ydid bigint,                            -- 原单: id of the document whose goods a return gives back; on a purchase (type 1) that of the plan (s_jhcgd) it was entered from; null = none
  add djxx_cdje numeric(18,4) not null default 0;  -- set off 冲抵金额: what was owed for goods that went back, on the return and on its delivery
create index on s_djxx (djxx_ydid) where djxx_ydid is not null;

-- Each delivery is compared with the last one of the same goods.
create index on s_djmx (djmx_spbh, id) where djmx_lx in (0, 1);
