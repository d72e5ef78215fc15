#include "chipwriter/key_file.h"

#include "core/error.h"
#include "core/settings.h"

#include <QFile>
#include <QTemporaryDir>

#include <gtest/gtest.h>

namespace {

class KeyFileTest : public testing::Test {
protected:
    KeyFileTest() { SetProgramFolder(folder_.path()); }
    ~KeyFileTest() override { SetProgramFolder({}); }

    QByteArray Content() const
    {
        QFile file(path_);
        return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
    }
    void Put(const QByteArray &content) const
    {
        QFile file(path_);
        ASSERT_TRUE(file.open(QIODevice::WriteOnly) && file.write(content) == content.size());
    }

    const QTemporaryDir folder_;
    const QString path_ = folder_.filePath("nwk.ey");
};

} // namespace

TEST_F(KeyFileTest, HasTheSameBytesEverywhere)
{
    ExportKey("FFFFFFFFFFFF", path_);
    EXPECT_EQ(Content().toHex().toUpper(),
              "32000000000000004704D4EDE85E6A682BB9CA4AC335F78AB4A8589E3B8FD4A3C463130728CB1287"
              "16FB8F49961DFF332895838A879393D849C66360FAFA3FE72B84D404A32AB7C9");
    EXPECT_EQ(ImportKey(path_), "FFFFFFFFFFFF");
    ExportKey("a0B1c2", path_);
    EXPECT_EQ(Content().size(), 72);
    EXPECT_FALSE(QFile::permissions(path_) & (QFile::ReadGroup | QFile::ReadOther));
    EXPECT_EQ(ImportKey(path_), "a0B1c2");
}

TEST_F(KeyFileTest, AnythingElseIsRefused)
{
    ExportKey("A0B1C2D3E4F5", path_);
    const QByteArray whole = Content();
    QByteArray longer = whole, huge = whole, foreign = whole;
    longer[0] = 0x41;
    huge[6] = 0x7F;
    foreign[20] = foreign[20] ^ 1;
    for (const QByteArray &damaged :
         {QByteArray(), whole.left(7), whole.left(8), whole.chopped(1), whole.chopped(16), whole + "x", whole + whole,
          longer, huge, foreign, QByteArray("当前密码"), QByteArray(72, '\0'), QByteArray(5000, 'A')}) {
        Put(damaged);
        EXPECT_THROW(ImportKey(path_), Error) << damaged.toHex().constData();
    }
    QFile::remove(path_);
    EXPECT_THROW(ImportKey(path_), Error);
}

TEST_F(KeyFileTest, NeedsTheSamePassphrase)
{
    ExportKey("A0B1C2D3E4F5", path_);
    for (const char *another : {"another one", "柳岸小馆", "春江饭店"}) {
        Settings("chipwriter.ini").WriteText("keyfile", "passphrase", another);
        EXPECT_THROW(ImportKey(path_), Error) << another;
        ExportKey("A0B1C2D3E4F5", path_);
        EXPECT_EQ(ImportKey(path_), "A0B1C2D3E4F5");
    }
}
