/*
 * Surrounds a scene with a ring of 44 towers, each standing in its own small quarter of streets,
 * houses and trees. AddSkyline derives bearing, distance and size from the tower's index alone, so
 * the same `minDistance` gives the same town again. The quarter is modelled once for a tower of
 * width 1, then shared by the towers and scaled to their widths.
 */
#include "shell/scenery/Skyline.h"

#include "core/math/Angles.h"
#include "core/math/QuaternionUtility.h"
#include "platform/drawing/MeshBuilder.h"
#include "platform/drawing/Views.h"

#include <cmath>

namespace shell {

using namespace platform;

namespace {

/// Builds the surroundings of a tower that is 1 unit wide: streets, low houses and trees.
std::shared_ptr<const Mesh> MakeQuarter() {
    constexpr float Ground = 0.02f;
    constexpr Color Street{0.36f, 0.38f, 0.40f}, Pavement{0.66f, 0.62f, 0.54f}, Roof{0.52f, 0.30f, 0.24f};
    constexpr Color Walls[] = {{0.76f, 0.70f, 0.60f}, {0.62f, 0.66f, 0.66f}, {0.74f, 0.58f, 0.48f}};
    constexpr Color Leaves[] = {{0.34f, 0.46f, 0.28f}, {0.42f, 0.54f, 0.32f}};
    constexpr core::Vector2 Houses[] = {{-0.8f, -0.72f}, {-0.3f, -0.8f}, {0.82f, -0.3f}, {0.75f, 0.8f}, {-0.82f, 0.4f}};
    constexpr core::Vector2 Trees[] = {{0.1f, -0.75f}, {0.3f, -0.85f},  {0.5f, -0.7f},  {0.85f, -0.8f}, {0.8f, 0.1f},
                                       {0.85f, 0.35f}, {0.3f, 0.8f},    {0.1f, 0.7f},   {-0.1f, 0.85f}, {-0.4f, 0.75f},
                                       {-0.8f, 0.85f}, {-0.75f, -0.1f}, {-0.85f, -0.3f}};
    MeshBuilder it;
    it.Paint(Street);
    // Boxes are placed by their centre, so the street's top is at 0.01 and the pavement's at 0.02.
    // The street is 0.15 wider on each side and shows as a border.
    it.AddBox({0, 0, 0}, {2.3f, Ground, 2.3f});
    it.Paint(Pavement);
    it.AddBox({0, 0, 0}, {2, 2 * Ground, 2});
    for (size_t i = 0; i < std::size(Houses); ++i) {
        const auto& [x, z] = Houses[i];
        constexpr float Width = 0.3f, Length = 0.36f, Eaves = 0.22f, Ridge = 0.32f;
        it.Paint(Walls[i % std::size(Walls)]);
        it.AddBox({x, Eaves / 2, z}, {Width, Eaves, Length});
        it.Paint(Roof);
        // The roof reaches 0.015 beyond the walls on both sides, and its ridge runs along z.
        const core::Vector2 roof[] = {{x - Width * 0.55f, Eaves}, {x, Ridge}, {x + Width * 0.55f, Eaves}};
        it.AddExtruded(roof, z - Length * 0.53f, z + Length * 0.53f);
    }
    for (size_t i = 0; i < std::size(Trees); ++i) {
        // Five sizes from 0.8 to 1.2, while the leaves alternate between two colours, so a
        // combination repeats only after ten trees.
        const float size = 0.8f + 0.1f * static_cast<float>(i % 5);
        const MeshBuilder::Ring crown[] = {{Ground, 0.03f}, {0.07f * size, 0.09f * size}, {0.3f * size, 0}};
        it.Paint(Leaves[i % std::size(Leaves)]);
        it.AddRevolved({Trees[i].x, 0, Trees[i].y}, crown, 6);
    }
    return it.TakePlain();
}

} // namespace

void AddSkyline(SceneObject& parent, float minDistance) {
    constexpr int Houses = 44;
    constexpr float Golden = 0.618034f; // the golden ratio spreads values evenly, without visible repetition
    constexpr Color Colors[] = {
        {0.50f, 0.53f, 0.55f}, {0.56f, 0.48f, 0.43f}, {0.44f, 0.51f, 0.55f}, {0.60f, 0.55f, 0.44f}};
    // Keeps the fractional part: steps of the golden ratio give 0, 0.618, 0.236, 0.854 and so on.
    // Different steps keep the properties of a tower from rising and falling together.
    const auto spread = [](int index, float step) { return std::fmod(static_cast<float>(index) * step, 1.0f); };
    const auto add = [&](SceneObject& house, float middle, const core::Vector3& size, const Color& color) {
        SceneObject& part = house.AddChild("Part");
        part.SetLocalPosition({0, middle, 0});
        part.SetLocalScale(size);
        part.Add<MeshView>(Meshes::Box(), Material{color, Pattern::Windows});
    };
    const std::shared_ptr<const Mesh> quarter = MakeQuarter();
    for (int i = 0; i < Houses; ++i) {
        // A tower moves by less than 0.6 of its 8.2-degree sector, so towers keep their order
        // around the ring. Tower 1 stands at about 11.2 degrees.
        const float turn = 360 * (static_cast<float>(i) + 0.6f * spread(i, Golden)) / Houses;
        const float distance = minDistance * (1 + 0.9f * spread(i, 0.7549f));
        // The part that grows with distance lets far towers show above near ones. With
        // `minDistance` 100, tower 0 is 100 away, 20 high and 15 wide.
        const float height = minDistance * (0.08f + 0.27f * spread(i, 0.5698f) * spread(i, Golden)) + 0.12f * distance;
        const float width = minDistance * (0.15f + 0.12f * spread(i, 0.3247f));
        SceneObject& house = parent.AddChild("House");
        house.SetLocalPosition({distance * std::sin(turn * core::RadiansPerDegree), 0,
                                distance * std::cos(turn * core::RadiansPerDegree)});
        house.SetLocalRotation(core::QuaternionUtility::RotationYawPitchRollDeg({0, turn, 0}));
        const Color& color = Colors[i % std::size(Colors)];
        add(house, height / 2, {width, height, width}, color);
        // A block on the roof, always 3 high; its middle is 1.5 above the roof so that it rests on
        // it.
        add(house, height + 1.5f, {width * 0.45f, 3, width * 0.45f}, color);
        SceneObject& around = house.AddChild("Quarter");
        // Different heights, so that overlapping ground doesn't flicker.
        around.SetLocalPosition({0, 0.15f * static_cast<float>(i % 4), 0});
        // The tower's own size is set on its parts and not on `house`, so this scale isn't
        // multiplied by it.
        around.SetLocalScale({width, width, width});
        around.Add<MeshView>(quarter, Material{});
    }
}

} // namespace shell
