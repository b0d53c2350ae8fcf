#pragma once

#include "inventory/SharedData.h"

namespace content {

/// Every ability at each of its levels.
inventory::SharedData SharedData();

} // namespace content
