#pragma once

#include "weapons/Bullets.h"
#include "weapons/HomingBulletMovingSettings.h"

namespace weapons {

/// Moves a bullet in a straight line.
class SlowBulletMovingStrategy final : public core::Implements<IBulletMovingStrategy> {
public:
    SlowBulletMovingStrategy(const core::Ray& ray, float velocity)
        : _position(ray.Origin), _direction(ray.Direction), _velocity(velocity) {}

    const core::Vector3& Position() const override { return _position; }
    const core::Vector3& Direction() const override { return _direction; }
    float Velocity() const override { return _velocity; }
    void Move(float deltaTime) override { _position += _direction * (_velocity * deltaTime); }

private:
    core::Vector3 _position;
    core::Vector3 _direction;
    float _velocity;
};

/// Turns towards its target, faster and faster, while the target is in range and in front of it. Otherwise flies
/// straight on.
class HomingBulletMovingStrategy final : public core::Implements<IBulletMovingStrategy> {
public:
    HomingBulletMovingStrategy(const core::Ray& ray, float velocity, std::shared_ptr<physics::PhysTransform> target,
                               const HomingBulletMovingSettings& settings);

    const core::Vector3& Position() const override { return _position; }
    const core::Vector3& Direction() const override { return _direction; }
    float Velocity() const override { return _velocity; }
    void Move(float deltaTime) override;

private:
    core::Vector3 AimPoint() const;
    void TurnToTarget(float deltaTime);

    const HomingBulletMovingSettings& _settings;
    std::shared_ptr<physics::PhysTransform> _target;
    core::Vector3 _position;
    core::Vector3 _direction;
    float _velocity;
    float _turnSpeed;        // degrees per second
    float _turnAcceleration; // degrees per second squared
};

} // namespace weapons
