#include "ui/theme/theme.h"

#include "ui/theme/palette.h"

#include <QAbstractSpinBox>
#include <QApplication>
#include <QComboBox>
#include <QFile>
#include <QFont>
#include <QGraphicsEffect>
#include <QLabel>
#include <QLibraryInfo>
#include <QLineEdit>
#include <QListView>
#include <QLocale>
#include <QPainter>
#include <QPointer>
#include <QProxyStyle>
#include <QTableView>
#include <QTimer>
#include <QToolButton>
#include <QTranslator>
#include <QTreeView>

namespace {

constexpr int leastCaption = 28;
constexpr char searchedList[] = "searchedList";

bool TakesOneLine(const QWidget *field)
{
    return qobject_cast<const QLineEdit *>(field) || qobject_cast<const QComboBox *>(field) ||
           qobject_cast<const QAbstractSpinBox *>(field);
}

QWidget *SearchedFrom(const QWidget *field)
{
    return field ? field->property(searchedList).value<QPointer<QWidget>>().data() : nullptr;
}

// The list with the focus, and the one for which the field with the focus searches.
bool HasKeys(const QWidget &list)
{
    const QWidget *focused = QApplication::focusWidget();
    return focused && (&list == focused || list.isAncestorOf(focused) || list.parentWidget() == focused ||
                       SearchedFrom(focused) == &list);
}

class Fusion : public QProxyStyle {
public:
    Fusion() : QProxyStyle("Fusion") {}

    void drawPrimitive(PrimitiveElement part, const QStyleOption *option, QPainter *painter,
                       const QWidget *widget) const override
    {
        if (part == PE_FrameFocusRect && qobject_cast<const QAbstractButton *>(widget) &&
            !qobject_cast<const QToolButton *>(widget))
            return; // the sheet shows it already
        const bool isChosen = option->state & State_Selected;
        if (part != PE_PanelItemViewRow || !isChosen || !qobject_cast<const QTableView *>(widget))
            return QProxyStyle::drawPrimitive(part, option, painter, widget);
        painter->fillRect(option->rect, HasKeys(*widget) ? Colour::Chosen : Colour::Marked);
    }

    // Of a row of fields in a form. Fusion leaves none.
    int layoutSpacing(QSizePolicy::ControlType, QSizePolicy::ControlType, Qt::Orientation, const QStyleOption *,
                      const QWidget *widget) const override
    {
        return pixelMetric(PM_LayoutHorizontalSpacing, nullptr, widget);
    }

    using QProxyStyle::polish;
    void polish(QWidget *widget) override
    {
        QProxyStyle::polish(widget);
        // A list or tree that was filled before it got the sheet has placed its rows too close together.
        if (auto *list = qobject_cast<QListView *>(widget)) {
            QTimer::singleShot(0, list, &QListView::doItemsLayout);
            const QWidget *frame = list->parentWidget();
            if (frame && frame->inherits("QComboBoxPrivateContainer")) list->installEventFilter(this);
        }
        if (auto *tree = qobject_cast<QTreeView *>(widget)) QTimer::singleShot(0, tree, &QTreeView::doItemsLayout);
        // Else a form layout lifts the caption of a field that is as high as a finger.
        if (auto *caption = qobject_cast<QLabel *>(widget); caption && TakesOneLine(caption->buddy()))
            caption->setMinimumHeight(std::max(caption->minimumHeight(), leastCaption));
        if (auto *text = qobject_cast<QLineEdit *>(widget)) {
            text->installEventFilter(this);
            const auto showBeginning = [text] {
                const QWidget *typedIn = text->focusProxy() ? text->focusProxy() : text;
                if (!text->isModified() && text->window()->focusWidget() != typedIn) text->home(false);
            };
            connect(text, &QLineEdit::textChanged, this, showBeginning);
            if (!text->hasSelectedText()) showBeginning();
        }
        if (qobject_cast<QComboBox *>(widget) || qobject_cast<QAbstractSpinBox *>(widget)) {
            widget->setFocusPolicy(Qt::FocusPolicy(widget->focusPolicy() & Qt::StrongFocus));
            widget->installEventFilter(this);
        }
    }

protected:
    bool eventFilter(QObject *field, QEvent *event) override
    {
        if (auto *entries = qobject_cast<QListView *>(field)) { // of a drop-down list
            // Else Qt goes to the first entry without showing it, and the first press of Down to the second. Once a
            // choice was set, even none, it leaves that to the key.
            if (event->type() == QEvent::FocusIn && !entries->currentIndex().isValid()) entries->setCurrentIndex({});
            return false;
        }
        const auto *choice = qobject_cast<QComboBox *>(field); // has the focus of its text
        const bool isWalk = event->type() == QEvent::FocusIn || event->type() == QEvent::FocusOut;
        if (auto *text = choice ? choice->lineEdit() : qobject_cast<QLineEdit *>(field); text && isWalk) {
            // At rest it shows the beginning of its text. Another window or a menu in front changes nothing.
            const auto reason = static_cast<QFocusEvent *>(event)->reason();
            if (reason == Qt::PopupFocusReason || reason == Qt::ActiveWindowFocusReason) return false;
            if (event->type() == QEvent::FocusIn && !text->hasSelectedText()) text->end(false);
            if (event->type() == QEvent::FocusOut) text->home(false);
            return false;
        }
        // Whoever turns the wheel over a field wants to scroll the page; only the field with the focus follows the
        // wheel itself.
        if (event->type() != QEvent::Wheel || static_cast<QWidget *>(field)->hasFocus()) return false;
        event->ignore();
        return true;
    }
};

QString Sheet(const QString &name)
{
    QFile sheet(":/theme/" + name);
    if (!sheet.open(QFile::ReadOnly)) qFatal("a style sheet is missing");
    return QString::fromUtf8(sheet.readAll());
}

QFont UsualFont(bool forFingers)
{
    QFont font("宋体");
    font.setPointSizeF(forFingers ? 12 : 10.5);
    return font;
}

} // namespace

