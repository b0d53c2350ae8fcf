#include "players/auras/PassiveAuras.h"

#include "players/auras/CharacterAuras.h"

namespace players {

const AuraType* FindPassiveAura(const inventory::AbilityId& ability) {
    static const std::pair<inventory::AbilityId, AuraType> auras[] = {
        {inventory::AbilityId("Passive.Recuperation"), AuraType::Of<RecuperationAura>()},
    };
    const auto found = std::ranges::find(auras, ability, [](const auto& aura) { return aura.first; });
    return found == std::end(auras) ? nullptr : &found->second;
}

} // namespace players
