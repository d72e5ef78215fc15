-- Commission plans; the rules of c_ygtc carry the plan's name. (提成方案)
create table c_tcfa (
  id      bigserial primary key,
  tcfa_mc citext not null unique,     -- name 名称
  tcfa_mr integer not null default 0, -- 1 = default plan 默认, at most one
  tcfa_bz citext not null default ''  -- note 备注
);
insert into c_tcfa (tcfa_mc, tcfa_mr, tcfa_bz)
  select ygtc_famc, max(ygtc_mr), btrim(max(ygtc_bz)) from c_ygtc where ygtc_famc <> '' group by 1 order by 1;
alter table c_ygtc drop ygtc_mr, drop ygtc_bz;
