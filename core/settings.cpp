/*
 * Reads and edits GBK settings files line by line, keeping the raw bytes of each line next to what
 * they say. A read takes the mutex, loads the file again if its time or size has changed, and
 * returns the first line that fits. A write first passes the filter of the current form, then
 * takes the mutex and a lock file, loads the file anew, edits the lines and saves them if the
 * joined bytes differ. Writes inside WriteTogether join the outer change and are saved with it.
 */
#include "core/settings.h"

#include "core/error.h"
#include "core/full_disk.h"
#include "core/gbk_text.h"
#include "core/settings_form.h"
#include "core/whole_file.h"

#include <QDeadlineTimer>
#include <QDir>
#include <QLockFile>
#include <QRegularExpression>
#include <QScopedValueRollback>
#include <QThread>

#include <mutex>
#include <sys/stat.h>

namespace {

QString folderForTests;

// A line as it stands in the file, and what it says.
struct Line {
    enum Kind {
        Other,
        Heading,
        Value
    } kind = Other; // others are blank lines, comments and whatever else people leave there
    // Joined writes these back, so a line that nobody set keeps its spacing, its spelling and its
    // carriage return.
    QByteArray bytes;
    QString section; // the one that it stands in
    QString key;
    QByteArray value;

    bool IsIn(const QString &name) const { return section.compare(name, Qt::CaseInsensitive) == 0; }
    bool Is(const QString &inSection, const QString &name) const
    {
        return kind == Value && key.compare(name, Qt::CaseInsensitive) == 0 && IsIn(inSection);
    }
};

// What would end a name early, or what GBK lacks, stands in the file as "%u" and four hexadecimal digits.
QByteArray Escaped(const QString &name)
{
    // Some characters matter only in one place: brackets, comment signs and spaces at the start, a
    // space at the end, a percent sign before "u". An equals sign is escaped anywhere: "a=b"
    // becomes "a%u003db".
    static const QRegularExpression unsafe(R"(^[[;#\s]|[=\x00-\x1f]|%(?=u)|\s$)");
    QString text;
    // `next` is -1 when no further character matches, and no `i` equals that.
    for (qsizetype i = 0, next = name.indexOf(unsafe); i < name.size(); ++i) {
        const bool escape = i == next || !IsGbk(name[i]);
        if (i == next) next = name.indexOf(unsafe, i + 1);
        text += escape ? QString("%u%1").arg(name[i].unicode(), 4, 16, QChar('0')) : QString(name[i]);
    }
    return GbkBytes(text);
}

QString Unescaped(const QByteArray &bytes)
{
    static const QRegularExpression escape("%u([0-9a-f]{4})");
    QString name = GbkText(bytes);
    // The search goes on behind the character just put in, so a decoded percent sign can't begin
    // another escape: "%u0025u003d" gives the name "%u003d", not an equals sign.
    for (auto match = escape.match(name); match.hasMatch(); match = escape.match(name, match.capturedStart() + 1))
        name.replace(match.capturedStart(), match.capturedLength(), QChar(match.captured(1).toUShort(nullptr, 16)));
    return name;
}

// Headings are tested first, so "[a=b]" opens a section in spite of its equals sign. Spaces are
// trimmed from a key but kept in a value, which loses only the carriage return: "a = 1\r" has the
// key "a" and the value " 1".
Line ReadLine(const QByteArray &bytes, const QString &section)
{
    const QByteArray text = bytes.trimmed();
    const qsizetype equals = bytes.indexOf('=');
    if (text.startsWith('[') && text.endsWith(']'))
        return {Line::Heading, bytes, Unescaped(text.mid(1, text.size() - 2))};
    if (equals < 0 || text.startsWith(';') || text.startsWith('#')) return {Line::Other, bytes, section};
    const qsizetype end = bytes.endsWith('\r') ? bytes.size() - 1 : bytes.size();
    return {Line::Value, bytes, section, Unescaped(bytes.left(equals).trimmed()),
            bytes.mid(equals + 1, end - equals - 1)};
}

// Time and size of a file, 0 without one. Nothing while it is so new that a next write could leave the same time.
using Version = std::optional<std::pair<qint64, qint64>>;

Version VersionOf(const QString &path)
{
    struct stat file = {};
    // A missing file has a version too, so its absence is remembered and not looked into again at
    // each read.
    if (stat(QFile::encodeName(path), &file) != 0) return std::pair(0, 0);
    const qint64 written = file.st_mtim.tv_sec * 1000 + file.st_mtim.tv_nsec / 1000000;
    // A file written 20 ms ago has no version yet. Load then leaves `known_` empty and the next
    // read loads again, until the file is 50 ms old.
    if (std::abs(QDateTime::currentMSecsSinceEpoch() - written) < 50) return {};
    return std::pair(written, file.st_size);
}

// The passwords of the database, of the head office, of member cards and of the mailbox: their files are closed to
// other users.
bool HoldsSecrets(const QString &path)
{
    // Goes by the file name alone, whatever the folder. Another file that gets a password has to
    // be added here.
    return QStringList{"DataServer.ini", "SysSetup.ini", "printer.ini", "chipwriter.ini", "feedback.ini"}.contains(
        QFileInfo(path).fileName());
}

// A failure is no error: a memory stick knows no owners.
void CloseToOthers(QFileDevice &file) { file.setPermissions(QFile::ReadOwner | QFile::WriteOwner); }

} // namespace

