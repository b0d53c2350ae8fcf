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

/// The sounds for one kind of event. Each time, one of them is chosen at random.
template <class Kind>
struct SoundBinding {
    Kind ClipKind{};
    std::vector<AudioClipEntry> Entries;

    BOOST_DESCRIBE_CLASS(SoundBinding, (), (ClipKind, Entries), (), ())
};

/// Limits how many sounds of one group play at a time.
struct AudioPoolSettings {
    std::string Name;
    int32_t BufferSize = 1;
    float MaxDistance = 20;          // metres, for sounds without a distance of their own
    bool StrictExceptionMode = true; // logs a warning when all slots are in use
};
BOOST_DESCRIBE_STRUCT(AudioPoolSettings, (), (Name, BufferSize, MaxDistance, StrictExceptionMode))

struct VolumeSettings {
    /// Converts the player's volume (0 to 1) to decibels. Each halving lowers the sound by about 12 dB.
    core::CustomCurve VolumeToDecibels{
        {{0, -80, 0, 500}, {0.1f, -40, 174, 174}, {0.25f, -24, 69, 69}, {0.5f, -12, 35, 35}, {1, 0, 17, 0}}};
    float DefaultMusicVolume = 0.6f;
    float DefaultSoundVolume = 1;
    float EnvironmentMusicMultiplier = 0.75f; // relative to the music volume
};
BOOST_DESCRIBE_STRUCT(VolumeSettings, (),
                      (VolumeToDecibels, DefaultMusicVolume, DefaultSoundVolume, EnvironmentMusicMultiplier))

/// The record "AudioSettings": all named sounds, and how many may play at a time.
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
