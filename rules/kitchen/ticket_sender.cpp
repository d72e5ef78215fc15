/*
 * Prints jobs from c_xpdl behind the caller's back. The static Send passes job ids to the queue of
 * the program's sender, whose worker reads the rows, builds the bytes and hands them to Printers.
 * When a printer reports that a job has arrived, the report goes back into the same queue, which
 * marks the row. A job therefore passes through the queue twice, and both shutting down and
 * waiting depend on that.
 */
#include "rules/kitchen/ticket_sender.h"

#include "core/debug_log.h"
#include "core/moment_text.h"
#include "core/worker.h"
#include "devices/printing/printers.h"
#include "rules/kitchen/ticket_bytes.h"
#include "rules/kitchen/ticket_route.h"

#include <QDeadlineTimer>

namespace {
TicketSender *programsSender = nullptr;
}

// Reads, prints and marks jobs in its own thread, which alone uses its connection.
class TicketSender::SendQueue : public std::enable_shared_from_this<SendQueue> {
public:
    explicit SendQueue(const tdm &dm) : dm_(dm) {}

    void Send(const std::vector<qint64> &jobs)
    {
        Do([this, jobs] {
            QStringList ids;
            for (const qint64 job : jobs) ids << QString::number(job);
            // Jobs already marked are skipped, so an id that is sent again after its ticket
            // arrived doesn't print twice.
            const Rows rows = Db().Query(
                "select * from c_xpdl where id = any($1::bigint[]) and xpdl_dylx = 0 and xpdl_dyzt = 0 order by id",
                ids);
            for (const Row &row : rows) Print(row);
        });
    }

    bool WaitUntilIdle(int milliseconds) { return worker_.WaitUntilIdle(milliseconds); }

private:
    // Errors are caught around each action, so the worker can go on with the next one. If the
    // second of three jobs throws, the third isn't printed in this round either, and both keep
    // xpdl_dyzt at 0.
    void Do(std::function<void()> action)
    {
        worker_.Do([action = std::move(action)](std::stop_token) {
            try {
                action();
            } catch (const std::exception &error) { // what wasn't marked counts as not printed
                DebugLog("打印小票：" + QString::fromUtf8(error.what()));
            }
        });
    }

    Database &Db()
    {
        // Opened at the first use. Db is called only from queued actions, so the connection is
        // also made in the worker's thread.
        if (!db_) db_ = dm_.SecondConnection();
        return *db_;
    }

    void Print(const Row &job)
    {
        const QString text = job.Text("xpdl_dynr");
        std::set<QString, CodeOrder> dishes;
        // Only codes found in c_cpxx get a barcode. A text without barcode lines needs no query.
        if (const QStringList codes = BarcodesIn(text); !codes.isEmpty())
            for (const Row &dish : Db().Query("select cpxx_bh from c_cpxx where cpxx_bh = any($1::citext[])", codes))
                dishes.insert(dish.Text("cpxx_bh"));

        // A job holds either whole or single tickets, and each form has its own column for the
        // size of marked texts.
        const int size = job.Int(job.Flag("xpdl_zddy") ? "xpdl_zddyzt" : "xpdl_fddyzt");
        const bool beep = dm_.special.Flag("printer_beep", "isbeep");
        Printers::Print(job.Trimmed("xpdl_dyjmc"), "cooker_pos",
                        TicketBytes(text, BrandOf(job.Text("xpdl_dyjpp")), size, dishes, beep),
                        [sender = weak_from_this(), id = job.Id()](bool arrived) {
                            // Without arrival, or when the queue is gone, the row stays unmarked.
                            // Mark goes through the queue again because only the worker may use
                            // the connection.
                            const auto queue = arrived ? sender.lock() : nullptr;
                            if (queue) queue->Mark(id);
                        });
    }

    void Mark(qint64 job)
    {
        Do([this, job] {
            Db().Execute("update c_xpdl set xpdl_dyzt = 1, xpdl_dycs = xpdl_dycs + 1, xpdl_dysj = $1 where id = $2",
                         SecondText(), job);
        });
    }

    const tdm &dm_;
    std::unique_ptr<Database> db_;
    Worker worker_; // ends before the connection
};

TicketSender::TicketSender(const tdm &dm) : queue_(std::make_shared<SendQueue>(dm)) { programsSender = this; }

TicketSender::~TicketSender()
{
    constexpr int patience = 3000; // milliseconds
    // Cleared before the wait, so that Send adds no more jobs while the last ones finish.
    programsSender = nullptr;
    WaitUntilSent(patience);
}

// The order matters: first the queue hands its jobs to the printers, then these finish and report,
// and then the queue writes the marks that the reports brought. All three waits share one limit:
// if the first takes 1000 of 3000 milliseconds, 2000 are left for the others. The first that runs
// out makes the result false.
bool TicketSender::WaitUntilSent(int milliseconds)
{
    const QDeadlineTimer limit(milliseconds);
    const auto left = [&] { return int(limit.remainingTime()); };
    return queue_->WaitUntilIdle(left()) && Printers::WaitUntilIdle(left()) && queue_->WaitUntilIdle(left());
}

void TicketSender::Send(const std::vector<qint64> &jobs)
{
    if (programsSender) programsSender->queue_->Send(jobs);
}
