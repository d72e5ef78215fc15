-- Built-in rows: the walk-in guest, the first operating point, and a category for dishes taken over from elsewhere.
insert into c_hygl (m_bh, m_kh, m_mc, m_mcjm, m_xb, m_zt, m_jrrq, m_czy, m_zhxfrq, m_xtnz)
  select '000000', '000000', '普通宾客', 'PTBK', '男', 4, '2000-01-01', 'admin', '2000-01-01', 1
   where not exists (select 1 from c_hygl where m_kh = '000000');
update c_hygl set m_xtnz = 1 where m_bh = '000000' and m_xtnz = 0;
update c_yyzd set yyzd_xtnz = 1 where yyzd_mc = '默认营业站点' and yyzd_xtnz = 0;

with big as (
  insert into c_cpdl (cpdl_bh, cpdl_mc, cpdl_xtnz)
    select to_char(coalesce(max(cpdl_bh::integer), 0) + 1, 'FM999900'), '抛转', 1 from c_cpdl where cpdl_bh ~ '^[0-9]{1,6}$'
  returning cpdl_bh
)
insert into c_cpxl (cpxl_bh, cpxl_mc, cpxl_ssdlbh, cpxl_xtnz)
  select to_char(coalesce(max(cpxl_bh::integer), 0) + 1, 'FM999900'), '抛转', (select cpdl_bh from big), 1 from c_cpxl where cpxl_bh ~ '^[0-9]{1,6}$';
