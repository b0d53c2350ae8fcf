#pragma once

#include <boost/describe.hpp>

#include <cstdint>
#include <string>

namespace weapons {

/// Settings for all weapons. Times are in seconds, distances in metres, angles in degrees.
struct WeaponsSettings {
    static constexpr std::string_view Unused[] = {"BulletContactEffectVisibleDistance", "QuickAttackDegreesArea"};

    float MovementSpeedAimingMultiplier = 0.75f;
    bool BulletMagnetism = true;
    float BulletMagnetismDistance = 6; // closer targets don't attract bullets
    bool AimingAssist = true;
    float AccuracyAimingModifier = 0.25f;
    float AccuracyLimit = 45;
    float RecoilLimit = 45;
    bool AccuracyEnabled = true;
    float TargetCaptureTime = 1.5f;
    float PlayersInAimProviderRefreshRate = 0.2f;
    float PlayersInAimProviderTargetRadius = 0.4f;
    float RocketLauncherBulletLifeTime = 5;
    float RocketLauncherPlayerSpeedMultiplier = 0.7f;
    std::string RocketLauncherBulletTemplate; // the appearance of rockets
    float ShotEffectVisibleDistance = 60;
    float QuickAttackDistance = 1;
    int32_t CountOfMagazinesAtStart = 5; // ammunition in reserve at the start, in magazines
    int32_t MaxAmmoInWeapon = 200;       // maximum number of rounds in reserve
    // Thrown grenades:
    float Restitution = 0.4f;
    float Friction = 1;
    float VelocityMultiplier = 0.1f; // fraction of the thrower's velocity that is added to a grenade's
    float LifeTime = 3;
    float ThrowStrength = 10;
    float ThrowAngle = 0;
    // Cheats:
    bool UnlimitedInventoryAmmo = false;
    bool UnlimitedMagazineAmmo = false;
};
BOOST_DESCRIBE_STRUCT(WeaponsSettings, (),
                      (MovementSpeedAimingMultiplier, BulletMagnetism, BulletMagnetismDistance, AimingAssist,
                       AccuracyAimingModifier, AccuracyLimit, RecoilLimit, AccuracyEnabled, TargetCaptureTime,
                       PlayersInAimProviderRefreshRate, PlayersInAimProviderTargetRadius, RocketLauncherBulletLifeTime,
                       RocketLauncherPlayerSpeedMultiplier, RocketLauncherBulletTemplate, ShotEffectVisibleDistance,
                       QuickAttackDistance, CountOfMagazinesAtStart, MaxAmmoInWeapon, Restitution, Friction,
                       VelocityMultiplier, LifeTime, ThrowStrength, ThrowAngle, UnlimitedInventoryAmmo,
                       UnlimitedMagazineAmmo))

} // namespace weapons
