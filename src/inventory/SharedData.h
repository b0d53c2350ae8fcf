#pragma once

#include "inventory/Abilities.h"
#include "players/auras/AuraParameters.h"

namespace inventory {

struct AbilityItemProvider {
    std::vector<AbilityItem> Items;
};
BOOST_DESCRIBE_STRUCT(AbilityItemProvider, (), (Items))

struct PassiveAbilityItemProvider {
    std::vector<PassiveAbilityItem> Items;
};
BOOST_DESCRIBE_STRUCT(PassiveAbilityItemProvider, (), (Items))

/// The config record "SharedData": the levels of all abilities and perks, and the parameters of auras.
struct SharedData {
    static constexpr const char* ConfigName = "SharedData";

    players::AuraParametersProvider AuraParametersProvider;
    inventory::AbilityItemProvider AbilityItemProvider;
    inventory::PassiveAbilityItemProvider PassiveAbilityItemProvider;
};
BOOST_DESCRIBE_STRUCT(SharedData, (), (AuraParametersProvider, AbilityItemProvider, PassiveAbilityItemProvider))

} // namespace inventory
