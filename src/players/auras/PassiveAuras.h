#pragma once

#include "core/container/Container.h"
#include "players/auras/IAuraApplicator.h"

namespace players {

/// The aura of a passive ability; null when the ability has none.
const AuraType* FindPassiveAura(const inventory::AbilityId& ability);

/// Lets the container make all of them.
void BindPassiveAuras(core::Container& container);

} // namespace players
