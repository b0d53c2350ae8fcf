/*
 * Holds the working values of a damage calculation and keeps a limited log of them in memory.
 * BaseDamageCalculator fills a DamageDebugInfo and hands it to Notify, which stamps the time and
 * stores it.
 */
#pragma once

#include "core/container/Implements.h"
#include "core/ids/Ids.h"
#include "core/time/TimestampProvider.h"

#include <string>
#include <vector>

namespace players {

enum class EHitDamageType { Body, Head };
// New hit types must be listed here too, or Boost.Describe won't know them.
BOOST_DESCRIBE_ENUM(EHitDamageType, Body, Head)

/// The calculation of a hit's damage, for debugging.
struct DamageDebugInfo {
    core::EntityId Dealer;
    core::EntityId Target;
    float TargetHealth = 0; // before the hit
    std::string Weapon;
    double Timestamp = 0;
    float Distance = 0;
    // The multipliers start at 1 so that a step that doesn't apply leaves the product unchanged.
    float DistanceMultiplier = 1;
    bool IsExplosion = false;
    bool IsCritical = false;
    EHitDamageType HitType = EHitDamageType::Body;
    float DamageMultiplier = 1;
    float SharpshooterMultiplier = 1;
    float ResistanceMultiplier = 1;
    // Includes the bonus, but not yet the resistance.
    float BaseDamage = 0;
    float WeaponDamage = 0;
    float BonusDamage = 0;
    float FinalDamage = 0;

    /// ToText and ShortInfo return text with markup for colours and styles.
    std::string ToText() const;
    std::string ShortInfo() const;
};

/// Collects damage calculations. Only bound for debugging.
class IDamageDebugNotifier {
public:
    virtual ~IDamageDebugNotifier() = default;
    virtual const std::vector<DamageDebugInfo>& DamageInfos() const = 0;
    virtual void Notify(DamageDebugInfo info) = 0;
    virtual void Clear() = 0;
};

class DamageDebugNotifier final : public core::Implements<IDamageDebugNotifier> {
public:
    explicit DamageDebugNotifier(const core::ITimeProvider& timeProvider) : _timeProvider(timeProvider) {}

    // Returns the live list, so a later Notify or Clear can invalidate references into it.
    const std::vector<DamageDebugInfo>& DamageInfos() const override { return _damageInfos; }
    void Notify(DamageDebugInfo info) override {
        constexpr size_t MaxInfos = 4000;
        if (_damageInfos.size() >= MaxInfos) {
            // Drops the oldest 1000 entries at once, so the remaining 3000 are moved only once per
            // 1000 new ones.
            _damageInfos.erase(_damageInfos.begin(), _damageInfos.begin() + MaxInfos / 4);
        }
        info.Timestamp = _timeProvider.Realtime();
        _damageInfos.push_back(std::move(info));
    }
    void Clear() override { _damageInfos.clear(); }

private:
    const core::ITimeProvider& _timeProvider;
    std::vector<DamageDebugInfo> _damageInfos;
};

} // namespace players
