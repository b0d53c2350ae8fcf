/*
 * Builds the visible scene of a battle map in two steps. The first decodes the binary physics
 * record, makes a scene object for each transform and gives the tagged ones colliders. Solid boxes
 * are collected as pieces for MapDecorator, which draws them, while transparent boxes and other
 * shapes get their meshes here. Daylight, sea and atmosphere come last, because the light needs
 * the pieces and the decorator's light map. The second step adds markers for the debug view.
 */
#include "battle/map/Map.h"

#include "battle/map/MapDecorator.h"
#include "battle/map/ViewFilters.h"
#include "core/math/QuaternionUtility.h"
#include "core/text/Format.h"
#include "game/scenes/GameSceneConfigData.h"
#include "physics/binding/PhysSerializedSceneBehaviour.h"
#include "physics/scene/BinaryWriterEngineExt.h"
#include "platform/drawing/DebugLines.h"
#include "platform/drawing/Parts.h"
#include "shell/scenery/Skyline.h"

#include <algorithm>
#include <cmath>
#include <span>
#include <string_view>

namespace battle {

using shell::PaintOf;

namespace {

using platform::Color;
using platform::Material;
using platform::Pattern;
using platform::SceneObject;
using platform::Meshes::Box;
using platform::Meshes::Capsule;

/// Returns the material of transparent pieces, or null for all others.
const Material* ClearMaterialOf(std::string_view kind) {
    // Static, because callers keep the returned pointer after the call.
    static const Material Water{{0.10f, 0.50f, 0.60f, 0.72f}, Pattern::Water};
    static const Material Glass{{0.70f, 0.86f, 0.95f, 0.25f}, Pattern::Plain, 0.5f};
    return kind == "Water" ? &Water : kind == "Glass" ? &Glass : nullptr;
}

/// Adds colliders for ray casts, and also meshes if there is a material.
struct ShapeBuilder {
    SceneObject& object;
    const physics::PhysSceneInfo& scene;
    platform::Colliders& colliders;
    // Null means that the shape gets a collider but no mesh.
    const Material* material;

    // The part is a child of the object, so position and size are in the object's local space and
    // its own scale and rotation still apply. Collider and view share one mesh, so that rays hit
    // exactly what is seen.
    SceneObject& AddSolid(const core::Vector3& position, const core::Vector3& size,
                          const std::shared_ptr<const platform::Mesh>& mesh) const {
        SceneObject& part = object.AddChild("Shape");
        part.SetLocalPosition(position);
        part.SetLocalScale(size);
        part.SetLayer(object.Layer());
        part.Add<platform::Collider>(colliders, mesh);
        if (material) {
            part.Add<platform::MeshView>(mesh, *material);
        }
        return part;
    }