QString ProgramFolder()
{
    // On Linux this link leads to the running executable, whatever the working directory is.
    static const QString folder = QFileInfo(QFile::symLinkTarget("/proc/self/exe")).absolutePath();
    return folderForTests.isEmpty() ? folder : folderForTests;
}

void SetProgramFolder(const QString &folder) { folderForTests = folder; }

struct Settings::File {
    // The path is fixed here: a later SetProgramFolder doesn't move an existing Settings. A name
    // that is already absolute stays as it is.
    explicit File(const QString &name) : path(QDir(ProgramFolder()).absoluteFilePath(name)) {}

    std::optional<QByteArray> Value(const QString &section, const QString &key)
    {
        const std::lock_guard alone(guard);
        Refresh();
        // Of a key that stands twice the first one counts, and it is also the one that Set
        // changes.
        for (const Line &line : lines)
            if (line.Is(section, key)) return line.value;
        return {};
    }

    void Refresh(); // reads the file again when it has changed
    void Change(const std::function<void()> &change);
    void Set(const QString &section, const QString &key, const QByteArray &value);

    const QString path;
    // Recursive, because the writes within a change come back on the same thread: WriteBytes calls
    // Value and then Change again.
    std::recursive_mutex guard;
    std::vector<Line> lines;

private:
    bool Load();
    QByteArray Joined() const;
    void Save(const QByteArray &content);
    [[noreturn]] void Fail(const QString &why) const
    {
        constexpr qint64 leastForSettings = 1 << 20;
        // A full disk takes the place of `why`, which the message then leaves out.
        const QString fullDisk = FullDisk(QFileInfo(path).path(), leastForSettings);
        throw Error("无法写入设置文件“" + path + "”：" +
                    (fullDisk.isEmpty() ? why : "磁盘 " + fullDisk + " 已满，请清理磁盘！"));
    }

    Version known_; // none: the file has to be read
    // While this is set the lines hold unsaved edits. Refresh must not load over them, and a
    // nested Change just runs its writes.
    bool changing_ = false;
};

void Settings::File::Refresh()
{
    if (!changing_ && (!known_ || known_ != VersionOf(path))) Load();
}

// False when the file is there but can't be read; then the lines stay as they were.
bool Settings::File::Load()
{
    // Taken before the content is read. If another program writes in between, the version kept is
    // too old and the next Refresh loads again; taken afterwards, it would hide that write.
    const Version version = VersionOf(path);
    QFile file(path);
    // A file that doesn't exist passes and is read as empty, so the first write can create it.
    if (!file.open(QFile::ReadOnly) && file.exists()) return false;
    if (HoldsSecrets(path) && file.permissions() & (QFile::ReadGroup | QFile::ReadOther))
        CloseToOthers(file); // it may have been copied here
    QByteArray content = file.isOpen() ? file.readAll() : QByteArray();
    // Joined ends each line with a newline. Without this cut "a=1\n" would be split into two
    // lines, and the file would grow by an empty one with each save.
    if (content.endsWith('\n')) content.chop(1);
    lines.clear();
    // A line inherits the section of the line before it, and a heading brings its own. What stands
    // above the first heading belongs to the section with the empty name.
    if (!content.isEmpty())
        for (const QByteArray &line : content.split('\n'))
            lines.push_back(ReadLine(line, lines.empty() ? QString() : lines.back().section));
    known_ = version;
    return true;
}

// One program at a time: what the others wrote is read first, so nothing gets lost.
void Settings::File::Change(const std::function<void()> &change)
{
    // The mutex holds off other threads that share this object, the lock file other programs.
    const std::lock_guard alone(guard);
    if (changing_) return change();

    QLockFile lock(path + ".lock");
    const QDeadlineTimer patience(5000);
    while (!lock.tryLock(0)) {
        // Only a lock held by someone else is worth waiting for, with a try every 5 ms for up to 5
        // seconds. Other errors, such as a folder without write access, end the wait at once.
        if (lock.error() != QLockFile::LockFailedError) Fail("文件夹不可写。");
        if (patience.hasExpired()) Fail("文件正被其他程序使用。");
        QThread::msleep(5);
    }
    // Loads even if the version looks unchanged, since the edits must start from what the file
    // holds under the lock.
    if (!Load()) Fail("文件不可读。");
    known_.reset(); // from here on the lines may differ from the file's

    // If the change throws, nothing is saved. The flag falls back, and because `known_` is empty
    // the next read replaces the half-made edits with the file's content.
    const QScopedValueRollback inside(changing_, true);
    // Both texts come from Joined, so a file that merely lacks its last newline isn't saved for
    // that.
    const QByteArray before = Joined();
    change();
    if (const QByteArray after = Joined(); after != before) Save(after);
}

