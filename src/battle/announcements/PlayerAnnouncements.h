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

// What the local player has done.

namespace battle {

class AnnouncementControllerPlayerKills final
    : public core::Extends<
          AAnnouncementController<EAnnouncementControllerKind::PlayerKills, match::PlayerKillsEventArgs>,
          core::IDisposable> {
public:
    AnnouncementControllerPlayerKills(const match::IGameplayStatisticsPlayerTracker& deeds,
                                      const ILocalPlayerProvider& localPlayer,
                                      const match::IWeaponHitsStatisticPlayerTracker& hits,
                                      const match::MatchStatus& matchStatus);

    AnnouncementActivationResult ActivationCheck(const AnnouncementDefinition& definition,
                                                 const match::PlayerKillsEventArgs& kill) override;
    void Dispose() override { _kills.End(); }

private:
    bool IsPrecise(const AnnouncementDefinition& definition) const;

    /// Whether nobody had killed before, also before one came.
    bool IsFirst(const match::PlayerKillsEventArgs& kill) const;

    const match::IWeaponHitsStatisticPlayerTracker& _hits;
    const match::MatchStatus& _matchStatus;
    int32_t _killsSeen = 0; // by anybody
    core::Lifetime _kills;
};

class AnnouncementControllerPlayerAssists final
    : public core::Extends<
          AAnnouncementController<EAnnouncementControllerKind::PlayerAssists, match::PlayerAssistsEventArgs>,
          core::IDisposable> {
public:
    AnnouncementControllerPlayerAssists(const match::IGameplayStatisticsPlayerTracker& deeds,
                                        const ILocalPlayerProvider& localPlayer);

    AnnouncementActivationResult ActivationCheck(const AnnouncementDefinition& definition,
                                                 const match::PlayerAssistsEventArgs& assist) override;
    void Dispose() override { _assists.End(); }

private:
    core::Lifetime _assists;
};

struct AnnouncementSignalQuestCompleted {
    std::string Quest; // its id
};

class AnnouncementControllerQuestCompleted final
    : public core::Extends<
          AAnnouncementController<EAnnouncementControllerKind::QuestCompleted, AnnouncementSignalQuestCompleted>,
          core::IDisposable> {
public:
    AnnouncementControllerQuestCompleted(meta::IQuestTracker* tracker, const meta::IQuestsDatabase& quests);

    AnnouncementActivationResult ActivationCheck(const AnnouncementDefinition& definition,
                                                 const AnnouncementSignalQuestCompleted& signal) override;
    void Dispose() override { _quest.End(); }

private:
    const meta::IQuestsDatabase& _quests;
    core::Lifetime _quest;
};

/// Who fires by a key sees nowhere else that the weapons do it by themselves.
class AnnouncementControllerFireMode final
    : public core::Extends<AAnnouncementController<EAnnouncementControllerKind::FireMode, weapons::EWeaponFireMode>,
                           core::IDisposable> {
public:
    AnnouncementControllerFireMode(PlayerControls* controls, platform::Host* host);

    AnnouncementActivationResult ActivationCheck(const AnnouncementDefinition& definition,
                                                 const weapons::EWeaponFireMode& mode) override;
    void Dispose() override { _changes.End(); }

private:
    weapons::EWeaponFireMode _mode = weapons::EWeaponFireMode::Manual;
    core::Lifetime _changes;
};

} // namespace battle
