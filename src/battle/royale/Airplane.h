#pragma once

#include "battle/royale/AirplaneViews.h"
#include "core/mediation/Lifecycle.h"
#include "core/mediation/Updatables.h"
#include "match/modes/royale/Flight.h"
#include "platform/host/Host.h"
#include "shell/audio/Sounds.h"

namespace battle::royale {

/// Shows the airplane and plays its sound. It approaches over the sea, and then flies over the map.
class Airplane final : public core::Implements<core::IUpdatable, core::IDisposable> {
public:
    Airplane(platform::Host& host, const match::AirplaneSettings& settings, const match::Flight& flight,
             shell::ISoundController& sounds, const TeamUiStyleDatabase& styles);

    /// Moves the airplane to its position over the map and shows its shadow. Must be called when the flight over the
    /// map begins.
    void Start();

    /// Returns the cabin, for attaching a camera.
    platform::SceneObject& Cabin() const { return _view->cabin; }
    /// Returns the object to attach the camera to while the airplane approaches.
    platform::SceneObject& WalkingCamera() const { return *_watchPoint; }
    /// Returns the direction in which the player looks out, in degrees to the right of the flight direction.
    float LookYaw() const;
    /// Hides the passengers. Called when the players begin to jump.
    void HidePassengers() {
        if (_view) {
            _view->ShowPassengers(false);
        }
    }

    void Update(float deltaTime) override;
    void Dispose() override;

private:
    void Approach(float deltaTime);
    void Follow();
    void UpdateSound();

    platform::AudioMixer& _mixer;
    const match::Flight& _flight;
    shell::ISoundController& _sounds;
    platform::Handle<platform::SceneObject> _watchPoint; // position for watching the airplane approach
    platform::Handle<AirplaneView> _view;
    platform::Voice _voice;
};

} // namespace battle::royale
