#include "battle/map/Map.h"

#include "core/config/GameSceneConfigData.h"
#include "core/math/QuaternionUtility.h"
#include "physics/binding/PhysSerializedSceneBehaviour.h"
#include "physics/scene/BinaryWriterEngineExt.h"
#include "platform/drawing/Views.h"

namespace battle {

namespace {

using platform::Color;
using platform::Material;
using platform::Pattern;
using platform::SceneObject;
using platform::Meshes::Box;
using platform::Meshes::Capsule;

/// Null for what nobody sees.
const Material* MaterialOf(const std::string& tag) {
    static const std::unordered_map<std::string, Material> materials{
        {"Floor", {{0.56f, 0.57f, 0.58f}, Pattern::Grid}},  {"Wall", {{0.80f, 0.70f, 0.56f}, Pattern::Grid}},
        {"Cover", {{0.24f, 0.40f, 0.38f}, Pattern::Grid}},  {"Ramp", {{0.90f, 0.50f, 0.14f}, Pattern::Grid}},
        {"Stairs", {{0.90f, 0.64f, 0.24f}, Pattern::Grid}}, {"Bridge", {{0.50f, 0.31f, 0.19f}, Pattern::Grid}},
        {"Water", {{0.10f, 0.50f, 0.66f, 0.72f}}},
    };
    const auto material = materials.find(tag);
    return material == materials.end() ? nullptr : &material->second;
}

struct ShapeBuilder {
    SceneObject& object;
    const physics::PhysSceneInfo& scene;
    const Material& material;

    void operator()(const physics::PhysColliderBoxInfo& box) const {
        AddPart(object, box.Center, box.Size, Box(), material);
    }
    void operator()(const physics::PhysColliderSphereInfo& sphere) const {
        AddPart(object, sphere.Center, core::Vector3(1, 1, 1) * sphere.Radius, platform::Meshes::Sphere(), material);
    }
    void operator()(const physics::PhysColliderCapsuleInfo& capsule) const {
        const core::Vector3 turns[] = {{0, 0, 90}, {}, {90, 0, 0}};
        AddPart(object, capsule.Center, {1, 1, 1}, Capsule(capsule.Radius, capsule.Height), material)
            .SetLocalRotation(core::QuaternionUtility::RotationYawPitchRollDeg(turns[capsule.Direction]));
    }
    void operator()(const physics::PhysColliderMeshInfo& mesh) const {
        const physics::PhysMeshInfo& triangles = scene.PhysMeshInfos.At(mesh.MeshGuid);
        AddPart(object, {}, {1, 1, 1}, platform::Meshes::Flat(triangles.Vertices, triangles.Indices), material);
    }
};

/// Shows each transform of a physics scene by its colliders, coloured by its tag.
void BuildMap(platform::Scene& scene, const physics::PhysSceneInfo& info) {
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
        if (const Material* material = MaterialOf(object.Tag())) {
            std::visit(ShapeBuilder{object, info, *material}, collider.Shape);
        }
    }
}

/// Marks where teams appear and what they fight for.
void BuildPoints(platform::Scene& scene, const core::GameSceneConfigData& points) {
    SceneObject& marks = scene.Add("Points");
    for (const auto& [team, places] : points.TeamSpawnPoints) { // of either team: they change ends
        for (const core::SpawnPointInfo& place : places) {
            AddPart(marks, place.Position() + core::Vector3(0, 0.01f, 0), {1.4f, 0.03f, 1.4f}, Box(),
                    {{0.9f, 0.9f, 0.86f}, Pattern::Plain, 0.35f});
        }
    }
    for (const core::CapturePointData& point : points.CapturePoints) {
        const core::Vector3 center = point.SpawnPointInfo.Position();
        constexpr float Half = 2.2f;
        for (const float side : {-Half, Half}) {
            const Material white{{0.95f, 0.95f, 0.92f}, Pattern::Plain, 0.5f};
            AddPart(marks, center + core::Vector3(side, 0.01f, 0), {0.12f, 0.03f, 2 * Half + 0.12f}, Box(), white);
            AddPart(marks, center + core::Vector3(0, 0.01f, side), {2 * Half + 0.12f, 0.03f, 0.12f}, Box(), white);
        }
    }
}

void AddSun(platform::Scene& scene) {
    SceneObject& sun = scene.Add("Sun");
    sun.SetRotation(core::QuaternionUtility::RotationYawPitchRollDeg({42, 40, 0}));
    sun.Add<platform::Sun>().shadowReach = 45;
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

std::vector<platform::SceneStep> MapSteps(const core::IConfigReader& reader, const std::string& name) {
    return {[&reader, name](platform::Scene& scene) {
                BuildMap(scene, physics::BinaryWriterEngineExt::ReadSceneInfo(reader.GetRawData(name, "PhysScenes")));
            },
            [&reader, name](platform::Scene& scene) {
                using core::GameSceneConfigData;
                BuildPoints(scene, reader.GetData<GameSceneConfigData>(name, GameSceneConfigData::ConfigKindFolder));
            },
            AddSun};
}

} // namespace battle
