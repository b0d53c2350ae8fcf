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

/// One-dimensional gradient noise: between -1 and 1, and 0 at whole numbers.
float PerlinNoise(float x);

/// Shakes the view, whichever camera is active. Simultaneous shakes add up.
class RigShakeCameraController final : public core::Implements<players::IShakeCameraController> {
public:
    RigShakeCameraController(const ShakeCameraItemsDatabaseAssets& items, const core::HostClock& clock);

    /// Shakes the view. For noise shakes, the Amplitude curves turn `multiplier` into the strength: shots pass a
    /// strength, explosions pass the player's distance from them, as a fraction of the explosion's range, and landings
    /// and sprint steps pass 0. For curve shakes, `multiplier` is the strength itself. Logs an error if the id is
    /// unknown.
    void Shake(const game::ShakeId& shakeId, float multiplier, bool isRandomize) override;

    /// Applies all current shakes to a view. `noiseTime` is how long the noise has been running in this view, in
    /// seconds.
    void Shift(platform::RigView& view, float noiseTime) const;

private:
    using Item = std::variant<const ShakeCameraNoiseItem*, const ShakeCameraCurveItem*>;

    struct Amplitudes {
        core::Vector3 Position;
        core::Vector3 Orientation;
    };
    struct Record {
        double Timestamp; // game time in seconds at which the shake started
        Item Shake;
        Amplitudes Strength;
    };

    core::Vector3 AmplitudeOf(const NoiseParameters& parameters, float multiplier, bool isRandomize);

    const core::HostClock& _clock;
    core::Dictionary<game::ShakeId, Item> _items;
    std::vector<Record> _records;
    core::Random _random{1}; // only for visual effects
};

} // namespace battle