    void operator()(const physics::PhysColliderBoxInfo& box) const { AddSolid(box.Center, box.Size, Box()); }
    void operator()(const physics::PhysColliderSphereInfo& sphere) const {
        // Scales by the radius, not the diameter, which relies on a sphere mesh of radius 1.
        AddSolid(sphere.Center, core::Vector3(1, 1, 1) * sphere.Radius, platform::Meshes::Sphere());
    }
    void operator()(const physics::PhysColliderCapsuleInfo& capsule) const {
        // Direction picks the row, so it must be 0, 1 or 2. With 1, the capsule keeps the
        // orientation of its mesh; the other two lay it down by a quarter turn.
        const core::Vector3 turns[] = {{0, 0, 90}, {}, {90, 0, 0}};
        AddSolid(capsule.Center, {1, 1, 1}, Capsule(capsule.Radius, capsule.Height))
            .SetLocalRotation(core::QuaternionUtility::RotationYawPitchRollDeg(turns[capsule.Direction]));
    }
    void operator()(const physics::PhysColliderMeshInfo& mesh) const {
        const physics::PhysMeshInfo& triangles = scene.PhysMeshInfos.At(mesh.MeshGuid);
        // The vertices are already in the object's space, hence no offset and a size of 1.
        AddSolid({}, {1, 1, 1}, platform::Meshes::Flat(triangles.Vertices, triangles.Indices));
    }
};

/// Adds the objects of a physics scene to the visible scene. Returns the pieces that MapDecorator still has to make
/// visible.
std::vector<SolidPiece> BuildMap(platform::Scene& scene, const physics::PhysSceneInfo& info,
                                 platform::Colliders& colliders) {
    std::vector<SolidPiece> pieces;
    // Lets colliders find their object by ID. Each collider's TransformId must occur among the
    // transforms, or `at` throws.
    std::unordered_map<physics::PhysTransformID, SceneObject*> objects;
    auto& transforms = scene.Add("Map").Add<physics::PhysSerializedSceneBehaviour>().Transforms;
    for (const physics::PhysTransformInfo& transform : info.Transforms) {
        SceneObject& object = scene.Add(transform.Name);
        object.SetTag(transform.Tag);
        object.SetLayer(transform.Layer);
        object.SetPositionAndRotation(transform.Position,
                                      core::QuaternionUtility::RotationYawPitchRollDeg(transform.Rotation));
        object.SetLocalScale(transform.Scale);
        objects[transform.InsideId] = &object;
        transforms.emplace_back(object);
    }
    for (const physics::PhysColliderInfo& collider : info.Colliders) {
        SceneObject& object = *objects.at(collider.TransformId);
        // Objects without a tag and barriers get neither a collider nor a mesh here, so rays pass
        // through them.
        const bool isSeen = !object.Tag().empty() && object.Tag() != "Barrier";
        const Material* clear = ClearMaterialOf(object.Tag());
        const auto* box = std::get_if<physics::PhysColliderBoxInfo>(&collider.Shape);
        static const Material Plain{{0.6f, 0.6f, 0.6f}};
        if (isSeen) {
            // The material decides who draws the shape. A "Water" box gets the water material at
            // once; a "Wall" box gets null, because it becomes a piece for MapDecorator; a capsule
            // is plain grey whatever its tag, because pieces can only be boxes.
            std::visit(ShapeBuilder{object, info, colliders, box ? clear : &Plain}, collider.Shape);
        }
        if (isSeen && !clear && box) {
            // The centre is in world space, but the size is only scaled, so for a rotated piece it
            // is measured along the piece's own axes. The angle is in radians; the small tolerance
            // keeps rounding errors from making a straight box count as a slope.
            pieces.push_back({object.Name(), object.Tag(), object.ToWorld(box->Center), box->Size * object.Scale(),
                              object.Rotation(), object.Rotation().getAngle() > 0.001f});
        }
    }
    return pieces;
}

Color TeamColor(game::EPlayerTeam team) {
    switch (team) {
    case game::EPlayerTeam::Alpha:
        return {0.90f, 0.22f, 0.16f};
    case game::EPlayerTeam::Bravo:
        return {0.16f, 0.42f, 0.92f};
    default:
        return {0.75f, 0.75f, 0.72f};
    }
}

/// Shows all spawn points and similar places in the debug view.
class PointShapes final : public platform::Component {
public:
    explicit PointShapes(game::GameSceneConfigData points) : _points(std::move(points)) {}

    void OnDrawDebug(platform::DebugLines& lines) override {
        // With a reach of 0.25 in DrawCube, the cube spans heights from 0.25 to 0.75 above the
        // point, and the label floats above it at 1.
        const auto draw = [&](const core::Vector3& point, const std::string& name, const Color& color) {
            DrawCube(lines, point + core::Vector3(0, 0.5f, 0), color);
            lines.AddLabel(point + core::Vector3(0, 1, 0), name, color);
        };
        for (const auto& [team, points] : _points.TeamSpawnPoints) {
            for (const game::SpawnPointInfo& point : points) {
                draw(point.Position(), "Spawn", TeamColor(team));
            }
        }
        for (const auto& [team, points] : _points.SniperPoints) {
            for (const game::SpawnPointInfo& point : points) {
                draw(point.Position(), "Sniper", TeamColor(team));
            }
        }
        for (const game::SpawnPointInfo& point : _points.InterestSpawnPoints) {
            draw(point.Position(), "Interest", {0.3f, 0.9f, 0.5f});
        }
        for (const game::SpawnPointInfo& point : _points.PlayerSpawnPoints) {
            // These points belong to no team, so they get the neutral grey.
            draw(point.Position(), "Spawn", TeamColor(game::EPlayerTeam::None));
        }
        for (const game::SpawnPointInfo& point : _points.FlagSpawnPoints) {
            draw(point.Position(), "Flag", {1, 1, 1});
        }
        for (const game::BombSpawnPointData& bomb : _points.BombSpawnPoints) {
            draw(bomb.SpawnPointInfo.Position(), "Bomb", {1, 0.5f, 0.1f});
        }
        for (const game::CapturePointData& point : _points.CapturePoints) {
            draw(point.SpawnPointInfo.Position(), core::Format("Point {0}", point.Name), {0.8f, 0.4f, 1});
        }
        for (const game::ItemLootPointData& point : _points.ItemLootPointDatas) {
            draw(point.Position, "Loot", {1, 0.8f, 0.2f});
        }
    }

private:
    static void DrawCube(platform::DebugLines& lines, const core::Vector3& center, const Color& color) {
        constexpr float Reach = 0.25f;
        // Draws the 12 edges as four parallel lines for each axis. For axis 1, the lines run along
        // y, while `first` sets z and `second` sets x.
        for (int axis = 0; axis < 3; ++axis) {
            for (const float first : {-Reach, Reach}) {
                for (const float second : {-Reach, Reach}) {
                    core::Vector3 from;
                    from[axis] = -Reach;
                    from[(axis + 1) % 3] = first;
                    from[(axis + 2) % 3] = second;
                    core::Vector3 to = from;
                    to[axis] = Reach;
                    lines.AddLine(center + from, center + to, color);
                }
            }
        }
    }

