/*
 * Limits how many sounds play at once and fades single sounds. AudioPool asks the mixer whether a
 * slot's latest voice still plays, so slots become free without anyone returning them. FadingSound
 * holds one voice from a pool and ends its previous fade before starting another, so two fades
 * never compete for the volume.
 */
#include "shell/audio/AudioPool.h"

#include "core/logging/Logger.h"
#include "core/runtime/Tween.h"

namespace shell {

platform::Voice AudioPool::Play(const AudioClipEntry& entry, platform::SoundParameters parameters) {
    if (entry.AudioClip.empty()) {
        return {};
    }
    const auto free = std::ranges::find_if(_voices, [this](platform::Voice voice) { return !_mixer.IsPlaying(voice); });
    if (free == _voices.end()) {
        if (_settings.StrictExceptionMode) {
            core::Logger::LogWarning(
                "No vacant audio sources in pool! You exceeded a buffer of available audio sources!");
        }
        return {};
    }
    // Replaces any group set by the caller.
    parameters.group = _group;
    *free = _mixer.Play(platform::Clip::Find(entry.AudioClip), parameters);
    return *free;
}

void AudioPool::StopAll() {
    for (const platform::Voice voice : _voices) {
        _mixer.Stop(voice);
    }
}

void FadingSound::Play(const AudioClipEntry& entry, bool loops, float seconds) {
    Stop();
    // With a fade-in the sound starts silent, and FadeTo then raises it to the entry's volume.
    _voice = _pool.Play(entry,
                        {.volume = seconds > 0 ? 0 : entry.Volume, .loops = loops, .pausesWithGame = _pausesWithGame});
    if (seconds > 0) {
        FadeTo(entry.Volume, seconds);
    }
}

void FadingSound::FadeTo(float volume, float seconds) {
    _fade.End();
    _scheduler.Start(_fade, Fade(volume, seconds, false));
}

void FadingSound::Stop(float seconds) {
    _fade.End();
    if (seconds > 0) {
        _scheduler.Start(_fade, Fade(0, seconds, true));
    } else {
        _pool.AudioMixer().Stop(_voice);
    }
}

core::Routine FadingSound::Fade(float volume, float seconds, bool stopsAfterwards) {
    platform::AudioMixer& mixer = _pool.AudioMixer();
    const platform::SoundParameters* playing = mixer.Find(_voice);
    // Starting from the current volume avoids a jump when a fade replaces another.
    const float from = playing ? playing->volume : 0;
    co_await core::Tween(seconds, core::Ease::Linear, [&](float part) {
        // Looked up at each step, because the voice may have ended meanwhile.
        if (platform::SoundParameters* parameters = mixer.Find(_voice)) {
            parameters->volume = from + (volume - from) * part;
        }
    });
    if (stopsAfterwards) {
        mixer.Stop(_voice);
    }
}

} // namespace shell
