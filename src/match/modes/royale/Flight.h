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

/// An airplane crosses the map once.
class Flight final : public core::Implements<core::IUpdatable> {
public:
    explicit Flight(const AirplaneSettings& settings) : _settings(settings) {}

    /// Raised with each new leg, one in a frame at most.
    core::Event<EAirplaneState> OnStateChanged;

    /// The airplane comes in so many seconds.
    void Start(float startAngle, float offsetAngle, float seconds);
    /// 0 once it is there.
    float SecondsToStart() const { return std::max(-_clock, 0.0f); }
    /// Begin until the drop zone is reached.
    EAirplaneState State() const { return _leg <= 1 ? EAirplaneState::Begin : _legs[_leg].Id; }
    bool IsFlying() const { return _leg > 0 && _clock >= 0 && State() != EAirplaneState::Dead; }

    /// The place of the cabin's floor.
    const core::Vector3& Position() const { return _position; }
    core::Quaternion Rotation() const;
    /// Where players drop: so far below the airplane that no camera behind a glider is inside. Looks level, to where
    /// the passengers look.
    game::SpawnPointInfo DropPoint() const;
    /// Turns the passengers' look by so many degrees to the right of the way ahead.
    void LookOut(float turn) { _turn = turn; }

    void Update(float deltaTime) override;

private:
    const AirplaneSettings& _settings;
    std::array<AirplaneLeg, 5> _legs{};
    size_t _leg = 0;  // 0 before the start
    float _clock = 0; // seconds since it came
    core::Vector3 _position;
    float _turn = 0; // degrees to which its passengers look
};

/// Lets players appear below the airplane, or on the ground while there is none.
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

/// Who comes while the airplane flies, glides.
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

/// Everybody leaves the airplane, one after the other: when the person at this device says so, and at the latest when
/// the drop zone lies behind. Without that person all jump as soon as they are over the zone.
class Airdrop final {
public:
    Airdrop(Flight& flight, const players::IPlayersInfoDatabase& infos,
            const players::ICharacterContextDatabase& contexts, players::IPlayersSpawner& spawner)
        : _flight(flight), _infos(infos), _contexts(contexts), _spawner(spawner) {}

    /// It is time to jump, so many degrees to the right of the way ahead. Only the first word counts, and only in
    /// flight.
    void Begin(float turn);
    /// Lets the passengers out, once it is time.
    void Update();
    bool HasBegun() const { return _aboard.has_value(); }
    bool IsEverybodyOut() const { return _aboard && _aboard->empty(); }

private:
    bool IsDue() const;
    void GetReady();

    Flight& _flight;
    const players::IPlayersInfoDatabase& _infos;
    const players::ICharacterContextDatabase& _contexts;
    players::IPlayersSpawner& _spawner;
    std::optional<std::deque<players::PlayerInfo>> _aboard; // the next to jump first; nothing before it is time
    core::EntityId _last;
};

} // namespace match
