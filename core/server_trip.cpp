/*
 * Sends several statements to the server in one go, in libpq's pipeline mode. Add queues them,
 * Send closes the queue, and Told picks the answers the caller asked for. Once a call fails,
 * isSound_ stays false, nothing more is queued and Send returns false.
 */
#include "core/server_trip.h"

#include <libpq-fe.h>

namespace {

// They take some 60 kB each of the server's memory.
constexpr qsizetype mostPlans = 400;

} // namespace

ServerTrip::ServerTrip(pg_conn *line, SessionPlans &plans)
    : line_(line), plans_(plans), isRefused_(PQtransactionStatus(line) == PQTRANS_INERROR),
      isSound_(PQenterPipelineMode(line))
{
}

void ServerTrip::Add(const Sql::Statement &statement)
{
    std::vector<const char *> data;
    std::vector<int> sizes, formats;
    for (const SqlValue &value : statement.values) {
        data.push_back(value.Data());
        sizes.push_back(value.Size());
        formats.push_back(value.IsBinary());
    }
    const int count = int(data.size());
    const QByteArray text = statement.text.toUtf8();
    // In a failed transaction the server would refuse to prepare, yet the plan's name would stay
    // noted in plans_.
    const bool isPrepared = statement.kind != Sql::Statement::OfPeriod && !isRefused_;
    if (isPrepared && !plans_.names.contains(text)) Prepare(text);
    tells_.push_back(true);
    isSound_ = isSound_ && (isPrepared ? PQsendQueryPrepared(line_, plans_.names[text], count, data.data(),
                                                             sizes.data(), formats.data(), 0)
                                       : PQsendQueryParams(line_, text, count, nullptr, data.data(), sizes.data(),
                                                           formats.data(), 0));
}

void ServerTrip::Prepare(const QByteArray &text)
{
    if (plans_.names.size() == mostPlans) plans_.Forget();
    // This must be queued before the new plan, or it would drop that as well.
    if (std::exchange(plans_.areOutdated, false)) {
        tells_.push_back(false);
        isSound_ = isSound_ && PQsendQueryParams(line_, "deallocate all", 0, nullptr, nullptr, nullptr, nullptr, 0);
    }
    // The count serves as the name, which is unique only as long as plans are never removed
    // singly.
    const QByteArray name = QByteArray::number(plans_.names.size());
    plans_.names[text] = name;
    tells_.push_back(false);
    isSound_ = isSound_ && PQsendPrepare(line_, name, text, 0, nullptr);
}

bool ServerTrip::Send() { return isSound_ && PQpipelineSync(line_); }

std::vector<std::shared_ptr<pg_result>> ServerTrip::Told(const std::vector<std::shared_ptr<pg_result>> &answers) const
{
    std::vector<std::shared_ptr<pg_result>> told;
    // tells_ has one entry for each queued command, in order. A statement that is new adds false
    // for its preparing and true for itself, so only the second answer is kept.
    for (size_t step = 0; step < answers.size(); ++step)
        if (tells_[step]) told.push_back(answers[step]);
    return told;
}
