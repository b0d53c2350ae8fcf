#pragma once

#include "core/ids/TextId.h"
#include "core/math/Vectors.h"

#include <boost/describe.hpp>

// What movement asks of those who show it. All of it may be absent.

namespace players {

enum class EAnimationState { Idle, Dead, Jump, Walk, Run, IsAirdrop, IsFalling };
BOOST_DESCRIBE_ENUM(EAnimationState, Idle, Dead, Jump, Walk, Run, IsAirdrop, IsFalling)

/// Component: the animators that show one player.
struct AnimatorViewsCollection;

class IAnimatorController {
public:
    virtual ~IAnimatorController() = default;
    virtual void SetPlayerState(AnimatorViewsCollection& animators, EAnimationState state) = 0;
    virtual void SetMoveDirection(AnimatorViewsCollection& animators, const core::Vector3& direction) = 0;
    virtual void SetLookPoint(AnimatorViewsCollection& animators, const core::Vector3& point) = 0;
};

using ShakeId = core::TextId<struct ShakeIdTag>;

class IShakeCameraController {
public:
    virtual ~IShakeCameraController() = default;
    virtual void Shake(const ShakeId& shakeId, float multiplier, bool isRandomize) = 0;
};

} // namespace players
