-- Identity card for the touch login 身份识别卡编号.
alter table c_czy add czy_sfsbkbh citext not null default '';
