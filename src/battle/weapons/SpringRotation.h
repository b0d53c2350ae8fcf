#pragma once

#include "battle/players/LocalPlayer.h"
#include "battle/weapons/WeaponViews.h"
#include "core/mediation/Updatables.h"
#include "weapons/WeaponSignals.h"

namespace battle {

/// Settings for the sway of the weapon, which lags behind when the player turns. The curves are functions of the angle
/// of the sway, in degrees.
struct SpringRotationSettings {
    static constexpr const char* ConfigName = "SpringRotationSettings";
    static constexpr double MinValue = 0;

    core::CustomCurve CurvePrevious = FadingOut(); // fraction of the lag that remains after 1/60 of a second
    core::CustomCurve Curve = FadingOut();         // fraction of the lag that isn't shown
    float AimingMultiplier = 0.15f;

    static core::CustomCurve FadingOut() {
        return core::CustomCurve({{0, 0.9f, -0.02f, -0.02f}, {45, 0, -0.02f, -0.02f}});
    }
};
BOOST_DESCRIBE_STRUCT(SpringRotationSettings, (), (CurvePrevious, Curve, AimingMultiplier))

class SpringRotation final
    : public core::Implements<core::ILateUpdatable, ISpringRotation, weapons::IWeaponAimingListener> {
public:
    SpringRotation(const SpringRotationSettings& settings, const ILocalPlayerProvider& localPlayer)
        : _settings(settings), _localPlayer(localPlayer) {}

    void SetTransform(platform::SceneObject& transform) override;
    void OnWeaponAiming(const weapons::WeaponAimingSignal& signal) override;
    void LateUpdate(float deltaTime) override;

private:
    void Sway(float frames);
    void Bob(float frames);

    const SpringRotationSettings& _settings;
    const ILocalPlayerProvider& _localPlayer;
    platform::Handle<platform::SceneObject> _transform;
    float _amount = 1;
    core::Quaternion _lagging; // rotation in world space that follows the parent with a delay
    float _angle = 0;          // degrees, in the previous frame
    core::Vector3 _defaultPosition;
    float _height = 0; // of the parent, in the previous frame
    float _push = 0;   // displacement in metres, caused by the parent's latest rise or fall
    float _offset = 0;
};

} // namespace battle
