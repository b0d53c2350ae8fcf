/*
 * Brings saved data to the state that the current game expects: imported skins, a first skin, a
 * starting level and weapons. The order in Initialize matters, because GiveNewWeapons walks
 * through the levels up to the one that BeginLevels may just have set. Keys in the store keep the
 * one-time grants from being repeated.
 */
#include "meta/FirstStart.h"

namespace meta {

void FirstStart::Initialize() {
    ImportSkins();
    const TradeItemId firstSkin("character.skin.Caleb");
    if (!_inventory.Has(firstSkin)) {
        _inventory.Add(firstSkin, 1);
    }
    const auto old = storage::GetObject<LegacyPlayerProgressData>(_store, LegacyPlayerProgressData::StoreKey);
    const int32_t oldRank = old ? old->RankLevel : 0;
    BeginLevels(oldRank);
    CompensateRanks(oldRank);
    GiveNewWeapons();
}

void FirstStart::ImportSkins() {
    if (const auto skins = storage::GetObject<std::vector<std::string>>(_store, "skin.storage")) {
        for (const std::string& skin : *skins) {
            // Set rather than Add, so that repeating the import at each start leaves the amount at
            // 1.
            _inventory.Set(TradeItemId(skin), 1);
        }
    }
    if (const auto adverts = storage::GetObject<core::Dictionary<std::string, int32_t>>(_store, "skin.getprogress")) {
        for (const auto& [skin, watched] : *adverts) {
            _inventory.Set(TradeItemId(skin + "_advertise"), watched);
        }
    }
}

void FirstStart::BeginLevels(int32_t oldRank) {
    constexpr const char* RewardedKey = "FirstLevelReward";
    if (_level.WasStored()) {
        return;
    }
    if (!_store.GetBool(RewardedKey)) {
        // LevelUp only grants the rewards of level 2 and above, so those of level 1 are given
        // here.
        _rewards.AddLevelRewards(*_levels.Get(1));
        _store.SetBool(RewardedKey, true);
    }
    // Without an old rank, 0 is raised to level 1. A rank above the limit is cut to it.
    _level.Set({.Level = std::clamp(oldRank, 1, IPlayerLevelController::LevelLimit)});
}

void FirstStart::GiveNewWeapons() {
    for (const ItemId& weapon : _weapons.GetAvailableWeapons()) {
        _weapons.AddFreeWeapon(weapon);
    }
    for (int32_t level = 1; level <= _level.Get().Level; ++level) {
        for (const std::string& weapon : _levels.Get(level)->RewardWeapons) {
            _weapons.AddWeapon(ItemId(weapon));
        }
    }
}

void FirstStart::CompensateRanks(int32_t oldRank) {
    constexpr const char* DoneKey = "WeaponSkinsCompensator071020";
    if (_store.Has(DoneKey)) {
        return;
    }
    for (const RankModel& rank : _ranks.Models) {
        // An old rank of 0 matches no model, but the key is still set and the default weapons are
        // equipped.
        if (1 <= rank.Level && rank.Level <= oldRank) {
            for (const std::string& skin : rank.WeaponSkins) {
                core::Logger::LogWarning("Granted {1}, a reward of rank {0}.", rank.Level, skin);
                _weapons.AddAttachment(AttachmentId(skin));
            }
        }
    }
    _store.SetBool(DoneKey, true);
    _store.Save();
    _loadout.SetDefaultWeapons();
}

} // namespace meta
