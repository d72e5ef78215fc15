/*
 * Brings amounts to the display from a worker, so that callers only leave them in a list. Add
 * replaces what still waits for the same port and lamp and queues one ShowNext; that takes the
 * entry at the front, clears the display, opens the port anew and writes lamp and amount. The
 * guard covers the list alone, since the port is used only by the worker's jobs.
 */
#include "devices/pole_display.h"

#include "core/debug_log.h"
#include "core/error.h"
#include "core/station_settings.h"
#include "core/worker.h"
#include "devices/device_port.h"
#include "devices/serial_port.h"

#include <QThread>

namespace {

constexpr int baud = 2400, clearingTime = 30; // milliseconds
constexpr char clearDisplay[] = "\x0C", lightLamp[] = "\x1Bs", showAmount[] = "\x1BQA";

// Between two amounts the port stays open.
class PoleDisplay {
public:
    void Add(int port, Lamp lamp, Money amount)
    {
        const std::lock_guard lock(guard_);
        // With a total of 10 waiting and one of 12 added, only 12 stays, at the end of the list.
        std::erase_if(waiting_, [=](const Update &other) { return other.port == port && other.lamp == lamp; });
        waiting_.push_back({port, lamp, amount});
        worker_.Do([this](std::stop_token) { ShowNext(); });
    }

private:
    struct Update {
        int port;
        Lamp lamp;
        Money amount;
    };

    void ShowNext()
    {
        Update next;
        {
            const std::lock_guard lock(guard_);
            // Add queues a job even when it replaces an entry, so some jobs find the list empty.
            if (waiting_.empty()) return;
            next = waiting_.front();
            waiting_.erase(waiting_.begin());
        }
        const QString port = "COM" + QString::number(next.port);
        try {
            PoleDisplayClear();
            PoleDisplayOpen(port);
            QThread::msleep(clearingTime);
            PoleDisplayShow(next.lamp, next.amount);
        } catch (const Error &error) {
            DebugLog("客显[" + port + "]：" + error.Text());
            // Without a port, the next update skips the clearing and opens it afresh.
            port_.reset();
        }
    }

    void PoleDisplayClear()
    {
        try {
            if (port_) port_->Write(clearDisplay);
        } catch (const Error &) { // it may have been unplugged; it is opened anew now
        }
        port_.reset();
    }

    void PoleDisplayOpen(const QString &port)
    {
        port_ = std::make_unique<DevicePort>(SerialPortPath(port), baud);
        port_->Write(clearDisplay);
    }

    void PoleDisplayShow(Lamp lamp, Money amount) const
    {
        port_->Write(lightLamp + QByteArray::number(int(lamp)));
        port_->Write(showAmount + amount.Shortest().toLatin1() + '\r');
    }

    // The jobs use these, so they must stand before the worker: members are destroyed from the
    // last to the first.
    std::mutex guard_;
    std::vector<Update> waiting_;
    std::unique_ptr<DevicePort> port_;
    Worker worker_; // ends first
};

} // namespace

std::optional<int> PoleDisplayPort(const Settings &printer)
{
    if (!PrinterIni::hasPoleDisplay.In(printer)) return {};
    // The setting counts from 0, so 0 is COM1.
    return PrinterIni::poleDisplayPort.In(printer) + 1;
}

void ShowOnPoleDisplay(std::optional<int> port, Lamp lamp, Money amount)
{
    static PoleDisplay display;
    if (port) display.Add(*port, lamp, amount);
}