    game::GameSceneConfigData _points;
};

void AddDaylight(platform::Scene& scene, std::span<const SolidPiece> pieces, const Scenery& scenery,
                 const platform::LightMap& others) {
    SceneObject& sun = scene.Add("Sun");
    sun.SetRotation(core::QuaternionUtility::RotationYawPitchRollDeg({scenery.Sun[0], scenery.Sun[1], 0}));
    // Lamps are taken as the sign of an indoor map, which needs no skyline and gets a shorter
    // shadow reach.
    const bool hasRoof = std::ranges::count(pieces, "Lamp", &SolidPiece::kind) > 0;
    if (!hasRoof) {
        shell::AddSkyline(scene.Add("Skyline"), 150);
    }
    auto& light = sun.Add<platform::Sun>();
    light.shadowReach = hasRoof ? 31 : 45;
    light.others = others;
    // The light map covers a rectangle on the ground, so the y of its vectors is the world's z.
    // From (-30, -20) with a size of (60, 40), the middle is (0, 0).
    const core::Vector2 middle = others.from + others.size * 0.5f;
    light.center = core::Vector3(middle.x, 0, middle.y); // shadows are rendered for the whole map at once
}

/// Adds the sea, and the shore around the town. Players see them from the air, but not from the ground.
void AddSea(platform::Scene& scene, float height) {
    constexpr float Reach = 760; // metres from side to side
    constexpr float Shore = 138; // metres from the centre of the map
    SceneObject& sea = scene.Add("Sea");
    // The box is 1 thick and centred 0.5 below the given height, so its upper face is exactly the
    // water level.
    AddPart(sea, {0, height - 0.5f, 0}, {Reach, 1, Reach}, Box(), {{0.07f, 0.38f, 0.48f, 0.97f}, Pattern::Water});
    platform::MeshBuilder builder;
    // Each ring is a height and a radius. For a sea at -2, the ground stays at 0 from radius 380
    // to 137, then drops to -3 at radius 136, where it meets the underside of the water box.
    const platform::MeshBuilder::Ring shore[] = {// from the outside inwards, so that the surface faces up
                                                 {0, Reach / 2}, // well below the streets of the skyline
                                                 {0, Shore - 1},
                                                 {height - 1, Shore - 2}};
    builder.Paint(PaintOf("Moss"));
    builder.AddRevolved({}, shore, 40);
    sea.Add<platform::MeshView>(builder.TakePlain(), Material{.isStatic = true});
}

/// Returns the map's own scenery, or the default if it has none.
Scenery SceneryOf(const core::IConfigReader& reader, const std::string& name) {
    // Only a missing record leads to the default; other errors reach the caller.
    try {
        return reader.GetData<Scenery>(name);
    } catch (const core::KeyNotFoundError&) {
        return {};
    }
}

} // namespace

std::vector<platform::SceneStep> MapSteps(platform::Colliders& colliders, const core::IConfigReader& reader,
                                          const std::string& name) {
    // `name` is copied, because the steps run after MapSteps has returned. `colliders` and
    // `reader` are only referenced.
    return {[&, name](platform::Scene& scene) {
                const auto bytes = reader.GetRawData(name, "PhysScenes");
                const physics::PhysSceneInfo info = physics::BinaryWriterEngineExt::ReadSceneInfo(bytes);
                const std::vector<SolidPiece> pieces = BuildMap(scene, info, colliders);
                const Scenery scenery = SceneryOf(reader, name);
                MapDecorator decorator(scenery, pieces);
                // The decoration takes the layer of the first transform tagged "Floor", or layer 0
                // if there is none.
                const auto floor = std::ranges::find(info.Transforms, "Floor", &physics::PhysTransformInfo::Tag);
                decorator.Show(scene.Add("Dressing"), floor == info.Transforms.end() ? 0 : floor->Layer);
                AddDaylight(scene, pieces, scenery, decorator.Light());
                // Zero stands for a map without sea, so it can't be used as a water level.
                if (scenery.Sea != 0) {
                    AddSea(scene, scenery.Sea);
                }
                const auto filters = reader.GetData<ViewFilterDatabase>();
                scene.Add("Air").Add<platform::AtmosphereView>(filters.GetFilterData(scenery.ViewFilter).Atmosphere());
            },
            [&reader, name](platform::Scene& scene) {
                using game::GameSceneConfigData;
                scene.Add("Points").Add<PointShapes>(reader.GetData<GameSceneConfigData>(name));
            }};
}

} // namespace battle
