#pragma once

#include "core/money.h"

#include <QDateTime>
#include <QStringList>

// Who works here, where, and what he may. Set by the login and by the program's start.
struct LoginState {
    qint64 OperatorId = 0; // names him for good; 0: nobody has logged in
    QString OperatorCode;  // may be another one's once he is deleted
    QString OperatorName;
    qint64 LastHandover = 0; // the newest one that he had made when he logged in, the id of c_jbgl
    QString OperatorRightsGroup;
    QString RightsGlsz;     // rights strings: management settings,
    QString RightsCyqt;     // front desk,
    QString RightsHygl;     // members,
    QString RightsYdgl;     // bookings,
    QString RightsKcgl;     // stock
    Money FreeAmountLimit;  // the most he may waive
    Rate DiscountRateLimit; // the lowest rate he may give

    QString PointCode; // operating point
    QString PointName;
    QString PointMenuPlan;     // its output plan
    QString PointDept;         // its department
    QStringList PointAreaList; // codes of its table areas

    // The point's output plan: small category, output department and warehouse stand at the same place of each list.
    QStringList MenuPlanCategoryList;
    QStringList MenuPlanDeptList;
    QStringList MenuPlanStoreList;

    int TicketPrintType = 0;        // 0 this program prints, 1 the print monitor does
    int KitchenTicketPrintMode = 0; // 0 none, 1 all dishes on one ticket, 2 a ticket for each small category
    int CheckTicketPrintMode = 0;
    int MinuteCounter = 0;      // since the main window was shown
    qint64 ToldOfNoPrinter = 0; // the operator who knows that this station has no receipt printer

    QString DiningSlotCode; // the present meal period
    QString DiningSlotName;
    QString DiningSlotStart; // "yyyy-mm-dd HH:MM:SS"
    QString DiningSlotEnd;
};
