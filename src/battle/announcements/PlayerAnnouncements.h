/*
 * Connects the local player's kills, assists, completed quests and fire mode to the announcement
 * rows. The controllers share one life cycle: the constructor subscribes, the callback passes the
 * event to Signal, ActivationCheck judges a row, and Dispose ends the subscription. The callbacks
 * capture the controller, so it must not be destroyed while still subscribed.
 */
#pragma once

#include "battle/announcements/Announcements.h"
#include "battle/input/Controls.h"
#include "battle/players/LocalPlayer.h"
#include "core/mediation/Lifecycle.h"
#include "match/HitTracker.h"
#include "match/KillTracker.h"
#include "match/MatchStatus.h"
#include "meta/quests/QuestTracker.h"
#include "platform/host/Host.h"

// Announcements about the local player.

namespace battle {

// Announces kills by the local player. Several rows can apply to one kill, for example one for
// first blood and one for an instant kill.
class AnnouncementControllerPlayerKills final
    : public core::Extends<
          AAnnouncementController<EAnnouncementControllerKind::PlayerKills, match::PlayerKillsEventArgs>,
          core::IDisposable> {
public:
    AnnouncementControllerPlayerKills(const match::IGameplayStatisticsPlayerTracker& statistics,
                                      const ILocalPlayerProvider& localPlayer,
                                      const match::IWeaponHitsStatisticPlayerTracker& hits,
                                      const match::MatchStatus& matchStatus);

    AnnouncementActivationResult ActivationCheck(const AnnouncementDefinition& definition,
                                                 const match::PlayerKillsEventArgs& kill) override;
    void Dispose() override { _subscription.End(); }

private:
    // Whether enough of the latest shots were hits. Rows with either number below 1 require no
    // accuracy.
    bool MeetsAccuracy(const AnnouncementDefinition& definition) const;

    /// Whether this is the first kill of the match, counting kills from before this player joined.
    bool IsFirst(const match::PlayerKillsEventArgs& kill) const;

    // Read when a row is checked, because each row can ask for a different number of recent shots.
    const match::IWeaponHitsStatisticPlayerTracker& _hits;
    // Holds the kills of each player, including those from before this controller began to count.
    const match::MatchStatus& _matchStatus;
    // Not reset anywhere, so one controller can recognise at most one first kill and serves a
    // single match.
    int32_t _killCount = 0; // kills by all players
    core::Lifetime _subscription;
};

// Announces assists by the local player. Rows differ only in the share of the damage that they
// accept.
class AnnouncementControllerPlayerAssists final
    : public core::Extends<
          AAnnouncementController<EAnnouncementControllerKind::PlayerAssists, match::PlayerAssistsEventArgs>,
          core::IDisposable> {
public:
    AnnouncementControllerPlayerAssists(const match::IGameplayStatisticsPlayerTracker& statistics,
                                        const ILocalPlayerProvider& localPlayer);

    AnnouncementActivationResult ActivationCheck(const AnnouncementDefinition& definition,
                                                 const match::PlayerAssistsEventArgs& assist) override;
    void Dispose() override { _subscription.End(); }

private:
    core::Lifetime _subscription;
};

// Carries just the id; the check looks up the quest to build the text.
struct AnnouncementSignalQuestCompleted {
    std::string Quest; // quest id
};

// Announces completed quests. Its rows have no condition of their own beyond the quest being
// known.
class AnnouncementControllerQuestCompleted final
    : public core::Extends<
          AAnnouncementController<EAnnouncementControllerKind::QuestCompleted, AnnouncementSignalQuestCompleted>,
          core::IDisposable> {
public:
    // The tracker may be null, and then no quest is announced. The database is required and must
    // outlive the controller.
    AnnouncementControllerQuestCompleted(meta::IQuestTracker* tracker, const meta::IQuestsDatabase& quests);

    AnnouncementActivationResult ActivationCheck(const AnnouncementDefinition& definition,
                                                 const AnnouncementSignalQuestCompleted& signal) override;
    void Dispose() override { _subscription.End(); }

private:
    const meta::IQuestsDatabase& _quests;
    core::Lifetime _subscription;
};

/// Announces changes between manual and automatic fire to keyboard players, who can't see the mode anywhere else.
class AnnouncementControllerFireMode final
    : public core::Extends<AAnnouncementController<EAnnouncementControllerKind::FireMode, weapons::EWeaponFireMode>,
                           core::IDisposable> {
public:
    // Either pointer may be null, which leaves the controller without a subscription. The callback
    // keeps using host, so it must stay valid until Dispose.
    AnnouncementControllerFireMode(PlayerControls* controls, platform::Host* host);

    AnnouncementActivationResult ActivationCheck(const AnnouncementDefinition& definition,
                                                 const weapons::EWeaponFireMode& mode) override;
    void Dispose() override { _subscription.End(); }

private:
    // The mode last received, whether or not it was announced. It starts as Manual, so a first
    // event that selects Manual is not treated as a change.
    weapons::EWeaponFireMode _mode = weapons::EWeaponFireMode::Manual;
    core::Lifetime _subscription;
};

} // namespace battle
