#pragma once

#include "core/tdm.h"
#include "rules/ordering/system_items.h"

// What has to follow the commits of an opening. Nothing in it keeps the rest from happening.
class FollowUp {
public:
    explicit FollowUp(tdm &dm) : dm_(dm) {}

    void Add(const AddedItems &items, const QString &table = {}); // of a party, whose table it says
    void Log(const QString &kind, const QString &text) { log_.push_back({kind, text}); }
    void Tell(const QString &text, const QString &table = {}); // once, also when several tables have it

    QString Problems() const;

    void Run(); // the operator comes last

private:
    struct LogRow {
        QString kind, text;
    };
    struct Problem {
        QString text;
        QStringList tables;

        QString Text() const;
    };
    tdm &dm_;
    std::vector<LogRow> log_;
    std::vector<Problem> problems_;
};
