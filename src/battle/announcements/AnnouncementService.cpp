/*
 * Chooses which announcements to raise when a controller signals. OnGameStart collects the
 * definitions that suit the match, grouped by controller kind, and OnSignal lets the controller's
 * check decide on each of that kind. Accepted ones go out through OnActivationAnnouncement, where
 * the experience service also listens. Before the first OnGameStart the groups are empty, so
 * signals announce nothing.
 */
#include "battle/announcements/AnnouncementService.h"

#include "core/logging/Logger.h"

#include <algorithm>

namespace battle {

static bool Has(const std::vector<game::EGameMode>& modes, game::EGameMode mode) {
    return std::ranges::find(modes, mode) != modes.end();
}

// Unknown in the include list stands for all modes. An empty include list matches no mode, while
// an empty exclude list matches every mode.
bool AnnouncementDefinition::IsFor(const match::GameStartSignal& match) const {
    const bool isMode = GameModesSelector == EGameModesSelector::Include
                            ? Has(IncludeGameModes, game::EGameMode::Unknown) || Has(IncludeGameModes, match.GameMode)
                            : !Has(ExcludeGameModes, match.GameMode);
    return isMode && (WeaponPickMode == inventory::EWeaponPickMode::Unknown || WeaponPickMode == match.WeaponPickMode);
}

AnnouncementService::AnnouncementService(const core::List<IAnnouncementController>& controllers,
                                         const AnnouncementDefinitionDatabase& definitions)
    : _definitions(definitions) {
    for (IAnnouncementController& controller : controllers) {
        _rowsByKind.Add(controller.Kind(), {}); // throws if two controllers have the same kind
        controller.OnSignal.Subscribe(_subscriptions,
                                      [this](EAnnouncementControllerKind kind,
                                             const IAnnouncementController::Check& check) { OnSignal(kind, check); });
    }
}

void AnnouncementService::OnGameStart(const match::GameStartSignal& signal) {
    _isOver = false;
    for (auto& [kind, rows] : _rowsByKind) {
        rows.clear();
    }
    for (const AnnouncementDefinition& definition : _definitions.Definitions) {
        // Definitions whose kind has no controller are skipped.
        auto* rows = definition.IsFor(signal) ? _rowsByKind.Find(definition.ControllerKind) : nullptr;
        if (rows) {
            // Stores pointers into the database, which must stay unchanged while they are in use.
            rows->push_back(&definition);
        }
    }
    for (auto& [kind, rows] : _rowsByKind) {
        // Highest priority first; equal priorities keep their order from the database.
        std::ranges::stable_sort(rows, std::greater(), &AnnouncementDefinition::DisplayPriority);
    }
}

void AnnouncementService::OnSignal(EAnnouncementControllerKind kind, const IAnnouncementController::Check& check) {
    if (_isOver && kind != EAnnouncementControllerKind::QuestCompleted) {
        return;
    }
    // Set after the test above, so the first GameOver signal still passes. After it, only
    // completed quests are announced until the next match starts.
    _isOver |= kind == EAnnouncementControllerKind::GameOver;
    // Doesn't stop at the first match: one signal can raise several announcements.
    for (const AnnouncementDefinition* definition : _rowsByKind.At(kind)) {
        if (AnnouncementActivationResult answer = check(*definition); answer.Result) {
            // Logged first, because the next line moves the text away.
            core::Logger::Log("Announcement: {0}", answer.Text.ToText());
            OnActivationAnnouncement({definition, std::move(answer.Text), std::move(answer.ExpireCondition)});
        }
    }
}

AnnouncementExperienceService::AnnouncementExperienceService(IAnnouncementService& announcements,
                                                             const meta::SourceExperienceDatabaseAsset& sources,
                                                             meta::IExperienceController& tally) {
    announcements.OnActivationAnnouncement.Subscribe(_subscription, [&](const Announcement& announcement) {
        const auto type = announcement.Definition->SourceExperienceType;
        // Nothing is given if the definition grants no experience or its type has no source.
        if (const auto* source = announcement.Definition->NeedGiveExperience() ? sources.Find(type) : nullptr) {
            tally.ApplySourceExperience(*source);
        }
    });
}

} // namespace battle
