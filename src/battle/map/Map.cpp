#include "battle/map/Map.h"

#include "core/config/GameSceneConfigData.h"
#include "core/math/QuaternionUtility.h"
#include "physics/binding/PhysSerializedSceneBehaviour.h"
#include "physics/scene/BinaryWriterEngineExt.h"
#include "platform/drawing/DebugLines.h"
#include "platform/drawing/Views.h"

#include <algorithm>

namespace battle {

namespace {

using platform::Color;
using platform::Material;
using platform::Pattern;
using platform::SceneObject;
using platform::Meshes::Box;
using platform::Meshes::Capsule;

/// What a kind of piece looks like. The trim is a line around its top or its foot, which sets it off from the ground.
/// The shares say how much of the colour comes from the team in whose half the piece stands.
struct Looks {
    Material material;
    float teamShare = 0;
    Color trim{0, 0, 0, 0};
    float trimTeamShare = 0;
    bool isTrimOnTop = false;
};

/// Null for what nobody sees.
const Looks* LooksOf(const std::string& tag) {
    static const std::unordered_map<std::string, Looks> looks{
        {"Floor", {{{0.56f, 0.57f, 0.58f}, Pattern::Grid}}},
        {"Wall", {{{0.80f, 0.70f, 0.56f}, Pattern::Grid}, 0.16f, {0.24f, 0.24f, 0.27f}}},
        {"Cover", {{{0.24f, 0.40f, 0.38f}, Pattern::Grid}, 0, {0.78f, 0.80f, 0.74f}, 0.55f, true}},
        {"Ramp", {{{0.90f, 0.50f, 0.14f}, Pattern::Grid}}},
        {"Stairs", {{{0.90f, 0.64f, 0.24f}, Pattern::Grid}}},
        {"Bridge", {{{0.50f, 0.31f, 0.19f}, Pattern::Grid}}},
        {"Water", {{{0.10f, 0.50f, 0.66f, 0.72f}}}},
        {"Beam", {{{0.34f, 0.36f, 0.40f}, Pattern::Grid}}},
        {"Glass", {{{0.70f, 0.86f, 0.95f, 0.25f}, Pattern::Plain, 0.5f}}},
        {"Lamp", {{{1, 0.94f, 0.80f}, Pattern::Plain, 1}}},
    };
    const auto found = looks.find(tag);
    return found == looks.end() ? nullptr : &found->second;
}

Color Mixed(const Color& own, const std::string& name, float teamShare) {
    const auto team = name.starts_with("Alpha ")   ? core::EPlayerTeam::Alpha
                      : name.starts_with("Bravo ") ? core::EPlayerTeam::Bravo
                                                   : core::EPlayerTeam::None;
    if (team == core::EPlayerTeam::None) {
        return own;
    }
    const Color other = TeamColor(team);
    const auto mix = [&](float from, float to) { return from + (to - from) * teamShare; };
    return {mix(own.r, other.r), mix(own.g, other.g), mix(own.b, other.b), own.a};
}

void AddTrim(SceneObject& object, const physics::PhysColliderBoxInfo& box, const Looks& looks) {
    constexpr float Out = 0.03f; // beyond the piece
    const float height = looks.isTrimOnTop ? 0.06f : 0.16f;
    if (looks.trim.a == 0 || box.Size.y() < 2 * height) {
        return;
    }
    const float aside = (box.Size.y() - height) / 2 + (looks.isTrimOnTop ? Out / 2 : 0);
    AddPart(object, box.Center + core::Vector3(0, looks.isTrimOnTop ? aside : -aside, 0),
            {box.Size.x() + Out, height, box.Size.z() + Out}, Box(),
            {Mixed(looks.trim, object.Name(), looks.trimTeamShare)});
}

struct ShapeBuilder {
    SceneObject& object;
    const physics::PhysSceneInfo& scene;
    const Material& material;
    platform::Colliders& colliders;
    const Looks& looks;

    /// Rays meet what is seen.
    SceneObject& AddSolid(const core::Vector3& position, const core::Vector3& size,
                          const std::shared_ptr<const platform::Mesh>& mesh) const {
        SceneObject& part = AddPart(object, position, size, mesh, material);
        part.SetLayer(object.Layer());
        part.Add<platform::Collider>(colliders, mesh);
        return part;
    }

