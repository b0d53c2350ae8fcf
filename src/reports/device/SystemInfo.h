#pragma once

#include "reports/Analytics.h"

namespace reports {

/// Adds information about the device to the open event.
reports::IAnalytics& AddSystemInfoAnalytics(reports::IAnalytics& analytics);

/// Rounds a memory size to one of the few values by which reports group devices.
int ChooseMemoryCategory(int megabytes);

} // namespace reports
