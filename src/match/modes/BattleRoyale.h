#pragma once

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

// Ten jump from an airplane, fight alone, and have one life each.

namespace match {

class IConfigsProvider {
public:
    virtual ~IConfigsProvider() = default;
    virtual float RoomRoundDurationSurvival() const = 0; // seconds
    virtual int32_t SurvivalKillRate() const = 0;
    virtual int32_t SurvivalDefaultBattleReward() const = 0;
    /// Degrees around the map: where the airplane comes from, and how far its way turns from the middle.
    virtual float StartAirplanePoint() const = 0;
    virtual float FinishAirplanePoint() const = 0;
};

/// What designers set for this mode alone.
class ConfigsSetting final : public core::Implements<IConfigsProvider> {
public:
    static constexpr const char* ConfigName = "ConfigSettings";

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

/// The match begins with nobody: all come later, by air.
class BattleRoyaleStartState final : public core::Extends<SharedGameStartState> {
public:
    using Extends::Extends;

protected:
    void SpawnPlayers() override {}
    bool AreAllPlayersReady() const override { return true; }
};

/// Leads the round, whether somebody watches it or not: the airplane comes, with it begins the round's time, and all
/// jump.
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
    bool _hasBegun = false; // the round's time
};

/// Once the time is up, nobody does anything any more.
class GameOverOperations final : public core::Implements<IGameOverListener> {
public:
    GameOverOperations(players::IPlayersManager& manager, const players::IPlayersDatabase& players)
        : _manager(manager), _players(players) {}

    void OnGameOver(const GameOverSignal& signal) override;

private:
    players::IPlayersManager& _manager;
    const players::IPlayersDatabase& _players;
};

/// Who lives longer stands higher; kills decide among those who still live.
class BattleRoyalePlayersScoreController final
    : public core::Extends<SoloDeathmatchPlayersScoreController, players::IPlayerDeadListener> {
public:
    using Extends::Extends;

    std::vector<PlayerScoreData> GetOrderedScore() const override;
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override { _dead.push_back(signal.Player.EntityId); }

private:
    std::vector<core::EntityId> _dead; // the first to die first
};

/// The round ends with its time or with the local player's death, whichever comes first.
class BattleRoyaleGameOverController final
    : public core::Implements<IGameOverController, players::IPlayerDeadListener, core::IDisposable> {
public:
    BattleRoyaleGameOverController(IRoundTimeController& round, ITimer& timer, const IGameplayStatistics& statistics,
                                   const players::ICharacterDatabase& characters)
        : _timer(timer), _statistics(statistics), _characters(characters) {
        round.OnFinish().Subscribe(_roundEnd, [this] { GameOver(EGameOverType::Timer); });
    }

    /// Ends the match. Only the first call counts.
    void GameOver(EGameOverType type);

    bool GameIsOver() const override { return _isOver; }
    match::GameOverInfo GameOverInfo() const override { return _info; }
    /// Who is left alone has won, and who has died has lost. Otherwise nobody has, as when the last fall together.
    ERoundResult ResultOf(core::EntityId player, game::EPlayerTeam team) const override;
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;
    void Dispose() override { _roundEnd.End(); }

private:
    /// Whoever outlives all others has won, also if he falls in the seconds that are left then.
    void FindWinner();

    ITimer& _timer;
    const IGameplayStatistics& _statistics;
    const players::ICharacterDatabase& _characters;
    match::GameOverInfo _info;
    std::vector<core::EntityId> _last; // who fell in the same frame, and left nobody
    bool _isOver = false;
    core::Lifetime _roundEnd;
};

} // namespace match
