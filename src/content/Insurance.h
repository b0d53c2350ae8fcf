#pragma once

#include "inventory/DeathInsurance.h"

namespace content {

/// Returns how much help new players and players on a losing streak get.
inventory::DeathInsuranceAuraConfig Insurance();

} // namespace content
