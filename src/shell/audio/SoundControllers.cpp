/*
 * Chooses clips, works out their volume, pitch and range, and plays them through pools. A sound
 * name is looked up in the database first, and the clip found then takes the same path as one
 * passed in directly. Music is kept as a list of tracks, so that a later fade can derive each
 * target from that track's own volume and part. Ducking collects the wishes of several causes and
 * passes on the lowest volumes. The player's stored volumes take effect once InitializeContainer
 * has run.
 */
#include "shell/audio/SoundControllers.h"

#include <cmath>

namespace shell {

SoundDatabase::SoundDatabase(const AudioSettings& settings) {
    for (const SoundEntry& entry : settings.SoundEntries) {
        // Entries that share an id add up as variants instead of replacing each other. A list is
        // created only together with its first clip, so TryGet never picks from an empty one.
        _clips.GetOrAdd(entry.SoundId).push_back(entry.AudioClip);
    }
}

const ClipWithDistance* SoundDatabase::TryGet(const game::SoundId& id) const {
    const std::vector<ClipWithDistance>* variants = _clips.Find(id);
    return variants ? &core::RandomElem(*variants) : nullptr;
}

void DefaultAudioSettingsController::InitializeContainer() {
    _soundVolume = Stored(SoundKey, _settings.DefaultSoundVolume);
    _musicVolume = Stored(MusicKey, _settings.DefaultMusicVolume);
    Refresh();
    const int32_t headphones = _store.GetInt(HeadphonesKey, 0);
    // These numbers must match the enum values that Save writes. Anything else, including a
    // missing entry, means automatic.
    SetHeadphones(headphones == 1   ? platform::Headphones::Off
                  : headphones == 2 ? platform::Headphones::On
                                    : platform::Headphones::Automatic);
}

float DefaultAudioSettingsController::Stored(const char* key, float defaultVolume) const {
    const float volume = _store.GetFloat(key, defaultVolume);
    // The check for finite values comes first because clamping NaN would return NaN.
    return std::isfinite(volume) ? std::clamp(volume, 0.0f, 1.0f) : defaultVolume;
}

void DefaultAudioSettingsController::SetMusicVolume(float volume) {
    _musicVolume = volume;
    Refresh();
}

void DefaultAudioSettingsController::SetSoundVolume(float volume) {
    _soundVolume = volume;
    Refresh();
}

void DefaultAudioSettingsController::SetHeadphones(platform::Headphones headphones) {
    _headphones = headphones;
    _mixer.SetHeadphones(headphones);
}

void DefaultAudioSettingsController::Refresh() {
    const auto decibels = [this](float volume) { return _settings.VolumeToDecibels.Evaluate(volume); };
    _groups.Music->decibels = decibels(_musicVolume);
    // The multiplier applies to the player's volume before the conversion, not to the decibels.
    // With the default 0.75, a music volume of 0.6 puts the environment at 0.45 on the curve.
    _groups.Environment->decibels = decibels(_settings.EnvironmentMusicMultiplier * _musicVolume);
    _groups.Sound->decibels = _groups.Breath->decibels = decibels(_soundVolume);
}

void DefaultAudioSettingsController::Save() {
    _store.SetFloat(SoundKey, _soundVolume);
    _store.SetFloat(MusicKey, _musicVolume);
    _store.SetInt(HeadphonesKey, static_cast<int32_t>(_headphones));
    _store.Save();
}

// The pool keeps a reference to its settings, so they need to outlive the controller. The default
// BufferSize of 1 allows a single ambient sound at a time.
const AudioPoolSettings DefaultSoundController::AmbientPool{.Name = "Ambient"};

platform::Voice DefaultSoundController::Play(const game::SoundId& soundId, const SoundInfo& info) {
    if (!_volumes.SoundIsEnabled()) {
        return {};
    }
    const ClipWithDistance* clip = _database.TryGet(soundId);
    if (!clip) {
        core::Logger::LogError("Sound \"{0}\" not found in sound database! Please add a sound.", soundId);
        return {};
    }
    SoundInfo named = info;
    // The multiplier is already included here, and the other overload doesn't apply it again when
    // MaxDistance is set.
    named.MaxDistance = clip->MaxDistance * info.DistanceMultiplier;
    return Play(clip->Clip, named);
}

/// Returns a random factor between 1 / spread and spread.
static float RandomFactor(float spread) {
    // A random exponent makes the spread even in decibels: with a spread of 1.19 the factor lies
    // between about 0.84 and 1.19, and an exponent of 0 gives 1.
    return std::pow(spread, core::GlobalRandom().Next(-1.0f, 1.0f));
}

platform::Voice DefaultSoundController::Play(const AudioClipEntry& entry, const SoundInfo& info) {
    constexpr float VolumeSpread = 1.19f; // 1.5 decibels
    constexpr float PitchSpread = 1.04f;
    if (!_volumes.SoundIsEnabled()) {
        return {};
    }
    AudioPool& pool = info.Position ? _pool3D : _pool2D;
    const bool isRepeated = info.Position && !info.Loop; // e.g. a shot or footstep, which varies slightly each time
    // Without a distance of its own, a sound uses the pool's. For example, 20 m with a multiplier
    // of 1.5 gives a range of 30 m, with full volume up to 2.5 m.
    const float farthest = std::floor(info.MaxDistance.value_or(pool.Settings().MaxDistance * info.DistanceMultiplier));
    constexpr float NearPart = 1.0f / 12; // sounds have full volume within this fraction of their range
    const platform::Voice voice = pool.Play(
        entry, {.volume = entry.Volume * _multiplier * info.Volume * (isRepeated ? RandomFactor(VolumeSpread) : 1),
                .pitch = isRepeated ? RandomFactor(PitchSpread) : 1,
                .loops = info.Loop,
                .position = info.Position,
                .nearest = farthest * NearPart,
                .farthest = farthest,
                .isBehindWall = info.IsBehindWall,
                .pausesWithGame = info.Loop});
    // Generation 0 marks the empty voice of a sound that didn't start, which isn't reported.
    if (voice.generation != 0 && !OnDebugSoundPlay.IsEmpty()) {
        OnDebugSoundPlay({entry.AudioClip, entry.Volume, info.Volume, farthest, info.Position});
    }
    return voice;
}

void DefaultSoundController::PlayAmbient(const game::SoundId& soundId) {
    if (const ClipWithDistance* clip = _database.TryGet(soundId)) {
        // The pool has one slot, so the old sound must stop first or the new one would find no
        // room. An unknown id leaves the old sound playing.
        _ambient.StopAll();
        _ambient.Play(clip->Clip, {.volume = clip->Clip.Volume, .loops = true});
    }
}

void DefaultSoundController::StopAll() {
    _pool2D.StopAll();
    _pool3D.StopAll();
    _ambient.StopAll();
}

void DefaultMusicController::PlayMusic(const game::SoundId& name, bool loop, float part) {
    const ClipWithDistance* clip = _database.TryGet(name);
    if (!clip) {
        core::Logger::LogWarning("Music '{0}' not found in sound database ! Please add music.", name);
        return;
    }
    // Finished tracks are dropped only here, so the list may hold some until the next piece
    // starts. Pieces that still play go on beside the new one.
    _tracks.remove_if([](const Track& track) { return !track.sound.IsPlaying(); });
    _tracks.emplace_back(_pool, _scheduler, name, clip->Clip.Volume, part)
        .sound.Play({clip->Clip.AudioClip, clip->Clip.Volume * part}, loop);
}

void DefaultMusicController::SetPart(const game::SoundId& name, float part, float duration) {
    for (Track& track : _tracks) {
        if (track.name == name) {
            track.part = part;
            // While the music is faded, the faded volume stands in for the track's own. With a
            // volume of 0.8, a part of 0.5 leads to 0.4, but after Fade(0.2) it leads to 0.1.
            track.sound.FadeTo(_fadedTo.value_or(track.volume) * part, duration);
        }
    }
}

void DefaultMusicController::Fade(float endValue, float duration) {
    // Remembered so that SetPart keeps to this level until FadeBack.
    _fadedTo = endValue;
    for (Track& track : _tracks) {
        track.sound.FadeTo(endValue * track.part, duration);
    }
}

void DefaultMusicController::FadeBack(float duration) {
    _fadedTo.reset();
    for (Track& track : _tracks) {
        track.sound.FadeTo(track.volume * track.part, duration);
    }
}

void DefaultMusicController::StopMusic() {
    // Destroying the tracks ends their fades but doesn't silence their voices, which is why the
    // pool is stopped as well.
    _tracks.clear();
    _pool.StopAll();
}

platform::Voice UiSoundController::Play(EUiAudioClipKind clipKind) {
    const AudioClipEntry* entry = _bindings.TryGet(clipKind);
    return entry ? _sounds.Play(*entry) : platform::Voice();
}

void AudioDucking::Lower(EDuckingCause cause, float soundVolume, float musicVolume, float duration) {
    _causes.Set(cause, {soundVolume, musicVolume});
    Apply(duration);
}

void AudioDucking::Raise(EDuckingCause cause, float duration) {
    // Raising a cause that isn't lowered changes nothing.
    if (_causes.Remove(cause)) {
        Apply(duration);
    }
}

void AudioDucking::Apply(float duration) {
    Volumes lowest;
    for (const auto& [cause, volumes] : _causes) {
        // Each volume has its own minimum: causes with sounds/music of 0.5/0.3 and 0.2/0.8 give
        // 0.2/0.3. Without causes both stay at 1.
        lowest = {std::min(lowest.sounds, volumes.sounds), std::min(lowest.music, volumes.music)};
    }
    // The factor has no fade and is read when a sound starts, so sounds already playing keep their
    // volume.
    _sounds.SetSoundVolumeMultiplier(lowest.sounds);
    // An unchanged music volume returns early, so that a fade in progress isn't restarted with a
    // new duration.
    if (std::exchange(_musicVolume, lowest.music) == lowest.music) {
        return;
    }
    if (lowest.music < 1) {
        _music.Fade(lowest.music, duration);
    } else {
        // Fade(1) wouldn't do here: it would bring every track to volume 1 instead of the volume
        // set for it.
        _music.FadeBack(duration);
    }
}

void SoundPlayerWithFade::FadeSoundAndMusic(float soundVolume, float musicVolume, float duration) {
    _ducking.Lower(EDuckingCause::Ability, soundVolume, musicVolume, duration);
}

void SoundPlayerWithFade::PlayWithFade(const AudioClipEntry& clipEntry, bool loop, bool fade, float duration) {
    _sound.Play(clipEntry, loop, fade ? duration : 0);
}

void SoundPlayerWithFade::StopWithFade(bool fade, float duration) {
    _sound.Stop(fade ? duration : 0);
}

void SoundPlayerWithFade::GetBackSoundAndMusic() {
    constexpr float Seconds = 1;
    _ducking.Raise(EDuckingCause::Ability, Seconds);
}

} // namespace shell
