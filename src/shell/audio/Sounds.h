#pragma once

#include "core/math/Vectors.h"
#include "core/runtime/Event.h"
#include "game/ids/ViewIds.h"
#include "platform/audio/AudioMixer.h"

#include <boost/describe.hpp>

#include <optional>
#include <string>

// All sounds go through these controllers, so that the player's volume settings apply to them.

namespace shell {

struct AudioClipEntry {
    std::string AudioClip; // name of a clip; empty: plays nothing
    float Volume = 1;
};
BOOST_DESCRIBE_STRUCT(AudioClipEntry, (), (AudioClip, Volume))

struct ClipWithDistance {
    AudioClipEntry Clip;
    float MaxDistance = 20; // metres
};
BOOST_DESCRIBE_STRUCT(ClipWithDistance, (), (Clip, MaxDistance))

/// Position, volume and range of a sound to play.
struct SoundInfo {
    std::optional<core::Vector3> Position; // nullopt: equally loud everywhere
    float Volume = 1;
    float DistanceMultiplier = 1;
    std::optional<float> MaxDistance; // metres
    bool Loop = false;
    bool IsBehindWall = false;
};

/// A sound that has just started, for debugging tools and tests.
struct DebugSoundData {
    std::string ClipName;
    float EntryVolume = 1;
    float InfoVolume = 1;
    float MaxDistance = 0; // metres
    std::optional<core::Vector3> Position;
};

class ISoundController {
public:
    virtual ~ISoundController() = default;
    /// Changes the volume of all sounds that are started from now on, except ambient ones.
    virtual void SetSoundVolumeMultiplier(float multiplier) = 0;
    /// Plays a random variant of a named sound. Logs an error if the name is unknown. Returns an empty voice if nothing
    /// plays.
    virtual platform::Voice Play(const game::SoundId& soundId, const SoundInfo& info = {}) = 0;
    virtual platform::Voice Play(const AudioClipEntry& entry, const SoundInfo& info = {}) = 0;
    /// Replaces the background sound. The new one loops until it is replaced or StopAll is called.
    virtual void PlayAmbient(const game::SoundId& soundId) = 0;
    virtual void StopAll() = 0;

    core::Event<const DebugSoundData&> OnDebugSoundPlay;
};

/// All sounds by name. Entries with the same name are variants of one sound.
class ISoundDatabase {
public:
    virtual ~ISoundDatabase() = default;
    virtual bool Has(const game::SoundId& id) const = 0;
    /// Returns a random variant, or null if the name is unknown.
    virtual const ClipWithDistance* TryGet(const game::SoundId& id) const = 0;
};

/// Several pieces of music can play at the same time. Durations are in seconds.
class IMusicController {
public:
    virtual ~IMusicController() = default;
    /// Adds a piece, at `part` (0 to 1) of its own volume. Pieces started in the same frame stay in sync.
    virtual void PlayMusic(const game::SoundId& name, bool loop, float part = 1) = 0;
    /// Fades a single piece in or out while the others keep playing.
    virtual void SetPart(const game::SoundId& name, float part, float duration) = 0;
    virtual void Fade(float endValue, float duration) = 0;
    /// Undoes Fade: each piece fades back to the volume set by PlayMusic or SetPart.
    virtual void FadeBack(float duration) = 0;
    virtual void StopMusic() = 0;
};

enum class EUiAudioClipKind {
    NoSound = 0,
    BigButtonClick = 1,
    ActionButtonClick = 2,
    Close = 5,
    ShortClick = 6,
    LockShoot = 10,
    LockHit = 11,
    LockClick = 12,
    UnlockItem = 13,
    EquipAbility = 30,
    EquipUpgrade = 31,
    EquipWeapon = 32,
    NewRank = 50,
    NewRankBarProgress = 51,
    RankBarProgress = 52,
    LinksRewards = 53,
    MedalsRewards = 54,
    OtherRewards = 55,
    StartMatchCountdown = 70,
    StartMatch = 71,
    WinMatch = 72,
    LoseMatch = 73,
    DrawMatch = 74,
    GameResultWindow = 75,
    LootBoxOpen1 = 100,
    LootBoxOpen2 = 101,
    ShowCard = 102,
    DuplicateCard = 103,
    DailyRewardFadeOut = 110,
    DailyRewardNextRewardAppear = 111,
    DailyRewardPickUp = 112
};

BOOST_DESCRIBE_ENUM(EUiAudioClipKind, NoSound, BigButtonClick, ActionButtonClick, Close, ShortClick, LockShoot, LockHit,
                    LockClick, UnlockItem, EquipAbility, EquipUpgrade, EquipWeapon, NewRank, NewRankBarProgress,
                    RankBarProgress, LinksRewards, MedalsRewards, OtherRewards, StartMatchCountdown, StartMatch,
                    WinMatch, LoseMatch, DrawMatch, GameResultWindow, LootBoxOpen1, LootBoxOpen2, ShowCard,
                    DuplicateCard, DailyRewardFadeOut, DailyRewardNextRewardAppear, DailyRewardPickUp)

class IUiSoundController {
public:
    virtual ~IUiSoundController() = default;
    virtual platform::Voice Play(EUiAudioClipKind clipKind) = 0;
};

/// Reasons for lowering the volume of sounds and music.
enum class EDuckingCause {
    Ability,
    NearDeath,
    MatchEnd,
};

/// Lowers the volume of sounds and music for a while. If several causes are active, the lowest volume applies. Music
/// fades over `duration` seconds; sounds that are already playing keep their volume.
class IAudioDucking {
public:
    virtual ~IAudioDucking() = default;
    virtual void Lower(EDuckingCause cause, float soundVolume, float musicVolume, float duration) = 0;
    /// Ends a cause, so that the volume can rise again. Does nothing if the cause isn't active.
    virtual void Raise(EDuckingCause cause, float duration) = 0;
};

/// Plays one prominent sound, e.g. an ability's, while all others are quieter. Durations are in seconds.
class ISoundPlayerWithFade {
public:
    virtual ~ISoundPlayerWithFade() = default;
    virtual void FadeSoundAndMusic(float soundVolume, float musicVolume, float duration) = 0;
    /// Plays a sound instead of the previous one. If `fade` is true, it fades in over `duration` seconds.
    virtual void PlayWithFade(const AudioClipEntry& clipEntry, bool loop, bool fade, float duration) = 0;
    virtual void StopWithFade(bool fade, float duration) = 0;
    virtual void GetBackSoundAndMusic() = 0;
};

/// The player's volumes (0 to 1) and headphone setting. Changes apply at once, but are only stored by Save.
class IAudioSettingsController {
public:
    virtual ~IAudioSettingsController() = default;
    virtual float MusicVolume() const = 0;
    virtual void SetMusicVolume(float volume) = 0;
    virtual float SoundVolume() const = 0;
    virtual void SetSoundVolume(float volume) = 0;
    virtual bool MusicIsEnabled() const = 0;
    virtual bool SoundIsEnabled() const = 0;
    virtual platform::Headphones Headphones() const = 0;
    virtual void SetHeadphones(platform::Headphones headphones) = 0;
    virtual void Save() = 0;
};

} // namespace shell
