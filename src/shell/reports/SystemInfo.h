#pragma once

#include "storage/Analytics.h"

namespace shell {

/// What kind of machine the game runs on, in the open event.
storage::IAnalytics& AddSystemInfoAnalytics(storage::IAnalytics& analytics);

/// The size of memory, in megabytes, by which machines are counted together.
int ChooseMemoryCategory(int megabytes);

} // namespace shell
