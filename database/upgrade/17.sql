-- Balances are whole fen. Each house rounds its own, and a branch tells its head office nothing of it.
select set_config('cy.told', 'yes', true);
update c_hygl set m_knje = round(m_knje, 2), m_sfje = round(m_sfje, 2) where m_knje <> round(m_knje, 2);
update c_hybd set hybd_knje = round(hybd_knje, 2) where hybd_knje <> round(hybd_knje, 2);
