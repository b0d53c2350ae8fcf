#pragma once

#include "reports/Analytics.h"

namespace reports {

/// What kind of machine the game runs on, in the open event.
reports::IAnalytics& AddSystemInfoAnalytics(reports::IAnalytics& analytics);

/// The size of memory, in megabytes, by which machines are counted together.
int ChooseMemoryCategory(int megabytes);

} // namespace reports
