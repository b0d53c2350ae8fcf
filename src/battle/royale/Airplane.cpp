#include "battle/royale/Airplane.h"

namespace battle::royale {

using core::Vector3;

static constexpr float Ground = 0; // of all maps that are flown over

Airplane::Airplane(platform::Host& host, const match::AirplaneSettings& settings, match::Flight& flight,
                   shell::ISoundController& sounds)
    : _speakers(host.Speakers()),
      _flight(flight),
      _sounds(sounds),
      _airport(host.Tree().Add("Airport").Add<AirportView>()),
      _view(host.Tree().Add("Airplane").Add<AirplaneView>()) {
    const game::SpawnPointInfo& airport = settings.Airport;
    _airport->Object().SetPositionAndRotation(airport.Position(), airport.Rotation());
    _view->Object().SetPositionAndRotation(airport.Position() + Vector3(0, AirplaneView::WheelsBelow, 0),
                                           airport.Rotation());
}

void Airplane::Start(float startAngle, float offsetAngle) {
    _flight.Start(startAngle, offsetAngle);
    Follow();
    _view->ThrowShadow(Ground);
}

void Airplane::Update(float) {
    if (!_view || !_view->Object().IsActive()) {
        return;
    }
    if (_flight.State() == EAirplaneState::Dead) {
        _view->Object().SetActive(false);
        _speakers.Stop(_voice);
        return;
    }
    if (_flight.IsFlying()) {
        Follow();
        _flight.LookOut(_view->eyes.Forward());
    }
    BeHeard();
}

void Airplane::Follow() {
    _view->Object().SetPositionAndRotation(_flight.Position(), _flight.Rotation());
}

void Airplane::BeHeard() {
    const Vector3& place = _view->Object().Position();
    if (platform::Sounding* sounding = _speakers.Find(_voice)) {
        sounding->place = place;
    } else {
        _voice = _sounds.Play(game::SoundId("Airplane"), {.Position = place, .Loop = true});
    }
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

} // namespace battle::royale
