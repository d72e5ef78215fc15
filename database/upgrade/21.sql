-- At a branch: the numbers that this house has taken at its head office, each with the name under which it did. Its settings file says
-- no more than that somebody typed or copied them. (本店信息)
create table c_bdxx (
  bdxx_bh citext primary key,          -- number; empty: it joined before they were noted, and its settings file tells
  bdxx_mc citext not null default ''   -- name 店名
);
insert into c_bdxx select '' where exists (select from c_hyfs);

-- At the head office: the branch that has the number, or ''.
create function BranchWithNumber(number citext) returns citext language sql as $$
  select coalesce((select fdxx_mc from c_fdxx where fdxx_bh = number), '')
$$;

-- Tables stand everywhere as on the map: by area, then A9 before A10.
create collation map_order (provider = icu, locale = 'zh-u-kn-true');
