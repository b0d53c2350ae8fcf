#pragma once

#include "bots/AiSettings.h"
#include "bots/difficulty/AiBuffs.h"
#include "match/GameModesConfig.h"
#include "match/modes/Scores.h"
#include "players/signals/PlayerListeners.h"

// Keeps matches between a person and bots close.

namespace bots {

/// The record "AiDynamicDifficulty": one row for each mode that uses it.
struct AiDynamicDifficultyDatabaseAsset {
    static constexpr const char* ConfigName = "AiDynamicDifficulty";

    std::vector<AiBuffData> Data;
};
BOOST_DESCRIBE_STRUCT(AiDynamicDifficultyDatabaseAsset, (), (Data))

using IAiDynamicDifficultyDatabase = core::IDatabase<std::string, AiBuffData>;

class AiDynamicDifficultyDatabase final : public core::Extends<core::ADatabase<std::string, AiBuffData>> {
public:
    explicit AiDynamicDifficultyDatabase(const AiDynamicDifficultyDatabaseAsset& assets);
};

/// The difficulty that suits the current score.
struct AiDynamicDifficultyConfig {
    int32_t ReferenceTeamScore = 0; // score of the local player's side
    int32_t BotsTeamScore = 0;
    EAiBuffType BuffType = EAiBuffType::None;
    int32_t ApplyCount = 0;
};

/// Returns a difficulty that makes bots stronger the further the person's side leads, and weaker the further it is
/// behind. The lead is measured in kills, however many points a kill scores.
AiDynamicDifficultyConfig CalculateDifficulty(int32_t referenceScore, int32_t botsScore, int32_t scorePerKill);

/// Adjusts the difficulty of each enemy bot to the score when it spawns. Compares the scores of the teams, or of the
/// bot and the local player in modes without teams.
class AiDynamicDifficultyController final : public core::Implements<players::IPlayerEnableListener> {
public:
    AiDynamicDifficultyController(core::EntitiesContext& entities, const AiSettings& settings,
                                  const match::ICommonSettingsHelper& modes, const match::IDeathmatchSettings& rules,
                                  const IAiDynamicDifficultyDatabase& steps, IAiBuffsApplicator& buffs,
                                  const match::ITeamStatistics* teams, const match::ISoloDeathmatchStatistics* players)
        : _entities(entities),
          _settings(settings),
          _modes(modes),
          _rules(rules),
          _steps(steps),
          _buffs(buffs),
          _teams(teams),
          _players(players) {}

    void OnPlayerEnable(const players::PlayerEnableSignal& signal) override;

private:
    AiDynamicDifficultyConfig Calculate(core::EntityId localPlayer, core::EntityId bot) const;

    core::EntitiesContext& _entities;
    const AiSettings& _settings;
    const match::ICommonSettingsHelper& _modes;
    const match::IDeathmatchSettings& _rules;
    const IAiDynamicDifficultyDatabase& _steps;
    IAiBuffsApplicator& _buffs;
    const match::ITeamStatistics* _teams;
    const match::ISoloDeathmatchStatistics* _players;
};

} // namespace bots
