#pragma once

#include "core/mediation/Updatables.h"
#include "core/runtime/Event.h"
#include "match/modes/royale/AirplanePlanner.h"
#include "players/movement/CharacterContext.h"
#include "players/registry/PlayerServices.h"
#include "players/respawn/Respawn.h"
#include "players/signals/PlayerListeners.h"

#include <deque>

namespace match {

/// An airplane that crosses the map once.
class Flight final : public core::Implements<core::IUpdatable> {
public:
    explicit Flight(const AirplaneSettings& settings) : _settings(settings) {}

    /// Raised at the start of each new leg, at most once per frame.
    core::Event<EAirplaneState> OnStateChanged;

    /// Schedules the airplane to arrive in `seconds`. The angles determine its course, as described at CalculateStates.
    void Start(float startAngle, float offsetAngle, float seconds);
    /// Returns the time until the airplane arrives; 0 afterwards.
    float SecondsToStart() const { return std::max(-_clock, 0.0f); }
    /// Returns Begin until the airplane reaches the drop zone.
    EAirplaneState State() const { return _leg <= 1 ? EAirplaneState::Begin : _legs[_leg].Id; }
    bool IsFlying() const { return _leg > 0 && _clock >= 0 && State() != EAirplaneState::Dead; }

    /// Returns the position of the cabin's floor.
    const core::Vector3& Position() const { return _position; }
    core::Quaternion Rotation() const;
    /// Returns the point where players leave. It is so far below the airplane that the camera behind a gliding player
    /// never ends up inside the airplane. The rotation is level and faces the passengers' view direction.
    game::SpawnPointInfo DropPoint() const;
    /// Turns the passengers' view to `turn` degrees to the right of the flight direction.
    void SetPassengerView(float turn) { _turn = turn; }

    void Update(float deltaTime) override;

private:
    const AirplaneSettings& _settings;
    std::array<AirplaneLeg, 5> _legs{};
    size_t _leg = 0;  // index of the current leg; 0 until `Start` is called
    float _clock = 0; // seconds since the airplane arrived; negative before
    core::Vector3 _position;
    float _turn = 0; // the passengers' view direction, in degrees to the right of the flight direction
};

/// Provides spawn points below the airplane, or on the ground if no airplane is flying.
class AirplaneDropPoints final : public core::Implements<players::ISpawnPointsTeamProvider> {
public:
    AirplaneDropPoints(players::ISpawnPointsPlayersProvider& ground, const Flight& flight,
                       const AirplaneSettings& settings)
        : _ground(ground), _flight(flight), _settings(settings) {}

    bool ShufflePoints() const override { return false; }
    void SetShufflePoints(bool) override {}
    const game::ISpawnPointInfo& GetNextSpawnPoints(game::EPlayerTeam team) override;

private:
    players::ISpawnPointsPlayersProvider& _ground;
    const Flight& _flight;
    const AirplaneSettings& _settings;
    game::SpawnPointInfo _inTheAir;
};

/// Makes players glide if they spawn while the airplane is flying.
class AirplaneSpawner final : public core::Implements<players::IPlayerAddedListener> {
public:
    AirplaneSpawner(const Flight& flight, players::ICharacterFsm& movement,
                    const players::ICharacterContextDatabase& contexts)
        : _flight(flight), _movement(movement), _contexts(contexts) {}

    void OnPlayerAdded(const players::PlayerAddedSignal& signal) override;

private:
    const Flight& _flight;
    players::ICharacterFsm& _movement;
    const players::ICharacterContextDatabase& _contexts;
};

/// Drops all players from the airplane, one after another. The drop begins when the local player jumps, or at the
/// latest when the airplane leaves the drop zone. Without a local player, it begins at the start of the zone.
class Airdrop final {
public:
    Airdrop(Flight& flight, const players::IPlayersInfoDatabase& infos,
            const players::ICharacterContextDatabase& contexts, players::IPlayersSpawner& spawner)
        : _flight(flight), _infos(infos), _contexts(contexts), _spawner(spawner) {}

    /// Begins the drop. The passengers look `turn` degrees to the right of the flight direction. Only the first call
    /// during the flight has an effect.
    void Begin(float turn);
    /// Begins the drop if it is due, and then drops the passengers one after another. Call this in every frame.
    void Update();
    bool HasBegun() const { return _aboard.has_value(); }
    bool HaveAllJumped() const { return _aboard && _aboard->empty(); }

private:
    bool IsDue() const;
    void BoardPassengers();

    Flight& _flight;
    const players::IPlayersInfoDatabase& _infos;
    const players::ICharacterContextDatabase& _contexts;
    players::IPlayersSpawner& _spawner;
    // The players who haven't jumped yet, in the order in which they will jump; nullopt until the drop begins.
    std::optional<std::deque<players::PlayerInfo>> _aboard;
    core::EntityId _last;
};

} // namespace match
