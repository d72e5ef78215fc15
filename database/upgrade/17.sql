-- Plans and cards don't take a line below what the operator who lowered its price may give.
alter table c_bkkdmx add bkkdmx_dzxx numeric(18,4) not null default 0; -- his lowest rate 打折下限; 0 = any
