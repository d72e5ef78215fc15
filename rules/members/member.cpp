#include "rules/members/member.h"

Member Member::From(const Row &row)
{
    return {.m_bh = row.Text("m_bh"),
            .m_kh = row.Text("m_kh"),
            .m_mc = row.Text("m_mc"),
            .m_lxbh = {row.Text("m_lxbh")},
            .m_xb = row.Text("m_xb"),
            .m_yddh = row.Text("m_yddh"),
            .m_mm = row.Text("m_mm"),
            .m_gddh = row.Text("m_gddh"),
            .m_knje = row.Amount("m_knje"),
            .m_sfje = row.Amount("m_sfje"),
            .m_xfje = row.Amount("m_xfje"),
            .m_jf = row.Amount("m_jf"),
            .m_zt = MemberState(row.Int("m_zt")),
            .m_csrq_zt = row.Int("m_csrq_zt"),
            .m_csrq = row.Text("m_csrq"),
            .m_yxq = row.Text("m_yxq"),
            .m_zjhm = row.Text("m_zjhm"),
            .m_dzyj = row.Text("m_dzyj"),
            .m_IDkh = row.Text("m_idkh"),
            .m_yxyg = row.Text("m_yxyg"),
            .m_jrrq = row.Text("m_jrrq"),
            .m_sfyzk = row.Flag("m_sfyzk"),
            .m_lxdz = row.Text("m_lxdz"),
            .m_bz = row.Text("m_bz")};
}
