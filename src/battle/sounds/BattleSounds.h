#pragma once

#include "battle/sounds/GamePlaySounds.h"
#include "core/collections/Dictionary.h"
#include "game/ids/ItemId.h"
#include "players/registry/Players.h"
#include "shell/audio/AudioSettings.h"

namespace battle {

struct WeaponSounds {
    shell::ClipWithDistance Reloading;
    std::vector<shell::ClipWithDistance> Shoots;
    // Sounds that only the shooter hears when hitting a player.
    std::vector<shell::AudioClipEntry> BodyImpact;
    std::vector<shell::AudioClipEntry> ArmorImpact;
    std::vector<shell::AudioClipEntry> HeadImpact;
    // Sounds of the first-person arms handling the weapon.
    shell::AudioClipEntry Aim;
    shell::AudioClipEntry Inspecting;
    shell::AudioClipEntry Holster;
};
BOOST_DESCRIBE_STRUCT(WeaponSounds, (),
                      (Reloading, Shoots, BodyImpact, ArmorImpact, HeadImpact, Aim, Inspecting, Holster))

struct SkinSounds {
    std::vector<shell::AudioClipEntry> DeathSound;
    std::vector<shell::AudioClipEntry> HurtSound;
    shell::AudioClipEntry LowHealthSound;
    shell::AudioClipEntry LowStaminaSound;
};
BOOST_DESCRIBE_STRUCT(SkinSounds, (), (DeathSound, HurtSound, LowHealthSound, LowStaminaSound))

/// Factors for the volume of sounds.
struct GamePlaySoundSettings {
    float UnobstructedSoundFade = 0.5f;   // for sounds behind a wall, despite the name
    float NonLocalPlayerSoundFade = 0.8f; // for the sounds of other players who aren't behind a wall
    float FriendsStepsFade = 0.35f;
};
BOOST_DESCRIBE_STRUCT(GamePlaySoundSettings, (), (UnobstructedSoundFade, NonLocalPlayerSoundFade, FriendsStepsFade))

/// How sounds change while the local player is close to death. Durations are in seconds.
struct LowHealthSoundSettings {
    float NormalVolume = 1; // for all sounds once the player has recovered
    float BreathFadeDuration = 0.3f;
    float BreathBackwardDuration = 0.5f;
    float MusicFade = 0.2f;
    float MusicFadeDuration = 0.5f;
    float MusicBackwardDuration = 1.5f;
    float SoundFade = 0.6f;
};
BOOST_DESCRIBE_STRUCT(LowHealthSoundSettings, (),
                      (NormalVolume, BreathFadeDuration, BreathBackwardDuration, MusicFade, MusicFadeDuration,
                       MusicBackwardDuration, SoundFade))

/// The config record "BattleSounds", with the sounds of weapons, players and surfaces.
struct BattleSounds {
    static constexpr const char* ConfigName = "BattleSounds";

    core::Dictionary<game::ItemId, WeaponSounds> Weapons;
    core::Dictionary<game::ItemId, std::vector<shell::ClipWithDistance>> BreakingArmor;
    core::Dictionary<players::SkinId, SkinSounds> Skins;
    std::vector<shell::SoundBinding<ECoreAudioClipKind>> CoreSounds;
    core::Dictionary<std::string, game::SoundId> Ambience; // by map name
    GamePlaySoundSettings GamePlay;
    LowHealthSoundSettings LowHealth;
};
BOOST_DESCRIBE_STRUCT(BattleSounds, (), (Weapons, BreakingArmor, Skins, CoreSounds, Ambience, GamePlay, LowHealth))

} // namespace battle
