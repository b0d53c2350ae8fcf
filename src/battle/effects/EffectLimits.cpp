/*
 * Decides for each impact effect whether it may still appear, given how many of the same kind were
 * shown nearby a moment ago. TryAdd first forgets expired entries, then picks the limit and radius
 * for the current quality level and counts what is left. Only accepted effects are remembered, so
 * refused ones never use up the limit.
 */
#include "battle/effects/EffectLimits.h"

#include <algorithm>

namespace battle {

EffectLimit& EffectLimitSettings::GetLimit(EBulletEffectQuality quality) {
    // Throws on an empty list, because the fallback reads the first entry; Fault reports such a
    // record.
    const auto found = std::ranges::find(Limits, quality, &LevelLimitPair::Quality);
    return found == Limits.end() ? Limits.at(0).Limit : found->Limit;
}

EffectLimit& BulletEffectLimiter::Limits() {
    const int quality = _settings.Data().QualitySettings;
    const int highest = static_cast<int>(EBulletEffectQuality::Ultra);
    // A negative setting selects Ultra, and values above Ultra are capped to it, so the cast
    // always gives a declared level.
    return _limits.GetLimit(static_cast<EBulletEffectQuality>(quality < 0 ? highest : std::min(quality, highest)));
}

bool BulletEffectLimiter::TryAdd(const core::Vector3& point, bool isOwn, ETypeEffect type) {
    constexpr double Seconds = 0.5; // time for which an effect counts towards the limit
    const double now = _clock.GameSeconds();
    std::erase_if(_shown, [=](const Shown& shown) { return shown.end < now; });

    const EffectLimit& limits = Limits();
    const auto [most, radius] =
        type == ETypeEffect::Blood ? std::pair(limits.DifficultEffectLimitBlood, limits.DifficultEffectLimitBloodRadius)
        : type == ETypeEffect::DeathBlood
            ? std::pair(limits.DifficultEffectLimitBloodDeath, limits.DifficultEffectLimitBloodDeathRadius)
            : std::pair(limits.DifficultEffectLimit, limits.DifficultEffectLimitRadius);
    const auto near = std::ranges::count_if(_shown, [&, radius = radius](const Shown& shown) {
        return shown.type == type && shown.point.distance(point) < radius;
    });
    // The counter only advances for other players' shots, and does so even if the limit then
    // refuses the effect. With a value of 4, shots 4, 8 and 12 pass. The lower bound of 1 prevents
    // a division by zero.
    const bool isSampled = isOwn || ++_othersShots % std::max(limits.NonPlayerParticalSpawn, 1) == 0;
    // With a limit of 8, the ninth effect nearby still appears, since 8 is not more than 8, and
    // the tenth is refused.
    if (near > most || !isSampled) {
        return false;
    }
    _shown.push_back({point, type, now + Seconds});
    return true;
}

} // namespace battle
