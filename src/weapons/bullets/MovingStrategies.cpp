/*
 * Steers a homing rocket towards its target. Each Move first turns the direction and then advances
 * the position along it. The turn speed grows while the target is within the seeker's range and
 * cone; otherwise the rocket flies straight on.
 */
#include "weapons/bullets/MovingStrategies.h"

#include "core/math/CustomCurve.h"
#include "core/math/QuaternionUtility.h"
#include "core/math/VectorUtility.h"
#include "players/bodies/Body.h"

namespace weapons {

HomingBulletMovingStrategy::HomingBulletMovingStrategy(const core::Ray& ray, float velocity,
                                                       std::shared_ptr<physics::PhysTransform> target,
                                                       const HomingBulletMovingSettings& settings)
    : _settings(settings),
      _target(std::move(target)),
      _position(ray.Origin),
      _direction(ray.Direction),
      _velocity(velocity),
      _turnSpeed(settings.TurnSpeed) {
    const AccelerationTurnCurve& curve = settings.TurnAcceleration;
    // Evaluated once, from the distance at launch, and then fixed for the whole flight. AimPoint
    // needs _target, which the initializer list has already set.
    _turnAcceleration = core::CustomCurve::EaseInOut(curve.Dist1, curve.Acceleration1, curve.Dist2, curve.Acceleration2)
                            .Evaluate(_position.distance(AimPoint()));
}

core::Vector3 HomingBulletMovingStrategy::AimPoint() const {
    return _target->Position() + players::BodyConst::CenterOffset;
}

void HomingBulletMovingStrategy::Move(float deltaTime) {
    TurnToTarget(deltaTime);
    _position += _direction * (_velocity * deltaTime);
}

void HomingBulletMovingStrategy::TurnToTarget(float deltaTime) {
    const core::Vector3 toTarget = AimPoint() - _position;
    const float angle = core::Vector3Utility::Angle(_direction, toTarget);
    const float distance = toTarget.length();
    // The negated comparison also catches NaN, and ruling out zero protects the division below.
    // The angle is measured from the flight direction, so SeekerCone is half the full opening.
    if (!(distance > 0) || distance >= _settings.SeekerRange || angle >= _settings.SeekerCone) {
        return;
    }
    // The gained speed is never reset. At 90 degrees per second, an acceleration of 60 and a step
    // of 0.1 s, the speed becomes 96 and the turn 9.6 degrees.
    _turnSpeed += _turnAcceleration * deltaTime;
    const float turn = _turnSpeed * deltaTime;
    const core::Vector3 axis = _direction.cross(toTarget);
    // If the rest of the angle fits into this step, the rocket points straight at the target,
    // which avoids swinging past it.
    if (angle <= turn) {
        _direction = toTarget / distance;
    } else if (!axis.isZero()) { // zero if the target is exactly behind the rocket
        _direction = core::QuaternionUtility::Rotate(core::QuaternionUtility::RotationAxisDeg(axis, turn), _direction);
    }
}

} // namespace weapons
