#pragma once

#include "bots/AiSettings.h"
#include "bots/difficulty/Boredom.h"
#include "debugging/DebugTools.h"
#include "match/GameModesConfig.h"
#include "match/modes/Scores.h"

// What keeps matches of people against bots lively and close.

namespace debugging {

/// Whom no bot is after, and who was sent there.
class BoredomDebugPanel final : public core::Extends<ADebugPanel> {
public:
    BoredomDebugPanel(const bots::AiSettings& settings, const bots::BoredomDetectionController& detection,
                      const bots::BoredomDirector& director)
        : _settings(settings), _detection(detection), _director(director) {}

    std::string Name() const override { return "Boredom Info"; }
    void OnGui(Gui& gui) override;

private:
    const bots::AiSettings& _settings;
    const bots::BoredomDetectionController& _detection;
    const bots::BoredomDirector& _director;
};

/// What the teams' scores ask of the bots.
class DynamicDifficultyDebugPanel final : public core::Extends<ADebugPanel> {
public:
    DynamicDifficultyDebugPanel(core::EntitiesContext& entities, const bots::AiSettings& settings,
                                const match::IDeathmatchSettings& rules, const match::ITeamStatistics& teams)
        : _entities(entities), _settings(settings), _rules(rules), _teams(teams) {}

    std::string Name() const override { return "Dynamic Difficulty"; }
    void OnGui(Gui& gui) override;

private:
    core::EntitiesContext& _entities;
    const bots::AiSettings& _settings;
    const match::IDeathmatchSettings& _rules;
    const match::ITeamStatistics& _teams;
};

} // namespace debugging
