#pragma once

#include "battle/announcements/Announcements.h"
#include "core/container/List.h"
#include "core/mediation/Lifecycle.h"

namespace battle {

/// Chooses the announcements for each event: all matching rows that apply to this match, by descending priority. After
/// the end of the match, only completed quests are announced.
class AnnouncementService final : public core::Implements<IAnnouncementService, match::IGameStartListener,
                                                          match::IGameStartPriorityListener, core::IDisposable> {
public:
    AnnouncementService(const core::List<IAnnouncementController>& controllers,
                        const AnnouncementDefinitionDatabase& definitions);

    // Runs before AnnouncementControllerGameStart announces the start.
    int32_t GameStartListenerPriority() const override { return 0; }
    void OnGameStart(const match::GameStartSignal& signal) override;
    void Dispose() override { _subscriptions.End(); }

private:
    void OnSignal(EAnnouncementControllerKind kind, const IAnnouncementController::Check& check);

    const AnnouncementDefinitionDatabase& _definitions;
    core::Dictionary<EAnnouncementControllerKind, std::vector<const AnnouncementDefinition*>> _rowsByKind;
    bool _isOver = false;
    core::Lifetime _subscriptions;
};

/// Grants the EXP that the player earns for announced events.
class AnnouncementExperienceService final : public core::Implements<core::IDisposable> {
public:
    AnnouncementExperienceService(IAnnouncementService& announcements,
                                  const meta::SourceExperienceDatabaseAsset& sources,
                                  meta::IExperienceController& tally);

    void Dispose() override { _subscription.End(); }

private:
    core::Lifetime _subscription;
};

} // namespace battle
