#pragma once

#include "battle/royale/AirplanePlanner.h"
#include "battle/royale/AirplaneViews.h"
#include "core/mediation/Lifecycle.h"
#include "core/mediation/Updatables.h"
#include "platform/host/Host.h"
#include "players/movement/CharacterContext.h"
#include "players/respawn/Respawn.h"
#include "players/signals/PlayerListeners.h"
#include "shell/audio/Sounds.h"
#include "shell/connection/MatchPause.h"

namespace battle::royale {

/// Waits at the airport, and then crosses the map once.
class Airplane final : public core::Implements<core::IUpdatable, core::IDisposable> {
public:
    Airplane(platform::Host& host, const AirplaneSettings& settings, shell::ISoundController& sounds,
             const shell::MatchPause& pause);

    /// Raised with each new leg, one in a frame at most.
    core::Event<EAirplaneState> OnStateChanged;

    void Start(float startAngle, float offsetAngle);
    /// Begin until the drop zone is reached.
    EAirplaneState State() const { return _leg <= 1 ? EAirplaneState::Begin : _legs[_leg].Id; }
    bool IsFlying() const { return _leg > 0 && State() != EAirplaneState::Dead; }

    /// Looks level, to where the passengers look.
    game::SpawnPointInfo DropPoint() const;
    /// What a camera is attached to.
    platform::SceneObject& Cabin() const { return _view->cabin; }
    /// From where it is seen before it flies.
    platform::SceneObject& WalkingCamera() const { return _airport->walkingCamera; }

    void Update(float deltaTime) override;
    void Dispose() override;

private:
    void Fly(float deltaTime);
    void BeHeard();

    platform::Speakers& _speakers;
    const AirplaneSettings& _settings;
    shell::ISoundController& _sounds;
    const shell::MatchPause& _pause;
    platform::Handle<AirportView> _airport;
    platform::Handle<AirplaneView> _view;
    std::array<AirplaneLeg, 5> _legs{};
    size_t _leg = 0; // 0 at the airport
    float _clock = 0;
    platform::Voice _voice;
};

/// Lets players appear below the airplane, or on the ground while there is none.
class AirplaneDropPoints final : public core::Implements<players::ISpawnPointsTeamProvider> {
public:
    AirplaneDropPoints(players::ISpawnPointsTeamProvider& ground, const Airplane& airplane,
                       const AirplaneSettings& settings)
        : _ground(ground), _airplane(airplane), _settings(settings) {}

    bool ShufflePoints() const override { return _ground.ShufflePoints(); }
    void SetShufflePoints(bool shuffle) override { _ground.SetShufflePoints(shuffle); }
    const game::ISpawnPointInfo& GetNextSpawnPoints(game::EPlayerTeam team) override;

private:
    players::ISpawnPointsTeamProvider& _ground;
    const Airplane& _airplane;
    const AirplaneSettings& _settings;
    game::SpawnPointInfo _inTheAir;
};

/// Who comes while the airplane flies, glides.
class AirplaneSpawner final : public core::Implements<players::IPlayerAddedListener> {
public:
    AirplaneSpawner(const Airplane& airplane, players::ICharacterFsm& movement,
                    const players::ICharacterContextDatabase& contexts)
        : _airplane(airplane), _movement(movement), _contexts(contexts) {}

    void OnPlayerAdded(const players::PlayerAddedSignal& signal) override;

private:
    const Airplane& _airplane;
    players::ICharacterFsm& _movement;
    const players::ICharacterContextDatabase& _contexts;
};

} // namespace battle::royale
