#pragma once

#include "platform/audio/AudioMixer.h"
#include "platform/scene/SceneObject.h"

namespace platform {

/// Sounds from where its object is, and falls silent with it.
class SoundSource final : public Component {
public:
    explicit SoundSource(AudioMixer& mixer) : _mixer(mixer) {}

    /// Plays its clip from the start, in place of what it played of it.
    void Play();
    /// Plays something once, over whatever else it plays.
    void PlayOnce(std::shared_ptr<const Clip> once, float volume = 1);
    void Stop();
    /// Whether anything of it plays.
    bool IsPlaying() const;

    /// Changes the volume evenly, in place of an earlier fade.
    void FadeTo(float volume, float seconds, bool stopsThen = false);

    void OnLateUpdate(float deltaSeconds) override;
    void OnDisabled() override { Stop(); }

    std::shared_ptr<const Clip> clip;
    SoundParameters parameters; // its place follows the object
    bool isEverywhere = false;
    bool isMuted = false;

private:
    struct Part {
        Voice voice;
        float volume = 1; // of the source's
    };
    struct Fade {
        float volume = 0;
        float secondsLeft = 0;
        bool stopsThen = false;
    };

    SoundParameters Now(float volume, bool loops) const;
    void AdvanceFade(float seconds);

    AudioMixer& _mixer;
    Voice _own; // the voice of the clip
    std::vector<Part> _over;
    std::optional<Fade> _fade;
};

/// Hears the world from its object; usually the camera.
class AudioListener final : public Component {
public:
    explicit AudioListener(AudioMixer& mixer) : _mixer(mixer) {}

    void OnLateUpdate(float) override { _mixer.SetListener(Object().Position(), Object().Rotation()); }

private:
    AudioMixer& _mixer;
};

} // namespace platform
