#pragma once

#include "meta/Hints.h"

namespace menu {

/// Returns the name of a hint in analytics.
const char* NameInReports(meta::EHangarTooltipType type);

} // namespace menu
