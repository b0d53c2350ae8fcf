#pragma once

#include "meta/Hints.h"

namespace menu {

/// How reports call a hint.
const char* NameInReports(meta::EHangarTooltipType type);

} // namespace menu
