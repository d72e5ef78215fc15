/*
 * Asks for a file or folder in Qt's own dialog, set up the same way for all three questions.
 * FileDialog fixes the options, the starting folder and the look of the list; each function then
 * adds its mode and what is chosen at first. Run() waits for the operator and gives one path, or
 * an empty text after a cancel. Whether an existing file may be replaced is a separate question,
 * put by MayWriteOver.
 */
#include "ui/forms/file_choice.h"

#include "core/clock.h"
#include "ui/forms/boxes.h"

#include <QApplication>
#include <QFileDialog>
#include <QFileSystemModel>
#include <QIdentityProxyModel>
#include <QStandardPaths>
#include <QTreeView>

namespace {

constexpr int sizeColumn = 1, typeColumn = 2, timeColumn = 3;

// Qt writes a file's time as the computer's language does, whatever the program speaks.
class ChineseTimes : public QIdentityProxyModel {
public:
    using QIdentityProxyModel::QIdentityProxyModel;

    // Only the shown text of the time column is replaced; all other cells and roles come from the
    // file model unchanged.
    QVariant data(const QModelIndex &cell, int role) const override
    {
        if (cell.column() != timeColumn || role != Qt::DisplayRole) return QIdentityProxyModel::data(cell, role);
        // The cast relies on QFileDialog making its own QFileSystemModel the source of the proxy
        // it is given.
        return static_cast<QFileSystemModel *>(sourceModel())
            ->lastModified(mapToSource(cell))
            .toString("yyyy-MM-dd HH:mm");
    }
};

QString Documents()
{
    // The documents folder may be unknown or not exist; then the home folder takes its place.
    const QString folder = QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation);
    return QFileInfo(folder).isDir() ? folder : QDir::homePath();
}

class FileDialog : public QFileDialog {
public:
    FileDialog(const QString &title, const QString &filter)
        : QFileDialog(QApplication::activeWindow(), title, Documents(), filter)
    {
        // This has to come first: the proxy model and the tree view used below exist only in Qt's
        // own dialog, not in the system's. ReadOnly switches off changes to files and folders, and
        // DontConfirmOverwrite leaves that question to MayWriteOver.
        setOptions(ReadOnly | DontUseNativeDialog | DontConfirmOverwrite | HideNameFilterDetails);
        setProxyModel(new ChineseTimes(this));
        auto *files = findChild<QTreeView *>();
        files->hideColumn(typeColumn); // in English, and the ending says it
        files->setColumnWidth(sizeColumn, 100);
        files->setColumnWidth(timeColumn, 150);
        resize(760, 500);
    }

    QString Run() { return exec() == Accepted ? selectedFiles().value(0) : QString(); }
};

} // namespace

QString ChooseFile(const QString &title, const QString &filter, const QString &chosen)
{
    FileDialog dialog(title, filter);
    dialog.setFileMode(QFileDialog::ExistingFile);
    // A file that has gone since is passed over, and the dialog stays in the starting folder.
    if (QFileInfo::exists(chosen)) dialog.selectFile(chosen);
    return dialog.Run();
}

QString ChooseFolder(const QString &title, const QString &chosen)
{
    FileDialog dialog(title, {});
    dialog.setFileMode(QFileDialog::Directory);
    // setOption adds to the options of the constructor; setOptions would replace them.
    dialog.setOption(QFileDialog::ShowDirsOnly);
    if (QFileInfo::exists(chosen)) dialog.selectFile(chosen);
    return dialog.Run();
}

QString ChooseNewFile(const QString &title, const QString &filter, const QString &proposedName)
{
    FileDialog dialog(title, filter);
    dialog.setAcceptMode(QFileDialog::AcceptSave);
    dialog.selectFile(proposedName);
    return dialog.Run();
}

bool MayWriteOver(const QString &path)
{
    // The box appears only for an existing file, and anything but a clear confirmation counts as
    // no.
    return !QFileInfo::exists(path) ||
           ShowCautionBox("文件[" + QFileInfo(path).fileName() + "]已经存在，确定要覆盖吗？") == BoxAnswer::Confirmed;
}

QString NameWithDay(const QString &title)
{
    // A slash would split the name into folders: "A/B" becomes "A-B 2024-05-01".
    return title.trimmed().replace('/', '-') + ' ' + Today().toString(Qt::ISODate);
}
