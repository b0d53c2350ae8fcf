/*
 * Builds a spawn point, storing as forward the +Z axis turned by the rotation, and the rotation
 * itself in x, y, z, w order.
 */
#include "core/config/GameSceneConfigData.h"

#include "core/math/QuaternionUtility.h"

namespace core {

SpawnPointInfo::SpawnPointInfo(const Vector3& position, const Quaternion& rotation, const Vector3& localScale)
    : _position(position),
      _forward(QuaternionUtility::Rotate(rotation, {0, 0, 1})),
      _localScale(localScale),
      _tempQuaternion{rotation.x(), rotation.y(), rotation.z(), rotation.w()} {}

} // namespace core
