-- The bar counter sells to guests without a table: it gets an area, a table type and a table of its own.
alter table c_ctqy add ctqy_xtnz integer not null default 0; -- 1 = built in 系统内置
alter table c_ctlx add ctlx_xtnz integer not null default 0;
alter table c_ctxx add ctxx_xtnz integer not null default 0;

-- New codes are the highest one plus 1, as a number: "9" is followed by "010", "1000" by "1001".
insert into c_ctqy (ctqy_bh, ctqy_mc, ctqy_bz, ctqy_xtnz)
  select to_char(coalesce(max(ctqy_bh::integer), 0) + 1, 'FM999000'), '吧台POS', '系统内置的餐台区域，用于吧台零售', 1
    from c_ctqy where ctqy_bh ~ '^[0-9]{1,6}$';

insert into c_ctlx (ctlx_bh, ctlx_mc, ctlx_cdbh, ctlx_xtnz)
  select to_char(coalesce(max(ctlx_bh::integer), 0) + 1, 'FM999000'), '吧台POS', '00000000000001', 1
    from c_ctlx where ctlx_bh ~ '^[0-9]{1,6}$';

-- The table's code is numbered like one that the operator adds today.
with today as (select to_char(localtimestamp, 'YYMMDD') || coalesce(current_setting('cy.operator', true), '') as stem),
     last as (select coalesce(max(right(ctxx_bh, 4)::integer), 0) as number from c_ctxx, today
               where left(ctxx_bh, length(stem)) = stem and substr(ctxx_bh, length(stem) + 1) ~ '^[0-9]{4}$')
insert into c_ctxx (ctxx_bh, ctxx_mc, ctxx_jm, ctxx_ctlxbh, ctxx_ctqybh, ctxx_rnrs, ctxx_dbh, ctxx_xtnz)
  select stem || to_char(number + 1, 'FM0000'), '吧台零售', 'BTLS',
         (select ctlx_bh from c_ctlx where ctlx_xtnz = 1), (select ctqy_bh from c_ctqy where ctqy_xtnz = 1), 1,
         (select to_char(coalesce(max(ctxx_dbh::integer), 0) + 1, 'FM999000') from c_ctxx where ctxx_dbh ~ '^[0-9]{1,6}$'), 1
    from today, last;
