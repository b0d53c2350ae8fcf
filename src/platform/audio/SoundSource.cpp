#include "platform/audio/SoundSource.h"

#include <algorithm>

namespace platform {

void SoundSource::Play() {
    _mixer.Stop(_own);
    _own = _mixer.Play(clip, Now(1, parameters.loops));
}

void SoundSource::PlayOnce(std::shared_ptr<const Clip> once, float volume) {
    std::erase_if(_over, [this](const Part& part) { return !_mixer.IsPlaying(part.voice); });
    _over.push_back({_mixer.Play(std::move(once), Now(volume, false)), volume});
}

void SoundSource::Stop() {
    _fade.reset();
    _mixer.Stop(_own);
    for (const Part& part : _over) {
        _mixer.Stop(part.voice);
    }
}

bool SoundSource::IsPlaying() const {
    return _mixer.IsPlaying(_own) ||
           std::ranges::any_of(_over, [this](const Part& part) { return _mixer.IsPlaying(part.voice); });
}

void SoundSource::FadeTo(float volume, float seconds, bool stopsThen) {
    _fade = {volume, seconds, stopsThen};
}

void SoundSource::OnLateUpdate(float deltaSeconds) {
    AdvanceFade(deltaSeconds);
    if (SoundParameters* own = _mixer.Find(_own)) {
        *own = Now(1, own->loops);
    }
    for (const Part& part : _over) {
        if (SoundParameters* over = _mixer.Find(part.voice)) {
            *over = Now(part.volume, false);
        }
    }
}

void SoundSource::AdvanceFade(float seconds) {
    if (!_fade) {
        return;
    }
    const bool isDone = _fade->secondsLeft <= seconds;
    parameters.volume += (_fade->volume - parameters.volume) * (isDone ? 1 : seconds / _fade->secondsLeft);
    _fade->secondsLeft -= seconds;
    if (isDone) {
        const bool stops = _fade->stopsThen;
        _fade.reset();
        if (stops) {
            Stop();
        }
    }
}

SoundParameters SoundSource::Now(float volume, bool loops) const {
    SoundParameters now = parameters;
    now.volume = isMuted ? 0 : parameters.volume * volume;
    now.loops = loops;
    now.position = isEverywhere ? std::nullopt : std::optional(Object().Position());
    return now;
}

} // namespace platform
