#pragma once

#include "inventory/Abilities.h"
#include "players/auras/AuraParameters.h"

namespace inventory {

struct PassiveAbilityItemProvider {
    std::vector<PassiveAbilityItem> Items;
};
BOOST_DESCRIBE_STRUCT(PassiveAbilityItemProvider, (), (Items))

/// The record "SharedData".
struct SharedData {
    static constexpr const char* ConfigName = "SharedData";

    players::AuraParametersProvider AuraParametersProvider;
    inventory::PassiveAbilityItemProvider PassiveAbilityItemProvider;
};
BOOST_DESCRIBE_STRUCT(SharedData, (), (AuraParametersProvider, PassiveAbilityItemProvider))

} // namespace inventory
