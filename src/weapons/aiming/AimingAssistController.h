#pragma once

#include "core/container/Implements.h"
#include "core/entities/EntitiesContext.h"
#include "players/bodies/Body.h"
#include "weapons/AimingAssist.h"
#include "weapons/WeaponSignals.h"
#include "weapons/WeaponsSettings.h"

namespace weapons {

/// Slows the look near enemies, and turns it along with the main target while the player moves.
class AimingAssistController final : public core::Implements<IAimingAssistController> {
public:
    AimingAssistController(const core::EntitiesContext& entities, const WeaponsSettings& settings)
        : _entities(entities), _settings(settings) {}

    bool IsEnabled() const override { return _settings.AimingAssist; }
    bool IsActive(core::EntityId playerId) const override { return FindActive(playerId) != nullptr; }
    core::Vector2 CorrectLook(core::EntityId playerId, core::Vector2 look) const override;
    core::Vector2 CorrectLookOnAim(core::EntityId playerId) const override;

private:
    /// The player's zones; null when the player is not to be helped.
    AimingZones* FindActive(core::EntityId playerId) const;
    core::Vector2 TurnTo(core::EntityId playerId, core::EntityId targetId) const;

    const core::EntitiesContext& _entities;
    const WeaponsSettings& _settings;
};

/// Whoever raises or lowers the sights looks at the target.
class AimingAssistOnAimLookCorrection final : public core::Implements<IWeaponAimingListener> {
public:
    AimingAssistOnAimLookCorrection(const core::EntitiesContext& entities, const IAimingAssistController& assist)
        : _entities(entities), _assist(assist) {}

    void OnWeaponAiming(const WeaponAimingSignal& signal) override {
        auto* body = _entities.TryGet<players::Body>(signal.PlayerId);
        if (body && _assist.IsEnabled()) {
            body->Look = body->Look + _assist.CorrectLookOnAim(signal.PlayerId);
        }
    }

private:
    const core::EntitiesContext& _entities;
    const IAimingAssistController& _assist;
};

/// Bends shots towards who is nearly hit. Who plays with a mouse aims well enough without, and hits what he aims at:
/// for him the assist is off, unless he asks for it.
class BulletMagnetismController final : public core::Implements<IBulletMagnetismController> {
public:
    BulletMagnetismController(const core::EntitiesContext& entities, const WeaponsSettings& settings,
                              const players::BodySettings& bodySettings)
        : _entities(entities), _settings(settings), _bodySettings(bodySettings) {}

    bool CanMagnetismBeApplied(const core::Ray& aim, const Weapon& weapon, const AimingZones& zones) const override;
    core::Ray ApplyMagnetism(const core::Ray& aim, const Weapon& weapon, const AimingZones& zones) const override;

private:
    /// Where the main target stands, or else the first enemy in the yellow zone.
    std::optional<core::Vector3> FindTarget(const AimingZones& zones) const;

    const core::EntitiesContext& _entities;
    const WeaponsSettings& _settings;
    const players::BodySettings& _bodySettings;
};

} // namespace weapons
