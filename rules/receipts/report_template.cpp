/*
 * Tells the operator which template file is absent, so nothing prints.
 */
#include "rules/receipts/report_template.h"

void SayTemplateIsMissing(tdm &dm, const QString &fileName) { dm.prompts.Say("报表模板[" + fileName + "]不存在，不能打印！"); }
