/*
 * Builds the visible effects that abilities add to a player out of mesh parts attached to a given
 * scene object. The shield is a curved pane with a brighter rim above and below, all three cut
 * from the same wall shape so that their edges meet. The eyes are small spheres, each inside a
 * larger translucent one.
 */
#include "shell/scenery/AbilityAppearance.h"

#include "platform/drawing/Parts.h"

#include <cmath>
#include <numbers>

namespace shell {

using platform::Material;
using platform::SceneObject;

/// Builds a curved wall in front of the body, visible from both sides.
static std::shared_ptr<const platform::Mesh> Wall(float low, float high) {
    constexpr int Steps = 14;
    constexpr float Radius = 0.95f;
    constexpr float Angle = 130 * std::numbers::pi_v<float> / 180;
    platform::Mesh wall;
    for (int i = 0; i <= Steps; ++i) {
        // Runs from -65 to 65 degrees, with 0 straight ahead along z.
        const float angle = Angle * (static_cast<float>(i) / Steps - 0.5f);
        // The wall is highest in the middle, and slightly lower at the sides.
        const float curl = 1 - 0.12f * std::pow(std::abs(angle) / (Angle / 2), 3.0f);
        // Each step adds a low and then a high vertex, so column i owns vertices 2i and 2i + 1.
        // The index loop below relies on this order.
        for (const float height : {low * curl, high * curl}) {
            const float x = std::sin(angle), z = std::cos(angle);
            wall.vertices.push_back({{Radius * x, height, Radius * z}, {x, 0, z}, {}});
        }
    }
    for (uint32_t i = 0; i < 2 * Steps; i += 2) {
        wall.indices.insert(wall.indices.end(), {i, i + 1, i + 2, i + 2, i + 1, i + 3});
        // The same two triangles with reversed winding, which makes the wall visible from behind
        // too.
        wall.indices.insert(wall.indices.end(), {i, i + 2, i + 1, i + 2, i + 3, i + 1});
    }
    return std::make_shared<const platform::Mesh>(std::move(wall));
}

void AddShield(SceneObject& object) {
    constexpr float Low = -0.85f; // height of the lower edge, relative to the chest
    constexpr float High = 0.95f;
    constexpr float Rim = 0.035f;
    const platform::Color color{0.35f, 0.78f, 1, 0.08f};
    // Static, so the meshes are built on the first call and shared by later shields.
    static const auto pane = Wall(Low, High);
    static const auto upperRim = Wall(High, High + Rim);
    static const auto lowerRim = Wall(Low - Rim, Low);
    AddPart(object, {}, {1, 1, 1}, pane, Material{color, platform::Pattern::Film, 0.9f});
    for (const auto& rim : {upperRim, lowerRim}) {
        AddPart(object, {}, {1, 1, 1}, rim, Material{{0.7f, 0.93f, 1, 0.85f}, platform::Pattern::Plain, 1});
    }
}

void AddHuntEyes(SceneObject& head) {
    for (const float side : {-0.08f, 0.08f}) {
        const Material glow{{1, 0.35f, 0.12f}, platform::Pattern::Plain, 1};
        AddPart(head, {side, 0.165f, 0.225f}, {0.026f, 0.04f, 0.016f}, platform::Meshes::Sphere(), glow);
        Material halo = glow;
        halo.color.a = 0.3f;
        AddPart(head, {side, 0.165f, 0.235f}, {0.042f, 0.056f, 0.022f}, platform::Meshes::Sphere(), halo);
    }
}

} // namespace shell
