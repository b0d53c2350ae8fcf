#include "sandbox/Figures.h"

#include "core/math/QuaternionUtility.h"
#include "physics/PhysTransform.h"
#include "platform/animation/Soldier.h"
#include "players/bodies/Body.h"
#include "players/character/Character.h"
#include "players/movement/CharacterContext.h"
#include "sandbox/Map.h"

namespace sandbox {

using core::QuaternionUtility::RotationAxisDeg;
using platform::SceneObject;

/// Bows a soldier, with all that it holds, to where its player looks.
class Bow final : public platform::Component {
public:
    void OnCreated() override {
        SceneObject& chest = *Object().FindBelow("Chest");
        Object().Get<platform::Animator>().OnPosed.Subscribe(_lifetime, [this, &chest] {
            chest.SetLocalRotation(RotationAxisDeg({1, 0, 0}, degrees) * chest.LocalRotation());
        });
    }

    float degrees = 0;

private:
    core::Lifetime _lifetime;
};

void Figures::OnPlayerAdded(const players::PlayerAddedSignal& signal) {
    static const auto bubble = platform::Meshes::Capsule(0.62f, 2.2f);
    SceneObject& root = _tree.Add(signal.Profile.Nickname);
    SceneObject& soldier = root.AddChild("Soldier");
    platform::BuildSoldier(soldier, TeamColor(signal.Profile.PlayerTeam));
    platform::BuildRifle(soldier.FindBelow("Grip")->AddChild("Rifle"));
    SceneObject& shell = AddPart(root, {0, 1, 0}, {1, 1, 1}, bubble, {{0.55f, 0.85f, 1, 0.15f}});
    _figures.Add(signal.Player.EntityId, {root, &soldier.Get<platform::Animator>(), &soldier.Add<Bow>(), &shell});
}

void Figures::OnPlayerRemoved(const players::PlayerRemovedSignal& signal) {
    if (const auto figure = _figures.Take(signal.Player.EntityId); figure && figure->root) {
        figure->root->Destroy();
    }
}

void Figures::Update(float) {
    using players::ECharacterState;
    for (auto& [id, figure] : _figures) {
        const auto* character = _entities.TryGet<players::Character>(id);
        const auto* body = _entities.TryGet<players::Body>(id);
        const auto* movement = _entities.TryGet<players::CharacterContext>(id);
        if (!figure.root || !character || !body || !movement) {
            continue;
        }
        figure.root->SetPositionAndRotation(_places.Of(id), _entities.Get<physics::PhysTransform>(id)->Rotation());

        const bool isAlive = IsAlive(*character);
        const ECharacterState state = movement->CurrentState;
        platform::Animator& animator = *figure.animator;
        if (state == ECharacterState::Jumping && figure.state != state) {
            animator.Trigger("Jump");
        }
        figure.state = state;
        animator.Set("Die", !isAlive);
        animator.Set("IsAirdrop", state == ECharacterState::Gliding);
        animator.Set("IsFalling", state == ECharacterState::Falling || state == ECharacterState::JetpackFlying);
        animator.Set("Weapon Type", 1);
        animator.Set("Run", state == ECharacterState::Sprint);
        figure.bow->degrees = isAlive ? -body->Look.y : 0;

        // Before a wall, the camera behind the shoulder comes so near that the head would fill the picture.
        constexpr float Near = 1.5f;
        const core::Vector3 head = figure.root->ToWorld(players::BodyConst::HeadOffset);
        const bool isInSight = id != _viewpoint.player || !isAlive ||
                               (_viewpoint.view != EView::Eyes && head.distance(_viewpoint.camera.Position()) > Near);
        animator.Object().SetActive(isInSight);
        if (id == _viewpoint.player) {
            ShowOwnArms(isAlive && _viewpoint.view == EView::Eyes, state == ECharacterState::Sprint);
        }
        figure.bubble->SetActive(isInSight && isAlive && character->CurrentModel.Invulnerability > 0);
    }
}

/// Whom the window follows is known only once the match runs.
void Figures::ShowOwnArms(bool isShown, bool isSprinting) {
    if (!_ownArms) {
        SceneObject& arms = _viewpoint.camera.AddChild("Arms");
        platform::BuildArms(arms, TeamColor(_entities.Get<players::Profile>(_viewpoint.player)->PlayerTeam));
        platform::BuildRifle(arms.FindBelow("Grip")->AddChild("Rifle"), platform::Detail::Close);
        _ownArms = arms.Get<platform::Animator>();
    }
    _ownArms->Set("Weapon Type", 1);
    _ownArms->Set("Run", isSprinting);
    _ownArms->Object().SetActive(isShown);
}

} // namespace sandbox
