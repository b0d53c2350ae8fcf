/*
 * Turns the end of a match into earnings and pays them out once. OnGameOver has CalculateEarnings
 * build a GameResultModel from the Cores calculator, the EXP tally, the keys found and the keys
 * rolled by chance, and Give then adds these to the inventory and the player's level. The model
 * stays in _result, which Get exposes and which makes a repeated signal do nothing. Calculation
 * has to come before granting, because the model keeps the level data from before the EXP is
 * added.
 */
#include "meta/results/GameResult.h"

#include "core/collections/Collections.h"
#include "core/logging/TryOrLog.h"
#include "core/random/RandomProvider.h"
#include "inventory/Inventory.h"
#include "inventory/items/ItemGiving.h"

#include <algorithm>
#include <cmath>

namespace meta {

using match::ERoundResult;

int32_t SoftRewardCalculator::CalculateReward(core::EntityId player, ERoundResult result) const {
    const match::SoftRewardSettings& settings = _mode.CommonSettings().RewardSettings;
    const match::StatisticsEntry* entry = _statistics.TryGet(player);
    const int32_t base = IsWin(result) ? settings.Win : IsLose(result) ? settings.Lose : settings.Draw;
    // The larger count is used: 5 kills in the statistics and 7 in the match status count as 7. A
    // player without a statistics entry has 0 there.
    const int32_t kills = std::max(entry ? entry->Kills : 0, _matchStatus.Of(player).Kills);
    // The premium modifier applies to the kills as well: a base of 50, 7 kills at 5 each and a
    // modifier of 2 give 2 * (50 + 35) = 170.
    return _premium.CoresModifier() * (base + kills * settings.Kill);
}

int32_t SoftRewardCalculatorBattleRoyale::CalculateReward(core::EntityId, ERoundResult) const {
    const float survived = std::max(_config.RoomRoundDurationSurvival() - _timer.CurrentTime(), 0.0f);
    const float earned = survived * static_cast<float>(_config.SurvivalKillRate()) * 0.1f;
    // Rounds up before adding the fixed part: a survived time of 121 at a rate of 3 earns 36.3,
    // which becomes 37.
    return static_cast<int32_t>(std::ceil(earned)) + _config.SurvivalDefaultBattleReward();
}

std::vector<BattleReward> RollKeys(const inventory::ILootBoxKeysChancesDatabase& chances, ERoundResult result,
                                   game::EGameMode mode) {
    using enum inventory::ELootBoxKeyConditionType;
    const auto condition = IsWin(result) ? Win : IsLose(result) ? Lose : Draw;
    std::vector<BattleReward> rewards;
    core::RandomProvider random;
    const auto* rows = chances.TryGet(mode);
    // A mode without rows falls back to an empty list, so it awards no keys.
    for (const auto& row : rows ? *rows : std::vector<inventory::LootBoxKeysChancesModel>()) {
        if (row.ConditionType != condition) {
            continue;
        }
        int32_t amount = 0;
        // MaxAmount is the number of separate rolls: with a Chance of 0.5, the values 0.2, 0.7 and
        // 0.4 give 2 keys.
        for (int32_t roll = 0; roll < row.MaxAmount; ++roll) {
            amount += random.Value() < row.Chance ? 1 : 0;
        }
        if (amount > 0) {
            core::Logger::Log("Got battle reward: {0} = {1}", row.KeyType, amount);
            rewards.push_back({row.KeyType, amount});
        }
    }
    return rewards;
}

void GameResultBuilder::OnGameOver(const match::GameOverSignal& signal) {
    if (_localPlayer.EntityId().IsNull() || _result) {
        return;
    }
    const bool wasCut = signal.GameOverType == match::EGameOverType::Cut;
    _result = CalculateEarnings(_team.GetRoundResult(signal.WinnerTeam), wasCut);
    Give(*_result);
    // The result becomes a draw only after Give, so the rewards and the battle record still use
    // the result by score.
    if (wasCut) {
        _result->Result = ERoundResult::Draw;
        _result->WasCut = true;
    }
}

GameResultModel GameResultBuilder::CalculateEarnings(ERoundResult result, bool wasCut) {
    _experience.Give(result, wasCut);
    _tally.CheckComboKills();
    // Read after both calls above, so that EXP they add to the tally is included. With 300 EXP and
    // a modifier of 2, BonusExp is 600 - 300 = 300.
    const int32_t exp = _tally.GetTotalExperience();
    return {.Result = result,
            .Cores = _cores.CalculateReward(_localPlayer.EntityId(), result),
            .Exp = exp,
            .BonusExp = exp * _premium.ExpModifier() - exp,
            .PickedUp = PickedUpKeys(),
            .BattleRewards = RollKeys(_keyChances, result, _mode.CurrentGameMode()),
            .ExpModels = _tally.GetExpModels(),
            .PlayerLevelData = _level.Data()};
}

std::vector<BattleReward> GameResultBuilder::PickedUpKeys() const {
    std::vector<BattleReward> keys;
    const auto* carried = _entities.TryGet<inventory::PlayerInventory>(_localPlayer.EntityId());
    for (const ECurrencyType key : {ECurrencyType::BronzeKey, ECurrencyType::SilverKey, ECurrencyType::GoldKey}) {
        const inventory::ItemId item = inventory::CurrencyGiveHandler::ToCurrencyItemId(key);
        // Adds both places where keys can be counted; a missing entry or inventory adds 0.
        const int32_t amount = core::GetValueOrDefault(_earnings.Data().Keys, item) +
                               (carried ? core::GetValueOrDefault(carried->Items, item) : 0);
        if (amount > 0) {
            keys.push_back({key, amount});
        }
    }
    return keys;
}

void GameResultBuilder::Give(GameResultModel& earned) {
    for (const auto* keys : {&earned.PickedUp, &earned.BattleRewards}) {
        for (const BattleReward& reward : *keys) {
            core::TryOrLog([&] { _inventory.Add(reward.CurrencyType, reward.Amount); });
        }
    }
    core::TryOrLog([&] { _inventory.Add(ECurrencyType::Cores, earned.Cores); });
    core::TryOrLog([&] { _records.BattleFinish(reports::ERoundFinishReason::Normal, earned.Cores, earned.Result); });
    std::string exp = core::Format("Battle exp: {0}. Bonus (premium) exp: {1}", earned.Exp, earned.BonusExp);
    for (const ResultExpModel& model : earned.ExpModels) {
        exp += core::Format("\r\n{0}", model);
    }
    core::Logger::LogWarning("{0}", exp);
    core::TryOrLog([&] {
        // The level is read for the report after AddExp, so it includes this match's EXP.
        earned.RankProgressed = _level.AddExp(earned.TotalExp());
        if (earned.RankProgressed) {
            _records.PlayerProgress(_level.Level());
        }
    });
}

} // namespace meta
