#include "ui/program/log_keeper.h"

#include "core/debug_log.h"
#include "core/error.h"
#include "core/moment_text.h"
#include "core/settings.h"
#include "ui/program/program_start.h"

#include <QCoreApplication>
#include <QDir>

#include <atomic>
#include <csignal>
#include <execinfo.h>
#include <fcntl.h>
#include <unistd.h>

namespace {

constexpr qint64 mostOfFile = 100'000, mostOfProgram = 500'000; // bytes
constexpr int mostFilesOfProgram = 50, mostOfEntry = 5000;
// Milliseconds. Files are named by the second; a server that is away all night is one line of many.
constexpr qint64 pauseBetweenFiles = 1000, pauseOfSameText = 10 * 60'000;

// What a crash needs. It may neither lock nor allocate.
std::atomic<int> crashFile = -1, unwritten = 0;

// Over the zeros that stand for it.
void PutNumber(char *lastDigit, long number)
{
    for (; number > 0; number /= 10) *lastDigit-- = char('0' + number % 10);
}

void WriteCrash(int signal)
{
    alarm(5); // if anything here gets stuck, the program ends all the same, and can be started again
    constexpr timespec moment{0, 10'000'000};
    for (int waits = 0; unwritten > 0 && waits < 100; ++waits) nanosleep(&moment, nullptr); // they come first
    char heading[] = "程序崩溃，信号 00，时间见 date -d @0000000000\n";
    PutNumber(strrchr(heading, '0'), time(nullptr));
    PutNumber(strchr(heading, '0') + 1, signal);
    void *places[64];
    if (write(crashFile, heading, strlen(heading)) > 0)
        backtrace_symbols_fd(places, backtrace(places, int(std::size(places))), crashFile);
    raise(signal); // the second time it ends the program
}

void CatchCrashes()
{
    static char stack[1 << 16]; // the usual one may be used up
    const stack_t ownStack{.ss_sp = stack, .ss_flags = 0, .ss_size = sizeof stack};
    sigaltstack(&ownStack, nullptr);
    void *place;
    backtrace(&place, 1); // the first call loads a library
    struct sigaction action = {};
    action.sa_handler = WriteCrash;
    action.sa_flags = int(SA_ONSTACK | SA_RESETHAND);
    for (const int signal : {SIGSEGV, SIGBUS, SIGILL, SIGFPE, SIGABRT}) sigaction(signal, &action, nullptr);
}

std::terminate_handler terminateBefore;
QtMessageHandler tellBefore;

void LogException()
{
    try {
        if (std::current_exception()) throw;
    } catch (const std::exception &error) {
        DebugLog(error.what());
    } catch (...) {
    }
    terminateBefore();
}

void LogSeriousMessage(QtMsgType type, const QMessageLogContext &context, const QString &text)
{
    if (type == QtCriticalMsg || type == QtFatalMsg) DebugLog(text);
    tellBefore(type, context, text);
}

QString SuiteFolder()
{
    const QDir folder(ProgramFolder());
    return folder.dirName() == "MSDE" ? QFileInfo(folder.path()).path() : folder.path();
}

// It belongs to whom the suite belongs, whoever starts a program first.
void MakeFolder(const QString &folder)
{
    if (!QDir().mkdir(folder)) return;
    const QFileInfo suite(QFileInfo(folder).path());
    [[maybe_unused]] const int isGiven = chown(QFile::encodeName(folder), suite.ownerId(), suite.groupId());
    QFile::setPermissions(folder, suite.permissions());
}

// The newest files stay.
void MakeRoom(const QString &names)
{
    const QFileInfo own(names);
    qint64 bytes = mostOfFile;
    int files = 1;
    for (const QFileInfo &file :
         own.dir().entryInfoList({own.fileName() + "*.log"}, QDir::Files, QDir::Name | QDir::Reversed)) {
        bytes += file.size();
        if (++files > mostFilesOfProgram || bytes > mostOfProgram) QFile::remove(file.filePath());
    }
}

} // namespace

LogKeeper::LogKeeper()
    : names_(SuiteFolder() + "/Log/" + QCoreApplication::applicationName() + '-'),
      heading_(QCoreApplication::applicationName() + ' ' + Product::VersionAndBuild())
{
    Aside([this] { BeginFile(); });
    const auto keep = [this](const QString &entry) { Aside([this, entry] { Write(entry); }); };
    for (const QString &entry : DebugLogEntries()) keep(entry);
    OnDebugLog(this, keep);
    terminateBefore = std::set_terminate(LogException);
    tellBefore = qInstallMessageHandler(LogSeriousMessage);
    CatchCrashes();
}

LogKeeper::~LogKeeper()
{
    constexpr int patience = 1000; // milliseconds
    OnDebugLog(this, {});
    qInstallMessageHandler(tellBefore);
    std::set_terminate(terminateBefore);
    worker_.WaitUntilIdle(patience);
}

void LogKeeper::Aside(const std::function<void()> &work)
{
    ++unwritten;
    worker_.Do([work](std::stop_token) {
        work();
        --unwritten;
    });
}

void LogKeeper::Write(const QString &entry)
{
    const bool isFull = file_ && QFileInfo(file_->Name()).size() > mostOfFile;
    if (isFull && !sinceFile_.hasExpired(pauseBetweenFiles)) return; // a flood says nothing new
    if (!file_ || isFull) BeginFile();
    if (!file_) return;
    QElapsedTimer &last = written_[entry.section(' ', 2)]; // behind date and time
    if (last.isValid() && !last.hasExpired(pauseOfSameText)) return;
    last.start();
    file_->Append(entry.left(mostOfEntry));
}

void LogKeeper::BeginFile()
{
    try {
        MakeFolder(QFileInfo(names_).path());
        MakeRoom(names_);
        file_.emplace(names_);
        sinceFile_.start();
        written_.clear();
        file_->Append(SecondText() + ' ' + heading_);
        const int before = crashFile.exchange(open(QFile::encodeName(file_->Name()), O_WRONLY | O_APPEND | O_CLOEXEC));
        if (before >= 0) close(before);
    } catch (const Error &) { // the next entry tries again
    }
}
