#include "sandbox/Figures.h"

#include "core/math/QuaternionUtility.h"
#include "physics/PhysRigidbodyObject.h"
#include "platform/drawing/Views.h"
#include "sandbox/Map.h"

namespace sandbox {

namespace {

constexpr float WalkSpeed = 3.5f;
constexpr float StuckAfterSeconds = 0.7f;

/// A body with a head and a visor, so that one sees where it looks.
void BuildFigure(platform::SceneObject& figure, const platform::Color& color) {
    using platform::Material;
    const auto add = [&](const core::Vector3& position, const core::Vector3& size,
                         std::shared_ptr<const platform::Mesh> mesh, const Material& material) {
        platform::SceneObject& part = figure.AddChild("Shape");
        part.SetLocalPosition(position);
        part.SetLocalScale(size);
        part.Add<platform::MeshView>(std::move(mesh), material);
    };
    const Material armour{{0.16f, 0.18f, 0.21f}};
    static const auto torso = platform::Meshes::Capsule(0.38f, 1.5f);
    add({0, 0.78f, 0}, {1, 1, 1}, torso, {color});
    add({0, 1.72f, 0}, {0.25f, 0.27f, 0.26f}, platform::Meshes::Sphere(), {color});
    add({0, 1.74f, 0.17f}, {0.34f, 0.13f, 0.2f}, platform::Meshes::Box(), armour);
    add({0.28f, 1.15f, 0.42f}, {0.09f, 0.14f, 0.85f}, platform::Meshes::Box(), armour);
    add({0, 1.1f, -0.36f}, {0.42f, 0.5f, 0.2f}, platform::Meshes::Box(), armour);
}

} // namespace

void Figures::Spawn(int count) {
    const auto points = _points.GetContextConfigData();
    for (const auto* places : {&points->InterestSpawnPoints, &points->PlayerSpawnPoints}) {
        for (const core::SpawnPointInfo& place : *places) {
            _goals.push_back(place.Position());
        }
    }
    for (int i = 0; i < count && !_goals.empty(); ++i) {
        Add(i % 2 ? core::EPlayerTeam::Bravo : core::EPlayerTeam::Alpha, _goals[i % _goals.size()]);
    }
}

void Figures::Add(core::EPlayerTeam team, const core::Vector3& position) {
    const auto transforms = _creator.CreatePhysObject("Player", _ids.GetEntityId());
    Figure figure{transforms.at(0), AnyGoal(), {}, 0};
    figure.transform->SetPosition(position);
    figure.transform->Teleported = true;
    figure.transform->Rigidbody()->SetGravity({0, -20, 0});

    platform::SceneObject& view = _tree.Add("Figure");
    BuildFigure(view, TeamColor(team));
    _views.Add(figure.transform, view, false);
    _figures.push_back(std::move(figure));
}

void Figures::FixedUpdate(float deltaTime) {
    for (Figure& figure : _figures) {
        const core::Vector3 position = figure.transform->Position();
        btVector3 way = figure.goal - position;
        way.setY(0);
        const bool isStuck = position.distance(figure.lastPosition) < 0.3f * WalkSpeed * deltaTime;
        figure.stuckSeconds = isStuck ? figure.stuckSeconds + deltaTime : 0;
        figure.lastPosition = position;
        if (way.length2() < 1 || figure.stuckSeconds > StuckAfterSeconds) {
            figure.goal = AnyGoal();
            figure.stuckSeconds = 0;
            continue;
        }
        way.normalize();
        const auto body = figure.transform->Rigidbody();
        body->SetLinearVelocity({way.x() * WalkSpeed, body->LinearVelocity().y(), way.z() * WalkSpeed});
        const core::Quaternion ahead = core::QuaternionUtility::LookRotation(way);
        figure.transform->SetRotation(
            core::QuaternionUtility::RotateTowards(figure.transform->Rotation(), ahead, 360 * deltaTime));
    }
}

core::Vector3 Figures::AnyGoal() {
    return _goals[_random() % _goals.size()];
}

} // namespace sandbox
