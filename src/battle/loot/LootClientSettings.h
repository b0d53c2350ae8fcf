#pragma once

#include "shell/resources/Rarities.h"

namespace battle {

struct LootEffectInfo {
    inventory::ERarity Rarity = inventory::ERarity::None;
    platform::Color Color;
};
BOOST_DESCRIBE_STRUCT(LootEffectInfo, (), (Rarity, Color))

/// How weapons on the ground call to be picked up.
struct LootClientSettings {
    static constexpr const char* ConfigName = "LootClientSettings";
    static constexpr double LeastValue = 0;

    float DistanceToHighlightLootWeapons = 20;      // metres
    std::vector<LootEffectInfo> HighlightEffects;   // the beam over it
    std::vector<LootEffectInfo> PopUpColorByRarity; // its offer to who stands there, and its sign on the small map

    /// Each rarity needs an entry.
    std::string Fault() const {
        const std::string fault = shell::FaultOfRarities("HighlightEffects", HighlightEffects);
        return fault.empty() ? shell::FaultOfRarities("PopUpColorByRarity", PopUpColorByRarity) : fault;
    }
};
BOOST_DESCRIBE_STRUCT(LootClientSettings, (), (DistanceToHighlightLootWeapons, HighlightEffects, PopUpColorByRarity))

inline const platform::Color& ColorOf(const std::vector<LootEffectInfo>& effects, inventory::ERarity rarity) {
    return std::ranges::find(effects, rarity, &LootEffectInfo::Rarity)->Color;
}

} // namespace battle
