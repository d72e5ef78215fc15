-- Whoever weighs a dish again, and lower, takes something back.
alter table c_bkkdmx add bkkdmx_sfycz integer not null default 0; -- 1 = has been weighed 是否已称重
