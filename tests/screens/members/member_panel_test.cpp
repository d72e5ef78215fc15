#include "screens/members/member_panel.h"

#include "core/made_row.h"
#include "rules/members/members.h"
#include "tests/support/test_database.h"

#include <QBuffer>
#include <QLabel>

class MemberPanelTest : public DataModuleTest {};

TEST_F(MemberPanelTest, ACompanysNameCanBeReadWholeBesideAPhoto)
{
    QByteArray photo;
    QBuffer file(&photo);
    QImage(120, 150, QImage::Format_RGB32).save(&file, "PNG");
    const QString name = "杭州西湖区临湖餐饮管理有限公司张先生";
    const Row member = ChangedRow(Members(dm.db).Search("800001")[0], {{"m_mc", name}});
    MemberPanel panel;
    panel.resize(panel.minimumSizeHint().width(), 358); // as in its window
    panel.show();
    for (const QByteArray &shown : {QByteArray(), photo}) {
        panel.ShowMember(member, shown);
        QApplication::processEvents();
        const QList<QLabel *> labels = panel.findChildren<QLabel *>();
        const auto value = std::ranges::find(labels, name, &QLabel::text);
        ASSERT_NE(value, labels.end());
        EXPECT_GE((*value)->height(), (*value)->heightForWidth((*value)->width()));
    }
}
