-- Backup printers take over when the first one fails.
alter table c_wldy
  add wldy_bfdyjbh citext not null default '', -- backup printer 备份打印机编号; empty = none
  add wldy_bfdyjpp integer not null default 0; -- its brand
alter table c_xpfldy
  add xpfldy_wlbfdyj_bh citext not null default '', -- backup printer in network printing; empty = none
  add xpfldy_xpbfdyjpp  citext not null default '', -- backup printer's brand as text 备份打印机品牌
  add xpfldy_xpbfdyj    citext not null default ''; -- backup printer 备份打印机; empty = none
