-- Tickets say which bill and table they belong to.
alter table c_xpdl
  add xpdl_ktdbh  citext not null default '', -- bill 开台单编号
  add xpdl_ctbh   citext not null default '', -- table 餐台编号
  add xpdl_ctmc   citext not null default '', -- its display name 餐台名称
  add xpdl_yyzdmc citext not null default '', -- operating point's name 营业站点名称
  add xpdl_mkbh   integer not null default 0, -- always 0
  add xpdl_bzxx   citext not null default ''; -- small category of the dishes, where each has its own printer
