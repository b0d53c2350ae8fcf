/*
 * Builds a spawn point from a position, rotation and scale, turning the z axis by the rotation
 * once to get its stored forward direction.
 */
#include "game/scenes/GameSceneConfigData.h"

#include "core/math/QuaternionUtility.h"

namespace game {

SpawnPointInfo::SpawnPointInfo(const core::Vector3& position, const core::Quaternion& rotation,
                               const core::Vector3& localScale)
    : _position(position),
      _forward(core::QuaternionUtility::Rotate(rotation, {0, 0, 1})),
      _localScale(localScale),
      _tempQuaternion{rotation.x(), rotation.y(), rotation.z(), rotation.w()} {}

} // namespace game
