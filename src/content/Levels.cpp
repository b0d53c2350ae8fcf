#include "content/Levels.h"

#include "content/Abilities.h"
#include "content/GameModes.h"
#include "content/Shop.h"
#include "content/Weapons.h"
#include "inventory/ItemsConst.h"

#include <cmath>

namespace content {

namespace {

using meta::ERankName;
using meta::LevelModel;

constexpr int32_t LevelsInRank = 5;
constexpr int32_t LastLevel = meta::IPlayerLevelController::LevelLimit;

constexpr ERankName Ranks[] = {
    ERankName::Novice,      ERankName::Private, ERankName::Corporal,  ERankName::Sergeant,  ERankName::SLieutenant,
    ERankName::FLieutenant, ERankName::Colonel, ERankName::BrGeneral, ERankName::MrGeneral, ERankName::LtGeneral};

constexpr int32_t BatteryLevel = 6;

/// Items that players get at some levels, so that nobody has to fight without them.
struct Supply {
    int32_t level;
    const inventory::ItemId& item;
    int32_t number;
};
const Supply Supplies[] = {
    {1, inventory::ItemsConst::Grenade, 10},
    {2, inventory::ItemsConst::Armor, 1},
    {4, inventory::ItemsConst::Grenade, 10},
    {BatteryLevel, inventory::ItemsConst::Battery, 5},
};

LevelModel MakeLevel(int32_t level) {
    const bool isFifth = level % 5 == 0;
    LevelModel model{.Level = level,
                     .RankName = level == LastLevel ? ERankName::General : Ranks[(level - 1) / LevelsInRank],
                     .RankLevel = level == LastLevel ? 1 : (level - 1) % LevelsInRank + 1,
                     .Exp = static_cast<int32_t>(std::lround(100 + 15 * level + 1.5 * level * level)),
                     .Cores = isFifth ? 100 + 10 * level : 20 + 5 * level,
                     .BronzeKeys = level % 2 == 0 ? 2 : 0,
                     .SilverKeys = isFifth ? 3 : 0,
                     .GoldKeys = level % 10 == 0 ? 5 : 0};
    for (const Ability& ability : Abilities()) {
        if (ability.level == level) {
            model.Abilities.emplace_back(ability.id);
        }
    }
    for (const ::content::Weapon& weapon : Weapons()) {
        if (weapon.level == level && weapon.price != 0) { // free weapons are owned from the start
            (weapon.IsReward() ? model.RewardWeapons : model.UnlockWeapons).push_back(weapon.Id().ToText());
        }
    }
    for (const Supply& supply : Supplies) {
        if (supply.level == level) {
            model.RewardItem = supply.item.ToText();
            model.RewardItemNumber = supply.number;
        }
    }
    for (const ArmorOffer& offer : ArmorOffers) {
        if (offer.level == level) {
            model.Consumables.emplace_back(offer.id);
        }
    }
    if (level == 1) {
        model.Consumables.push_back(inventory::ItemsConst::Grenade.ToText());
    } else if (level == BatteryLevel) {
        model.Consumables.push_back(inventory::ItemsConst::Battery.ToText());
    }
    return model;
}

} // namespace

meta::LevelModelsDatabaseAsset Levels() {
    meta::LevelModelsDatabaseAsset asset;
    for (int32_t level = 1; level <= LastLevel; ++level) {
        asset.LevelModels.push_back(MakeLevel(level));
    }
    return asset;
}

meta::LockedContentConfig LockedContent() {
    using enum meta::ELockedContentType;
    meta::LockedContentConfig config;
    for (const Mode& mode : Modes()) {
        if (mode.level > 1) {
            config.Models.push_back({meta::GetLockedContentType(mode.mode).value(), "", mode.level});
        }
    }
    for (int32_t level = 2; level <= LastLevel; ++level) {
        const LevelModel model = MakeLevel(level);
        for (const auto& weapons : {model.RewardWeapons, model.UnlockWeapons}) {
            for (const std::string& weapon : weapons) {
                config.Models.push_back({Weapon, weapon, level});
            }
        }
    }
    for (const ::content::Ability& ability : Abilities()) {
        if (ability.level > 1) {
            config.Models.push_back({Ability, ability.id, ability.level});
        }
    }
    return config;
}

// Experience depends on the time that a match of the mode takes: a minute of any mode is worth 50 to 70 EXP to an
// average player (see fracas-balance). Kills and top positions pay little, because short modes have the most of them
// per minute.
meta::SourceExperienceDatabaseAsset Experience() {
    using enum meta::ESourceExperienceType;
    return {{{Place1, 12},
             {Place2, 8},
             {Place3, 4},
             {MultiKillsX2, 6},
             {MultiKillsX3, 12},
             {KillPerfectHits, 6},
             {InstantlyKilled, 6},
             {KillsCombo, 6},
             {Assists, 2},
             {MajorAssist, 5},
             {DeathmatchWin, 135},
             {DeathmatchLose, 75},
             {DeathmatchDraw, 105},
             {DominationWin, 170},
             {DominationLose, 110},
             {DominationDraw, 140},
             {GunfightWin, 13},
             {GunfightLose, 8},
             {GunfightDraw, 10},
             {TutorialWin, 100},
             {SoloDeathmatchWin, 140},
             {SoloDeathmatchLose, 55},
             {SoloDeathmatchDraw, 98},
             {BattleRoyaleWin, 20},
             {BattleRoyaleLose, 10}}};
}

} // namespace content
