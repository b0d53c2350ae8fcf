#pragma once

#include "core/ids/Ids.h"
#include "shell/audio/Sounds.h"

#include <variant>

namespace battle {

/// A match sound and its position.
struct GamePlaySoundInfo {
    std::variant<game::SoundId, shell::AudioClipEntry> Sound;
    core::Vector3 Position;
    core::EntityId PlayerId = {}; // the player who causes the sound, or null
    std::optional<float> MaxDistance = {};
    float Volume = 1;
    float DistanceMultiplier = 1;
};

enum class ECoreAudioClipKind {
    Nothing = 0,
    ImpactConcrete = 1,
    ImpactMetal = 2,
    ImpactWood = 3,
    ImpactDirt = 4,
    ImpactSand = 5,
    ImpactGlass = 6,
    ImpactFromEnergyBullet = 7,
    ImpactFromRocketBullet = 8,
    ImpactTextile = 9,
    FlyingBullet = 10,
    EnergeticFlyingBullet = 11,
    RocketFlyingBullet = 11
};
BOOST_DESCRIBE_ENUM(ECoreAudioClipKind, Nothing, ImpactConcrete, ImpactMetal, ImpactWood, ImpactDirt, ImpactSand,
                    ImpactGlass, ImpactFromEnergyBullet, ImpactFromRocketBullet, ImpactTextile, FlyingBullet,
                    EnergeticFlyingBullet, RocketFlyingBullet)

/// Plays match sounds. Unless noted otherwise, sounds behind walls and sounds of other players are quieter.
class IGamePlaySoundController {
public:
    virtual ~IGamePlaySoundController() = default;
    virtual platform::Voice Play(const GamePlaySoundInfo& soundInfo) = 0;
    /// Plays a sound of this kind at its configured volume, even if it is behind a wall.
    virtual platform::Voice Play(ECoreAudioClipKind clipKind, const core::Vector3& position) = 0;
};

} // namespace battle