    void operator()(const physics::PhysColliderBoxInfo& box) const {
        AddSolid(box.Center, box.Size, Box());
        AddTrim(object, box, looks);
    }
    void operator()(const physics::PhysColliderSphereInfo& sphere) const {
        AddSolid(sphere.Center, core::Vector3(1, 1, 1) * sphere.Radius, platform::Meshes::Sphere());
    }
    void operator()(const physics::PhysColliderCapsuleInfo& capsule) const {
        const core::Vector3 turns[] = {{0, 0, 90}, {}, {90, 0, 0}};
        AddSolid(capsule.Center, {1, 1, 1}, Capsule(capsule.Radius, capsule.Height))
            .SetLocalRotation(core::QuaternionUtility::RotationYawPitchRollDeg(turns[capsule.Direction]));
    }
    void operator()(const physics::PhysColliderMeshInfo& mesh) const {
        const physics::PhysMeshInfo& triangles = scene.PhysMeshInfos.At(mesh.MeshGuid);
        AddSolid({}, {1, 1, 1}, platform::Meshes::Flat(triangles.Vertices, triangles.Indices));
    }
};

/// Shows each transform of a physics scene by its colliders, coloured by its tag.
void BuildMap(platform::Scene& scene, const physics::PhysSceneInfo& info, platform::Colliders& colliders) {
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
        if (const Looks* looks = LooksOf(object.Tag())) {
            Material material = looks->material;
            material.color = Mixed(material.color, object.Name(), looks->teamShare);
            std::visit(ShapeBuilder{object, info, material, colliders, *looks}, collider.Shape);
        }
    }
}

/// Paints a capture point's letter on the ground, out of squares.
void PaintLetter(SceneObject& marks, const core::Vector3& center, char letter, const Material& paint) {
    struct Glyph {
        char letter;
        const char* rows[5];
    };
    static constexpr Glyph glyphs[] = {{'A', {" ## ", "#  #", "####", "#  #", "#  #"}},
                                       {'B', {"### ", "#  #", "### ", "#  #", "### "}},
                                       {'C', {" ###", "#   ", "#   ", "#   ", " ###"}}};
    constexpr float Square = 0.4f;
    const auto glyph = std::ranges::find(glyphs, letter, &Glyph::letter);
    if (glyph == std::end(glyphs)) {
        return;
    }
    for (int row = 0; row < 5; ++row) {
        for (int column = 0; column < 4; ++column) {
            if (glyph->rows[row][column] == '#') {
                const core::Vector3 aside(static_cast<float>(column) - 1.5f, 0, 2 - static_cast<float>(row));
                AddPart(marks, center + aside * Square + core::Vector3(0, 0.01f, 0), {Square, 0.03f, Square}, Box(),
                        paint);
            }
        }
    }
}

/// Shows all kinds of points to those who build the game.
class PointShapes final : public platform::Component {
public:
    explicit PointShapes(core::GameSceneConfigData points) : _points(std::move(points)) {}

    void OnDrawDebug(platform::DebugLines& lines) override {
        const auto draw = [&](const core::Vector3& place, const char* name, const Color& color) {
            DrawCube(lines, place + core::Vector3(0, 0.5f, 0), color);
            lines.AddLabel(place + core::Vector3(0, 1, 0), name, color);
        };
        for (const auto& [team, places] : _points.TeamSpawnPoints) {
            for (const core::SpawnPointInfo& place : places) {
                draw(place.Position(), "Spawn", TeamColor(team));
            }
        }
        for (const auto& [team, places] : _points.SniperPoints) {
            for (const core::SpawnPointInfo& place : places) {
                draw(place.Position(), "Sniper", TeamColor(team));
            }
        }
        for (const core::SpawnPointInfo& place : _points.InterestSpawnPoints) {
            draw(place.Position(), "Interest", {0.3f, 0.9f, 0.5f});
        }
        for (const core::SpawnPointInfo& place : _points.FlagSpawnPoints) {
            draw(place.Position(), "Flag", {1, 1, 1});
        }
        for (const core::ItemLootPointData& place : _points.ItemLootPointDatas) {
            draw(place.Position, "Loot", {1, 0.8f, 0.2f});
        }
    }

private:
    static void DrawCube(platform::DebugLines& lines, const core::Vector3& center, const Color& color) {
        constexpr float Half = 0.25f;
        for (int axis = 0; axis < 3; ++axis) {
            for (const float first : {-Half, Half}) {
                for (const float second : {-Half, Half}) {
                    core::Vector3 from;
                    from[axis] = -Half;
                    from[(axis + 1) % 3] = first;
                    from[(axis + 2) % 3] = second;
                    core::Vector3 to = from;
                    to[axis] = Half;
                    lines.AddLine(center + from, center + to, color);
                }
            }
        }
    }

