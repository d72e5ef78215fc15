#pragma once

#include "core/database.h"

#include <QGroupBox>

class QLabel;
class ShownText;

// Who the member is, and what is on his card.
class MemberPanel : public QGroupBox {
public:
    MemberPanel();

    void ShowMember(const std::optional<Row> &member, const QByteArray &photo);

private:
    std::vector<ShownText *> facts_;
    ShownText *age_; // of the balance
    QLabel *photo_;
};
