#pragma once

#include "inventory/SharedData.h"

#include <span>

namespace content {

/// An ability or perk, and the player level that unlocks it. Its parameters are in Abilities.cpp.
struct Ability {
    const char* id;
    int32_t level;
    const char* icon; // a name from data/Interface/icons.txt
};
std::span<const Ability> Abilities();

/// Returns the data of every ability and perk at each of its levels.
inventory::SharedData SharedData();

} // namespace content
