#pragma once

#include "inventory/LootTables.h"
#include "match/MatchStatus.h"
#include "match/modes/BattleRoyale.h"
#include "meta/levels/Levels.h"
#include "meta/results/MatchEarnings.h"
#include "meta/rewards/Premium.h"
#include "meta/trade/Inventory.h"
#include "reports/progress/BattleReports.h"

// Everything that the local player earns in a match. It is granted at the moment the match ends.

namespace meta {

struct BattleReward {
    ECurrencyType CurrencyType = ECurrencyType::BronzeKey;
    int32_t Amount = 0;

    bool operator==(const BattleReward&) const = default;
};

class ISoftRewardCalculator {
public:
    virtual ~ISoftRewardCalculator() = default;
    virtual int32_t CalculateReward(core::EntityId player, match::ERoundResult result) const = 0;
};

/// Awards Cores for the result and for each kill. In replicated matches, this includes kills that this device missed
/// while the connection was lost.
class SoftRewardCalculator final : public core::Implements<ISoftRewardCalculator> {
public:
    SoftRewardCalculator(const match::ICommonSettingsHelper& mode, const match::IGameplayStatisticsDatabase& statistics,
                         const match::MatchStatus& matchStatus, const IPremiumAccountController& premium)
        : _mode(mode), _statistics(statistics), _matchStatus(matchStatus), _premium(premium) {}

    int32_t CalculateReward(core::EntityId player, match::ERoundResult result) const override;

private:
    const match::ICommonSettingsHelper& _mode;
    const match::IGameplayStatisticsDatabase& _statistics;
    const match::MatchStatus& _matchStatus;
    const IPremiumAccountController& _premium;
};

/// Awards a fixed amount of Cores, plus more for survival time, whatever the result.
class SoftRewardCalculatorBattleRoyale final : public core::Implements<ISoftRewardCalculator> {
public:
    SoftRewardCalculatorBattleRoyale(const match::IConfigsProvider& config, const match::ITimer& timer)
        : _config(config), _timer(timer) {}

    int32_t CalculateReward(core::EntityId player, match::ERoundResult result) const override;

private:
    const match::IConfigsProvider& _config;
    const match::ITimer& _timer;
};

/// Rolls for the keys that a match awards.
std::vector<BattleReward> RollKeys(const inventory::ILootBoxKeysChancesDatabase& chances, match::ERoundResult result,
                                   game::EGameMode mode);

struct GameResultModel {
    match::ERoundResult Result = match::ERoundResult::Draw;
    bool WasCut = false; // the connection to the server was lost: there is no winner, but rewards follow the last score
    int32_t Cores = 0;
    int32_t Exp = 0;
    int32_t BonusExp = 0; // extra EXP from premium
    bool RankProgressed = false;
    std::vector<BattleReward> PickedUp; // keys found on the map
    std::vector<BattleReward> BattleRewards;
    std::vector<ResultExpModel> ExpModels;
    meta::PlayerLevelData PlayerLevelData; // before the match

    int32_t TotalExp() const { return Exp + BonusExp; }
};

class IGameResult {
public:
    virtual ~IGameResult() = default;
    /// Returns the result, or null until the match is over. Spectators never get one.
    virtual const GameResultModel* Get() const = 0;
};

/// Saves the match's earnings before the frame in which the match ends is displayed.
class EarningsSaver final : public core::Implements<match::IGameOverListener, core::IAlwaysUpdatable> {
public:
    explicit EarningsSaver(storage::IDataService& store) : _store(store) {}

    void OnGameOver(const match::GameOverSignal&) override { _needsSave = true; }
    /// Saves after all listeners have handled the end of the match.
    void Update(float) override {
        if (std::exchange(_needsSave, false)) {
            _store.SaveNow();
        }
    }

private:
    storage::IDataService& _store;
    bool _needsSave = false;
};

class GameResultBuilder final : public core::Implements<IGameResult, match::IGameOverListener> {
public:
    GameResultBuilder(const players::ILocalPlayerProvider& localPlayer, const match::ILocalPlayerTeamProvider& team,
                      const core::EntitiesContext& entities, const match::ICommonSettingsHelper& mode,
                      IInventory& inventory, const inventory::ILootBoxKeysChancesDatabase& keyChances,
                      const ISoftRewardCalculator& cores, GameOverExperienceGiver& experience,
                      IExperienceController& tally, MatchEarnings& earnings, const IPremiumAccountController& premium,
                      IPlayerLevelController& level, reports::IGameAnalyticsHelper& records)
        : _localPlayer(localPlayer),
          _team(team),
          _entities(entities),
          _mode(mode),
          _inventory(inventory),
          _keyChances(keyChances),
          _cores(cores),
          _experience(experience),
          _tally(tally),
          _earnings(earnings),
          _premium(premium),
          _level(level),
          _records(records) {}

    void OnGameOver(const match::GameOverSignal& signal) override;
    const GameResultModel* Get() const override { return _result ? &*_result : nullptr; }

private:
    GameResultModel CalculateEarnings(match::ERoundResult result, bool wasCut);
    std::vector<BattleReward> PickedUpKeys() const;
    /// Grants the earnings. A failure is logged and doesn't affect the other earnings.
    void Give(GameResultModel& earned);

    const players::ILocalPlayerProvider& _localPlayer;
    const match::ILocalPlayerTeamProvider& _team;
    const core::EntitiesContext& _entities;
    const match::ICommonSettingsHelper& _mode;
    IInventory& _inventory;
    const inventory::ILootBoxKeysChancesDatabase& _keyChances;
    const ISoftRewardCalculator& _cores;
    GameOverExperienceGiver& _experience;
    IExperienceController& _tally;
    MatchEarnings& _earnings;
    const IPremiumAccountController& _premium;
    IPlayerLevelController& _level;
    reports::IGameAnalyticsHelper& _records;
    std::optional<GameResultModel> _result;
};

} // namespace meta
