#include "shell/scenery/Skyline.h"

#include "core/math/Angles.h"
#include "core/math/QuaternionUtility.h"
#include "platform/drawing/Views.h"

#include <cmath>

namespace shell {

using namespace platform;

void AddSkyline(SceneObject& parent, float nearest) {
    constexpr int Houses = 44;
    constexpr float Golden = 0.618034f; // the golden share, whose multiples never fall into step
    constexpr Color Colors[] = {
        {0.50f, 0.53f, 0.55f}, {0.56f, 0.48f, 0.43f}, {0.44f, 0.51f, 0.55f}, {0.60f, 0.55f, 0.44f}};
    const auto spread = [](int index, float step) { return std::fmod(static_cast<float>(index) * step, 1.0f); };
    const auto add = [&](SceneObject& house, float middle, const core::Vector3& size, const Color& color) {
        SceneObject& part = house.AddChild("Part");
        part.SetLocalPosition({0, middle, 0});
        part.SetLocalScale(size);
        part.Add<MeshView>(Meshes::Box(), Material{color, Pattern::Windows});
    };
    for (int i = 0; i < Houses; ++i) {
        const float turn = 360 * (static_cast<float>(i) + 0.6f * spread(i, Golden)) / Houses;
        const float distance = nearest * (1 + 0.9f * spread(i, 0.7549f));
        const float height = nearest * (0.08f + 0.27f * spread(i, 0.5698f) * spread(i, Golden)) + 0.12f * distance;
        const float width = nearest * (0.15f + 0.12f * spread(i, 0.3247f));
        SceneObject& house = parent.AddChild("House");
        house.SetLocalPosition({distance * std::sin(turn * core::RadiansPerDegree), 0,
                                distance * std::cos(turn * core::RadiansPerDegree)});
        house.SetLocalRotation(core::QuaternionUtility::RotationYawPitchRollDeg({0, turn, 0}));
        const Color& color = Colors[i % std::size(Colors)];
        add(house, height / 2, {width, height, width}, color);
        add(house, height + 1.5f, {width * 0.45f, 3, width * 0.45f}, color);
    }
}

} // namespace shell
