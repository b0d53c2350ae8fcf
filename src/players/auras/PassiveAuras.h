#pragma once

#include "core/container/Container.h"
#include "players/auras/IAuraApplicator.h"

namespace players {

/// Returns the aura type of a passive ability, or null if it has none.
const AuraType* FindPassiveAura(const inventory::AbilityId& ability);

/// Registers all passive auras in the container.
void BindPassiveAuras(core::Container& container);

} // namespace players
