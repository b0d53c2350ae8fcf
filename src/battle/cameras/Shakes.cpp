/*
 * Turns shake requests into movement of the view. Shake looks up the item by id, fixes its
 * strength and stores both with the start time as a record. Shift then sums the offset and turn of
 * the records still running, each scaled by its falloff curve, and applies the sum to the view it
 * is given. Noise items take their motion from PerlinNoise and curve items from their own curves.
 * Shift leaves the records alone, so finished ones stay in the list until a later Shake drops
 * them.
 */
#include "battle/cameras/Shakes.h"

#include "core/logging/Logger.h"

#include <algorithm>
#include <array>
#include <numeric>

namespace battle {

namespace {

/// The usual permutation for Perlin noise. Only the lowest bit of each number is used here.
constexpr std::array<uint8_t, 256> Permutation{
    151, 160, 137, 91,  90,  15,  131, 13,  201, 95,  96,  53,  194, 233, 7,   225, 140, 36,  103, 30,  69,  142,
    8,   99,  37,  240, 21,  10,  23,  190, 6,   148, 247, 120, 234, 75,  0,   26,  197, 62,  94,  252, 219, 203,
    117, 35,  11,  32,  57,  177, 33,  88,  237, 149, 56,  87,  174, 20,  125, 136, 171, 168, 68,  175, 74,  165,
    71,  134, 139, 48,  27,  166, 77,  146, 158, 231, 83,  111, 229, 122, 60,  211, 133, 230, 220, 105, 92,  41,
    55,  46,  245, 40,  244, 102, 143, 54,  65,  25,  63,  161, 1,   216, 80,  73,  209, 76,  132, 187, 208, 89,
    18,  169, 200, 196, 135, 130, 116, 188, 159, 86,  164, 100, 109, 198, 173, 186, 3,   64,  52,  217, 226, 250,
    124, 123, 5,   202, 38,  147, 118, 126, 255, 82,  85,  212, 207, 206, 59,  227, 47,  16,  58,  17,  182, 189,
    28,  42,  223, 183, 170, 213, 119, 248, 152, 2,   44,  154, 163, 70,  221, 153, 101, 155, 167, 43,  172, 9,
    129, 22,  39,  253, 19,  98,  108, 110, 79,  113, 224, 232, 178, 185, 112, 104, 218, 246, 97,  228, 251, 34,
    242, 193, 238, 210, 144, 12,  191, 179, 162, 241, 81,  51,  145, 235, 249, 14,  239, 107, 49,  192, 214, 31,
    181, 199, 106, 157, 184, 84,  204, 176, 115, 121, 50,  45,  127, 4,   150, 254, 138, 236, 205, 93,  222, 114,
    67,  29,  24,  72,  243, 141, 128, 195, 78,  66,  215, 61,  156, 180};

} // namespace

// Blends two slopes, one for each whole number around x, whose signs depend on the table. Halfway
// between an even entry on the left and an odd one on the right, both slopes give 0.5, so the
// blend is 0.5 and doubling it gives the upper limit of 1.
float PerlinNoise(float x) {
    const int whole = static_cast<int>(x);
    const float fraction = x - static_cast<float>(whole);
    const auto gradient = [](int cell, float distance) {
        // The mask keeps the index within the table: cell 256 uses entry 0 again, so the noise
        // repeats after 256 cells.
        return Permutation[static_cast<size_t>(cell & 255)] % 2 == 0 ? distance : -distance;
    };
    // Rises from 0 to 1 with no slope at either end, so the noise passes whole numbers without a
    // kink.
    const float fade = fraction * fraction * fraction * (fraction * (fraction * 6 - 15) + 10);
    return 2 * std::lerp(gradient(whole, fraction), gradient(whole + 1, fraction - 1), fade);
}

RigShakeCameraController::RigShakeCameraController(const ShakeCameraItemsDatabaseAssets& items,
                                                   const core::HostClock& clock)
    : _clock(clock) {
    // The dictionary holds pointers to the items, so the assets must stay in place for as long as
    // the controller is used.
    for (const ShakeCameraNoiseItem& item : items.Noise) {
        _items.Add(item._shakeId, &item);
    }
    for (const ShakeCameraCurveItem& item : items.Curves) {
        _items.Add(item._shakeId, &item);
    }
}

void RigShakeCameraController::Shake(const game::ShakeId& shakeId, float multiplier, bool isRandomize) {
    const Item* item = _items.Find(shakeId);
    if (!item) {
        core::Logger::LogError("There is no shake {0}", shakeId);
        return;
    }
    // Shift divides by the duration, so zero must not get into the records. The negated comparison
    // also rejects NaN.
    if (std::visit([](const auto* shake) { return !(shake->_duration > 0); }, *item)) {
        core::Logger::LogError("The shake {0} has no duration", shakeId);
        return;
    }
    const double now = _clock.GameSeconds();
    const auto isOver = [now](const Record& record) {
        return std::visit([&](const auto* shake) { return shake->_duration < now - record.Timestamp; }, record.Shake);
    };
    std::erase_if(_records, isOver);

    // Curve shakes keep this plain multiplier on all axes and ignore `isRandomize`; noise shakes
    // replace it below.
    Record record{now, *item, {{multiplier, multiplier, multiplier}, {multiplier, multiplier, multiplier}}};
    if (const auto* noise = std::get_if<const ShakeCameraNoiseItem*>(item)) {
        record.Strength = {AmplitudeOf((*noise)->Position, multiplier, isRandomize),
                           AmplitudeOf((*noise)->Orientation, multiplier, isRandomize)};
    }
    _records.push_back(record);
}

core::Vector3 RigShakeCameraController::AmplitudeOf(const NoiseParameters& parameters, float multiplier,
                                                    bool isRandomize) {
    core::Vector3 axes(parameters.X, parameters.Y, parameters.Z);
    for (int axis = 0; isRandomize && axis < 3; ++axis) {
        // Maps a draw between 0 and 1 to a factor between -1 and 1, so 0.25 becomes -0.5. It is
        // drawn once per shake and axis, which keeps the direction steady while the shake lasts.
        axes[axis] *= static_cast<float>(2 * _random.NextDouble() - 1);
    }
    return axes * parameters.Amplitude.Evaluate(multiplier);
}

// All axes share one noise value, so a noise shake swings along a line whose direction comes from
// its strength.
static core::Vector3 Along(const NoiseParameters& parameters, float noiseTime, float) {
    const float noise = PerlinNoise(parameters.Frequency * noiseTime);
    return {noise, noise, noise};
}

static core::Vector3 Along(const CurveParameters& curves, float, float age) {
    return {curves.X.Evaluate(age), curves.Y.Evaluate(age), curves.Z.Evaluate(age)};
}

void RigShakeCameraController::Shift(platform::RigView& view, float noiseTime) const {
    core::Vector3 offset;
    core::Vector3 turn;
    for (const Record& record : _records) {
        std::visit(
            [&](const auto* shake) {
                // The age is a fraction of the duration: 0.1 s into a shake of 0.4 s it is 0.25.
                // The times are subtracted as doubles, because a float would lose precision in a
                // long game.
                const auto age = static_cast<float>((_clock.GameSeconds() - record.Timestamp) / shake->_duration);
                if (age <= 1) {
                    const float falloff = shake->_falloff.Evaluate(age);
                    offset += Along(shake->Position, noiseTime, age) * record.Strength.Position * falloff;
                    turn += Along(shake->Orientation, noiseTime, age) * record.Strength.Orientation * falloff;
                }
            },
            record.Shake);
    }
    if (!_records.empty()) {
        view.Shift(offset, turn);
    }
}

} // namespace battle
