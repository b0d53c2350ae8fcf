#include "match/modes/royale/Flight.h"

#include "core/math/QuaternionUtility.h"
#include "physics/PhysTransform.h"

namespace match {

using core::Vector3;

void Flight::Start(float startAngle, float offsetAngle) {
    _legs = CalculateStates(_settings, startAngle, offsetAngle);
    _leg = 1;
    _clock = 0;
    _position = _legs[1].Position;
    _look = _legs[1].Orientation;
}

void Flight::Update(float deltaTime) {
    if (!IsFlying()) {
        return;
    }
    _clock += deltaTime;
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
    const Vector3 level(_look.x(), 0, _look.z());
    return game::SpawnPointInfo(_position - Vector3(0, Below, 0) - _legs[1].Orientation * Behind,
                                level.fuzzyZero() ? Rotation()
                                                  : core::QuaternionUtility::LookRotation(level.normalized()));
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

bool Airdrop::LetOut() {
    constexpr float BodyLength = 2; // metres between one and the next
    if (!_aboard) {
        const std::vector<players::PlayerInfo> everybody = _infos.Values();
        _aboard.emplace(everybody.begin(), everybody.end());
    }
    while (!_aboard->empty()) {
        const auto [position, rotation] = _spawner.GetNextSpawnPoint(_aboard->front().Team);
        const players::CharacterContext* last = _contexts.TryGet(_last);
        if (last && last->Transform->Position().distance(position) < BodyLength) {
            return false;
        }
        const players::PlayerInfo next = std::move(_aboard->front());
        _aboard->pop_front();
        _last = _spawner.Spawn(next, position, rotation);
    }
    return true;
}

} // namespace match
