#pragma once

#include "core/math/CustomCurve.h"
#include "game/ids/ViewIds.h"

#include <boost/describe.hpp>

#include <vector>

// Camera shakes. Positions are in metres, orientations in degrees of pitch, yaw and roll.

namespace battle {

/// A shift or rotation that follows smooth noise.
struct NoiseParameters {
    float Frequency = 0; // waves per second
    // The strength, as a function of the multiplier passed to Shake.
    core::CustomCurve Amplitude = core::CustomCurve::EaseInOut(0, 1, 1, 0);
    float X = 1;
    float Y = 1;
    float Z = 1;
};
BOOST_DESCRIBE_STRUCT(NoiseParameters, (), (Frequency, Amplitude, X, Y, Z))

/// A shift or rotation that follows fixed curves over the duration of the shake.
struct CurveParameters {
    static core::CustomCurve Linear() { return core::CustomCurve({{0, 0, 1, 1}, {1, 1, 1, 1}}); }

    core::CustomCurve X = Linear();
    core::CustomCurve Y = Linear();
    core::CustomCurve Z = Linear();
};
BOOST_DESCRIBE_STRUCT(CurveParameters, (), (X, Y, Z))

template <class TParameters>
struct ShakeCameraItem {
    game::ShakeId _shakeId;
    float _duration = 1;                                                   // seconds
    core::CustomCurve _falloff = core::CustomCurve::EaseInOut(0, 1, 1, 0); // x is the elapsed fraction of _duration
    TParameters Position;
    TParameters Orientation;

    const game::ShakeId& RowId() const { return _shakeId; }
    BOOST_DESCRIBE_CLASS(ShakeCameraItem, (), (_shakeId, _duration, _falloff, Position, Orientation), (), ())
};
using ShakeCameraNoiseItem = ShakeCameraItem<NoiseParameters>;
using ShakeCameraCurveItem = ShakeCameraItem<CurveParameters>;

/// The shakes that can be played. Their ids must be unique across both lists.
struct ShakeCameraItemsDatabaseAssets {
    static constexpr const char* ConfigName = "Shakes";
    static constexpr const char* ConfigKindFolder = "Cameras";

    std::vector<ShakeCameraNoiseItem> Noise;
    std::vector<ShakeCameraCurveItem> Curves;
};
BOOST_DESCRIBE_STRUCT(ShakeCameraItemsDatabaseAssets, (), (Noise, Curves))

} // namespace battle
