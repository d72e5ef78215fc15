-- Always empty.
alter table c_tempxpsj
  add ctbh citext not null default '',
  add jsbh citext not null default '';
