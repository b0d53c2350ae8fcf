#pragma once

#include "inventory/DeathInsurance.h"

namespace content {

/// How much players are helped who are new, or who lose.
inventory::DeathInsuranceAuraConfig Insurance();

} // namespace content
