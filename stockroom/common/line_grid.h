#pragma once

#include "rules/stock/document_line.h"
#include "stockroom/common/columns.h"
#include "ui/lists/grid.h"

#include <set>

namespace stockroom {

// The lines of a document or plan while it is entered. Hidden ones count like the others.
class LineGrid : public Grid {
public:
    explicit LineGrid(const std::vector<Column> &columns = LineColumns());

    DocumentLines Lines() const { return LinesFrom(AllRows()); }
    bool IsEmpty() const { return AllRows().empty(); }
    void SetLines(const DocumentLines &lines); // those of another document or plan
    int TypedLines() const;
    // Asks before they take the place of lines that somebody typed. The question begins with what else is odd.
    bool MayTakeOver(QStringList odd = {}) const;
    void Append(const DocumentLines &lines);

    void Enter(const Row &goods); // asks for its quantity; where it has a line already, offers to change that
    void ChangeCurrent();
    void DeleteCurrent();

    std::function<void()> onChanged;

private:
    void Change(const Row &line);
    void Show(Rows rows);

    qint64 lastId_ = 0;
    std::set<qint64> typed_; // ids of lines
};

} // namespace stockroom
