/*
 * A click checks the right, runs the download on the second connection, reloads the page and then
 * reports success or the error.
 */
#include "screens/download_button.h"

#include "core/remote/link_settings.h"
#include "core/tdm.h"
#include "devices/run_aside.h"
#include "ui/forms/boxes.h"
#include "ui/forms/commands.h"
#include "ui/theme/theme.h"

DownloadButton::DownloadButton(const Right &right, const QString &caption, std::function<QString(Database &)> download,
                               std::function<void()> reload)
    : QPushButton(ThemeIcon("download"), caption)
{
    setAutoDefault(false);
    // Read once, when the button is built: a later change of the setting shows on the next button
    // only.
    if (!LinkSettings::Read().Qy) hide();
    // The captures are copies, because the constructor's parameters are gone by the time of a
    // click.
    OnClick(this, [right, download, reload] {
        if (!CheckRight(right)) return;
        QString done, problem;
        try {
            done = AnswerAside([&] { return download(*DM().SecondConnection()); });
        } catch (const Error &error) { // a first step may have been stored
            problem = error.Text();
        }
        // Comes before the box, so the page behind the message is already up to date.
        reload();
        if (problem.isEmpty()) ShowSuccessBox(done);
        else ShowMessageBox(problem);
    });
}
