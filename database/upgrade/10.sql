-- 单据类型: 0 sale, 1 bar-counter return.
alter table c_bkjz add bkjz_djlx integer not null default 0;