void ApplyTheme(QApplication &application)
{
    QLocale::setDefault({QLocale::Chinese, QLocale::China});
    qputenv("LANGUAGE", "zh_CN");                // for the messages of the database library
    auto *texts = new QTranslator(&application); // of calendars, print previews and the like
    if (texts->load("qtbase_zh_CN", QLibraryInfo::path(QLibraryInfo::TranslationsPath)))
        application.installTranslator(texts);

    QIcon::setThemeSearchPaths({"/usr/share/icons"});
    QIcon::setThemeName("breeze");

    application.setWindowIcon(QIcon(ThemeIcon("program").pixmap(64)));

    QFont::insertSubstitutions("宋体", {"Noto Sans CJK SC"});
    application.setFont(UsualFont(false));

    application.setStyle(new Fusion);
    QPalette colours = application.palette();
    colours.setColor(QPalette::Window, Colour::Window);
    application.setPalette(colours);
    application.setStyleSheet(Sheet("theme.qss"));
    QObject::connect(&application, &QApplication::focusChanged, [](const QWidget *old, const QWidget *now) {
        for (const QWidget *field : {old, now})
            if (auto *list = qobject_cast<QAbstractScrollArea *>(SearchedFrom(field))) list->viewport()->update();
    });
}

void ApplyTouchLook(bool on)
{
    QApplication::setFont(UsualFont(on));
    qApp->setStyleSheet(Sheet("theme.qss") + (on ? Sheet("touch.qss") : QString()));
}

void ShareKeys(QWidget &field, QAbstractScrollArea &list)
{
    field.setProperty(searchedList, QVariant::fromValue(QPointer<QWidget>(&list)));
}

void SetRole(QWidget &widget, const char *role)
{
    if (widget.property("role") == role) return;
    widget.setProperty("role", role);
    widget.style()->unpolish(&widget);
    widget.style()->polish(&widget);
}

void ShowGrey(QWidget &widget, bool on)
{
    if (on == (widget.graphicsEffect() != nullptr)) return;
    if (!on) return widget.setGraphicsEffect(nullptr);
    auto *effect = new QGraphicsOpacityEffect;
    effect->setOpacity(0.4);
    widget.setGraphicsEffect(effect);
}

QIcon ThemeIcon(const QString &name)
{
    const QString drawing = ":/theme/icons/" + name + ".svg";
    return QFile::exists(drawing) ? QIcon(drawing) : QIcon::fromTheme(name);
}

QIcon WhiteIcon(const QString &name, QSize size)
{
    QPixmap picture = ThemeIcon(name).pixmap(size);
    QPainter painter(&picture);
    painter.setCompositionMode(QPainter::CompositionMode_SourceIn);
    painter.fillRect(picture.rect(), Colour::Surface);
    painter.end();
    return picture;
}
