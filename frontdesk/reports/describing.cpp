/*
 * Small builders that the report descriptions share for summed columns, headed bands, filter lists
 * and the plain report of one page.
 */
#include "frontdesk/reports/describing.h"

#include "ui/forms/option_lists.h"

Column Summed(const QString &caption, const QByteArray &field, Format format)
{
    return {caption, field, std::move(format), Footer::Sum};
}

// Overwrites any heading the columns had, and appends them in order after those already there.
void AddBand(std::vector<Column> &columns, const QString &heading, std::vector<Column> band)
{
    for (Column &column : band) {
        column.band = heading;
        columns.push_back(std::move(column));
    }
}

ReportFilters::List NameList(Sql &sql, ReportChoice choice, const QString &caption, const QString &all)
{
    return {caption, all, OptionsOf(NamesOf(sql, choice), "name", "name")};
}

// The ways must stand in the order of the enumeration, since WayOf casts the chosen number
// straight to it.
ReportFilters::List WayList(const QString &caption, const QStringList &ways, const QStringList &searchCaptions)
{
    return {.caption = caption, .options = NumberedOptions(ways), .searchCaptions = searchCaptions};
}

ReportScreen::Description OneList(const QString &title, ReportFilters::Description filters, ReportPage::List list)
{
    return {title, {{.filters = std::move(filters), .lists = {std::move(list)}}}};
}
