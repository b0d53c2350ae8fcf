/*
 * Computes a light map by casting rays against boxes. LightOf lays a grid over the extent of the
 * blocks and fills four layers: floor, then ceiling, for the lower and then the upper storey. For
 * each layer a Storey gathers sky and lamp light at the grid points, FillGaps spreads it to points
 * without a result, and the values are appended to one texture, so the order of the loops fixes
 * the layout.
 */
#include "battle/map/MapLight.h"

#include "platform/drawing/flat/Texture.h"

#include <algorithm>
#include <cmath>

namespace battle {

namespace {

using core::Vector3;

constexpr float Texel = 0.5f;     // width and height of a light map texel, in metres
constexpr float EyeHeight = 0.5f; // metres above the ground at which the light is calculated
constexpr float SkyReach = 6;     // metres; blocks farther away don't hide the sky
// Must not be less than SkyReach, because `At` picks the blocks that hide the sky from those found
// within this distance.
constexpr float LampReach = 12;

/// Returns how much of `direction` is free before the first block, from 0 to 1.
float FreeShare(const Vector3& from, const Vector3& direction, std::span<const Block* const> blocks) {
    float nearest = 1;
    for (const Block* block : blocks) {
        // The ray is inside the box between `enter` and `leave`, both shares of `direction`.
        // Starting `leave` at `nearest` rejects boxes behind the closest hit so far. From height
        // 0.5 with a direction of 6 upwards, a box that begins at 3.5 gives 3 / 6 = 0.5; a start
        // inside a box gives 0.
        float enter = 0, leave = nearest;
        for (int axis = 0; axis < 3 && enter < leave; ++axis) {
            if (std::abs(direction[axis]) < 1e-6f) {
                // A ray parallel to these faces can't be divided by its direction: it either stays
                // between them or misses the box.
                leave = from[axis] > block->low[axis] && from[axis] < block->high[axis] ? leave : 0;
                continue;
            }
            const float a = (block->low[axis] - from[axis]) / direction[axis],
                        b = (block->high[axis] - from[axis]) / direction[axis];
            enter = std::max(enter, std::min(a, b));
            leave = std::min(leave, std::max(a, b));
        }
        nearest = enter < leave ? enter : nearest;
    }
    return nearest;
}

/// Returns rays towards the sky. More of them point where the sky is brighter.
std::vector<Vector3> SkyDirections() {
    std::vector<Vector3> directions{{0, SkyReach, 0}};
    constexpr std::pair<int, float> Circles[] = {{5, 0.9f}, {7, 0.35f}};
    for (const auto& [count, rise] : Circles) {
        for (int i = 0; i < count; ++i) {
            const float turn = SIMD_2_PI * (static_cast<float>(i) + rise) / static_cast<float>(count);
            directions.push_back(Vector3(std::cos(turn), rise, std::sin(turn)).normalized() * SkyReach);
        }
    }
    return directions;
}

struct Light {
    Vector3 lamps;
    float sky = 0;
    bool isKnown = false;
};

// Keeps pointers to the blocks and a view of the lamps, so both must outlive it. `At` reuses
// `_near` and `_close` as scratch lists, so calls on one object must not overlap.
class Storey {
public:
    Storey(std::span<const Block> blocks, std::span<const MapLamp> lamps, float floor, bool hasPits, bool isForCeiling)
        : _lamps(lamps), _floor(floor), _hasPits(hasPits) {
        for (const Block& block : blocks) {
            if (!(isForCeiling && block.isFreeStanding)) {
                _blocks.push_back(&block);
            }
        }
    }

