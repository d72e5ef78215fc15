-- What the waiter chosen on a handset becomes, three digits 0 or 1: 服务员工, 营销员工, 下单员工.
alter table c_dcbsz add dcbsz_fwy_as citext not null default '100';
