#include "chipwriter/key_file.h"

#include "core/error.h"
#include "core/settings.h"
#include "core/whole_file.h"
#include "devices/cards/aes_text.h"

#include <QFile>
#include <QRegularExpression>

namespace {

const QByteArray lineEnd = "\r\n";
constexpr int longestFile = 1000; // a key file is much shorter

QString Passphrase() { return Settings("chipwriter.ini").Text("keyfile", "passphrase", "pluvia_gnos_oxbeq_lint"); }

QString OpenedKey(const QByteArray &file)
{
    const QByteArray line = AesDecrypt(file, Passphrase(), Aes128);
    if (!line.endsWith(lineEnd)) throw Error("不是密码文件！");
    const QString key = QString::fromLatin1(AesDecryptText(line.chopped(lineEnd.size()), Passphrase(), Aes256));
    static const QRegularExpression whatCanBeTyped("\\A[0-9A-Fa-f.]{1,12}\\z");
    if (!whatCanBeTyped.match(key).hasMatch()) throw Error("不是密码文件！");
    return key;
}

} // namespace

void ExportKey(const QString &key, const QString &fileName)
{
    const QByteArray line = AesEncryptText(key.toLatin1(), Passphrase(), Aes256) + lineEnd;
    WholeFile file(fileName);
    const bool isOpen = file.open(QIODevice::WriteOnly);
    if (isOpen)
        file.setPermissions(QFile::ReadOwner |
                            QFile::WriteOwner); // a memory stick knows no owners, and takes it all the same
    if (!isOpen || file.write(AesEncrypt(line, Passphrase(), Aes128)) < 0 || !file.commit())
        throw Error("密码文件无法保存到：" + fileName + "<br>" + file.errorString());
}

QString ImportKey(const QString &fileName)
{
    QFile file(fileName);
    const QByteArray content = file.open(QIODevice::ReadOnly) ? file.read(longestFile) : QByteArray();
    try {
        return OpenedKey(content);
    } catch (const Error &) {
        throw Error("导入失败!");
    }
}
