#pragma once

#include "battle/royale/AirplaneViews.h"
#include "core/mediation/Lifecycle.h"
#include "core/mediation/Updatables.h"
#include "match/modes/royale/Flight.h"
#include "platform/host/Host.h"
#include "shell/audio/Sounds.h"

namespace battle::royale {

/// What is seen and heard of the airplane: it comes over the sea, and then flies over the map.
class Airplane final : public core::Implements<core::IUpdatable, core::IDisposable> {
public:
    Airplane(platform::Host& host, const match::AirplaneSettings& settings, const match::Flight& flight,
             shell::ISoundController& sounds, const TeamUiStyleDatabase& styles);

    /// It has come, and flies over the map.
    void Start();

    /// The cabin, to which a camera is attached.
    platform::SceneObject& Cabin() const { return _view->cabin; }
    /// The place from where the airplane is seen before it flies.
    platform::SceneObject& WalkingCamera() const { return *_beside; }
    /// To where one looks out: degrees to the right of the way ahead.
    float Turn() const;
    /// Takes the airplane away: all have jumped.
    void Leave() {
        if (_view) {
            _view->ShowPassengers(false);
        }
    }

    void Update(float deltaTime) override;
    void Dispose() override;

private:
    void Approach(float deltaTime);
    void Follow();
    void BeHeard();

    platform::AudioMixer& _mixer;
    const match::Flight& _flight;
    shell::ISoundController& _sounds;
    platform::Handle<platform::SceneObject> _beside; // from where one sees it come
    platform::Handle<AirplaneView> _view;
    platform::Voice _voice;
};

} // namespace battle::royale
