#pragma once

#include "core/math/CustomCurve.h"

#include <boost/describe.hpp>

namespace players {

/// Settings for falling and gliding. Heights are distances from the middle of a player's body to the ground.
struct GlidingSettings {
    bool Enabled = false;
    float FallingSpeed = 9.8f;
    core::CustomCurve FallingVerticalLookRatio;
    float PreventFallingRatio = 0;
    float GlideSpeed = 10;
    float GlideAcceleration = 5;
    float GlideDeceleration = 2.5f;
    float GlideAccelerationByAngleRatio = 0.33f;
    float RotateAngle = 0;
    float HorizontalDamping = 1; // fraction of the sideways tilt left after 1/60 of a second
    float VerticalDamping = 1;
    float HeightToFalling = 5;
    float HeightToGround = 3;
    float HeightFromJump = 1.1f;
    float HeightToGlide = 10;
};
BOOST_DESCRIBE_STRUCT(GlidingSettings, (),
                      (Enabled, FallingSpeed, FallingVerticalLookRatio, PreventFallingRatio, GlideSpeed,
                       GlideAcceleration, GlideDeceleration, GlideAccelerationByAngleRatio, RotateAngle,
                       HorizontalDamping, VerticalDamping, HeightToFalling, HeightToGround, HeightFromJump,
                       HeightToGlide))

} // namespace players
