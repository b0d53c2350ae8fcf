#include "sandbox/Figures.h"

#include "core/math/QuaternionUtility.h"
#include "physics/PhysTransform.h"
#include "players/bodies/Body.h"
#include "players/character/Character.h"
#include "sandbox/Map.h"

namespace sandbox {

using core::QuaternionUtility::RotationAxisDeg;
using platform::SceneObject;

namespace {

SceneObject& AddJoint(SceneObject& parent, const char* name, const core::Vector3& position) {
    SceneObject& joint = parent.AddChild(name);
    joint.SetLocalPosition(position);
    return joint;
}

} // namespace

void Figures::OnPlayerAdded(const players::PlayerAddedSignal& signal) {
    using namespace platform::Meshes;
    const core::EntityId id = signal.Player.EntityId;
    const platform::Material cloth{TeamColor(signal.Profile.PlayerTeam)};
    const platform::Material gear{{0.16f, 0.18f, 0.21f}};
    static const auto torso = Capsule(0.36f, 1.5f);
    static const auto bubble = Capsule(0.62f, 2.2f);

    SceneObject& root = _tree.Add(signal.Profile.Nickname);
    SceneObject& stance = AddJoint(root, "Stance", {});
    AddPart(stance, {0, 0.78f, 0}, {1, 1, 1}, torso, cloth);
    AddPart(stance, {0, 1.1f, -0.34f}, {0.42f, 0.5f, 0.2f}, Box(), gear);
    SceneObject& head = AddJoint(stance, "Head", {0, 1.55f, 0});
    AddPart(head, {0, 0.17f, 0}, {0.25f, 0.27f, 0.26f}, Sphere(), cloth);
    AddPart(head, {0, 0.19f, 0.17f}, {0.34f, 0.13f, 0.2f}, Box(), gear);
    SceneObject& arms = AddJoint(stance, "Arms", {0.28f, 1.2f, 0});
    AddPart(arms, {0, 0, 0.42f}, {0.09f, 0.14f, 0.85f}, Box(), gear);
    SceneObject& shell = AddPart(root, {0, 1, 0}, {1, 1, 1}, bubble, {{0.55f, 0.85f, 1, 0.15f}});

    _figures.Add(id, {root, &stance, &head, &arms, &shell});
}

void Figures::OnPlayerRemoved(const players::PlayerRemovedSignal& signal) {
    if (const auto figure = _figures.Take(signal.Player.EntityId); figure && figure->root) {
        figure->root->Destroy();
    }
}

void Figures::Dispose() {
    for (auto& [id, figure] : _figures) {
        if (figure.root) {
            figure.root->Destroy();
        }
    }
    _figures.Clear();
}

void Figures::Update(float deltaTime) {
    constexpr float FallSeconds = 0.35f;
    for (auto& [id, figure] : _figures) {
        const auto* character = _entities.TryGet<players::Character>(id);
        const auto* body = _entities.TryGet<players::Body>(id);
        if (!figure.root || !character || !body) {
            continue;
        }
        figure.root->SetPositionAndRotation(_places.Of(id), _entities.Get<physics::PhysTransform>(id)->Rotation());

        const bool isAlive = IsAlive(*character);
        figure.fall = isAlive ? 0 : std::min(figure.fall + deltaTime / FallSeconds, 1.0f);
        figure.stance->SetLocalRotation(RotationAxisDeg({1, 0, 0}, -88 * figure.fall * figure.fall));
        figure.stance->SetLocalPosition({0, 0.4f * figure.fall, 0.8f * figure.fall});
        figure.head->SetLocalRotation(RotationAxisDeg({1, 0, 0}, isAlive ? -body->Look.y : 0));
        figure.arms->SetLocalRotation(RotationAxisDeg({1, 0, 0}, isAlive ? -body->Look.y : 80 * figure.fall));

        // Before a wall, the camera behind the shoulder comes so near that the head would fill the picture.
        constexpr float Near = 1.5f;
        const bool isInSight =
            id != _viewpoint.player || !isAlive ||
            (_viewpoint.view != EView::Eyes && figure.head->Position().distance(_viewpoint.camera.Position()) > Near);
        figure.stance->SetActive(isInSight);
        figure.bubble->SetActive(isInSight && isAlive && character->CurrentModel.Invulnerability > 0);
    }
}

} // namespace sandbox
