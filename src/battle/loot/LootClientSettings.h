#pragma once

#include "shell/resources/Rarities.h"

namespace battle {

struct LootEffectInfo {
    inventory::ERarity Rarity = inventory::ERarity::None;
    platform::Color Color;
};
BOOST_DESCRIBE_STRUCT(LootEffectInfo, (), (Rarity, Color))

/// Settings for highlighting weapons on the ground.
struct LootClientSettings {
    static constexpr const char* ConfigName = "LootClientSettings";
    static constexpr double MinValue = 0;

    float DistanceToHighlightLootWeapons = 20;      // metres
    std::vector<LootEffectInfo> HighlightEffects;   // for the light beam over the weapon
    std::vector<LootEffectInfo> PopUpColorByRarity; // for the weapon's pick-up prompt and its minimap marker

    /// Returns an error message if a rarity has no entry, or an empty string otherwise.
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
