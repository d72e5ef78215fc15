-- 是否协议价: 1 = the price was agreed with the guests when they booked, so no card replaces it.
alter table c_bkkdmx add bkkdmx_sfxy integer not null default 0;
