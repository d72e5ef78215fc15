-- Guests who have come are told from those who only didn't come in time: 1 is 过期 alone, 3 is 已开台.
update c_ydxx booked set ydxx_zt = 3
  from (select distinct coalesce(nullif(ydxx_zh, ''), ydxx_id) as party, ydxx_ydsd as meal, left(ydxx_ydsj, 10) as day
          from c_bkkd join c_ydxx on ydxx_id = bkkd_ydbh) seated
 where ydxx_zt = 1 and coalesce(nullif(ydxx_zh, ''), ydxx_id) = party and ydxx_ydsd = meal and left(ydxx_ydsj, 10) = day;
