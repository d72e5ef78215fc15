#include "chipwriter/batch_rows.h"

#include "ui/theme/palette.h"

#include <QSize>

void BatchRows::ShowAll()
{
    beginResetModel();
    shown_ = batch_.Count();
    endResetModel();
}

QVariant BatchRows::data(const QModelIndex &index, int role) const
{
    if (role == Qt::DisplayRole) return batch_.Row(index.row());
    if (role == Qt::SizeHintRole) return QSize(0, 30);
    if (role == Qt::ForegroundRole && batch_.HasFailed(index.row())) return Colour::Alarm;
    return {};
}
