/*
 * Holds the small calculations and shared shapes that the prop builders use. Shaded and Chance
 * vary colours and positions, CountIn splits lengths, and the Add functions place boxes or
 * stencils around a prop.
 */
#include "shell/scenery/props/Parts.h"

namespace shell {

Color Shaded(const Color& color, float share) {
    return {std::min(1.0f, color.r * share), std::min(1.0f, color.g * share), std::min(1.0f, color.b * share)};
}

float Chance(int number) {
    // Subtracting the floor keeps the result positive for negative waves too: -0.3 becomes 0.7.
    const float wave = std::sin(static_cast<float>(number) * 12.9898f) * 43758.5f;
    return wave - std::floor(wave);
}

int CountIn(float length, float width) {
    // Rounds to the nearest count, so 4 / 0.55 gives 7. The minimum of 1 lets callers divide by
    // the result.
    return std::max(1, static_cast<int>(std::lround(length / width)));
}

void AddPosts(MeshBuilder& mesh, const Vector3& size, float width) {
    for (const float x : {-1.0f, 1.0f}) {
        for (const float z : {-1.0f, 1.0f}) {
            mesh.AddBox({x * (size.x() - width) / 2, size.y() / 2, z * (size.z() - width) / 2},
                        {width, size.y(), width});
        }
    }
}

void AddFrame(MeshBuilder& mesh, const Vector3& size, float height, float width) {
    for (const float side : {-1.0f, 1.0f}) {
        mesh.AddBox({0, height, side * (size.z() - width) / 2}, {size.x(), width, width});
        // Shortened by both beam widths to fit between the other two beams without overlapping at
        // the corners.
        mesh.AddBox({side * (size.x() - width) / 2, height, 0}, {width, width, size.z() - 2 * width});
    }
}

void AddLongSideStencils(MeshBuilder& mesh, const PropSpec& spec, float share) {
    if (spec.text.empty()) {
        return;
    }
    const btTransform frame = mesh.Frame();
    const bool isAlongX = spec.size.x() >= spec.size.z();
    const float out = (isAlongX ? spec.size.z() : spec.size.x()) / 2;
    for (const float turn : {0.0f, SIMD_PI}) {
        // Turns a prop that is longer along z by a quarter, so its long sides face the stencil's z
        // axis.
        const btQuaternion yaw(btVector3(0, 1, 0), turn + (isAlongX ? 0 : SIMD_HALF_PI));
        mesh.SetFrame(frame * btTransform(yaw));
        AddStencil(mesh, spec.text, {0, spec.size.y() / 2, out + 0.012f}, spec.size.y() * share);
    }
    mesh.SetFrame(frame);
}

} // namespace shell