    core::GameSceneConfigData _points;
};

/// Marks where teams appear and what they fight for.
void BuildPoints(platform::Scene& scene, const core::GameSceneConfigData& points) {
    SceneObject& marks = scene.Add("Points");
    marks.Add<PointShapes>(points);
    for (const auto& [team, places] : points.TeamSpawnPoints) { // of either team: they change ends
        for (const core::SpawnPointInfo& place : places) {
            AddPart(marks, place.Position() + core::Vector3(0, 0.01f, 0), {1.4f, 0.03f, 1.4f}, Box(),
                    {{0.9f, 0.9f, 0.86f}, Pattern::Plain, 0.35f});
        }
    }
    for (const core::CapturePointData& point : points.CapturePoints) {
        const core::Vector3 center = point.SpawnPointInfo.Position();
        constexpr float Half = 2.2f;
        const Material white{{0.95f, 0.95f, 0.92f}, Pattern::Plain, 0.5f};
        PaintLetter(marks, center, point.Name, white);
        for (const float side : {-Half, Half}) {
            AddPart(marks, center + core::Vector3(side, 0.01f, 0), {0.12f, 0.03f, 2 * Half + 0.12f}, Box(), white);
            AddPart(marks, center + core::Vector3(0, 0.01f, side), {2 * Half + 0.12f, 0.03f, 0.12f}, Box(), white);
        }
    }
}

void AddSun(platform::Scene& scene, const physics::PhysSceneInfo& info) {
    SceneObject& sun = scene.Add("Sun");
    sun.SetRotation(core::QuaternionUtility::RotationYawPitchRollDeg({42, 40, 0}));
    const bool hasLamps = std::ranges::count(info.Transforms, "Lamp", &physics::PhysTransformInfo::Tag) > 0;
    auto& light = sun.Add<platform::Sun>();
    light.shadowReach = hasLamps ? 30 : 45;
    light.lampSpacing = hasLamps ? LampSpacing : 0;
}

} // namespace

SceneObject& AddPart(SceneObject& parent, const core::Vector3& position, const core::Vector3& size,
                     std::shared_ptr<const platform::Mesh> mesh, const Material& material) {
    SceneObject& part = parent.AddChild("Shape");
    part.SetLocalPosition(position);
    part.SetLocalScale(size);
    part.Add<platform::MeshView>(std::move(mesh), material);
    return part;
}

Color TeamColor(core::EPlayerTeam team) {
    switch (team) {
    case core::EPlayerTeam::Alpha:
        return {0.90f, 0.22f, 0.16f};
    case core::EPlayerTeam::Bravo:
        return {0.16f, 0.42f, 0.92f};
    default:
        return {0.75f, 0.75f, 0.72f};
    }
}

std::vector<platform::SceneStep> MapSteps(platform::Colliders& colliders, const core::IConfigReader& reader,
                                          const std::string& name) {
    return {[&, name](platform::Scene& scene) {
                const auto bytes = reader.GetRawData(name, "PhysScenes");
                const physics::PhysSceneInfo info = physics::BinaryWriterEngineExt::ReadSceneInfo(bytes);
                BuildMap(scene, info, colliders);
                AddSun(scene, info);
            },
            [&reader, name](platform::Scene& scene) {
                using core::GameSceneConfigData;
                BuildPoints(scene, reader.GetData<GameSceneConfigData>(name, GameSceneConfigData::ConfigKindFolder));
            }};
}

} // namespace battle