    Light At(float x, float z) {
        Vector3 position(x, _floor + EyeHeight, z);
        FindNear(position, LampReach, _blocks, _near);
        FindNear(position, SkyReach, _near, _close);
        const auto holder = [&] {
            return std::ranges::find_if(_close, [&](const Block* block) { return block->Contains(position); });
        };
        const float highest = _floor + 2;
        bool isOnTop = false;
        // Each pass lifts the point above the block that holds it, so stacked blocks end the loop
        // too. With the floor at 0, a crate 1 m high gives 1.5, but a wall 3 m high gives 3.5,
        // above the limit of 2.5, and the point is left to FillGaps. The lists of blocks stay
        // valid because FindNear ignores height.
        for (auto block = holder(); block != _close.end(); block = holder()) {
            position.setY((*block)->high.y() + EyeHeight); // on top of a step or crate
            isOnTop = true;
            if (position.y() > highest + EyeHeight && !(*block)->isRamp) {
                return {};
            }
        }
        if (_hasPits && !isOnTop) {
            constexpr float MaxDepth = 4;
            // For a pit floor at -2, the ray finds ground 2.5 m below, and the point drops by 2 to
            // stay at eye height above it. Without ground in reach it drops by 3.5.
            const float ground = MaxDepth * FreeShare(position, {0, -MaxDepth, 0}, _close);
            position.setY(position.y() - std::max(0.0f, ground - EyeHeight));
        }
        Light light{.isKnown = true};
        static const std::vector<Vector3> directions = SkyDirections();
        for (const Vector3& direction : directions) {
            const float free = FreeShare(position, direction, _close);
            // A blocked ray still counts in part: one stopped halfway adds 0.35 of a free ray.
            light.sky += (free < 1 ? 0.7f * free : 1) / static_cast<float>(directions.size());
        }
        for (const MapLamp& lamp : _lamps) {
            const Vector3 direction = lamp.position - position;
            const float distance = direction.length();
            // The ray ends 3% short of the lamp, so that a block right at the lamp doesn't hide
            // it.
            if (distance < LampReach && FreeShare(position, direction * 0.97f, _near) >= 1) {
                // Reaches zero at LampReach, so the light has no hard edge there. At 6 m, 0.25 /
                // 1.72 leaves about 0.15 of it.
                const float fading = 1 - distance / LampReach;
                light.lamps += lamp.light * (fading * fading / (1 + 0.02f * distance * distance));
            }
        }
        return light;
    }

private:
    static void FindNear(const Vector3& position, float reach, std::span<const Block* const> from,
                         std::vector<const Block*>& near) {
        near.clear();
        std::ranges::copy_if(from, std::back_inserter(near), [&](const Block* block) {
            return block->low.x() < position.x() + reach && block->high.x() > position.x() - reach &&
                   block->low.z() < position.z() + reach && block->high.z() > position.z() - reach;
        });
    }

    std::vector<const Block*> _blocks;
    std::span<const MapLamp> _lamps;
    float _floor;
    bool _hasPits;
    std::vector<const Block*> _near, _close; // blocks that can hide a lamp, and those that can hide the sky
};

/// Gives points whose light hasn't been calculated, e.g. points inside walls, the average light of their neighbours.
void FillGaps(std::vector<Light>& lights, int width, int height) {
    // Reading from a copy limits the spread to one texel per call, whatever the order of the
    // loops.
    const std::vector<Light> known = lights;
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            Light& light = lights[static_cast<size_t>(y) * width + x];
            if (light.isKnown) {
                continue;
            }
            float count = 0;
            for (int i = 0; i < 9; ++i) {
                const int nearX = std::clamp(x + i % 3 - 1, 0, width - 1),
                          nearY = std::clamp(y + i / 3 - 1, 0, height - 1);
                const Light& near = known[static_cast<size_t>(nearY) * width + nearX];
                if (near.isKnown) {
                    light.lamps += near.lamps;
                    light.sky += near.sky;
                    ++count;
                }
            }
            if (count > 0) {
                light = {light.lamps / count, light.sky / count, true};
            }
        }
    }
}

} // namespace

platform::LightMap LightOf(std::span<const Block> blocks, std::span<const MapLamp> lamps, float upperStorey) {
    if (blocks.empty()) {
        return {};
    }
    btVector3 low = blocks.front().low, high = blocks.front().high;
    for (const Block& block : blocks) {
        low.setMin(block.low);
        high.setMax(block.high);
    }
    // The extra texel covers the remainder: 10.2 m gives 21 texels, which span 10.5 m.
    const int width = static_cast<int>((high.x() - low.x()) / Texel) + 1;
    const int height = static_cast<int>((high.z() - low.z()) / Texel) + 1;
    platform::Texture texture{width, 4 * height};
    for (int part = 0; part < 4; ++part) {
        const bool isUpper = part >= 2, isForCeiling = part % 2 == 1;
        Storey storey(blocks, lamps, isUpper ? upperStorey : 0, !isUpper, isForCeiling);
        std::vector<Light> lights;
        for (int y = 0; y < height; ++y) {
            for (int x = 0; x < width; ++x) {
                if (isForCeiling && (x % 2 || y % 2)) { // ceiling light is smooth, so neighbours fill the gaps
                    lights.emplace_back();
                    continue;
                }
                lights.push_back(storey.At(low.x() + (static_cast<float>(x) + 0.5f) * Texel,
                                           low.z() + (static_cast<float>(y) + 0.5f) * Texel));
            }
        }
        // Four passes carry light up to four texels, or 2 m, into walls.
        for (int i = 0; i < 4; ++i) {
            FillGaps(lights, width, height);
        }
        for (const Light& light : lights) {
            // Lamp light is halved so that values up to 2 fit into a byte: 1 is stored as 127, and
            // more than 2 is cut off.
            for (const float share : {light.lamps.x() / 2, light.lamps.y() / 2, light.lamps.z() / 2, light.sky}) {
                texture.pixels.push_back(static_cast<uint8_t>(std::clamp(share, 0.0f, 1.0f) * 255));
            }
        }
    }
    return {std::make_shared<const platform::Texture>(std::move(texture)),
            {low.x(), low.z()},
            {static_cast<float>(width) * Texel, static_cast<float>(height) * Texel},
            upperStorey};
}

} // namespace battle
