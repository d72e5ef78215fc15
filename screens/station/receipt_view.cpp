/*
 * Shows sample lines on read-only paper, with a button that hides the neighbouring fields to make
 * room.
 */
#include "screens/station/receipt_view.h"

#include "ui/forms/commands.h"

#include <QPlainTextEdit>
#include <QScrollBar>

QPlainTextEdit *SamplePaper(double points)
{
    auto *paper = new QPlainTextEdit;
    paper->setReadOnly(true);
    paper->setFocusPolicy(Qt::NoFocus);
    // Wrapped lines would misrepresent the paper's layout, so long ones scroll sideways.
    paper->setLineWrapMode(QPlainTextEdit::NoWrap);
    QFont letters("Noto Sans Mono CJK SC");
    letters.setPointSizeF(points);
    paper->setFont(letters);
    return paper;
}

ReceiptView::ReceiptView(QWidget *fields) : paper_(SamplePaper(9))
{
    paper_->setMinimumWidth(240);

    auto *zoom = new QPushButton("放大显示");
    // Otherwise Enter in a dialog's field could press this button.
    zoom->setAutoDefault(false);
    OnClick(zoom, [zoom, fields] {
        // isHidden tells only whether the fields themselves were hidden, whatever the state of the
        // window around them.
        fields->setHidden(!fields->isHidden());
        zoom->setText(fields->isHidden() ? "缩小显示" : "放大显示");
    });

    auto *rows = new QVBoxLayout(this);
    rows->setContentsMargins(0, 0, 0, 0);
    rows->addWidget(zoom, 0, Qt::AlignRight);
    rows->addWidget(paper_, 1);
}

void ReceiptView::ShowLines(const QStringList &lines)
{
    // Replacing the text scrolls to the top. Restoring the position keeps the footers in sight
    // while somebody types them; a shorter text limits it to its own end.
    const int scrolled = paper_->verticalScrollBar()->value();
    paper_->setPlainText(lines.join('\n'));
    paper_->verticalScrollBar()->setValue(scrolled);
}
