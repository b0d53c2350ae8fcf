#pragma once

#include "inventory/DeathInsurance.h"

namespace content {

/// Returns how much help players get who are new or who lose.
inventory::DeathInsuranceAuraConfig Insurance();

} // namespace content
