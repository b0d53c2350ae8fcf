/*
 * Filters player events down to those worth announcing to the local player, then tests rows
 * against them. The constructors subscribe to trackers or controls, and their callbacks call
 * Signal, which leads back to the ActivationCheck of the same controller for the rows being tried.
 * Kills by others are not signalled but still counted, because the test for the first kill depends
 * on them. Where a tracker, the controls or the host is missing, nothing is subscribed and the
 * controller stays silent.
 */
#include "battle/announcements/PlayerAnnouncements.h"

#include "shell/language/TranslatorExtensions.h"
#include "shell/settings/Keys.h"

#include <algorithm>

namespace battle {

using Result = AnnouncementActivationResult;

/// Whether a value is in a range. If either bound is below 1, there is no range, and any value passes.
static bool IsWithin(int32_t value, int32_t from, int32_t to) {
    // With bounds 3 and 5, a value of 4 passes and 6 does not. With 3 and 0 even 1 passes, so a
    // range without an upper limit needs a large upper bound, not 0.
    return from < 1 || to < 1 || (from <= value && value <= to);
}

// The callback refers to localPlayer directly, without a member, so that object must live as long
// as the subscription.
AnnouncementControllerPlayerKills::AnnouncementControllerPlayerKills(
    const match::IGameplayStatisticsPlayerTracker& statistics, const ILocalPlayerProvider& localPlayer,
    const match::IWeaponHitsStatisticPlayerTracker& hits, const match::MatchStatus& matchStatus)
    : _hits(hits), _matchStatus(matchStatus) {
    statistics.OnPlayerKillsUpdate().Subscribe(_subscription,
                                               [&localPlayer, this](const match::PlayerKillsEventArgs& kill) {
                                                   // Counts before the test for the local player, so
                                                   // that a kill by someone else rules out a later
                                                   // first blood. It also comes before Signal, so the
                                                   // first kill is checked with a count of 1.
                                                   ++_killCount;
                                                   if (localPlayer.IsLocal(kill.PlayerId)) {
                                                       Signal(kill);
                                                   }
                                               });
}

Result AnnouncementControllerPlayerKills::ActivationCheck(const AnnouncementDefinition& definition,
                                                          const match::PlayerKillsEventArgs& kill) {
    // Conditions left at their defaults pass, so a row with none set applies to every kill by the
    // local player. A row with KillCountFrom and KillCountTo both 5 applies only to the fifth kill
    // without dying.
    const bool applies = (kill.InstantlyKilled || !definition.NeedInstantlyKilled) &&
                         IsWithin(kill.KillStreak, definition.KillCountFrom, definition.KillCountTo) &&
                         (!definition.FirstBlood || IsFirst(kill)) &&
                         IsWithin(kill.MultiKills, definition.MultiKillCountFrom, definition.MultiKillCountTo) &&
                         MeetsAccuracy(definition);
    return applies ? Result::Announce(definition, {{"combo", kill.KillStreak}}) : Result();
}

bool AnnouncementControllerPlayerKills::IsFirst(const match::PlayerKillsEventArgs& kill) const {
    // Looks for kills that this controller did not count. If another player already had 1 kill
    // when this player joined, 1 > 0 makes this kill a later one, although _killCount is only 1.
    const bool isLater = std::ranges::any_of(_matchStatus.Players, [&](const match::PlayerStatus& player) {
        // The killer is allowed 1 kill, because the status may already include the present one. A
        // status that still shows 0 passes as well.
        const int32_t now = player.Id == kill.PlayerId ? 1 : 0;
        return player.Kills > now;
    });
    return kill.TotalKills == 1 && _killCount == 1 && !isLater;
}

bool AnnouncementControllerPlayerKills::MeetsAccuracy(const AnnouncementDefinition& definition) const {
    // This test must come before the cast below, which would turn the default of -1 into a huge
    // size.
    if (definition.NumberShotsSeries < 1 || definition.NumberHitsSeries < 1) {
        return true; // no accuracy required
    }
    const std::vector<bool> shots = _hits.GetShotsHistory(static_cast<size_t>(definition.NumberShotsSeries));
    // For 4 hits in 5 shots, the history hit, hit, miss, hit, hit counts 4 and passes; one more
    // miss fails. The tracker must also confirm the last hit.
    return _hits.IsValidateLastHit() && std::ranges::count(shots, true) >= definition.NumberHitsSeries;
}

AnnouncementControllerPlayerAssists::AnnouncementControllerPlayerAssists(
    const match::IGameplayStatisticsPlayerTracker& statistics, const ILocalPlayerProvider& localPlayer) {
    statistics.OnPlayerAssistUpdate().Subscribe(_subscription,
                                                [&localPlayer, this](const match::PlayerAssistsEventArgs& assist) {
                                                    if (localPlayer.IsLocal(assist.PlayerId)) {
                                                        Signal(assist);
                                                    }
                                                });
}

Result AnnouncementControllerPlayerAssists::ActivationCheck(const AnnouncementDefinition& definition,
                                                            const match::PlayerAssistsEventArgs& assist) {
    const float share = assist.PercentDamageToLastAssists;
    // Both bounds are inclusive. For a row from 0.4 to 0.6, shares of 0.4 and 0.6 pass; two rows
    // that meet at 0.6 both apply to a share of 0.6.
    const bool applies = definition.FromAssistsDamagePercent <= share && share <= definition.ToAssistsDamagePercent;
    return applies ? Result::Announce(definition) : Result();
}

AnnouncementControllerQuestCompleted::AnnouncementControllerQuestCompleted(meta::IQuestTracker* tracker,
                                                                           const meta::IQuestsDatabase& quests)
    : _quests(quests) {
    if (tracker) { // null in replays
        tracker->OnQuestCompleted.Subscribe(_subscription, [this](const std::string& id) { Signal({id}); });
    }
}

Result AnnouncementControllerQuestCompleted::ActivationCheck(const AnnouncementDefinition& definition,
                                                             const AnnouncementSignalQuestCompleted& signal) {
    // A quest id that is not in the database gives no announcement. For a known quest every row of
    // this kind applies, with the text built from the quest's key and goal.
    const meta::QuestModel* quest = _quests.TryGet(signal.Quest);
    return quest ? Result::Announce(definition, {{"quest", shell::TranslatorExtensions::GetQuest(quest->LocalizationKey,
                                                                                                 quest->Goal)}})
                 : Result();
}

AnnouncementControllerFireMode::AnnouncementControllerFireMode(PlayerControls* controls, platform::Host* host) {
    if (!controls || !host) { // null if no one is playing on this device
        return;
    }
    controls->SetWeaponFireMode.Subscribe(_subscription, [this, host](weapons::EWeaponFireMode mode) {
        // Stores the mode before looking at the device, so changes made with other devices are
        // tracked too. Otherwise, after a return to the keyboard, a repeat of the current mode
        // could pass for a change.
        const bool isChanged = std::exchange(_mode, mode) != mode;
        if (isChanged && host->Input().Device() == platform::InputDevice::Keys) {
            Signal(mode);
        }
    });
}

Result AnnouncementControllerFireMode::ActivationCheck(const AnnouncementDefinition& definition,
                                                       const weapons::EWeaponFireMode& mode) {
    // Only changes made while the keyboard is in use are signalled, so the key name is requested
    // for that device.
    const std::string key = shell::GetKeyName(shell::KeyAction::FireMode, platform::InputDevice::Keys);
    return definition.FireMode == mode ? Result::Announce(definition, {{"key", key}}) : Result();
}

} // namespace battle
