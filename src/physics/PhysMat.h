#pragma once

#include "physics/scene/PhysSceneInfo.h"

#include <btBulletCollisionCommon.h>

namespace physics {

/// A material. Bullet only uses its dynamic friction and its bounciness.
class PhysMatBullet {
public:
    explicit PhysMatBullet(PhysMatInfo info) : _info(std::move(info)) {}

    const PhysMatInfo& Info() const { return _info; }
    void AssignParams(btCollisionObject& object) const {
        object.setFriction(_info.DynamicFriction);
        object.setRestitution(_info.Bounciness);
    }

private:
    PhysMatInfo _info;
};

} // namespace physics
