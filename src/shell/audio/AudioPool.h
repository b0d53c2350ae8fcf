#pragma once

#include "core/runtime/Lifetime.h"
#include "core/runtime/Scheduler.h"
#include "shell/audio/AudioSettings.h"

namespace shell {

/// What the player's volumes turn up and down.
struct AudioGroups {
    using Group = std::shared_ptr<platform::SoundGroup>;

    Group Music = std::make_shared<platform::SoundGroup>();
    Group Environment = std::make_shared<platform::SoundGroup>();
    Group Sound = std::make_shared<platform::SoundGroup>();
    Group Breath = std::make_shared<platform::SoundGroup>();
};

/// Room for so many sounds at a time.
class AudioPool {
public:
    AudioPool(platform::AudioMixer& mixer, const AudioPoolSettings& settings, AudioGroups::Group group)
        : _mixer(mixer),
          _settings(settings),
          _group(std::move(group)),
          _voices(static_cast<size_t>(std::max(settings.BufferSize, 0))) {}

    /// Plays an entry. No voice when it is empty or there is no room.
    platform::Voice Play(const AudioClipEntry& entry, platform::SoundParameters parameters);
    void StopAll();

    const AudioPoolSettings& Settings() const { return _settings; }
    platform::AudioMixer& AudioMixer() const { return _mixer; }

private:
    platform::AudioMixer& _mixer;
    const AudioPoolSettings& _settings;
    AudioGroups::Group _group;
    std::vector<platform::Voice> _voices; // what played last in each place
};

/// A sound that is alone, heard the same from everywhere, and can come and go gradually.
class FadingSound {
public:
    FadingSound(AudioPool& pool, core::Scheduler& scheduler, bool restsWithGame = false)
        : _pool(pool), _scheduler(scheduler), _restsWithGame(restsWithGame) {}

    /// Plays in place of what was played before. Comes up from silence over so many seconds.
    void Play(const AudioClipEntry& entry, bool loops, float seconds = 0);
    /// Changes the volume, in place of an earlier change.
    void FadeTo(float volume, float seconds);
    void Stop(float seconds = 0);
    bool IsPlaying() const { return _pool.AudioMixer().IsPlaying(_voice); }

private:
    core::Routine Fade(float volume, float seconds, bool stopsThen);

    AudioPool& _pool;
    core::Scheduler& _scheduler;
    const bool _restsWithGame;
    platform::Voice _voice;
    core::Lifetime _fade;
};

} // namespace shell
