#pragma once

#include "battle/cameras/Cameras.h"
#include "battle/players/LocalPlayer.h"
#include "battle/weapons/WeaponViews.h"
#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "physics/queries/IPhysAPI.h"
#include "platform/effects/Ribbons.h"
#include "platform/host/Host.h"

namespace battle {

struct LaserSightSettings {
    static constexpr const char* ConfigName = "LaserSightSettings";

    /// How much the beam follows the weapon instead of the crosshair, from 0 to 1, depending on the angle between them
    /// in degrees. The beam normally shows where shots will hit, but at large angles it swings away with the weapon.
    core::CustomCurve LaserFromViewDirToWeaponDirCurve = core::CustomCurve::EaseInOut(12, 0, 35, 1);
};
BOOST_DESCRIBE_STRUCT(LaserSightSettings, (), (LaserFromViewDirToWeaponDirCurve))

/// Shows the local player's laser beam, and its dot on whatever it hits. Hides both if nothing is within 100 metres.
class LaserSightController final : public core::Implements<core::ILateUpdatable> {
public:
    LaserSightController(platform::Host& host, const LaserSightSettings& settings, const IMainCameraProvider& camera,
                         const ILocalPlayerProvider& localPlayer, const IWeaponViewProvider& weapons,
                         const core::EntitiesContext& entities, const physics::IPhysAPI& physics);

    void LateUpdate(float deltaTime) override;

private:
    /// Returns the ray of the beam, which is a blend of the crosshair's ray and the laser's own.
    core::Ray Aim(const platform::SceneObject& laser) const;

    const LaserSightSettings& _settings;
    const IMainCameraProvider& _camera;
    const ILocalPlayerProvider& _localPlayer;
    const IWeaponViewProvider& _weapons;
    const core::EntitiesContext& _entities;
    const physics::IPhysAPI& _physics;
    const int _layers;
    platform::Handle<platform::SceneObject> _dot;
    platform::Handle<platform::Line> _beam;
};

} // namespace battle
