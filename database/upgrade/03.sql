-- Network printers, and a note on what a guest charges to his account.
alter table c_bkjz add bkjz_gzbz citext not null default '';          -- note on the charge 挂账备注
alter table c_xtsz add xtsz_dylx integer not null default 0;          -- 打印类型: 0 each station prints, 1 network printing
alter table c_xpdl add xpdl_dylx integer not null default 0;          -- who prints 打印类型: 0 this program, 1 the print monitor
alter table c_xpfldy add xpfldy_wldyj_bh citext not null default ''; -- printer in network printing 网络打印机编号 (c_dyjxx)

-- Network and serial printers. (打印机信息)
create table c_dyjxx (
  id       bigserial primary key,
  dyjxx_bh citext not null,             -- number 编号: yymmdd + operator code + 4 digits
  dyjxx_mc citext not null,             -- name 名称
  dyjxx_ip citext not null default '', -- IP address; empty on a serial printer
  dyjxx_dk citext not null default '', -- port 端口, or baud rate of a serial printer
  dyjxx_zt citext not null default '', -- always empty
  dyjxx_bz citext not null default '', -- note 备注
  unique (dyjxx_bh),
  unique (dyjxx_mc)
);
