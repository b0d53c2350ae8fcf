#pragma once

#include "core/math/Vectors.h"
#include "core/time/HostClock.h"
#include "shell/settings/Settings.h"

#include <vector>

// Where many shots strike, not each of them is shown.

namespace battle {

enum class EBulletEffectQuality { Low, Medium, High, Ultra };
BOOST_DESCRIBE_ENUM(EBulletEffectQuality, Low, Medium, High, Ultra)

enum class ETypeEffect { Blood, DeathBlood, Other };

/// How many effects of each kind are seen at once within how many metres of each other.
struct EffectLimit {
    static constexpr double LeastValue = 0;

    int32_t DifficultEffectLimit = 8; // on what is no player
    float DifficultEffectLimitRadius = 10;
    int32_t DifficultEffectLimitBlood = 4;
    float DifficultEffectLimitBloodRadius = 3;
    int32_t DifficultEffectLimitBloodDeath = 4;
    float DifficultEffectLimitBloodDeathRadius = 3;
    int32_t NonPlayerParticalSpawn = 4; // of others' shots, each so many-th is shown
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

/// The record "EffectLimits", written by hand in data/Configs/Effects. What it doesn't name has its first limits.
struct EffectLimitSettings {
    static constexpr const char* ConfigName = "EffectLimits";
    static constexpr const char* ConfigKindFolder = "Effects";
    static constexpr double LeastValue = 0;

    std::vector<LevelLimitPair> Limits;
    float MaxPenetrationDecalDistance = 5; // metres from a body to the wall that its blood reaches

    std::string Fault() const { return Limits.empty() ? "Limits: expected a level" : ""; }
    EffectLimit& GetLimit(EBulletEffectQuality quality);
};
BOOST_DESCRIBE_STRUCT(EffectLimitSettings, (), (Limits, MaxPenetrationDecalDistance))

class BulletEffectLimiter final {
public:
    BulletEffectLimiter(EffectLimitSettings& limits, shell::IGameSettingsProvider& settings,
                        const core::HostClock& clock)
        : _limits(limits), _settings(settings), _clock(clock) {
        constexpr size_t Most = 256; // a fight has no time to ask for memory
        _shown.reserve(Most);
    }

    /// Whether one more may be seen there. If so, it counts for as long as it is.
    bool TryAdd(const core::Vector3& point, bool isOwn, ETypeEffect type);
    /// The limits of the present quality.
    EffectLimit& Limits();
    float MaxPenetrationDecalDistance() const { return _limits.MaxPenetrationDecalDistance; }

private:
    struct Shown {
        core::Vector3 point;
        ETypeEffect type;
        double end; // in seconds of the game
    };

    EffectLimitSettings& _limits;
    shell::IGameSettingsProvider& _settings;
    const core::HostClock& _clock;
    std::vector<Shown> _shown;
    int32_t _othersShots = 0;
};

} // namespace battle
