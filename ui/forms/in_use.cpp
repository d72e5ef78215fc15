/*
 * Puts off the deletion of widgets whose event handler may still be running. The Keeper notes the
 * object pressed last; each InUse adds it and the focused widget to uses_ for as long as it lives.
 * A deferred deletion that would take one of them along is held back in kept_ and made up for
 * after an InUse has ended.
 */
#include "ui/forms/in_use.h"

#include <QApplication>
#include <QPointer>
#include <QTimer>

#include <algorithm>
#include <vector>

class InUse::Keeper : public QObject {
public:
    Keeper() : QObject(qApp) { qApp->installEventFilter(this); }

    void Begin() { uses_.push_back({pressed_, QApplication::focusWidget()}); }

    void End()
    {
        // Takes away the newest entry, so InUse objects must end in the reverse order of their
        // beginning, as local variables do.
        uses_.pop_back();
        if (!kept_.empty()) QTimer::singleShot(0, this, [this] { DeleteUnused(); }); // once the handler has returned
    }

protected:
    bool eventFilter(QObject *watched, QEvent *event) override
    {
        switch (event->type()) {
        case QEvent::KeyPress:
        case QEvent::MouseButtonPress:
        case QEvent::MouseButtonDblClick:
        case QEvent::MouseButtonRelease: pressed_ = watched; return false;
        case QEvent::DeferredDelete:
            // Returning true swallows the event, so Qt won't delete the object; DeleteUnused has
            // to.
            if (!IsUsed(watched)) return false;
            kept_.push_back(watched);
            return true;
        default: return false;
        }
    }

private:
    struct Use {
        QPointer<QObject> pressed, focused;
    };

    // An object contains itself and everything below it, since deleting a parent deletes its
    // children too. A null inner, from a pointer whose object has gone, is contained in nothing.
    static bool Contains(const QObject *outer, const QObject *inner)
    {
        while (inner && inner != outer) inner = inner->parent();
        return inner != nullptr;
    }

    bool IsUsed(const QObject *object) const
    {
        return std::ranges::any_of(
            uses_, [=](const Use &use) { return Contains(object, use.pressed) || Contains(object, use.focused); });
    }

    void DeleteUnused()
    {
        // kept_ is emptied first, so objects still needed by an outer InUse can be put back during
        // the loop. An entry is null if its object has gone in the meantime, perhaps with its
        // parent, and deleting null does nothing.
        for (const QPointer<QObject> &object : std::exchange(kept_, {})) {
            if (object && IsUsed(object)) kept_.push_back(object);
            else delete object;
        }
    }

    QPointer<QObject> pressed_;
    std::vector<Use> uses_;
    std::vector<QPointer<QObject>> kept_;
};

InUse::Keeper &InUse::TheKeeper()
{
    static auto *theOne = new Keeper; // belongs to the application
    return *theOne;
}

// Creates the Keeper early: a press that came before it is unknown to the first InUse.
void InUse::WatchPresses() { TheKeeper(); }

InUse::InUse() { TheKeeper().Begin(); }

InUse::~InUse() { TheKeeper().End(); }
