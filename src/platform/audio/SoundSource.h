#pragma once

#include "platform/audio/AudioMixer.h"
#include "platform/scene/SceneObject.h"

namespace platform {

/// Plays sounds at its object's position, or everywhere if `isEverywhere` is set. They stop when the object is
/// deactivated.
class SoundSource final : public Component {
public:
    explicit SoundSource(AudioMixer& mixer) : _mixer(mixer) {}

    /// Plays the clip from the start. If it is already playing, that playback stops.
    void Play();
    /// Plays another clip once, without stopping any other sound.
    void PlayOnce(std::shared_ptr<const Clip> once, float volume = 1);
    void Stop();
    /// Whether any of its sounds is playing.
    bool IsPlaying() const;

    /// Changes the volume linearly over time. Replaces an earlier fade.
    void FadeTo(float volume, float seconds, bool stopsAtEnd = false);

    void OnLateUpdate(float deltaSeconds) override;
    void OnDisabled() override { Stop(); }

    std::shared_ptr<const Clip> clip;
    SoundParameters parameters; // `position` is ignored: sounds come from the object, or from everywhere
    bool isEverywhere = false;
    bool isMuted = false;

private:
    struct Part {
        Voice voice;
        float volume = 1; // relative to the volume of the source
    };
    struct Fade {
        float volume = 0;
        float secondsLeft = 0;
        bool stopsAtEnd = false;
    };

    SoundParameters CurrentParameters(float volume, bool loops) const;
    void AdvanceFade(float seconds);

    AudioMixer& _mixer;
    Voice _voice; // the sound started by Play
    std::vector<Part> _oneShots;
    std::optional<Fade> _fade;
};

/// Places the listener at its object, which is usually the camera.
class AudioListener final : public Component {
public:
    explicit AudioListener(AudioMixer& mixer) : _mixer(mixer) {}

    void OnLateUpdate(float) override { _mixer.SetListener(Object().Position(), Object().Rotation()); }

private:
    AudioMixer& _mixer;
};

} // namespace platform
