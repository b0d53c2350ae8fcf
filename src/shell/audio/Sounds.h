#pragma once

#include "core/math/Vectors.h"
#include "core/runtime/Event.h"
#include "game/ids/ViewIds.h"
#include "platform/audio/AudioMixer.h"

#include <boost/describe.hpp>

#include <optional>
#include <string>

// The controllers here play everything that is heard, so that the player's volumes hold for all of it.

namespace shell {

struct AudioClipEntry {
    std::string AudioClip; // the name of a recorded sound; empty plays nothing
    float Volume = 1;
};
BOOST_DESCRIBE_STRUCT(AudioClipEntry, (), (AudioClip, Volume))

struct ClipWithDistance {
    AudioClipEntry Clip;
    float MaxDistance = 20; // metres
};
BOOST_DESCRIBE_STRUCT(ClipWithDistance, (), (Clip, MaxDistance))

/// How a sound is to be played.
struct SoundInfo {
    std::optional<core::Vector3> Position; // without one it is heard the same from everywhere
    float Volume = 1;
    float DistanceMultiplier = 1;
    std::optional<float> MaxDistance; // metres
    bool Loop = false;
    bool IsBehindWall = false;
};

/// A sound that was started, for those who watch what is heard.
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
    /// Changes the volume of all sounds that start from now on.
    virtual void SetSoundVolumeMultiplier(float multiplier) = 0;
    /// Plays one of the variants of that name. An unknown name is logged. What isn't heard is no voice.
    virtual platform::Voice Play(const game::SoundId& soundId, const SoundInfo& info = {}) = 0;
    virtual platform::Voice Play(const AudioClipEntry& entry, const SoundInfo& info = {}) = 0;
    /// Plays a background in place of the one before; it goes on until StopAll.
    virtual void PlayAmbient(const game::SoundId& soundId) = 0;
    virtual void StopAll() = 0;

    core::Event<const DebugSoundData&> OnDebugSoundPlay;
};

/// Every sound by its name. Entries of one name are its variants.
class ISoundDatabase {
public:
    virtual ~ISoundDatabase() = default;
    virtual bool Has(const game::SoundId& id) const = 0;
    /// Finds any of the variants, or null.
    virtual const ClipWithDistance* TryGet(const game::SoundId& id) const = 0;
};

/// Music that was started plays on beside what was there. Durations are seconds.
class IMusicController {
public:
    virtual ~IMusicController() = default;
    /// Plays a piece at so much of its own volume, from 0 to 1. Pieces that begin in the same frame keep time with each
    /// other.
    virtual void PlayMusic(const game::SoundId& name, bool loop, float part = 1) = 0;
    /// Lets a piece come, or leaves it out, beside the others.
    virtual void SetPart(const game::SoundId& name, float part, float duration) = 0;
    virtual void Fade(float endValue, float duration) = 0;
    /// Goes back to the volume that each piece began with.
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

/// What quiets the world for a while.
enum class EDuckingCause {
    Ability,
    NearDeath,
    MatchEnd,
};

/// Makes sounds and music quieter. Of several causes at a time the lowest volume holds. Durations are seconds, of the
/// music.
class IAudioDucking {
public:
    virtual ~IAudioDucking() = default;
    virtual void Lower(EDuckingCause cause, float soundVolume, float musicVolume, float duration) = 0;
    /// Ends a cause; does nothing when it isn't there.
    virtual void Raise(EDuckingCause cause, float duration) = 0;
};

/// Lets one sound take over from all others for a while, as that of an ability. Durations are seconds.
class ISoundPlayerWithFade {
public:
    virtual ~ISoundPlayerWithFade() = default;
    virtual void FadeSoundAndMusic(float soundVolume, float musicVolume, float duration) = 0;
    /// Plays in place of what was played before.
    virtual void PlayWithFade(const AudioClipEntry& clipEntry, bool loop, bool fade, float duration) = 0;
    virtual void StopWithFade(bool fade, float duration) = 0;
    virtual void GetBackSoundAndMusic() = 0;
};

/// The player's volumes, from 0 to 1, and what it listens by. They hold at once; Save keeps them for the next start.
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
