#include "battle/royale/Airplane.h"

#include "core/math/QuaternionUtility.h"

namespace battle::royale {

using core::Vector3;

static constexpr float Ground = 0; // of all maps that are flown over

Airplane::Airplane(platform::Host& host, const AirplaneSettings& settings, shell::ISoundController& sounds,
                   const shell::MatchPause& pause)
    : _speakers(host.Speakers()),
      _settings(settings),
      _sounds(sounds),
      _pause(pause),
      _airport(host.Tree().Add("Airport").Add<AirportView>()),
      _view(host.Tree().Add("Airplane").Add<AirplaneView>()) {
    const game::SpawnPointInfo& airport = settings.Airport;
    _airport->Object().SetPositionAndRotation(airport.Position(), airport.Rotation());
    _view->Object().SetPositionAndRotation(airport.Position() + Vector3(0, AirplaneView::WheelsBelow, 0),
                                           airport.Rotation());
}

void Airplane::Start(float startAngle, float offsetAngle) {
    _legs = CalculateStates(_settings, startAngle, offsetAngle);
    _leg = 1;
    _clock = 0;
    _view->Object().SetPositionAndRotation(_legs[1].Position,
                                           core::QuaternionUtility::LookRotation(_legs[1].Orientation));
    _view->ThrowShadow(Ground);
}

void Airplane::Update(float deltaTime) {
    if (!_view || _pause.IsPaused() || State() == EAirplaneState::Dead) {
        return;
    }
    if (IsFlying()) {
        Fly(deltaTime);
    }
    BeHeard();
}

void Airplane::Fly(float deltaTime) {
    _clock += deltaTime;
    const AirplaneLeg& leg = _legs[_leg];
    const float seconds = _clock - _legs[_leg - 1].Time;
    _view->Object().SetPosition(leg.Position + leg.Orientation * (seconds * leg.Speed));
    if (_clock < leg.Time) {
        return;
    }
    ++_leg;
    if (State() == EAirplaneState::Dead) {
        _view->Object().SetActive(false);
        _speakers.Stop(_voice);
    }
    OnStateChanged(_legs[_leg].Id);
}

void Airplane::BeHeard() {
    const Vector3& place = _view->Object().Position();
    if (platform::Sounding* sounding = _speakers.Find(_voice)) {
        sounding->place = place;
    } else {
        _voice = _sounds.Play(game::SoundId("Airplane"), {.Position = place, .Loop = true});
    }
}

game::SpawnPointInfo Airplane::DropPoint() const {
    const Vector3 look = _view->eyes.Forward();
    const Vector3 level(look.x(), 0, look.z());
    return game::SpawnPointInfo(_view->dropPoint.Position(),
                                level.fuzzyZero() ? _view->Object().Rotation()
                                                  : core::QuaternionUtility::LookRotation(level.normalized()));
}

void Airplane::Dispose() {
    _speakers.Stop(_voice);
    const auto end = [](const auto& view) {
        if (view) {
            view->Object().Destroy();
        }
    };
    end(_view);
    end(_airport);
}

const game::ISpawnPointInfo& AirplaneDropPoints::GetNextSpawnPoints(game::EPlayerTeam team) {
    if (!_airplane.IsFlying()) {
        return _ground.GetNextSpawnPoints(team);
    }
    _inTheAir = _airplane.DropPoint();
    if (_airplane.State() == EAirplaneState::Takeoff) {
        _inTheAir =
            game::SpawnPointInfo(_inTheAir.Position() - _inTheAir.Forward() * _settings.LateDrop, _inTheAir.Rotation());
    }
    return _inTheAir;
}

void AirplaneSpawner::OnPlayerAdded(const players::PlayerAddedSignal& signal) {
    players::CharacterContext* context = _contexts.Get(signal.Player.EntityId);
    if (context && _airplane.IsFlying()) {
        _movement.Initialize(*context, players::ECharacterState::Gliding);
    }
}

} // namespace battle::royale
