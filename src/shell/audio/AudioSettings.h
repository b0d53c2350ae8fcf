#pragma once

#include "core/math/CustomCurve.h"
#include "shell/audio/Sounds.h"

#include <vector>

namespace shell {

struct SoundEntry {
    game::SoundId SoundId;
    ClipWithDistance AudioClip;
};
BOOST_DESCRIBE_STRUCT(SoundEntry, (), (SoundId, AudioClip))

/// What is heard for one kind of event: any of the entries.
template <class Kind>
struct SoundBinding {
    Kind ClipKind{};
    std::vector<AudioClipEntry> Entries;

    BOOST_DESCRIBE_CLASS(SoundBinding, (), (ClipKind, Entries), (), ())
};

/// How many sounds of one sort are heard at a time.
struct AudioPoolSettings {
    std::string Name;
    int32_t BufferSize = 1;
    float MaxDistance = 20;          // metres, for sounds that bring none of their own
    bool StrictExceptionMode = true; // warns when there is no room left
};
BOOST_DESCRIBE_STRUCT(AudioPoolSettings, (), (Name, BufferSize, MaxDistance, StrictExceptionMode))

struct VolumeSettings {
    /// The decibels for the player's 0 to 1. Every halving takes away as much.
    core::CustomCurve VolumeToDecibels{
        {{0, -80, 0, 500}, {0.1f, -40, 174, 174}, {0.25f, -24, 69, 69}, {0.5f, -12, 35, 35}, {1, 0, 17, 0}}};
    float DefaultMusicVolume = 0.6f;
    float DefaultSoundVolume = 1;
    float EnvironmentMusicMultiplier = 0.75f; // of the music's volume
};
BOOST_DESCRIBE_STRUCT(VolumeSettings, (),
                      (VolumeToDecibels, DefaultMusicVolume, DefaultSoundVolume, EnvironmentMusicMultiplier))

/// The record "AudioSettings": the names of all sounds, and how many are heard at a time.
struct AudioSettings {
    static constexpr const char* ConfigName = "AudioSettings";

    AudioPoolSettings Pool2D{.Name = "2D", .BufferSize = 12};
    AudioPoolSettings Pool3D{.Name = "3D", .BufferSize = 64};
    AudioPoolSettings Music{.Name = "Music", .BufferSize = 4};
    AudioPoolSettings BreathPool{.Name = "Breath"};
    VolumeSettings SettingsController;
    std::vector<SoundEntry> SoundEntries;
    std::vector<SoundBinding<EUiAudioClipKind>> UiSounds;
};
BOOST_DESCRIBE_STRUCT(AudioSettings, (),
                      (Pool2D, Pool3D, Music, BreathPool, SettingsController, SoundEntries, UiSounds))

} // namespace shell
