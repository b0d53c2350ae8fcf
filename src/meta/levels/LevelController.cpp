/*
 * Checks the level table, finds the level that unlocks an item, and turns EXP into levels and
 * rewards. AddExp spends the points level by level, and each step goes through LevelUp, which
 * changes the record, grants the rewards and then raises OnLevelUp. Subscribers such as the
 * analytics therefore see an inventory that already contains the rewards. Between calls, the level
 * lies from 1 to LevelLimit, and the EXP from 0 to one less than the level needs.
 */
#include "meta/levels/LevelController.h"

#include "reports/progress/ProgressParameters.h"

namespace meta {

namespace {

// `list` selects which list of a level is searched, so one function serves weapons, abilities and
// consumables. The first match in the order of Values() wins, and an id in no list gives an empty
// result.
template <class Id>
std::optional<int32_t> FirstLevelWith(const ILevelModelDatabase& levels, std::vector<std::string> LevelModel::*list,
                                      const Id& id) {
    for (const auto& level : levels.Values()) {
        if (std::ranges::count(level.*list, id.ToText()) > 0) {
            return level.Level;
        }
    }
    return {};
}

} // namespace

std::optional<int32_t> FindUnlockLevel(const ILevelModelDatabase& levels, const inventory::ItemId& weapon) {
    // The sale list takes precedence: a weapon sold from level 5 but given as a reward at level 3
    // yields 5.
    const auto forSale = FirstLevelWith(levels, &LevelModel::UnlockWeapons, weapon);
    return forSale ? forSale : FirstLevelWith(levels, &LevelModel::RewardWeapons, weapon);
}

std::optional<int32_t> FindUnlockLevel(const ILevelModelDatabase& levels, const inventory::AbilityId& ability) {
    return FirstLevelWith(levels, &LevelModel::Abilities, ability);
}

std::optional<int32_t> FindConsumableUnlockLevel(const ILevelModelDatabase& levels,
                                                 const inventory::ItemId& consumable) {
    return FirstLevelWith(levels, &LevelModel::Consumables, consumable);
}

LevelModelDatabase::LevelModelDatabase(const LevelModelsDatabaseAsset& asset)
    : Extends(core::TypeName<LevelModelDatabase>()) {
    for (const LevelModel& level : asset.LevelModels) {
        // With an Exp of 0, the allowed range from 0 to Exp - 1 would be empty, and AddExp would
        // raise the level without any points.
        if (level.Exp < 1) {
            throw core::ArgumentError(core::Format("Level {0} must have a positive Exp.", level.Level), "Exp");
        }
        Add(level.Level, std::make_shared<LevelModel>(level));
    }
    // Because no level is missing, callers such as FirstStart can use the result of Get for each
    // level reached without a null check.
    for (int32_t level = 1; level <= IPlayerLevelController::LevelLimit; ++level) {
        if (!Has(level)) {
            throw core::KeyNotFoundError(core::Format("Level {0} is missing.", level));
        }
    }
}

void LevelRewardsProvider::AddLevelRewards(const LevelModel& level) {
    _inventory.Add(ECurrencyType::Cores, level.Cores);
    _inventory.Add(ECurrencyType::BronzeKey, level.BronzeKeys);
    _inventory.Add(ECurrencyType::SilverKey, level.SilverKeys);
    _inventory.Add(ECurrencyType::GoldKey, level.GoldKeys);
    // RewardItem is read only for a positive number, so levels without an item can leave it unset.
    if (level.RewardItemNumber > 0) {
        _inventory.Add(TradeItemId(level.RewardItem), level.RewardItemNumber);
    }
    for (const std::string& weapon : level.RewardWeapons) {
        _weapons.AddWeapon(inventory::ItemId(weapon));
    }
}

PlayerLevelController::PlayerLevelController(Stored<PlayerLevelData>& stored, const ILevelModelDatabase& levels,
                                             LevelRewardsProvider& rewards)
    : _stored(stored), _levels(levels), _rewards(rewards) {
    PlayerLevelData& data = _stored.Data();
    // Clamped before the first use of Model(), since the table is only sure to contain levels
    // within these limits.
    data.Level = std::clamp(data.Level, 1, LevelLimit);
    const int32_t surplus = data.Exp - Model().Exp;
    if (surplus >= 0 && data.Level < LevelLimit) { // an update has lowered the EXP needed
        // LevelUp resets the EXP to 0, so the surplus is written after it: 120 saved points with
        // 100 needed give the next level and 20 points.
        LevelUp();
        data.Exp = surplus;
    }
    data.Exp = std::clamp(data.Exp, 0, Model().Exp - 1);
}

bool PlayerLevelController::AddExp(int32_t exp) {
    if (exp < 0) {
        core::Logger::LogError("Trying to add negative experience ({0})!", exp);
        return false;
    }
    const int32_t levelBefore = Level();
    PlayerLevelData& data = _stored.Data();
    // With 80 of 100 EXP, adding 250 uses 20 to finish the level. If the next one needs 200, the
    // remaining 230 finish it too, and 30 are left for the level after.
    while (exp >= Model().Exp - data.Exp) {
        if (data.Level == LevelLimit) {
            core::Logger::LogWarning("Can't level up! Rank cap reached! ");
            exp = Model().Exp - 1 - data.Exp; // the EXP bar stays one point short of full
            break;
        }
        exp -= Model().Exp - data.Exp;
        LevelUp();
    }
    data.Exp += exp;
    // One save covers all levels gained. Subscribers of OnLevelUp have run before it, those of
    // OnExpAdded run after it.
    _stored.Save();
    OnExpAdded();
    return data.Level > levelBefore;
}

void PlayerLevelController::LevelUp() {
    // Level() is read before the assignment. Afterwards it returns the new level, so the rewards
    // below are those of the level just reached.
    _stored.Data() = {.Level = Level() + 1, .Exp = 0};
    core::Logger::LogWarning("New level achieved! {0}", Level());
    _rewards.AddLevelRewards(Model());
    OnLevelUp(Level());
}

PlayerLevelControllerAnalytics::PlayerLevelControllerAnalytics(IPlayerLevelController& level,
                                                               const IInventory& inventory,
                                                               reports::IAnalytics& analytics,
                                                               reports::IProgressReports& progress) {
    // The lambda keeps references to the inventory and both report services, so they must outlive
    // the subscription.
    level.OnLevelUp.Subscribe(_subscription, [&](int32_t reached) {
        core::Dictionary<std::string, int32_t> resources;
        for (const ECurrencyType currency :
             {ECurrencyType::Cores, ECurrencyType::BronzeKey, ECurrencyType::SilverKey, ECurrencyType::GoldKey}) {
            resources.Set(reports::ReportName(currency), inventory.GetAmount(currency));
        }
        progress.LevelUp(reached, resources);
        analytics.Create("level_up").SetParameter("level", reached).Flush(true);
    });
}

} // namespace meta
