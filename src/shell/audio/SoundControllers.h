/*
 * Turns sound names, clips and interface events into voices, with loudness decided in separate
 * layers. The player's volumes reach the shared AudioGroups as decibels, each clip brings its own
 * volume, and ducking adds a factor for sounds and a target volume for music. The controllers for
 * sounds, music and fading sounds each own their pools, so none takes slots from another. Callers
 * start interface sounds through UiSoundController, which hands them to the sound controller, so
 * muting and ducking apply to them too.
 */
#pragma once

#include "core/collections/Dictionary.h"
#include "core/container/Implements.h"
#include "core/mediation/Lifecycle.h"
#include "shell/audio/AudioPool.h"
#include "shell/audio/SoundBindings.h"
#include "storage/IDataService.h"

#include <list>

namespace shell {

// Maps each sound id to its variants, one of which is chosen at random per lookup. It is filled in
// the constructor and doesn't change afterwards.
class SoundDatabase final : public core::Implements<ISoundDatabase> {
public:
    explicit SoundDatabase(const AudioSettings& settings);

    bool Has(const game::SoundId& id) const override { return _clips.Has(id); }
    const ClipWithDistance* TryGet(const game::SoundId& id) const override;

private:
    core::Dictionary<game::SoundId, std::vector<ClipWithDistance>> _clips;
};

// Holds the player's volumes and choice of headphones. Setters take effect at once but are stored
// only by Save, so a change without Save is lost when the game ends.
class DefaultAudioSettingsController final
    : public core::Implements<IAudioSettingsController, core::IContainerInitializable> {
public:
    static constexpr const char* SoundKey = "Settings.SoundVolume";
    static constexpr const char* MusicKey = "Settings.MusicVolume";
    static constexpr const char* HeadphonesKey = "Settings.Headphones";

    DefaultAudioSettingsController(const AudioSettings& settings, AudioGroups& groups, storage::IDataService& store,
                                   platform::AudioMixer& mixer)
        : _settings(settings.SettingsController), _groups(groups), _store(store), _mixer(mixer) {}

    void InitializeContainer() override;

    float MusicVolume() const override { return _musicVolume; }
    void SetMusicVolume(float volume) override;
    float SoundVolume() const override { return _soundVolume; }
    void SetSoundVolume(float volume) override;
    bool MusicIsEnabled() const override { return _musicVolume > Inaudible; }
    bool SoundIsEnabled() const override { return _soundVolume > Inaudible; }
    platform::Headphones Headphones() const override { return _headphones; }
    void SetHeadphones(platform::Headphones headphones) override;
    void Save() override;

private:
    // At or below this volume a kind of sound counts as switched off, and DefaultSoundController
    // then doesn't start named sounds or clips at all.
    static constexpr float Inaudible = 0.01f;

    float Stored(const char* key, float defaultVolume) const;
    void Refresh();

    const VolumeSettings& _settings;
    AudioGroups& _groups;
    storage::IDataService& _store;
    platform::AudioMixer& _mixer;
    float _musicVolume = 1;
    float _soundVolume = 1;
    platform::Headphones _headphones = platform::Headphones::Automatic;
};

// Plays sounds by name or by clip. Those with a position use the 3D pool and the others the 2D
// pool, so many shots or footsteps can't take the slots of flat sounds. Ambient sound has a third
// pool in the environment group, so it follows the music volume and isn't affected by the sound
// switch or the multiplier.
class DefaultSoundController final : public core::Implements<ISoundController, core::IContainerInitializable> {
public:
    DefaultSoundController(platform::AudioMixer& mixer, const AudioSettings& settings, AudioGroups& groups,
                           const ISoundDatabase& database, const IAudioSettingsController& volumes)
        : _pool2D(mixer, settings.Pool2D, groups.Sound),
          _pool3D(mixer, settings.Pool3D, groups.Sound),
          _ambient(mixer, AmbientPool, groups.Environment),
          _database(database),
          _volumes(volumes) {}

    // All three pools share one mixer, so reaching it through any of them is enough.
    void InitializeContainer() override { _pool2D.AudioMixer().PrepareAll(); }

    void SetSoundVolumeMultiplier(float multiplier) override { _multiplier = multiplier; }
    platform::Voice Play(const game::SoundId& soundId, const SoundInfo& info) override;
    platform::Voice Play(const AudioClipEntry& entry, const SoundInfo& info) override;
    void PlayAmbient(const game::SoundId& soundId) override;
    void StopAll() override;

private:
    static const AudioPoolSettings AmbientPool;

