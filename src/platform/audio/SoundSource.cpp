/*
 * Keeps one main voice and a list of one-shot voices in the mixer, all driven by the same public
 * parameters. The late update advances the fade first, then overwrites the parameters of each
 * voice the mixer still finds, so changes to volume, pitch or position reach sounds that are
 * already playing.
 */
#include "platform/audio/SoundSource.h"

#include <algorithm>

namespace platform {

void SoundSource::Play() {
    _mixer.Stop(_voice);
    _voice = _mixer.Play(clip, CurrentParameters(1, parameters.loops));
}

void SoundSource::PlayOnce(std::shared_ptr<const Clip> once, float volume) {
    // Forgets voices that have ended, as otherwise the list would grow with each call.
    std::erase_if(_oneShots, [this](const Part& part) { return !_mixer.IsPlaying(part.voice); });
    _oneShots.push_back({_mixer.Play(std::move(once), CurrentParameters(volume, false)), volume});
}

void SoundSource::Stop() {
    _fade.reset();
    _mixer.Stop(_voice);
    for (const Part& part : _oneShots) {
        _mixer.Stop(part.voice);
    }
}

bool SoundSource::IsPlaying() const {
    return _mixer.IsPlaying(_voice) ||
           std::ranges::any_of(_oneShots, [this](const Part& part) { return _mixer.IsPlaying(part.voice); });
}

void SoundSource::FadeTo(float volume, float seconds, bool stopsAtEnd) {
    _fade = {volume, seconds, stopsAtEnd};
}

void SoundSource::OnLateUpdate(float deltaSeconds) {
    AdvanceFade(deltaSeconds);
    // Looping keeps the value it had when playback started.
    if (SoundParameters* own = _mixer.Find(_voice)) {
        *own = CurrentParameters(1, own->loops);
    }
    for (const Part& part : _oneShots) {
        if (SoundParameters* over = _mixer.Find(part.voice)) {
            *over = CurrentParameters(part.volume, false);
        }
    }
}

void SoundSource::AdvanceFade(float seconds) {
    if (!_fade) {
        return;
    }
    const bool isDone = _fade->secondsLeft <= seconds;
    // Dividing by the time left keeps the fade linear: from 1 to 0 in 2 seconds, steps of 0.5 give
    // 0.75, then 0.5. A duration of 0 takes the other branch, which avoids dividing by zero.
    parameters.volume += (_fade->volume - parameters.volume) * (isDone ? 1 : seconds / _fade->secondsLeft);
    _fade->secondsLeft -= seconds;
    if (isDone) {
        const bool stops = _fade->stopsAtEnd;
        _fade.reset();
        if (stops) {
            Stop();
        }
    }
}

SoundParameters SoundSource::CurrentParameters(float volume, bool loops) const {
    SoundParameters now = parameters;
    now.volume = isMuted ? 0 : parameters.volume * volume;
    now.loops = loops;
    now.position = isEverywhere ? std::nullopt : std::optional(Object().Position());
    return now;
}

} // namespace platform
