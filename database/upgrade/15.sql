-- 是否需要服务员; no program reads it.
alter table c_cpxx add cpxx_sfxyfwy integer not null default 0;
