#include "battle/map/Map.h"

#include "core/config/GameSceneConfigData.h"
#include "core/math/QuaternionUtility.h"
#include "physics/binding/PhysSerializedSceneBehaviour.h"
#include "physics/scene/BinaryWriterEngineExt.h"
#include "platform/drawing/DebugLines.h"
#include "platform/drawing/Views.h"
#include "shell/scenery/Materials.h"
#include "shell/scenery/Skyline.h"

#include <algorithm>
#include <cmath>
#include <span>
#include <string_view>

namespace battle {

namespace {

using platform::Color;
using platform::Material;
using platform::Pattern;
using platform::SceneObject;
using platform::Meshes::Box;
using platform::Meshes::Capsule;
namespace Materials = shell::Materials;

/// The map's halves, which teams change between: each has a colour that no team wears.
enum class Half { South, Middle, North };

Half HalfOf(const SceneObject& piece) {
    const float z = piece.Position().z();
    return z < -1 ? Half::South : z > 1 ? Half::North : Half::Middle;
}

/// A line around a piece's top or foot.
struct Trim {
    enum class Place { None, Foot, Top, Edge };
    Place place = Place::None; // an edge lies below the top, which stays as it is
    Material material;
    float height = 0.06f;
    float out = 0.03f;
    float halfShare = 0;
};

/// The shares say how much of a colour comes from the half in which the piece stands.
struct Looks {
    std::string_view piece; // a part of its name, or its kind
    Material material;
    float halfShare = 0;
    Trim trim;
};

constexpr Color Steel{0.22f, 0.38f, 0.38f};
constexpr Color Dark{0.22f, 0.23f, 0.26f};
constexpr Color Pale{0.84f, 0.83f, 0.78f};

/// The first that fits counts. What fits none is seen by nobody.
std::span<const Looks> AllLooks() {
    using enum Trim::Place;
    static const Trim foot{Foot, {Dark}, 0.16f};
    static const Trim cap{Top, {Pale}, 0.06f, 0.03f, 0.8f};
    static const Trim ledge{Edge, {Pale, Pattern::Stripes}, 0.12f, 0.02f, 0.8f};
    static const Looks looks[] = {
        {"Roof", {{0.36f, 0.39f, 0.42f}, Pattern::Ribs}},
        {"Lintel", Materials::Wall, 0.08f, {Foot, {Pale}, 0.14f, 0.03f, 0.85f}},
        {"Container", Materials::Container},
        {"Crate", Materials::Crate},
        {"Box", Materials::Crate},
        {"Floor", Materials::Ground, 0, ledge},
        {"Wall", Materials::Wall, 0.08f, foot},
        {"Cover", {Steel, Pattern::Frame}, 0, cap},
        {"Ramp", {{0.70f, 0.65f, 0.55f}, Pattern::Planks}, 0.18f, ledge},
        {"Stairs", {{0.70f, 0.65f, 0.55f}}, 0.18f},
        {"Bridge", {{0.50f, 0.35f, 0.24f}, Pattern::Planks}},
        {"Water", {{0.10f, 0.50f, 0.66f, 0.72f}}},
        {"Beam", {{0.34f, 0.36f, 0.40f}, Pattern::Panels}},
        {"Glass", {{0.70f, 0.86f, 0.95f, 0.25f}, Pattern::Plain, 0.5f}},
        {"Lamp", {{1, 0.94f, 0.80f}, Pattern::Plain, 1}, 0, {Top, {Pale}, 0.03f, 0.16f}},
    };
    return looks;
}

const Looks* LooksOf(const SceneObject& piece) {
    const auto looks = AllLooks();
    const auto found = std::ranges::find_if(looks, [&](const Looks& each) {
        return piece.Tag() == each.piece ||
               (!piece.Tag().empty() && piece.Name().find(each.piece) != std::string::npos);
    });
    return found == looks.end() ? nullptr : &*found;
}

Material Mixed(Material own, Half half, float share) {
    constexpr Color colors[] = {{0.95f, 0.72f, 0.20f}, {0.75f, 0.75f, 0.72f}, {0.42f, 0.70f, 0.36f}};
    const Color& other = colors[static_cast<int>(half)];
    own.color = {std::lerp(own.color.r, other.r, share), std::lerp(own.color.g, other.g, share),
                 std::lerp(own.color.b, other.b, share), own.color.a};
    return own;
}

/// The upright sides of a box. What lies hidden in a piece would still cost time.
const std::shared_ptr<const platform::Mesh>& Band() {
    constexpr float H = 0.5f;
    static const core::Vector3 points[] = {{-H, -H, -H}, {H, -H, -H}, {H, -H, H}, {-H, -H, H},
                                           {-H, H, -H},  {H, H, -H},  {H, H, H},  {-H, H, H}};
    static const int32_t sides[] = {0, 4, 5, 0, 5, 1, 1, 5, 6, 1, 6, 2, 2, 6, 7, 2, 7, 3, 3, 7, 4, 3, 4, 0};
    static const auto band = platform::Meshes::Flat(points, sides);
    return band;
}

void AddTrim(SceneObject& object, const physics::PhysColliderBoxInfo& box, const Trim& trim) {
    constexpr float Rise = 0.015f; // over the top that it covers, or below the one it leaves
    if (trim.place == Trim::Place::None || box.Size.y() < 2 * trim.height) {
        return;
    }
    const float aside = (box.Size.y() - trim.height) / 2;
    const float height = trim.place == Trim::Place::Foot  ? -aside
                         : trim.place == Trim::Place::Top ? aside + Rise
                                                          : aside - Rise;
    AddPart(object, box.Center + core::Vector3(0, height, 0),
            {box.Size.x() + trim.out, trim.height, box.Size.z() + trim.out},
            trim.place == Trim::Place::Top ? Box() : Band(), Mixed(trim.material, HalfOf(object), trim.halfShare));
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
        AddTrim(object, box, looks.trim);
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

/// Shows each transform of a physics scene by its colliders.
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
        if (const Looks* looks = LooksOf(object)) {
            const Material material = Mixed(looks->material, HalfOf(object), looks->halfShare);
            std::visit(ShapeBuilder{object, info, material, colliders, *looks}, collider.Shape);
        }
    }
}

/// Paints a letter on a surface, row by row. Right and up are as one reads it, as long as a square.
void PaintLetter(SceneObject& marks, const core::Vector3& center, const core::Vector3& right, const core::Vector3& up,
                 char letter, const Material& paint) {
    struct Glyph {
        char letter;
        std::string_view rows[5];
    };
    static constexpr Glyph glyphs[] = {{'A', {" ## ", "#  #", "####", "#  #", "#  #"}},
                                       {'B', {"### ", "#  #", "### ", "#  #", "### "}},
                                       {'C', {" ###", "#   ", "#   ", "#   ", " ###"}},
                                       {'N', {"##   ##", "###  ##", "## # ##", "##  ###", "##   ##"}},
                                       {'S', {" #####", "##    ", " #### ", "    ##", "##### "}}};
    const auto glyph = std::ranges::find(glyphs, letter, &Glyph::letter);
    if (glyph == std::end(glyphs)) {
        return;
    }
    const core::Vector3 thickness = right.cross(up).normalized() * 0.03f;
    for (int row = 0; row < 5; ++row) {
        const std::string_view squares = glyph->rows[row];
        const auto width = static_cast<float>(squares.size());
        for (size_t first = squares.find('#'), end = 0; first != squares.npos; first = squares.find('#', end)) {
            end = std::min(squares.find(' ', first), squares.size());
            const auto length = static_cast<float>(end - first);
            AddPart(marks,
                    center + right * (static_cast<float>(first) + (length - width) / 2) +
                        up * (2.0f - static_cast<float>(row)),
                    (right * length + up + thickness).absolute(), Box(), paint);
        }
    }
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
        constexpr float Reach = 0.25f;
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
        constexpr float Reach = 2.2f; // of the square around the letter, from its middle
        const Material white{{0.95f, 0.95f, 0.92f}, Pattern::Plain, 0.5f};
        PaintLetter(marks, center + core::Vector3(0, 0.01f, 0), {0.4f, 0, 0}, {0, 0, 0.4f}, point.Name, white);
        for (const float side : {-Reach, Reach}) {
            AddPart(marks, center + core::Vector3(side, 0.01f, 0), {0.12f, 0.03f, 2 * Reach + 0.12f}, Box(), white);
            AddPart(marks, center + core::Vector3(0, 0.01f, side), {2 * Reach + 0.12f, 0.03f, 0.12f}, Box(), white);
        }
    }
}

