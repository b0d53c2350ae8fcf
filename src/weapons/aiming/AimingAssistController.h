#pragma once

#include "core/container/Implements.h"
#include "core/entities/EntitiesContext.h"
#include "players/bodies/Body.h"
#include "weapons/AimingAssist.h"
#include "weapons/WeaponSignals.h"
#include "weapons/WeaponsSettings.h"

namespace weapons {

/// Slows down turning while the aim is close to an enemy, and keeps the view on the main target while the player moves.
class AimingAssistController final : public core::Implements<IAimingAssistController> {
public:
    AimingAssistController(const core::EntitiesContext& entities, const WeaponsSettings& settings)
        : _entities(entities), _settings(settings) {}

    bool IsEnabled() const override { return _settings.AimingAssist; }
    bool IsActive(core::EntityId playerId) const override { return FindActive(playerId) != nullptr; }
    core::Vector2 CorrectLook(core::EntityId playerId, core::Vector2 look) const override;
    core::Vector2 CorrectLookOnAim(core::EntityId playerId) const override;

private:
    /// Returns the player's zones, or null if the player gets no aiming assist.
    AimingZones* FindActive(core::EntityId playerId) const;
    /// Returns the main target if the player is still aiming at it; otherwise null. Enemies remain the main target for
    /// a moment after the player has turned away, or after they have died or taken cover.
    static core::EntityId FindAimedAt(const AimingZones& zones);
    core::Vector2 TurnTo(core::EntityId playerId, core::EntityId targetId) const;

    const core::EntitiesContext& _entities;
    const WeaponsSettings& _settings;
};

/// Turns players towards their target when they start or stop aiming down the sights.
class AimingAssistOnAimLookCorrection final : public core::Implements<IWeaponAimingListener> {
public:
    AimingAssistOnAimLookCorrection(const core::EntitiesContext& entities, const IAimingAssistController& assist)
        : _entities(entities), _assist(assist) {}

    void OnWeaponAiming(const WeaponAimingSignal& signal) override {
        auto* body = _entities.TryGet<players::Body>(signal.PlayerId);
        // The assist turns the eyes to the target. ThirdPersonSights does the same for the third-person camera.
        const bool usesEyes = body && (signal.IsAiming || body->ViewOffset == core::Vector2());
        if (usesEyes && _assist.IsEnabled()) {
            body->Look = body->Look + _assist.CorrectLookOnAim(signal.PlayerId);
        }
    }

private:
    const core::EntitiesContext& _entities;
    const IAimingAssistController& _assist;
};

/// Bends shots towards enemies that they would narrowly miss. Off by default for people who play with a mouse, because
/// they aim well enough without it.
class BulletMagnetismController final : public core::Implements<IBulletMagnetismController> {
public:
    BulletMagnetismController(const core::EntitiesContext& entities, const WeaponsSettings& settings,
                              const players::BodySettings& bodySettings)
        : _entities(entities), _settings(settings), _bodySettings(bodySettings) {}

    bool CanMagnetismBeApplied(const core::Ray& aim, const Weapon& weapon, const AimingZones& zones) const override;
    core::Ray ApplyMagnetism(const core::Ray& aim, const Weapon& weapon, const AimingZones& zones) const override;

private:
    /// Returns the position of the main target or, without one, of the first enemy in the list YellowZone. Returns
    /// nullopt if there is neither.
    std::optional<core::Vector3> FindTarget(const AimingZones& zones) const;

    const core::EntitiesContext& _entities;
    const WeaponsSettings& _settings;
    const players::BodySettings& _bodySettings;
};

} // namespace weapons
