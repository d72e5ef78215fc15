/*
 * Pins down how a member's number and key pass between text and card bytes. M1NumberBlock and
 * Sle4442NumberArea lay a number out, CardNumberFrom reads one back, and CardKey::FromHex turns
 * digits into a key for one kind of card. The tests compare exact bytes, so a change in padding,
 * cutting or trimming shows here.
 */
#include "devices/cards/member_card.h"

#include <gtest/gtest.h>

TEST(MemberCard, NumberStandsInItsPlaceWithZerosBehindIt)
{
    EXPECT_EQ(M1NumberBlock("12345678").toHex(), "31323334353637380000000000000000");
    EXPECT_EQ(M1NumberBlock("1234567890abcdef"), "1234567890abcdef");
    EXPECT_EQ(M1NumberBlock("1234567890abcdefX"), "1234567890abcdef");
    EXPECT_EQ(Sle4442NumberArea("NW1Z").toHex(), "4e57315a000000000000000000");
    // The area is 13 bytes long but takes 12 characters, so its last byte stays zero.
    EXPECT_EQ(Sle4442NumberArea("1234567890abX"), QByteArray("1234567890ab\0", 13));
}

TEST(MemberCard, OnlyWholeKeysBecomeKeys)
{
    struct Case {
        const char *digits;
        const char *contactless;
        const char *contact;
    };
    for (const Case &c : {
             // Contactless keys need 12 digits. A contact key is 6 digits and is also taken from
             // the front of 12: a0b1C2D3e4F5 gives a0b1c2.
             Case{"FFFFFFFFFFFF", "ffffffffffff", "ffffff"},
             Case{"a0b1C2D3e4F5", "a0b1c2d3e4f5", "a0b1c2"},
             Case{"a0b1C2", nullptr, "a0b1c2"},
             Case{"", nullptr, nullptr},
             Case{"FFFFF", nullptr, nullptr},
             Case{"FFFFFFF", nullptr, nullptr},
             Case{"FFFFFFFFFFF", nullptr, nullptr},
             Case{"FFFFFFFFFFFFF", nullptr, nullptr},
             Case{"FFFFFFFFFFF.", nullptr, nullptr},
             Case{"FFFFFG", nullptr, nullptr},
             Case{" FFFFF", nullptr, nullptr},
             Case{"FFFFFF\n", nullptr, nullptr},
         }) {
        const auto contactless = CardKey::FromHex(c.digits, CardKind::Contactless),
                   contact = CardKey::FromHex(c.digits, CardKind::Contact);
        // A null expectation equals an empty array, which here means no key.
        EXPECT_EQ(contactless ? contactless->Bytes().toHex() : QByteArray(), c.contactless) << c.digits;
        EXPECT_EQ(contact ? contact->Bytes().toHex() : QByteArray(), c.contact) << c.digits;
    }
}

TEST(MemberCard, NumberEndsWhereTheCardIsBlank)
{
    struct Case {
        const char *bytes;
        const char *number;
    };
    // Reading ends at the first 00 or ff, then outer white space goes: 20 09 "NW1 1" 0d 0a 20 00
    // "ABC" gives "NW1 1".
    for (const Case &c : {
             Case{"30303031323334350000000000000000", "00012345"},
             Case{"3132333435363738393031323334353a", "123456789012345:"},
             Case{"00000000000000000000000000000000", ""},
             Case{"ffffffffffffffffffffffffff", ""},
             Case{"4e5731ffffffffffffffffffff", "NW1"},
             Case{"20094e573120310d0a2000414243", "NW1 1"},
             Case{"2020", ""},
             Case{"", ""},
         })
        EXPECT_EQ(CardNumberFrom(QByteArray::fromHex(c.bytes)), QString(c.number)) << c.bytes;
}