    AudioPool _pool2D;
    AudioPool _pool3D;
    AudioPool _ambient;
    const ISoundDatabase& _database;
    const IAudioSettingsController& _volumes;
    // Set by ducking; applies to sounds started from then on, except ambient ones.
    float _multiplier = 1;
};

// Plays one or more pieces of music at a time, up to the size of its pool. A track's target is its
// own volume times its part, or the faded volume times its part between Fade and FadeBack.
class DefaultMusicController final : public core::Implements<IMusicController> {
public:
    DefaultMusicController(platform::AudioMixer& mixer, const AudioSettings& settings, AudioGroups& groups,
                           const ISoundDatabase& database, core::Scheduler& scheduler)
        : _pool(mixer, settings.Music, groups.Music), _database(database), _scheduler(scheduler) {}

    void PlayMusic(const game::SoundId& name, bool loop, float part = 1) override;
    void SetPart(const game::SoundId& name, float part, float duration) override;
    void Fade(float endValue, float duration) override;
    void FadeBack(float duration) override;
    void StopMusic() override;

private:
    // Built in place in the list, since its sound holds references and a running fade points back
    // to it.
    struct Track {
        Track(AudioPool& pool, core::Scheduler& scheduler, game::SoundId name, float volume, float part)
            : sound(pool, scheduler), name(std::move(name)), volume(volume), part(part) {}

        FadingSound sound;
        game::SoundId name;
        float volume; // the volume set for this piece of music
        float part;   // fraction of `volume` at which it plays, from 0 to 1
    };

    AudioPool _pool;
    const ISoundDatabase& _database;
    core::Scheduler& _scheduler;
    std::list<Track> _tracks; // a list, because running fades refer to their track
    // The volume given to the last Fade; empty while tracks play at their own volumes.
    std::optional<float> _fadedTo;
};

// Plays a random clip bound to a kind of interface event, or returns an empty voice if there is
// none.
class UiSoundController final : public core::Implements<IUiSoundController> {
public:
    UiSoundController(ISoundController& sounds, const AudioSettings& settings)
        : _sounds(sounds), _bindings(settings.UiSounds) {}

    platform::Voice Play(EUiAudioClipKind clipKind) override;

private:
    ISoundController& _sounds;
    SoundBindings<EUiAudioClipKind> _bindings;
};

// Lets several causes lower the volume independently. Each has one entry, which a repeated Lower
// replaces, so a single Raise withdraws it however often it was lowered. The volume rises only as
// far as the remaining causes allow.
class AudioDucking final : public core::Implements<IAudioDucking> {
public:
    AudioDucking(ISoundController& sounds, IMusicController& music) : _sounds(sounds), _music(music) {}

    void Lower(EDuckingCause cause, float soundVolume, float musicVolume, float duration) override;
    void Raise(EDuckingCause cause, float duration) override;

private:
    // The defaults of 1 are also the starting point of the search for the lowest values, so a
    // cause can't raise the volume above normal.
    struct Volumes {
        float sounds = 1;
        float music = 1;
    };

    void Apply(float duration);

    ISoundController& _sounds;
    IMusicController& _music;
    core::Dictionary<EDuckingCause, Volumes> _causes;
    // The music volume last passed on, kept to notice whether it changes.
    float _musicVolume = 1;
};

// Plays one sound that can fade while everything else is lowered around it. Its volume comes from
// the clip alone, without the sound controller's multiplier, so the ducking it asks for doesn't
// quieten the sound itself.
class SoundPlayerWithFade final : public core::Implements<ISoundPlayerWithFade> {
public:
    SoundPlayerWithFade(platform::AudioMixer& mixer, const AudioSettings& settings, AudioGroups& groups,
                        core::Scheduler& scheduler, IAudioDucking& ducking)
        : _pool(mixer, settings.Pool2D, groups.Sound), _sound(_pool, scheduler, true), _ducking(ducking) {}

    void FadeSoundAndMusic(float soundVolume, float musicVolume, float duration) override;
    void PlayWithFade(const AudioClipEntry& clipEntry, bool loop, bool fade, float duration) override;
    void StopWithFade(bool fade, float duration) override;
    void GetBackSoundAndMusic() override;

private:
    // Has the 2D settings but slots of its own, so busy 2D sounds can't crowd it out and
    // ISoundController::StopAll doesn't stop it. Must be declared before `_sound`, which is
    // constructed with a reference to it.
    AudioPool _pool;
    FadingSound _sound;
    IAudioDucking& _ducking;
};

} // namespace shell
