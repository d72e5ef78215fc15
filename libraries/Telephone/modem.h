#pragma once

#include <QByteArray>

#include <optional>

// A modem with caller ID on a serial or USB port. One that is missing or was unplugged is tried again at each look.
class Modem {
public:
    explicit Modem(const QByteArray &path) : path_(path) {}
    ~Modem() { Close(); }
    Modem(const Modem &) = delete;

    void SetType(int type);               // and begins to listen
    std::optional<QByteArray> NextCall(); // its number; empty where it is withheld

private:
    void Open();
    void Close();
    void Send(const QByteArray &command);
    void Read();
    std::optional<QByteArray> NextLine();

    QByteArray path_, type_;
    int port_ = -1;
    bool triedOlderCommand_ = false;
    QByteArray received_; // and not looked at yet
};
