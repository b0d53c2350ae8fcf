#pragma once

#include "inventory/SharedData.h"

#include <span>

namespace content {

/// What a level gives. Its numbers stand in the same file.
struct Ability {
    const char* id;
    int32_t level;
    const char* icon; // one of data/Interface/icons.txt
};
std::span<const Ability> Abilities();

/// Every ability at each of its levels.
inventory::SharedData SharedData();

} // namespace content
