#pragma once

#include <QSize>
#include <QString>

// What an operator tells the maker of the suite.
struct Feedback {
    QString customer, phone, email, text;
    QString product, version;
    QSize screen;
};

// Mails it, enciphered, to the mailbox that feedback.ini names. Nobody waits for the server: a failure goes to the
// debug log. Throws when the mailbox isn't set up.
void SendFeedback(const Feedback &feedback);