/// Each half's letter, high on the wall at its end.
void PaintSigns(platform::Scene& scene, const physics::PhysSceneInfo& info) {
    constexpr float Square = 0.6f;
    constexpr float BelowTop = 1.8f;
    for (const physics::PhysColliderInfo& collider : info.Colliders) {
        const auto& wall =
            *std::ranges::find(info.Transforms, collider.TransformId, &physics::PhysTransformInfo::InsideId);
        const auto* box = std::get_if<physics::PhysColliderBoxInfo>(&collider.Shape);
        if (box && wall.Name.ends_with("Back Wall")) {
            const float inwards = wall.Position.z() < 0 ? 1.0f : -1.0f;
            const core::Vector3 place =
                wall.Position + core::Vector3(0, box->Size.y() / 2 - BelowTop, inwards * box->Size.z() / 2);
            SceneObject& sign = scene.Add("Sign");
            sign.SetPosition(place);
            PaintLetter(sign, {}, {-inwards * Square / 2, 0, 0}, {0, Square, 0}, inwards > 0 ? 'S' : 'N',
                        Mixed({Pale}, inwards > 0 ? Half::South : Half::North, 0.9f));
        }
    }
}

void AddDaylight(platform::Scene& scene, const physics::PhysSceneInfo& info) {
    SceneObject& sun = scene.Add("Sun");
    sun.SetRotation(core::QuaternionUtility::RotationYawPitchRollDeg({42, 40, 0}));
    const bool hasLamps = std::ranges::count(info.Transforms, "Lamp", &physics::PhysTransformInfo::Tag) > 0;
    if (!hasLamps) { // nor a roof
        shell::AddSkyline(scene.Add("Skyline"), 150);
    }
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

std::vector<platform::SceneStep> MapSteps(platform::Colliders& colliders, const core::IConfigReader& reader,
                                          const std::string& name) {
    return {[&, name](platform::Scene& scene) {
                const auto bytes = reader.GetRawData(name, "PhysScenes");
                const physics::PhysSceneInfo info = physics::BinaryWriterEngineExt::ReadSceneInfo(bytes);
                BuildMap(scene, info, colliders);
                PaintSigns(scene, info);
                AddDaylight(scene, info);
            },
            [&reader, name](platform::Scene& scene) {
                using core::GameSceneConfigData;
                BuildPoints(scene, reader.GetData<GameSceneConfigData>(name, GameSceneConfigData::ConfigKindFolder));
            }};
}

} // namespace battle
