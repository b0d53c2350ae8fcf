/*
 * Moves the airplane model and its looping sound. Until the flight begins, each update pushes the
 * model forward from the airport while the watch point turns after it; from then on, the model
 * copies the pose of the flight. Once the flight is dead, the model is deactivated and the sound
 * stops.
 */
#include "battle/royale/Airplane.h"

#include "core/math/Angles.h"
#include "core/math/QuaternionUtility.h"

namespace battle::royale {

using core::Vector3;

static constexpr float Ground = 0; // ground height of all maps with an airplane

Airplane::Airplane(platform::Host& host, const match::AirplaneSettings& settings, const match::Flight& flight,
                   shell::ISoundController& sounds, const TeamUiStyleDatabase& styles)
    : _mixer(host.AudioMixer()),
      _flight(flight),
      _sounds(sounds),
      _watchPoint(host.Tree().Add("BesideAirplane")),
      _view(host.Tree().Add("Airplane").Add<AirplaneView>(styles.Players)) {
    const btTransform start(settings.Airport.Rotation(), settings.Airport.Position());
    _view->Object().SetPositionAndRotation(start.getOrigin(), settings.Airport.Rotation());
    // The offset is relative to the airport's rotation: 7.5 to the left, 2.6 up and 7 behind the
    // start.
    _watchPoint->SetPosition(start * btVector3(-7.5f, 2.6f, -7));
    // A step of zero seconds moves nothing, but aims the watch point before the first frame.
    Approach(0);
}

void Airplane::Start() {
    // This must come first, because CastShadow derives the shadow's offset from the airplane's
    // current height.
    Follow();
    _view->CastShadow(Ground);
}

float Airplane::LookYaw() const {
    const Vector3 look = core::QuaternionUtility::Rotate(_view->eyes.LocalRotation(), {0, 0, 1});
    // With x as the first argument, zero is straight ahead and positive is to the right: looking
    // along (1, 0, 1) gives 45 degrees.
    return core::trig::Atan2(look.x(), look.z()) * core::DegreesPerRadian;
}

void Airplane::Update(float deltaTime) {
    if (!_view || !_view->Object().IsActive()) {
        return;
    }
    if (_flight.State() == match::EAirplaneState::Dead) {
        // Later updates return early for an inactive object, so UpdateSound can't start the sound
        // again.
        _view->Object().SetActive(false);
        _mixer.Stop(_voice);
        return;
    }
    if (_flight.IsFlying()) {
        Follow();
    } else {
        Approach(deltaTime);
    }
    UpdateSound();
}

/// Moves the airplane past the camera, which turns to follow it.
void Airplane::Approach(float deltaTime) {
    constexpr float Speed = 5; // metres per second
    platform::SceneObject& object = _view->Object();
    object.SetPosition(object.Position() + object.Forward() * (Speed * deltaTime));
    const Vector3 ahead = object.Position() + object.Forward() * 6 - Vector3(0, 3, 0);
    _watchPoint->SetRotation(core::QuaternionUtility::LookRotation(ahead - _watchPoint->Position()));
}

void Airplane::Follow() {
    _view->Object().SetPositionAndRotation(_flight.Position(), _flight.Rotation());
}

void Airplane::UpdateSound() {
    const Vector3& position = _view->Object().Position();
    // The mixer doesn't find the voice before the first play, so the sound is started here and
    // only moved afterwards.
    if (platform::SoundParameters* parameters = _mixer.Find(_voice)) {
        parameters->position = position;
    } else {
        _voice = _sounds.Play(game::SoundId("Airplane"), {.Position = position, .Loop = true});
    }
}

void Airplane::Dispose() {
    _mixer.Stop(_voice);
    if (_view) {
        _view->Object().Destroy();
    }
    if (_watchPoint) {
        _watchPoint->Destroy();
    }
}

} // namespace battle::royale
