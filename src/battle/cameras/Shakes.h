#pragma once

#include "battle/cameras/ShakeItems.h"
#include "core/collections/Dictionary.h"
#include "core/container/Implements.h"
#include "core/random/Random.h"
#include "core/time/HostClock.h"
#include "platform/rig/Rig.h"
#include "players/movement/MovementViews.h"

#include <variant>

namespace battle {

/// Gradient noise along a line: between -1 and 1, and 0 at whole numbers.
float PerlinNoise(float x);

/// Shakes whatever camera is looked through. Several shakes add up.
class RigShakeCameraController final : public core::Implements<players::IShakeCameraController> {
public:
    RigShakeCameraController(const ShakeCameraItemsDatabaseAssets& items, const core::HostClock& clock);

    /// Shakes the view. For noise the multiplier is where to read the amplitude: 0 the cause was here, 1 it was as far
    /// away as counts. Drawn shakes are so many times as strong. An unknown id is logged and shakes nothing.
    void Shake(const game::ShakeId& shakeId, float multiplier, bool isRandomize) override;

    /// Adds all that shakes now to a view whose own noise has run for so many seconds.
    void Shift(platform::RigView& view, float noiseTime) const;

private:
    using Item = std::variant<const ShakeCameraNoiseItem*, const ShakeCameraCurveItem*>;

    struct Amplitudes {
        core::Vector3 Position;
        core::Vector3 Orientation;
    };
    struct Record {
        double Timestamp; // real seconds
        Item Shake;
        Amplitudes Strength;
    };

    core::Vector3 AmplitudeOf(const NoiseParameters& parameters, float multiplier, bool isRandomize);

    const core::HostClock& _clock;
    core::Dictionary<game::ShakeId, Item> _items;
    std::vector<Record> _records;
    core::Random _random{1}; // only for the eye
};

} // namespace battle
