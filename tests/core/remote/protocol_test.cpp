/*
 * Checks the formats exchanged with remote programs and the handling of their SQL text. Streams
 * carry their unpacked size before the compressed bytes, record sets carry lengths before their
 * values, and both must refuse data that doesn't match. The SQL tests cover the filling in of
 * parameters and the cutting of scripts, both of which have to respect quotes.
 */
#include "core/remote/protocol.h"

#include "core/remote/record_set.h"
#include "core/remote/sql_text.h"
#include "core/remote/write_back.h"
#include "tests/support/refusal.h"

#include <gtest/gtest.h>

TEST(Protocol, PackedStreamsAreWhatTheyPromise)
{
    EXPECT_EQ(PackStream({}), "");
    EXPECT_EQ(UnpackStream({}), "");
    const QByteArray bytes(300, 'x'), packed = PackStream(bytes);
    // 300 is 0x012c, stored in eight bytes with the lowest first; 78da begins the zlib data.
    EXPECT_EQ(packed.left(10).toHex(), "2c0100000000000078da");
    EXPECT_EQ(UnpackStream(packed), bytes);

    // One byte too few, one too many, just over 256 MiB, and all bits set.
    for (const char *size : {"2b01000000000000", "2d01000000000000", "0100001000000000", "ffffffffffffffff"})
        EXPECT_THROW(UnpackStream(QByteArray::fromHex(size) + packed.mid(8)), ProtocolError) << size;
    EXPECT_THROW(UnpackStream(packed.chopped(1)), ProtocolError);
    EXPECT_THROW(UnpackStream(packed.left(5)), ProtocolError);
}

TEST(Protocol, RecordSetsHaveTheirBytesAndNoShorterOnes)
{
    const RecordSet set{{{"mc"}, {"je", RecordSet::Number}}, {{QByteArray("东"), std::nullopt}}};
    const QByteArray bytes = set.Encoded();
    // Two columns, each as length, name and type; then one record with 东 in two GBK bytes and a
    // null, marked by the length ffffffff.
    EXPECT_EQ(bytes, QByteArray::fromHex(
                         "00000002 00000002 6d63 00000000 00000002 6a65 00000001 00000001 00000002 b6ab ffffffff"));
    EXPECT_EQ(RecordSet::Decoded(bytes).records, set.records);
    for (qsizetype size = 0; size < bytes.size(); ++size)
        EXPECT_THROW(RecordSet::Decoded(bytes.left(size)), ProtocolError) << size;
    // Such rows take no bytes, so the length of the data can't limit their number.
    EXPECT_THROW(RecordSet::Decoded(QByteArray::fromHex("00000000 7fffffff")), ProtocolError) << "rows without columns";
}

TEST(SqlText, ValuesStayValues)
{
    const QVariantMap values{
        {"b", "it's :n"}, {"n", -5}, {"flag", true}, {"none", QVariant()}, {"blob", QByteArray("'\0", 2)}};
    // The brackets keep 1-:n from becoming 1--5, which SQL reads as a comment. The :n inside a
    // value isn't replaced again.
    EXPECT_EQ(BuildSqlWithTypedParams("hycz_bh=:b, 1-:n, :flag,:none,:blob, ':n', x::text", values),
              "hycz_bh='it''s :n', 1-(-5), 1, null ,'\\x2700'::bytea, ':n', x::text");
    EXPECT_EQ(BuildSqlWithParams("(:n)", values), "('-5')");
    EXPECT_EQ(RefusalOf([&] { BuildSqlWithParams(":unknown", values); }), "SQL语句错误！");
}

TEST(SqlText, ScriptsAreCutOutsideQuotes)
{
    EXPECT_EQ(SplitScript("a||b 'x||y''\nGO\n'\n go \n\nGOAL||"), (QStringList{"a", "b 'x||y''\nGO\n'", "GOAL"}));
    EXPECT_EQ(SplitText("a b  c ", ' '), (QStringList{"a", "b", "", "c"}));
    EXPECT_EQ(TableNameOfQuery("SELECT m_bh,m_mc  FROM c_hygl,c_hyjb"), "c_hygl");
    EXPECT_EQ(RefusalOf([] { TableNameOfQuery("from select x"); }), "SQL语句错误！");
    EXPECT_EQ(RefusalOf([] { TableNameOfQuery("table c_hygl"); }), "无法自动提交，请先执行select");
}
