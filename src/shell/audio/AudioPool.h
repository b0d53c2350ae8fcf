#pragma once

#include "core/runtime/Lifetime.h"
#include "core/runtime/Scheduler.h"
#include "shell/audio/AudioSettings.h"

namespace shell {

/// The groups of sounds whose volume the player can change.
struct AudioGroups {
    using Group = std::shared_ptr<platform::SoundGroup>;

    Group Music = std::make_shared<platform::SoundGroup>();
    Group Environment = std::make_shared<platform::SoundGroup>();
    Group Sound = std::make_shared<platform::SoundGroup>();
    Group Breath = std::make_shared<platform::SoundGroup>();
};

/// Plays a limited number of sounds at a time.
class AudioPool {
public:
    AudioPool(platform::AudioMixer& mixer, const AudioPoolSettings& settings, AudioGroups::Group group)
        : _mixer(mixer),
          _settings(settings),
          _group(std::move(group)),
          _voices(static_cast<size_t>(std::max(settings.BufferSize, 0))) {}

    /// Plays an entry. Returns an empty voice if the entry is empty or all slots are in use.
    platform::Voice Play(const AudioClipEntry& entry, platform::SoundParameters parameters);
    void StopAll();

    const AudioPoolSettings& Settings() const { return _settings; }
    platform::AudioMixer& AudioMixer() const { return _mixer; }

private:
    platform::AudioMixer& _mixer;
    const AudioPoolSettings& _settings;
    AudioGroups::Group _group;
    std::vector<platform::Voice> _voices; // the latest voice of each slot
};

/// A single non-positional sound that can fade in and out.
class FadingSound {
public:
    FadingSound(AudioPool& pool, core::Scheduler& scheduler, bool pausesWithGame = false)
        : _pool(pool), _scheduler(scheduler), _pausesWithGame(pausesWithGame) {}

    /// Stops the previous sound and plays this one, fading in over `seconds`.
    void Play(const AudioClipEntry& entry, bool loops, float seconds = 0);
    /// Fades to a volume, replacing any fade in progress.
    void FadeTo(float volume, float seconds);
    void Stop(float seconds = 0);
    bool IsPlaying() const { return _pool.AudioMixer().IsPlaying(_voice); }

private:
    core::Routine Fade(float volume, float seconds, bool stopsAfterwards);

    AudioPool& _pool;
    core::Scheduler& _scheduler;
    const bool _pausesWithGame;
    platform::Voice _voice;
    core::Lifetime _fade;
};

} // namespace shell
