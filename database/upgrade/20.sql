-- What guests have ordered ahead doesn't stand for what comes with each of them.
alter table c_bkkdmx add bkkdmx_sfyd integer not null default 0; -- 1 = ordered with the booking 是否预订菜品
