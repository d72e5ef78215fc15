/*
 * Turns one row of c_hygl into a Member, so the query behind the row must select all the m_
 * columns that are read here.
 */
#include "rules/members/member.h"

Member Member::From(const Row &row)
{
    // The names must keep the order of the struct's fields, or this doesn't compile. The state is
    // taken as the row gives it; a card that is past its last day isn't noticed here.
    return {.number = row.Text("m_bh"),
            .card = row.Text("m_kh"),
            .name = row.Text("m_mc"),
            .type = {row.Text("m_lxbh")},
            .sex = row.Text("m_xb"),
            .mobile = row.Text("m_yddh"),
            .password = row.Text("m_mm"),
            .phone = row.Text("m_gddh"),
            .balance = row.Amount("m_knje"),
            .paidIn = row.Amount("m_sfje"),
            .spent = row.Amount("m_xfje"),
            .points = row.Quantity("m_jf"),
            .state = MemberState(row.Int("m_zt")),
            .birthdayCalendar = row.Int("m_csrq_zt"),
            .birthday = row.Text("m_csrq"),
            .expires = row.Text("m_yxq"),
            .identity = row.Text("m_zjhm"),
            .email = row.Text("m_dzyj"),
            .chipNumber = row.Text("m_idkh"),
            .salesEmployee = row.Text("m_yxyg"),
            .joined = row.Text("m_jrrq"),
            .hasSubCards = row.Flag("m_sfyzk"),
            .address = row.Text("m_lxdz"),
            .remark = row.Text("m_bz")};
}
