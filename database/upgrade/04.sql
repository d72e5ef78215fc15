-- Serial printers, and one routing for all tickets of a kind.
alter table c_xpdl add xpdl_dyjbh citext not null default ''; -- printer in network printing 打印机编号
alter table c_dyjxx
  add dyjxx_dyjlx integer not null default 0, -- 打印机类型: 0 network, 1 serial
  add dyjxx_com   citext not null default '', -- serial port, COM1 to COM12; empty on a network printer
  add dyjxx_bps   citext not null default ''; -- as dyjxx_dk
create unique index on c_dyjxx (dyjxx_ip) where dyjxx_dyjlx = 0;
create unique index on c_dyjxx (dyjxx_com) where dyjxx_dyjlx = 1;

-- Where the tickets of one kind go in network printing; empty until the settings form saves. (网络打印)
create table c_wldy (
  id            bigserial primary key,
  wldy_dylx     integer not null,             -- 打印类型: 0 kitchen, 1 dish-check
  wldy_dyfs     integer not null default 0,   -- 打印方式: 0 none, 1 all dishes alike, 2 by small category
  wldy_xpgs     citext not null default '',   -- ticket style 小票格式
  wldy_dyjbh    citext not null default '',   -- printer 打印机编号 (c_dyjxx)
  wldy_dyjpp    integer not null default 0,   -- brand 打印机品牌: 0 通用打印机, 1 爱普生TM210/220, 2 佳博GP-76XX, 3 佳博GP-80XX, 4 北洋, 5 芯烨, 6 公达
  wldy_ishczd   integer not null default 0,   -- 1 = one ticket for all dishes 后厨整单
  wldy_hczdsl   integer not null default 0,   -- its copies
  wldy_hczdzt   integer not null default 0,   -- its size: 0 正常, 1 倍高, 2 倍宽, 3 both
  wldy_isycyd   integer not null default 0,   -- 1 = a ticket for each dish 一菜一单
  wldy_ycydsl   integer not null default 1,   -- their copies
  wldy_ycydzt   integer not null default 0,   -- their size
  wldy_khsl     integer not null default 2,   -- empty lines after a ticket 空行数量
  wldy_isdytxm  integer not null default 0,   -- 1 = barcodes 打印条形码
  wldy_iszdqz   integer not null default 0,   -- 1 = cut 自动切纸
  unique (wldy_dylx)
);
