/*
 * Talks to CUPS over a fresh connection for each call: one lists the printers, the other sends a
 * document as a raw job and then asks for the job's state until it is finished. Connect, Send and
 * StateOf throw an Error when they don't get what they need. CupsPrinters logs it and returns a
 * list all the same, while PrintThroughCups leaves it to the caller.
 */
#include "devices/printing/cups_service.h"

#include "core/debug_log.h"
#include "core/error.h"

#include <QElapsedTimer>
#include <QThread>

#include <cups/cups.h>
#include <memory>

namespace {

using Connection = std::unique_ptr<http_t, void (*)(http_t *)>;
using Answer = std::unique_ptr<ipp_t, void (*)(ipp_t *)>;

[[noreturn]] void Fail() { throw Error(QString::fromUtf8(cupsLastErrorString())); }

Connection Connect()
{
    cupsSetServer(nullptr); // its settings may have changed since the program started
    Connection service(httpConnect2(cupsServer(), ippPort(), nullptr, AF_UNSPEC, cupsEncryption(), 1, 3000, nullptr),
                       httpClose);
    if (!service) throw Error("打印服务没有运行。");
    // Returning 0 tells CUPS to give up after the 5 seconds set below instead of waiting on.
    const auto giveUp = [](http_t *, void *) { return 0; };
    httpSetTimeout(service.get(), 5, giveUp, nullptr);
    return service;
}

// cupsDoRequest frees the question, so callers must not. The answer is freed by its pointer, and
// is null when none came.
Answer Ask(http_t *service, ipp_t *question) { return {cupsDoRequest(service, question, "/"), ippDelete}; }

int Send(http_t *service, const QByteArray &printer, const QByteArray &document, const QByteArray &bytes)
{
    cups_option_t *options = nullptr;
    // Raw keeps the filters away, so the printer's own commands arrive unchanged.
    const int count = cupsAddOption("raw", "true", 0, &options);
    const int job = cupsCreateJob(service, printer, document, count, options);
    cupsFreeOptions(count, options);
    if (job == 0) Fail();
    // Of the statuses at the end, those up to IPP_STATUS_OK_EVENTS_COMPLETE are kinds of success,
    // those above it errors.
    if (cupsStartDocument(service, printer, job, document, CUPS_FORMAT_RAW, 1) != HTTP_STATUS_CONTINUE ||
        cupsWriteRequestData(service, bytes.constData(), size_t(bytes.size())) != HTTP_STATUS_CONTINUE ||
        cupsFinishDocument(service, printer) > IPP_STATUS_OK_EVENTS_COMPLETE)
        Fail();
    return job;
}

// Of a job that the service has forgotten nothing is left to print.
ipp_jstate_t StateOf(http_t *service, const QByteArray &printer, int job)
{
    char address[HTTP_MAX_URI];
    httpAssembleURIf(HTTP_URI_CODING_ALL, address, sizeof address, "ipp", nullptr, "localhost", 0, "/printers/%s",
                     printer.constData());
    ipp_t *question = ippNewRequest(IPP_OP_GET_JOB_ATTRIBUTES);
    ippAddString(question, IPP_TAG_OPERATION, IPP_TAG_URI, "printer-uri", nullptr, address);
    ippAddInteger(question, IPP_TAG_OPERATION, IPP_TAG_INTEGER, "job-id", job);
    ippAddString(question, IPP_TAG_OPERATION, IPP_TAG_KEYWORD, "requested-attributes", nullptr, "job-state");
    const Answer answer = Ask(service, question);
    // This must follow the request at once, as cupsLastError is about the latest one.
    if (cupsLastError() == IPP_STATUS_ERROR_NOT_FOUND) return IPP_JSTATE_COMPLETED;
    ipp_attribute_t *state = ippFindAttribute(answer.get(), "job-state", IPP_TAG_ENUM);
    if (!state) Fail();
    return ipp_jstate_t(ippGetInteger(state, 0));
}

} // namespace

QStringList CupsPrinters()
{
    QStringList names;
    try {
        const Connection service = Connect();
        ipp_t *question = ippNewRequest(IPP_OP_CUPS_GET_PRINTERS);
        ippAddString(question, IPP_TAG_OPERATION, IPP_TAG_KEYWORD, "requested-attributes", nullptr, "printer-name");
        const Answer answer = Ask(service.get(), question);
        for (ipp_attribute_t *name = ippFindAttribute(answer.get(), "printer-name", IPP_TAG_NAME); name;
             name = ippFindNextAttribute(answer.get(), "printer-name", IPP_TAG_NAME))
            names << QString::fromUtf8(ippGetString(name, 0, nullptr));
    } catch (const Error &error) {
        DebugLog(error.Text());
    }
    names.sort();
    return names;
}

void PrintThroughCups(const QString &printer, const QString &document, const QByteArray &bytes, std::stop_token end)
{
    const QByteArray name = printer.toUtf8();
    const Connection service = Connect();
    const int job = Send(service.get(), name, document.toUtf8(), bytes);

    QElapsedTimer waiting;
    waiting.start();
    // The job is looked at every 50 ms for the first two seconds, then only twice a second: a
    // quick job is noticed soon, and a stuck one costs little.
    for (bool told = false;; QThread::msleep(waiting.elapsed() < 2000 ? 50 : 500)) {
        const ipp_jstate_t state = StateOf(service.get(), name, job);
        // Checked before the stop request, so a job that finished just as the program ends still
        // counts as printed.
        if (state == IPP_JSTATE_COMPLETED) return;
        if (state == IPP_JSTATE_CANCELED || state == IPP_JSTATE_ABORTED) throw Error("打印任务已被取消。");
        // Only the waiting ends here: the job isn't cancelled and may still be printed.
        if (end.stop_requested()) throw Error("程序结束时尚未打印完。");
        if (!told && waiting.elapsed() > 10000) {
            DebugLog("打印机[" + printer + "]没有响应，打印任务仍在等待。");
            told = true;
        }
    }
}
