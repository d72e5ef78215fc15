-- A count card is used in the house that sold it.
alter table c_hyjcjl
  add hyjcjl_fdmc citext not null default ''; -- the other house that sold it 分店名称; empty = this one

-- The head office has the cards of its branches, with the branch in the number of the payment. Of one that came without its payment
-- the member's own number tells.
update c_hyjcjl set hyjcjl_fdmc = fdxx_mc from c_fdxx
 where fdxx_bh not in (select bdxx_bh from c_bdxx)
   and fdxx_bh = case when length(hyjcjl_hyczbh) = 16 then substr(hyjcjl_hyczbh, 7, 2)
                      when not exists (select from c_hyczjl where hycz_bh = hyjcjl_hyczbh) then left(hyjcjl_hybh, 2) end;

-- A branch whose database is a copy of the head office's has the cards of that.
update c_hyjcjl set hyjcjl_fdmc = '总店'
 where exists (select from c_bdxx where bdxx_bh <> '00')
   and length(hyjcjl_hyczbh) = 16 and substr(hyjcjl_hyczbh, 7, 2) = '00' and left(hyjcjl_hybh, 2) = '00';

alter table c_bdxx
  add bdxx_gxsj timestamptz; -- when the members were last exchanged with the head office 更新时间
