#pragma once

#include "inventory/ActiveAbilities.h"
#include "inventory/Instances.h"
#include "inventory/Loot.h"
#include "match/CommonSettings.h"
#include "match/KillTracker.h"
#include "match/LocalTeam.h"
#include "meta/loadout/LoadoutSettings.h"
#include "meta/quests/QuestTracker.h"
#include "meta/rewards/LootBoxes.h"
#include "meta/weapons/PlayerWeapons.h"
#include "storage/Statistics.h"

// The rules that count progress for each kind of quest.

namespace meta {

/// Counts currency collected in the menu and in matches.
class CurrencyQuestRule final {
public:
    CurrencyQuestRule(QuestTracker& quests, IInventory& inventory);

private:
    core::Lifetime _subscriptions;
};

/// Counts changes of the character's outfit in the menu. The outfit is managed in another module, so the event is
/// passed in.
class SkinQuestRule final {
public:
    SkinQuestRule(QuestTracker& quests, const core::Event<const std::string&>& onChangeSkin);

private:
    core::Lifetime _subscriptions;
};

class MenuQuestRules final {
public:
    MenuQuestRules(QuestTracker& quests, QuestEntityController& entities, IPlayerWeaponsController& weapons,
                   ILoadoutWeaponAttachmentStorage& attachments, ILootBoxController& boxes,
                   ILoadoutSettingsProvider& loadout, const storage::IStatistics& statistics);

private:
    core::Lifetime _subscriptions;
};

/// Counts the local player's actions in a match. Saves the progress after each kill, assist and activated ability,
/// because the program may be killed before the match ends.
class MatchQuestRules final
    : public core::Implements<match::IGameStartListener, match::IGameOverListener, players::IPlayerDamageListener,
                              inventory::IAbilityStateChangedListener, inventory::IItemLootPickUpSignalListener> {
public:
    MatchQuestRules(QuestTracker& quests, match::IGameplayStatisticsPlayerTracker& kills,
                    const players::ILocalPlayerProvider& localPlayer, const match::ILocalPlayerTeamProvider& team,
                    const match::ICommonSettingsHelper& mode, const inventory::IWeaponInstancesDatabase& weapons);

    void OnGameStart(const match::GameStartSignal&) override;
    void OnGameOver(const match::GameOverSignal& signal) override;
    void OnDamageApplied(const players::PlayerDamageSignal& signal) override;
    void OnAbilityStateChanged(const inventory::AbilityStateChangedSignal& signal) override;
    void OnItemLootPickUp(const inventory::ItemLootPickUpSignal& signal) override;

private:
    void OnKill(const match::PlayerKillsEventArgs& kill);
    bool IsForCurrentMode(const QuestModel& quest) const;
    bool IsKillWith(inventory::EWeaponType type, const match::PlayerKillsEventArgs& kill) const;

    QuestTracker& _quests;
    const players::ILocalPlayerProvider& _localPlayer;
    const match::ILocalPlayerTeamProvider& _team;
    const match::ICommonSettingsHelper& _mode;
    const inventory::IWeaponInstancesDatabase& _weapons;
    core::Lifetime _subscriptions;
};

} // namespace meta
