#include "content/Balance.h"

#include "core/math/Angles.h"
#include "core/math/Geometry.h"
#include "inventory/ItemsConst.h"
#include "match/GameSettings.h"
#include "weapons/WeaponPower.h"

#include <cmath>
#include <fmt/format.h>

namespace content {

namespace {

using inventory::EWeaponType;
using inventory::WeaponItem;

/// Returns the share of bullets that hit. Each bullet is rotated by the full spread angle about a random axis. If that
/// axis is almost parallel to the shot, the bullet hardly strays.
float HitChance(float spread, float distance) {
    constexpr float BodyRadius = 0.45f; // metres
    const float hit = std::atan(BodyRadius / distance);
    const float most = spread / core::DegreesPerRadian;
    if (most <= hit) {
        return 1;
    }
    const float widest = std::sin(hit / 2) / std::sin(most / 2);
    return 1 - std::sqrt(1 - widest * widest);
}

/// The spread of a weapon over a series of shots.
class Spread {
public:
    Spread(const WeaponItem& weapon, const weapons::WeaponsSettings& settings) : _weapon(weapon), _settings(settings) {}

    /// Returns the spread of the next shot, `pause` seconds after the last. An aimed shot only strays because of the
    /// recoil of earlier shots. Shotguns are always fired from the hip.
    float Next(float pause) {
        const float running = _weapon.Accuracy[1];
        const float recoil = _weapon.Accuracy[4];
        const float hold = _weapon.Accuracy[5]; // seconds before the recoil begins to wear off
        const float stabilization = _weapon.Accuracy[6];
        _recoil = std::max(_recoil - std::max(pause - hold, 0.0f) * running * stabilization, 0.0f);
        const float before = std::exchange(_recoil, std::min(_recoil + running * recoil, _settings.RecoilLimit));
        return _weapon.Type == EWeaponType::Shotgun ? _weapon.Accuracy[0] + before
                                                    : before * _settings.AccuracyAimingModifier;
    }

private:
    const WeaponItem& _weapon;
    const weapons::WeaponsSettings& _settings;
    float _recoil = 0;
};

float ReloadSeconds(const CombatRecords& records, const WeaponItem& weapon) {
    for (const inventory::WeaponAnimationDuration& row : records.animations.List) {
        if (row.WeaponId == weapon.ParentId) {
            return weapon.ReloadingAnimationTime + row.ReloadingOneShell * static_cast<float>(weapon.Magazine) +
                   row.ReloadingStop;
        }
    }
    return weapon.ReloadingAnimationTime;
}

} // namespace

CombatRecords::CombatRecords(const core::IConfigReader& records)
    : arsenal(records.GetData<inventory::InventoryDatabase>(inventory::InventoryDatabase::Name())),
      animations(records.GetData<inventory::WeaponAnimationDurationDatabaseAsset>()),
      characters(records.GetData<players::CharacterModelDatabaseAssets>()),
      settings(records.GetData<match::GameSettings>()._weaponsSettings) {}

std::optional<float> SecondsToKill(const CombatRecords& records, const WeaponItem& weapon, float distance) {
    if (distance > weapon.Distance) {
        return {};
    }
    const float pause = 60 / weapon.FireRate;
    const inventory::InventoryDatabase& arsenal = records.arsenal;
    float left = records.characters.Characters.front().HealthMaximum + static_cast<float>(arsenal.Armor.front().Amount);
    if (weapon.Type == EWeaponType::Melee) {
        constexpr float Recovery = 0.21f; // seconds after each swing
        return weapon.MeleeApplyDelay + (std::ceil(left / weapon.Damage) - 1) * (pause + Recovery);
    }
    const auto blast = std::ranges::find(arsenal.Explosives, inventory::ItemId(weapon.ExplosiveItem),
                                         &inventory::ExplosiveItem::ParentId);
    const float blastDamage = blast == arsenal.Explosives.end() ? 0 : weapons::DirectHitBlastDamage(*blast);

    Spread spread(weapon, records.settings);
    constexpr float MaxSeconds = 600; // edited weapons may do no damage
    float seconds = distance / weapon.ProjectileSpeed;
    for (int32_t shot = 1; seconds < MaxSeconds; ++shot) {
        left -= HitChance(spread.Next(pause), distance) * weapon.Damage * static_cast<float>(weapon.BulletsInSpread) +
                blastDamage;
        if (left <= 0) {
            return seconds;
        }
        seconds += shot % weapon.Magazine == 0 ? ReloadSeconds(records, weapon) : pause;
    }
    return {};
}

std::string BalanceTable(const core::IConfigReader& records) {
    const CombatRecords combat(records);
    constexpr float Distances[] = {1.5f, 15, 50}; // metres
    std::string table = fmt::format("{:<26}", "seconds to kill at");
    for (const float distance : Distances) {
        table += fmt::format("{:>7} m", distance);
    }
    table += '\n';
    for (const WeaponItem& weapon : combat.arsenal.Weapons) {
        table += fmt::format("{:<26}", weapon.ParentId.ToText());
        for (const float distance : Distances) {
            const std::optional<float> seconds = SecondsToKill(combat, weapon, distance);
            table += seconds ? fmt::format("{:>9.2f}", *seconds) : fmt::format("{:>9}", "-");
        }
        table += '\n';
    }
    return table;
}

} // namespace content
