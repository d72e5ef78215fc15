/*
 * Passes deeds from the stations to the storm through one file that they append to. A deed is
 * noted again whenever more is known of it, and the last line read for an id replaces the earlier
 * ones.
 */
#include "tests/storm/journal.h"

#include "core/error.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

Journal::Journal(const QString &folder) : writing_(folder + "/journal"), reading_(writing_.fileName())
{
    if (!writing_.open(QFile::Append | QFile::Unbuffered) || !reading_.open(QFile::ReadOnly | QFile::Unbuffered))
        throw Error("The journal can't be opened.");
}

void Journal::Note(const QString &id, const Deed &deed)
{
    QJsonObject traces;
    for (const auto &[name, amount] : deed.traces) traces[name] = amount.Exact();
    const QJsonObject line{{"id", id},
                           {"kind", deed.kind},
                           {"traces", traces},
                           {"end", deed.end},
                           {"heard", QJsonArray::fromStringList(deed.heard)}};
    // The newline in front ends a line that a kill may have cut short; without it this note would
    // be spoiled too.
    writing_.write('\n' + QJsonDocument(line).toJson(QJsonDocument::Compact) + '\n');
}

void Journal::ReadOn()
{
    QByteArrayList lines = (unread_ + reading_.readAll()).split('\n');
    // What follows the last newline may be half a line, so it waits for the next call.
    unread_ = lines.takeLast();
    for (const QByteArray &text : lines) {
        const QJsonObject line = QJsonDocument::fromJson(text).object();
        // Blank and broken lines both parse to an empty object.
        if (line.isEmpty()) continue;
        Deed deed{.kind = line["kind"].toString(),
                  .end = Deed::End(line["end"].toInt()),
                  .heard = line["heard"].toVariant().toStringList()};
        const QJsonObject traces = line["traces"].toObject();
        for (const QString &name : traces.keys()) deed.traces[name] = Money(traces[name].toString());
        saved += deed.end == Deed::Saved;
        deeds[line["id"].toString()] = deed;
    }
}
