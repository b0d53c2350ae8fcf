#pragma once

#include "menu/arsenal/ArsenalCards.h"
#include "menu/loadout/AbilityWindow.h"
#include "menu/tour/Table.h"
#include "menu/tour/TooltipStorage.h"
#include "meta/quests/QuestRewardHint.h"
#include "meta/weapons/WeaponStats.h"
#include "storage/Statistics.h"

// The conditions for starting the tour's sequences, and the names of controls that depend on the player.

namespace menu {

class IHangarTooltipConditionChecker {
public:
    virtual ~IHangarTooltipConditionChecker() = default;
    virtual bool IsMet(ETourCondition condition) = 0;
    /// Returns the name of the control that an entry in the table of hints refers to. An entry in angle brackets
    /// describes the control; the result is empty if no control fits the description.
    virtual std::string NameOf(const std::string& control) const = 0;
};

/// Finds the first empty ability slot that the player could fill.
class AbilityStatesProvider final {
public:
    AbilityStatesProvider(const meta::ILoadoutSettingsProvider& loadout, const AbilityList& abilities,
                          const meta::IPlayerLevelController& level)
        : _loadout(loadout), _abilities(abilities), _level(level) {}

    std::optional<meta::ELoadoutButtonType> GetEmptyButtonType() const;

private:
    /// Returns the number of unlocked abilities for a slot.
    int64_t CountUnlocked(meta::ELoadoutButtonType slot) const;

    const meta::ILoadoutSettingsProvider& _loadout;
    const AbilityList& _abilities;
    const meta::IPlayerLevelController& _level;
};

struct AvailableWeaponSkinData {
    inventory::ItemId Weapon;
    inventory::AttachmentId SkinId;
};

/// Finds a skin to suggest to players who own weapon skins but haven't equipped any.
class WeaponSkinAvailabilityProvider final {
public:
    WeaponSkinAvailabilityProvider(const meta::IPlayerWeaponsController& owned,
                                   const meta::ILoadoutWeaponAttachmentStorage& fitted,
                                   const inventory::IAttachmentItemDatabase& attachments, const WeaponCardList& shelf)
        : _owned(owned), _fitted(fitted), _attachments(attachments), _shelf(shelf) {}

    /// Returns a skin for the first suitable weapon in the arsenal, or nullopt if there is nothing to suggest.
    std::optional<AvailableWeaponSkinData> GetWeaponSkinData() const;

private:
    const meta::IPlayerWeaponsController& _owned;
    const meta::ILoadoutWeaponAttachmentStorage& _fitted;
    const inventory::IAttachmentItemDatabase& _attachments;
    const WeaponCardList& _shelf;
};

class Menu2dTooltipConditionChecker final : public core::Implements<IHangarTooltipConditionChecker> {
public:
    Menu2dTooltipConditionChecker(const storage::IStatistics& statistics, const meta::QuestEntityController& quests,
                                  const meta::IPlayerWeaponsController& weapons,
                                  const meta::ILoadoutSettingsProvider& loadout, const meta::ILootBoxController& boxes,
                                  const AbilityStatesProvider& abilities, const WeaponSkinAvailabilityProvider& skins,
                                  const meta::WeaponUpgradeAvailabilityProvider& upgrades,
                                  const inventory::IItemsDatabase& items, const TooltipStorage& learned)
        : _statistics(statistics),
          _quests(quests),
          _weapons(weapons),
          _loadout(loadout),
          _boxes(boxes),
          _abilities(abilities),
          _skins(skins),
          _upgrades(upgrades),
          _items(items),
          _learned(learned) {}

    bool IsMet(ETourCondition condition) override;
    std::string NameOf(const std::string& control) const override;

private:
    bool HasWon() const { return storage::GetPlayerWins(_statistics) > 0; }
    bool HasBoughtWeapon() const;
    bool IsRewardSoughtAfter(meta::EQuestGiverKind kind, EHangarTooltipType sent) const;

    const storage::IStatistics& _statistics;
    const meta::QuestEntityController& _quests;
    const meta::IPlayerWeaponsController& _weapons;
    const meta::ILoadoutSettingsProvider& _loadout;
    const meta::ILootBoxController& _boxes;
    const AbilityStatesProvider& _abilities;
    const WeaponSkinAvailabilityProvider& _skins;
    const meta::WeaponUpgradeAvailabilityProvider& _upgrades;
    const inventory::IItemsDatabase& _items;
    const TooltipStorage& _learned;
};

/// The conditions for the tour's hints after a match. These hints only remind players of quest rewards that they can
/// claim in the menu.
class BattleHangarTooltipConditionChecker final : public core::Implements<IHangarTooltipConditionChecker> {
public:
    explicit BattleHangarTooltipConditionChecker(meta::QuestRewardAvailabilityProvider& rewards) : _rewards(rewards) {}

    bool IsMet(ETourCondition condition) override;
    std::string NameOf(const std::string& control) const override { return control; }

private:
    meta::QuestRewardAvailabilityProvider& _rewards;
    // Cached, because QuestRewardAvailabilityProvider counts each call as another match.
    std::optional<bool> _isRookieRewardDue;
    std::optional<bool> _isDailyRewardDue;
};

} // namespace menu
