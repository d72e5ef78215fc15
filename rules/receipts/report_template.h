#pragma once

#include "core/tdm.h"

// Nothing is printed in place of a template that isn't there, but the operator hears which one it is.
void SayTemplateIsMissing(tdm &dm, const QString &fileName);
