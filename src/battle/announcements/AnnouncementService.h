#pragma once

#include "battle/announcements/Announcements.h"
#include "core/container/List.h"
#include "core/mediation/Lifecycle.h"

namespace battle {

/// Finds what is to be said of each moment: of the rows that are for this match, all that are meant, the most important
/// first. Once the end has been told, only quests are spoken of that it completes.
class AnnouncementService final : public core::Implements<IAnnouncementService, match::IGameStartListener,
                                                          match::IGameStartPriorityListener, core::IDisposable> {
public:
    AnnouncementService(const core::List<IAnnouncementController>& controllers,
                        const AnnouncementDefinitionDatabase& definitions);

    int32_t GameStartListenerPriority() const override { return 0; } // before the start itself is told
    void OnGameStart(const match::GameStartSignal& signal) override;
    void Dispose() override { _moments.End(); }

private:
    void OnSignal(EAnnouncementControllerKind kind, const IAnnouncementController::Check& check);

    const AnnouncementDefinitionDatabase& _definitions;
    core::Dictionary<EAnnouncementControllerKind, std::vector<const AnnouncementDefinition*>> _chosen;
    bool _isOver = false;
    core::Lifetime _moments;
};

/// Pays for what is praised.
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
