#pragma once

#include "core/ids/Ids.h"
#include "shell/audio/Sounds.h"

#include <variant>

namespace battle {

/// What is heard of a match, at a place.
struct GamePlaySoundInfo {
    std::variant<game::SoundId, shell::AudioClipEntry> Sound;
    core::Vector3 Position;
    core::EntityId PlayerId = {}; // whose sound it is; null when it belongs to nobody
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

/// What the local player can't see is quieter.
class IGamePlaySoundController {
public:
    virtual ~IGamePlaySoundController() = default;
    virtual platform::Voice Play(const GamePlaySoundInfo& soundInfo) = 0;
    /// Plays one of the sounds of that kind, as loud as it is.
    virtual platform::Voice Play(ECoreAudioClipKind clipKind, const core::Vector3& position) = 0;
};

} // namespace battle
