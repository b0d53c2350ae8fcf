#include "match/modes/royale/Flight.h"

#include "core/math/QuaternionUtility.h"
#include "physics/PhysTransform.h"

#include <algorithm>

namespace match {

using core::Vector3;

void Flight::Start(float startAngle, float offsetAngle, float seconds) {
    _legs = CalculateStates(_settings, startAngle, offsetAngle);
    _leg = 1;
    _clock = -seconds;
    _position = _legs[1].Position;
}

void Flight::Update(float deltaTime) {
    if (_leg == 0 || State() == EAirplaneState::Dead) {
        return;
    }
    _clock += deltaTime;
    if (!IsFlying()) {
        return;
    }
    const AirplaneLeg& leg = _legs[_leg];
    _position = leg.Position + leg.Orientation * ((_clock - _legs[_leg - 1].Time) * leg.Speed);
    if (_clock >= leg.Time) {
        ++_leg;
        OnStateChanged(_legs[_leg].Id);
    }
}

core::Quaternion Flight::Rotation() const {
    return core::QuaternionUtility::LookRotation(_legs[1].Orientation);
}

game::SpawnPointInfo Flight::DropPoint() const {
    constexpr float Below = 8;
    constexpr float Behind = 1;
    return game::SpawnPointInfo(_position - Vector3(0, Below, 0) - _legs[1].Orientation * Behind,
                                Rotation() * core::QuaternionUtility::RotationAxisDeg({0, 1, 0}, _turn));
}

const game::ISpawnPointInfo& AirplaneDropPoints::GetNextSpawnPoints(game::EPlayerTeam) {
    if (!_flight.IsFlying()) {
        return _ground.GetNext();
    }
    _inTheAir = _flight.DropPoint();
    if (_flight.State() == EAirplaneState::Takeoff) {
        _inTheAir =
            game::SpawnPointInfo(_inTheAir.Position() - _inTheAir.Forward() * _settings.LateDrop, _inTheAir.Rotation());
    }
    return _inTheAir;
}

void AirplaneSpawner::OnPlayerAdded(const players::PlayerAddedSignal& signal) {
    const auto context = _contexts.Get(signal.Player.EntityId);
    if (context && _flight.IsFlying()) {
        _movement.Initialize(*context, players::ECharacterState::Gliding);
    }
}

void Airdrop::Begin(float turn) {
    if (!HasBegun() && _flight.IsFlying()) {
        _flight.SetPassengerView(std::remainder(turn, 360.0f)); // a damaged recording may contain any value
        BoardPassengers();
    }
}

bool Airdrop::IsDue() const {
    using enum EAirplaneState;
    if (_flight.State() == Begin) {
        return false;
    }
    const std::vector<players::PlayerInfo> passengers = _infos.Values();
    const bool hasLocalPlayer =
        std::ranges::count(passengers, players::EPlayerType::Local, &players::PlayerInfo::Type) > 0;
    return !hasLocalPlayer || _flight.State() != Drop;
}

void Airdrop::BoardPassengers() {
    const std::vector<players::PlayerInfo> passengers = _infos.Values();
    _aboard.emplace(passengers.begin(), passengers.end());
}

void Airdrop::Update() {
    constexpr float BodyLength = 2; // minimum distance between two passengers, in metres
    if (!HasBegun() && IsDue()) {
        BoardPassengers();
    }
    while (HasBegun() && !_aboard->empty()) {
        const auto [position, rotation] = _spawner.GetNextSpawnPoint(_aboard->front().Team);
        const players::CharacterContext* last = _contexts.TryGet(_last);
        if (last && last->Transform->Position().distance(position) < BodyLength) {
            return;
        }
        const players::PlayerInfo next = std::move(_aboard->front());
        _aboard->pop_front();
        _last = _spawner.Spawn(next, position, rotation);
    }
}

} // namespace match
