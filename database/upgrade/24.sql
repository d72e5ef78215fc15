-- Each transaction looks whether its operator has handed over since his login.
create index on c_jbgl (jbgl_jczyid, id);
drop index c_jbgl_jbgl_jczyid_idx;