void Settings::File::Set(const QString &section, const QString &key, const QByteArray &value)
{
    // New lines follow the first line of the file in how they end.
    const QByteArray lineEnd = !lines.empty() && lines.front().bytes.endsWith('\r') ? "\r" : "";
    const auto valueLine = [&](const QByteArray &name) { return ReadLine(name + '=' + value + lineEnd, section); };
    for (Line &line : lines)
        if (line.Is(section, key)) {
            // Keeps the key as it is spelled in the file, even if the caller writes it in another
            // case.
            line = valueLine(line.bytes.left(line.bytes.indexOf('=')));
            return;
        }
    // Searches backwards for the last heading or value of the section, so that a new key goes
    // before the blank lines and comments that trail it. With "[a]", "x=1", "", "[b]" a new key of
    // "a" lands right behind "x=1".
    auto last = std::find_if(lines.rbegin(), lines.rend(),
                             [&](const Line &line) { return line.kind != Line::Other && line.IsIn(section); });
    if (last == lines.rend()) {
        lines.push_back(ReadLine('[' + Escaped(section) + ']' + lineEnd, {}));
        // Adding the heading has invalidated the old iterator. The new one points at the heading,
        // and its base() is the place behind it.
        last = lines.rbegin();
    }
    lines.insert(last.base(), valueLine(Escaped(key)));
}

QByteArray Settings::File::Joined() const
{
    QByteArray content;
    for (const Line &line : lines) content += line.bytes + '\n';
    return content;
}

void Settings::File::Save(const QByteArray &content)
{
    WholeFile file(path);
    if (!file.open(QFile::WriteOnly)) Fail(file.errorString());
    // Rights are narrowed before the content goes in, so that passwords aren't written while
    // others could read them.
    if (HoldsSecrets(path)) CloseToOthers(file);
    if (file.write(content) != content.size() || !file.commit()) Fail(file.errorString());
}

Settings::Settings(const QString &fileName) : file_(std::make_unique<File>(fileName)) {}

Settings::~Settings() = default;

bool Settings::Exists() const { return QFile::exists(file_->path); }

QString Settings::Text(const QString &section, const QString &key, const QString &missing) const
{
    const auto value = file_->Value(section, key);
    return value ? GbkText(*value) : missing;
}

int Settings::Number(const QString &section, const QString &key, int missing) const
{
    bool isNumber = false;
    // An empty value is no number either: for "key=" Text returns an empty text, but this returns
    // `missing`.
    const int number = Text(section, key).toInt(&isNumber);
    return isNumber ? number : missing;
}

bool Settings::Flag(const QString &section, const QString &key, bool missing) const
{
    return Number(section, key, missing) != 0;
}

QByteArray Settings::Bytes(const QString &section, const QString &key) const
{
    return file_->Value(section, key).value_or(QByteArray());
}

void Settings::WriteText(const QString &section, const QString &key, const QString &value)
{
    // While a form only remembers, such a text is no error, as it reaches no file. It throws when
    // it is to be stored.
    if (!IsGbk(value) && !SettingsForm::IsRemembering())
        throw Error("“" + value + "”中含有无法保存的字符，请修改后重试！");
    WriteBytes(section, key, GbkBytes(QString(value).remove('\r').remove('\n')));
}

void Settings::WriteNumber(const QString &section, const QString &key, int value)
{
    WriteBytes(section, key, QByteArray::number(value));
}

void Settings::WriteFlag(const QString &section, const QString &key, bool value)
{
    WriteBytes(section, key, value ? "1" : "0");
}

void Settings::WriteBytes(const QString &section, const QString &key, const QByteArray &value)
{
    // Lines are split at newlines, so the rest of such a value would be read as a line of its own.
    if (value.contains('\n') || value.contains('\r')) throw Error("“" + key + "”不能含有换行符！");
    if (SettingsForm::Leaves({file_->path, section, key}, value, file_->Value(section, key).has_value())) return;
    file_->Change([&] { file_->Set(section, key, value); });
}

void Settings::Remove(const QString &section, const QString &key)
{
    if (SettingsForm::IsRemembering()) return;
    // Erases duplicates as well; otherwise the next one would come to light as the value.
    file_->Change([&] { std::erase_if(file_->lines, [&](const Line &line) { return line.Is(section, key); }); });
}

// Only writes through this same object join in. Another Settings on the same file would wait for
// the lock file until its Change gives up.
void Settings::WriteTogether(const std::function<void()> &writes) { file_->Change(writes); }
