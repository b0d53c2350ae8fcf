/*
 * Turns events in the menu and in matches into quest progress. Each handler passes QuestTracker a
 * quest kind and, where quests of that kind differ, a function that returns how much the event is
 * worth to a given quest: 0 or false for nothing, true for one step, or a larger amount. Rules
 * subscribe in their constructors and hold the subscriptions as members, while MatchQuestRules
 * also has handlers that receive match signals directly. Some handlers save at once and others
 * only count.
 */
#include "meta/quests/QuestRules.h"

#include "inventory/ItemsConst.h"
#include "meta/statistics/BattleStatistics.h"

namespace meta {

using enum EQuestControllerKind;

CurrencyQuestRule::CurrencyQuestRule(QuestTracker& quests, IInventory& inventory) {
    inventory.OnCurrencyChange.Subscribe(_subscriptions, [&quests](const InventoryCurrencyEventArgs& change) {
        // Spending never reduces the progress of a collecting quest.
        if (!change.IsIncrement) {
            return;
        }
        quests.Count(CollectCurrency, [&](const QuestModel& quest) {
            // IsOwnable is tested first, so ToTradeItem is called only for currencies that pass
            // it. The result is the quantity, so one gain of 50 moves the quest by 50 and not by
            // one step.
            const bool matches = IsOwnable(quest.CurrencyType) && ToTradeItem(quest.CurrencyType) == change.TradeItemId;
            return matches ? change.Quantity : 0;
        });
        quests.Save();
    });
}

SkinQuestRule::SkinQuestRule(QuestTracker& quests, const core::Event<const std::string&>& onChangeSkin) {
    onChangeSkin.Subscribe(_subscriptions, [&quests](const std::string&) {
        quests.Count(CharacterSkinChange);
        quests.Save();
    });
}

MenuQuestRules::MenuQuestRules(QuestTracker& quests, QuestEntityController& entities, IPlayerWeaponsController& weapons,
                               ILoadoutWeaponAttachmentStorage& attachments, ILootBoxController& boxes,
                               ILoadoutSettingsProvider& loadout, const storage::IStatistics& statistics) {
    // The handlers below copy this lambda, because the local variable is gone by the time an event
    // arrives. The tracker itself is captured by reference and must outlive the subscriptions.
    const auto count = [&quests](EQuestControllerKind kind) {
        quests.Count(kind);
        quests.Save();
    };
    // Skins are recognised by their id alone: "A.Skin.B" is one, but "Skin.B" is not, because the
    // leading dot is missing.
    const auto isSkin = [](const AttachmentId& part) { return part.ToText().find(".Skin.") != std::string::npos; };
    weapons.OnUnlockWeapon.Subscribe(_subscriptions, [count] { count(UnlockWeapon); });
    boxes.OnOpenLootBox.Subscribe(_subscriptions, [count] { count(OpenLootBox); });
    attachments.OnAttachmentChanged.Subscribe(_subscriptions, [=](const ItemId&, const AttachmentId& fitted) {
        if (isSkin(fitted)) {
            count(WeaponSkinChange);
        }
    });
    const auto isLoadoutFull = [&loadout] {
        const LoadoutSettingsData& chosen = loadout.Get();
        return !chosen.ActiveAbility.IsNull() && !chosen.PassiveAbility1.IsNull() && !chosen.PassiveAbility2.IsNull();
    };
    // Filling the last of the three ability slots counts, and so does any later change that leaves
    // all three filled.
    loadout.OnChangeData.Subscribe(_subscriptions, [=] {
        if (isLoadoutFull()) {
            count(LoadoutSettings);
        }
    });

    // Some earlier actions count towards new quests, so that new players aren't asked to repeat what they have just
    // done.
    const auto creditEarlierActions = [=, &quests, &weapons, &attachments, &statistics] {
        // A rookie quest with a goal of 3 still starts from nothing, as does every daily quest.
        const auto acceptsEarlierActions = [](const QuestModel& quest) {
            return quest.QuestGiverKind == EQuestGiverKind::Rookie && quest.Goal == 1;
        };
        // Owning a skin is not enough; it must be equipped now.
        const bool hasSkin = std::ranges::any_of(weapons.GetNonDefaultAttachments(), [&](const AttachmentId& part) {
            return isSkin(part) && attachments.IsEquipped(part);
        });
        quests.Count(WeaponSkinChange,
                     [&](const QuestModel& quest) { return hasSkin && acceptsEarlierActions(quest); });
        // Quests that require a win are left out, because this looks only at whether rounds were
        // played in the mode.
        quests.Count(GameOver, [&](const QuestModel& quest) {
            return acceptsEarlierActions(quest) && !quest.IsOnlyWin && GetRoundsOf(statistics, quest.GameMode) > 0;
        });
        if (isLoadoutFull()) {
            quests.CreditEarlierAction(LoadoutSettings);
            quests.Save();
        }
    };
    // Runs for each quest added later, and once right away for the quests that were there before
    // this rule was created.
    entities.OnAddQuestEntity.Subscribe(_subscriptions, creditEarlierActions);
    creditEarlierActions();
}

MatchQuestRules::MatchQuestRules(QuestTracker& quests, match::IGameplayStatisticsPlayerTracker& kills,
                                 const players::ILocalPlayerProvider& localPlayer,
                                 const match::ILocalPlayerTeamProvider& team, const match::ICommonSettingsHelper& mode,
                                 const inventory::IWeaponInstancesDatabase& weapons)
    : _quests(quests), _localPlayer(localPlayer), _team(team), _mode(mode), _weapons(weapons) {
    kills.OnPlayerKillsUpdate().Subscribe(_subscriptions,
                                          [this](const match::PlayerKillsEventArgs& kill) { OnKill(kill); });
    kills.OnPlayerAssistUpdate().Subscribe(_subscriptions, [this](const match::PlayerAssistsEventArgs& assist) {
        if (_localPlayer.IsLocal(assist.PlayerId)) {
            _quests.Count(Assists);
            _quests.Save(false);
        }
    });
}

bool MatchQuestRules::IsForCurrentMode(const QuestModel& quest) const {
    // A quest set to any mode passes in every match; otherwise its mode must be the one being
    // played.
    return game::IsAnyMode(quest.GameMode) || quest.GameMode == _mode.CurrentGameMode();
}

void MatchQuestRules::OnGameStart(const match::GameStartSignal&) {
    _quests.Count(GameStart);
}

void MatchQuestRules::OnGameOver(const match::GameOverSignal& signal) {
    // Any result other than a win, such as a draw, advances only quests without IsOnlyWin.
    const bool isWon = _team.GetRoundResult(signal.WinnerTeam) == match::ERoundResult::Win;
    _quests.Count(GameOver,
                  [&](const QuestModel& quest) { return IsForCurrentMode(quest) && (isWon || !quest.IsOnlyWin); });
}

void MatchQuestRules::OnDamageApplied(const players::PlayerDamageSignal& signal) {
    const players::DamageEntry& damage = signal.Damage;
    if (_localPlayer.IsLocal(damage.Dealer)) {
        _quests.Count(DealDamage, [&](const QuestModel& quest) {
            // At least one listed damage type must match, so a quest with an empty list gets no
            // progress from damage.
            const bool matches =
                IsForCurrentMode(quest) && std::ranges::count(quest.DamageTypes, damage.DamageType) > 0;
            // Adds the damage dealt and not one step per hit. The cast drops any fraction for each
            // hit, so 12.7 would add 12.
            return matches ? static_cast<int32_t>(damage.Amount) : 0;
        });
    }
}

void MatchQuestRules::OnAbilityStateChanged(const inventory::AbilityStateChangedSignal& signal) {
    // Only the change to the active state counts, so one use isn't counted again when the ability
    // leaves that state. Passive abilities are ignored.
    if (signal.State == inventory::EAbilityState::Active && signal.AbilityType == inventory::EAbilityType::Active &&
        _localPlayer.IsLocal(signal.OwnerId)) {
        _quests.Count(AbilityActivate, [&](const QuestModel& quest) {
            return IsForCurrentMode(quest) && (quest.AbilityId.empty() || quest.AbilityId == signal.AbilityId.ToText());
        });
        _quests.Save();
    }
}

void MatchQuestRules::OnItemLootPickUp(const inventory::ItemLootPickUpSignal& signal) {
    if (_localPlayer.IsLocal(signal.PlayerId)) {
        // The item type must match in any case, while an empty ItemId accepts every item of that
        // type.
        _quests.Count(ItemPickUp, [&](const QuestModel& quest) {
            return IsForCurrentMode(quest) && quest.ItemType == signal.Type &&
                   (quest.ItemId.empty() || quest.ItemId == signal.ItemId.ToText());
        });
    }
}

void MatchQuestRules::OnKill(const match::PlayerKillsEventArgs& kill) {
    if (_localPlayer.IsLocal(kill.PlayerId)) {
        // All conditions must hold for the same kill, and one that is unset accepts any kill.
        // Streaks are compared for equality: with KillStreak 3, the kill that brings the streak to
        // 3 counts, but the fourth doesn't. With 0, the streak is ignored.
        _quests.Count(Kills, [&](const QuestModel& quest) {
            return IsForCurrentMode(quest) && (kill.InstantlyKilled || !quest.InstantKill) &&
                   IsKillWith(quest.WeaponType, kill) &&
                   (quest.ItemId.empty() || quest.ItemId == kill.MurderWeapon.TargetItemId.ToText()) &&
                   (quest.KillStreak < 1 || quest.KillStreak == kill.KillStreak) &&
                   (quest.MultiKills < 1 || quest.MultiKills == kill.MultiKills);
        });
        _quests.Save(false);
    }
}

bool MatchQuestRules::IsKillWith(inventory::EWeaponType type, const match::PlayerKillsEventArgs& kill) const {
    using enum inventory::EWeaponType;
    // A quick attack counts as melee whichever weapon the kill is recorded with, so this is
    // decided before the weapon is looked up.
    if (type == Empty || (type == Melee && kill.IsQuickAttack)) {
        return true;
    }
    // Must come before the lookup, which would find the gun and count the blow as a kill with its
    // type.
    if (type != Melee && kill.DamageType == inventory::EDamageType::Contact) { // a blow with the gun, not a shot
        return false;
    }
    // This explosive counts for rocket launcher quests whatever type the database gives it.
    if (type == RocketLauncher && kill.MurderWeapon.TargetItemId == inventory::ItemsConst::CavalierExplosive) {
        return true;
    }
    // A weapon that the database doesn't know matches no type, so the kill doesn't count.
    const auto weapon = _weapons.TryGet(kill.MurderWeapon);
    return weapon && weapon->Type == type;
}

} // namespace meta
