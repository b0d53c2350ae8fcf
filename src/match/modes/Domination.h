#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/ids/IdGenerator.h"
#include "core/mediation/Updatables.h"
#include "game/scenes/GameSceneConfigData.h"
#include "match/GameModesConfig.h"
#include "match/modes/CapturePoints.h"
#include "match/modes/RoundWithTime.h"
#include "match/modes/Scores.h"
#include "physics/IPhysCreator.h"
#include "players/signals/PlayerListeners.h"
#include "weapons/Arms.h"

namespace match {

/// Creates the map's capture points and tracks the players on them.
class PlayersOnPointController final : public core::Implements<IPlayersOnPointController, players::IPlayerDeadListener,
                                                               players::IPlayerRemovedListener, core::IDisposable> {
public:
    PlayersOnPointController(core::EntitiesContext& entities, core::IIdGenerator& ids, physics::IPhysCreator& creator,
                             const game::IGameSceneConfigDataContext& map)
        : _entities(entities), _ids(ids), _creator(creator), _map(map) {}

    const core::Event<core::EntityId, CapturePoint&>& OnPlayersChanged() const override { return _onPlayersChanged; }
    const core::Event<>& OnPointsCreated() const override { return _onPointsCreated; }
    void Activate() override;
    void Deactivate() override { _contacts.End(); }
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override { Forget(signal.Player.EntityId); }
    void OnPlayerRemoved(const players::PlayerRemovedSignal& signal) override { Forget(signal.Player.EntityId); }
    void Dispose() override { Deactivate(); }

private:
    void Create(const game::CapturePointData& data);
    void Watch(core::EntityId pointId);
    void Enter(core::EntityId pointId, core::EntityId player);
    void Exit(core::EntityId pointId, core::EntityId player);
    void Forget(core::EntityId player);

    core::EntitiesContext& _entities;
    core::IIdGenerator& _ids;
    physics::IPhysCreator& _creator;
    const game::IGameSceneConfigDataContext& _map;
    core::Event<core::EntityId, CapturePoint&> _onPlayersChanged;
    core::Event<> _onPointsCreated;
    core::Lifetime _contacts;
};

/// A team alone on a point captures it, faster with more players. It must first undo the other team's progress.
/// Abandoned progress decays.
class PointCapturingController final : public core::Implements<IPointCapturingController, core::IUpdatable> {
public:
    PointCapturingController(core::EntitiesContext& entities, IPlayersOnPointController& players,
                             const IDominationSettings& settings, ICaptureSignalBus& bus)
        : _entities(entities), _players(players), _settings(settings), _bus(bus) {}

    void Activate() override;
    void Deactivate() override;
    void CapturePoint(core::EntityId pointId, match::CapturePoint& point) override;
    void Update(float deltaTime) override;

private:
    void OnPlayersChanged(core::EntityId pointId, match::CapturePoint& point);
    float GetRate(const match::CapturePoint& point) const;

    core::EntitiesContext& _entities;
    IPlayersOnPointController& _players;
    const IDominationSettings& _settings;
    ICaptureSignalBus& _bus;
    bool _isActive = false; // points can only be captured during the round
    core::Lifetime _changes;
};

/// Awards points to teams at regular intervals for the capture points they hold, until a team reaches the limit or the
/// time is up.
class DominationScoreController final
    : public core::Implements<IDominationScoreController, core::IUpdatable, core::IDisposable> {
public:
    DominationScoreController(core::EntitiesContext& entities, const IDominationSettings& settings,
                              IRoundTimeController& round);

    const core::Dictionary<game::EPlayerTeam, int32_t>& TeamScore() const override { return _teamScore; }
    const core::Event<>& OnPointLimitReached() const override { return _onPointLimitReached; }
    int32_t GetTeamScore(game::EPlayerTeam team) const override;
    void AddScore(game::EPlayerTeam team, int32_t score) override;
    void Update(float deltaTime) override;
    void Dispose() override { _roundEnd.End(); }

private:
    core::EntitiesContext& _entities;
    const IDominationSettings& _settings;
    core::Dictionary<game::EPlayerTeam, int32_t> _teamScore;
    core::Event<> _onPointLimitReached;
    float _secondsToScore;
    bool _isEnabled = true;
    core::Lifetime _roundEnd;
};

/// The first team to reach the limit wins. If the time runs out first, the team with the highest score wins.
class DominationGameOverController final : public core::Extends<ARoundGameOverController> {
public:
    DominationGameOverController(IRoundTimeController& round, IDominationScoreController& scores)
        : Extends(round), _scores(scores) {
        scores.OnPointLimitReached().Subscribe(_limit, [this] { _isLimitReached = true; });
    }

    match::GameOverInfo GameOverInfo() const override {
        return {.GameOverType = GameOverType(), .WinnerTeam = GetBestTeam()};
    }

private:
    bool IsLimitReached() const override { return _isLimitReached; }
    /// Returns the team with the highest score, or None for a draw.
    game::EPlayerTeam GetBestTeam() const;

    const IDominationScoreController& _scores;
    bool _isLimitReached = false;
    core::Lifetime _limit;
};

/// Activates the capture points for the duration of the round.
class SharedDominationState final : public core::Extends<SharedRoundState> {
public:
    SharedDominationState(IRoundTimeController& round, const ICommonSettingsHelper& settings,
                          const IGameOverController& gameOver, IPointCapturingController& capturing,
                          const players::IPlayersDatabase& players, weapons::IAimingHelper& aiming)
        : Extends(round, settings, gameOver), _capturing(capturing), _players(players), _aiming(aiming) {}

    void Enter(GameplayContext& context) override;
    void Exit(GameplayContext& context) override;

private:
    IPointCapturingController& _capturing;
    const players::IPlayersDatabase& _players;
    weapons::IAimingHelper& _aiming;
};

} // namespace match
