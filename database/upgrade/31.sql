-- A return knows what it gives back, so that nothing goes back twice and nobody pays for it.
alter table s_djxx
  add djxx_ydbh citext not null default '',        -- 原单编号: the document whose goods a return gives back; on a purchase the plan that it was entered from
  add djxx_cdje numeric(18,4) not null default 0;  -- set off 冲抵金额: what was owed for goods that went back, on the return and on its delivery
create index on s_djxx (djxx_ydbh) where djxx_ydbh <> '';

-- Each delivery is compared with the last one of the same goods.
create index on s_djmx (djmx_spbh, id) where djmx_lx in (0, 1);
