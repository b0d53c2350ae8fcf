#pragma once

#include "core/config/JsonRange.h"
#include "core/mediation/Lifecycle.h"
#include "match/GameplaySignals.h"
#include "match/GameplayStatistics.h"
#include "match/Timers.h"
#include "match/modes/PlayersScores.h"
#include "match/modes/royale/Flight.h"
#include "match/states/GameOver.h"
#include "match/states/SharedStates.h"
#include "players/character/Character.h"
#include "players/registry/PlayerServices.h"
#include "players/signals/PlayerListeners.h"

// Battle royale: players jump from an airplane, fight for themselves, and have one life each.

namespace match {

class IConfigsProvider {
public:
    virtual ~IConfigsProvider() = default;
    virtual float RoomRoundDurationSurvival() const = 0; // duration of the round, in seconds
    virtual int32_t SurvivalKillRate() const = 0;
    virtual int32_t SurvivalDefaultBattleReward() const = 0;
    /// The angles that CalculateStates takes, in degrees: where the airplane enters the map, and an offset that turns
    /// its course.
    virtual float StartAirplanePoint() const = 0;
    virtual float FinishAirplanePoint() const = 0;
};

/// Settings that only battle royale has.
class ConfigsSetting final : public core::Implements<IConfigsProvider> {
public:
    static constexpr const char* ConfigName = "ConfigSettings";
    static constexpr core::JsonRange Ranges[] = {{"_roomRoundDurationSurvival", 1}};

    float RoomRoundDurationSurvival() const override { return _roomRoundDurationSurvival; }
    int32_t SurvivalKillRate() const override { return _survivalKillRate; }
    int32_t SurvivalDefaultBattleReward() const override { return _survivalDefaultBattleReward; }
    float StartAirplanePoint() const override { return _startAirplanePoint; }
    float FinishAirplanePoint() const override { return _finishAirplanePoint; }

    float _roomRoundDurationSurvival = 300;
    int32_t _survivalKillRate = 10;
    int32_t _survivalDefaultBattleReward = 100;
    float _startAirplanePoint = 98.38156f;
    float _finishAirplanePoint = 100.8391f;
};
BOOST_DESCRIBE_STRUCT(ConfigsSetting, (),
                      (_roomRoundDurationSurvival, _survivalKillRate, _survivalDefaultBattleReward, _startAirplanePoint,
                       _finishAirplanePoint))

/// Starts the match without spawning anybody: all players arrive later, by air.
class BattleRoyaleStartState final : public core::Extends<SharedGameStartState> {
public:
    using Extends::Extends;

protected:
    void SpawnPlayers() override {}
    bool AreAllPlayersReady() const override { return true; }
};

/// Controls the round, with or without a display: the airplane arrives, the round's clock starts, and all players jump.
class BattleRoyaleProcessState final : public core::Implements<ISharedGameProcessState> {
public:
    BattleRoyaleProcessState(const IConfigsProvider& config, IRoundTimeController& round, Flight& flight,
                             Airdrop& airdrop, const IGameOverController& gameOver)
        : _config(config), _round(round), _flight(flight), _airdrop(airdrop), _gameOver(gameOver) {}

    void Enter(GameplayContext& context) override;
    bool Update(GameplayContext& context, float deltaTime) override;

private:
    const IConfigsProvider& _config;
    IRoundTimeController& _round;
    Flight& _flight;
    Airdrop& _airdrop;
    const IGameOverController& _gameOver;
    bool _hasBegun = false; // whether the round's clock has started
};

/// Disables all players once the time is up.
class GameOverOperations final : public core::Implements<IGameOverListener> {
public:
    GameOverOperations(players::IPlayersManager& manager, const players::IPlayersDatabase& players)
        : _manager(manager), _players(players) {}

    void OnGameOver(const GameOverSignal& signal) override;

private:
    players::IPlayersManager& _manager;
    const players::IPlayersDatabase& _players;
};

/// Ranks players by survival time. Kills decide among those who are still alive.
class BattleRoyalePlayersScoreController final
    : public core::Extends<SoloDeathmatchPlayersScoreController, players::IPlayerDeadListener> {
public:
    using Extends::Extends;

    std::vector<PlayerScoreData> GetOrderedScore() const override;
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override { _dead.push_back(signal.Player.EntityId); }

private:
    std::vector<core::EntityId> _dead; // in order of death
};

/// Ends the round when its time is up or the local player dies, whichever comes first. Once only one player is left,
/// the remaining time is cut to a few seconds.
class BattleRoyaleGameOverController final
    : public core::Implements<IGameOverController, players::IPlayerDeadListener, core::IDisposable> {
public:
    BattleRoyaleGameOverController(IRoundTimeController& round, ITimer& timer, const IGameplayStatistics& statistics,
                                   const players::ICharacterDatabase& characters)
        : _timer(timer), _statistics(statistics), _characters(characters) {
        round.OnFinish().Subscribe(_roundEnd, [this] { GameOver(EGameOverType::Timer); });
    }

    /// Ends the match. Only the first call has an effect.
    void GameOver(EGameOverType type);

    bool GameIsOver() const override { return _isOver; }
    match::GameOverInfo GameOverInfo() const override { return _info; }
    /// The last survivor wins, and dead players lose. All others draw, including the last players if they die together.
    ERoundResult ResultOf(core::EntityId player, game::EPlayerTeam team) const override;
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;
    void Dispose() override { _roundEnd.End(); }

private:
    /// Records the winner as soon as only one player is alive, even if that player dies before the match ends.
    void FindWinner();

    ITimer& _timer;
    const IGameplayStatistics& _statistics;
    const players::ICharacterDatabase& _characters;
    match::GameOverInfo _info;
    std::vector<core::EntityId> _last; // the last players, if they died in the same frame
    bool _isOver = false;
    core::Lifetime _roundEnd;
};

} // namespace match
