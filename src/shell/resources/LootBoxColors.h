#pragma once

#include "meta/rewards/AccumulativeReward.h"
#include "platform/drawing/Color.h"

namespace shell {

/// Returns the colour for a kind of loot box and its keys.
inline platform::Color LootBoxColorOf(meta::ELootBoxType type) {
    switch (type) {
    case meta::ELootBoxType::Silver:
        return {0.82f, 0.86f, 0.90f};
    case meta::ELootBoxType::Gold:
        return {1.00f, 0.80f, 0.25f};
    default:
        return {0.80f, 0.48f, 0.25f};
    }
}

} // namespace shell
