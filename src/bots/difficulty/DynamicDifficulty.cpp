#include "bots/difficulty/DynamicDifficulty.h"

#include "bots/AiComponentHelper.h"

namespace bots {

AiDynamicDifficultyDatabase::AiDynamicDifficultyDatabase(const AiDynamicDifficultyDatabaseAsset& assets)
    : Extends(core::TypeName<AiDynamicDifficultyDatabase>()) {
    for (const AiBuffData& row : assets.Data) {
        Add(row.Id, std::make_shared<AiBuffData>(row));
    }
}

AiDynamicDifficultyConfig CalculateDifficulty(int32_t referenceScore, int32_t botsScore, int32_t scorePerKill) {
    // The lead that causes the first adjustment, and the additional lead for each further one, in tenths of a kill.
    constexpr int32_t MinStep = 20;
    constexpr int32_t Step = 18;
    constexpr int32_t MaxApplyCount = 6;
    const int32_t lead = referenceScore - botsScore;
    const int32_t gap = scorePerKill > 0 ? 10 * std::abs(lead) / scorePerKill : 0;
    return {.ReferenceTeamScore = referenceScore,
            .BotsTeamScore = botsScore,
            .BuffType = lead > 0   ? EAiBuffType::Buff
                        : lead < 0 ? EAiBuffType::Debuff
                                   : EAiBuffType::None,
            .ApplyCount = gap < MinStep ? 0 : std::min((gap - MinStep) / Step + 1, MaxApplyCount)};
}

void AiDynamicDifficultyController::OnPlayerEnable(const players::PlayerEnableSignal& signal) {
    auto* bot = _entities.TryGet<AiComponent>(signal.Player.EntityId);
    const core::EntityId localPlayer = FindLocalPlayer(_entities);
    if (!_settings.DynamicDifficultyEnabled || !bot || localPlayer.IsNull() ||
        IsFriend(players::GetCharacter(_entities, localPlayer), players::GetCharacter(_entities, bot->EntityId))) {
        return;
    }
    const std::string mode = core::Format("{0}", _modes.CurrentGameMode());
    const AiBuffData* step = _steps.Get(mode);
    if (!step) {
        core::Logger::LogError("There are no settings of the dynamic difficulty for the mode {0}", mode);
        return;
    }
    const AiDynamicDifficultyConfig config = Calculate(localPlayer, bot->EntityId);
    // With a count of 0, Apply only undoes the adjustment from an earlier life.
    if (config.ApplyCount > 0 || std::exchange(bot->IsDifficultyAdjusted, false)) {
        _buffs.Apply(*bot, *step, config.BuffType, config.ApplyCount);
        bot->IsDifficultyAdjusted = config.ApplyCount > 0;
    }
}

AiDynamicDifficultyConfig AiDynamicDifficultyController::Calculate(core::EntityId localPlayer,
                                                                   core::EntityId bot) const {
    const auto scoreOf = [&](core::EntityId player) {
        return _teams     ? _teams->GetTeamScore(players::GetCharacter(_entities, player).Team)
               : _players ? _players->GetPlayerScore(player)
                          : 0;
    };
    return CalculateDifficulty(scoreOf(localPlayer), scoreOf(bot), _rules.ScorePerKill());
}

} // namespace bots
