#pragma once

#include "core/math/Vectors.h"
#include "core/time/HostClock.h"
#include "shell/settings/Settings.h"

#include <vector>

// Limits the number of impact effects when many shots hit at once.

namespace battle {

enum class EBulletEffectQuality { Low, Medium, High, Ultra };
BOOST_DESCRIBE_ENUM(EBulletEffectQuality, Low, Medium, High, Ultra)

enum class ETypeEffect { Blood, DeathBlood, Other };

/// Limits how many effects of one kind can appear close together. Each kind has a limit and a radius in metres. An
/// effect is skipped if more effects of its kind than the limit have appeared within the radius in the last half
/// second.
struct EffectLimit {
    static constexpr double MinValue = 0;

    int32_t DifficultEffectLimit = 8; // for hits on anything except players
    float DifficultEffectLimitRadius = 10;
    int32_t DifficultEffectLimitBlood = 4;
    float DifficultEffectLimitBloodRadius = 3;
    int32_t DifficultEffectLimitBloodDeath = 4;
    float DifficultEffectLimitBloodDeathRadius = 3;
    int32_t NonPlayerParticalSpawn = 4; // only 1 in this many effects of other players' shots is shown
};
BOOST_DESCRIBE_STRUCT(EffectLimit, (),
                      (DifficultEffectLimit, DifficultEffectLimitRadius, DifficultEffectLimitBlood,
                       DifficultEffectLimitBloodRadius, DifficultEffectLimitBloodDeath,
                       DifficultEffectLimitBloodDeathRadius, NonPlayerParticalSpawn))

struct LevelLimitPair {
    EBulletEffectQuality Quality = EBulletEffectQuality::Low;
    EffectLimit Limit;
};
BOOST_DESCRIBE_STRUCT(LevelLimitPair, (), (Quality, Limit))

/// The record "EffectLimits", edited by hand in data/Configs/Effects. Quality levels without an entry use the first
/// one.
struct EffectLimitSettings {
    static constexpr const char* ConfigName = "EffectLimits";
    static constexpr const char* ConfigKindFolder = "Effects";
    static constexpr double MinValue = 0;

    std::vector<LevelLimitPair> Limits;
    // Maximum distance in metres between a player and the wall that shows the player's blood.
    float MaxPenetrationDecalDistance = 5;

    std::string Fault() const { return Limits.empty() ? "Limits: expected a level" : ""; }
    EffectLimit& GetLimit(EBulletEffectQuality quality);
};
BOOST_DESCRIBE_STRUCT(EffectLimitSettings, (), (Limits, MaxPenetrationDecalDistance))

class BulletEffectLimiter final {
public:
    BulletEffectLimiter(EffectLimitSettings& limits, shell::IGameSettingsProvider& settings,
                        const core::HostClock& clock)
        : _limits(limits), _settings(settings), _clock(clock) {
        constexpr size_t InitialCapacity = 256; // enough to avoid allocations during a fight
        _shown.reserve(InitialCapacity);
    }

    /// Returns whether another effect may be shown here. If so, it counts towards the limit for a moment.
    bool TryAdd(const core::Vector3& point, bool isOwn, ETypeEffect type);
    /// The limits of the current quality level.
    EffectLimit& Limits();
    float MaxPenetrationDecalDistance() const { return _limits.MaxPenetrationDecalDistance; }

private:
    struct Shown {
        core::Vector3 point;
        ETypeEffect type;
        double end; // game time in seconds at which the effect stops counting
    };

    EffectLimitSettings& _limits;
    shell::IGameSettingsProvider& _settings;
    const core::HostClock& _clock;
    std::vector<Shown> _shown;
    int32_t _othersShots = 0;
};

} // namespace battle
