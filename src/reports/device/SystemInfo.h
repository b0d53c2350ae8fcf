#pragma once

#include "reports/Analytics.h"

namespace reports {

/// Adds information about the device to the open event.
reports::IAnalytics& AddSystemInfoAnalytics(reports::IAnalytics& analytics);

/// Returns the memory size in megabytes under which reports group similar devices.
int ChooseMemoryCategory(int megabytes);

} // namespace reports
