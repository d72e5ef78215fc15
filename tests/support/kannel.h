#pragma once

#include <QProcess>
#include <QTemporaryDir>

// The real SMS gateway with its fake carrier, on free ports. Its account is "house" with "secret"; it refuses numbers
// that begin with 199.
class Kannel {
public:
    Kannel(); // and gives the program folder the library SMS and the way here; the gateway isn't running yet
    ~Kannel() { Stop(); }

    void Start();
    void Stop();
    QStringList Delivered(); // "number text", all that the carrier has got so far

private:
    QTemporaryDir folder_;
    const int carrierPort_, boxPort_, sendPort_;
    QProcess bearerbox_, smsbox_, carrier_;
    QByteArray printed_;
};
