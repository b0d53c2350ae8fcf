#include "sandbox/Person.h"

namespace sandbox {

using platform::Key;
using players::ECharacterState;
using players::EInputCommand;

void Person::EarlyUpdate(float deltaTime) {
    const players::CharacterContext* context = _contexts.TryGet(_viewpoint.player);
    const bool isLocal = context && context->Player->Type == players::EPlayerType::Local;
    if (!isLocal || !context->IsActive() || _viewpoint.view == EView::Free) {
        return;
    }
    Look(deltaTime);
    Walk(deltaTime);
    ChangeWeapon();
    UseAbilities(context->CurrentState);
    Jump(*context, deltaTime); // last: of two commands in a frame the later one counts
}

void Person::Look(float deltaTime) {
    constexpr float DegreesPerPixel = 0.09f;
    const core::Vector2 move = _host.Input().MouseMove() * DegreesPerPixel;
    if (_host.Input().IsMouseCaptured() && !players::IsEmpty(move)) {
        _input.SetLookInput(_viewpoint.player, {move.x, -move.y}, deltaTime);
    }
}

void Person::Walk(float deltaTime) {
    const core::Vector2 move{_host.Input().Axis(Key::D, Key::A), _host.Input().Axis(Key::W, Key::S)};
    if (!players::IsEmpty(move)) {
        _input.SetMoveInput(_viewpoint.player, move, deltaTime);
    }
}

void Person::UseAbilities(ECharacterState state) {
    const platform::Input& input = _host.Input();
    const bool wantsToFly = input.IsDown(Key::F);
    const bool wantsToSprint = !wantsToFly && input.IsDown(Key::Shift) && input.IsDown(Key::W);
    const auto use = [&](const char* ability, EInputCommand command) {
        _abilities.SelectAbility(_viewpoint.player, inventory::AbilityId(ability));
        _input.SetInputCommand(_viewpoint.player, command);
    };
    if (state == ECharacterState::JetpackFlying && !wantsToFly) {
        use("Jetpack", EInputCommand::KineticAbilityDeactivate);
    } else if (state == ECharacterState::Sprint && !wantsToSprint) {
        use("Sprint", EInputCommand::KineticAbilityDeactivate);
    } else if (state != ECharacterState::JetpackFlying && wantsToFly) {
        use("Jetpack", EInputCommand::KineticAbilityActivate);
    } else if (state == ECharacterState::OnGround && wantsToSprint) {
        use("Sprint", EInputCommand::KineticAbilityActivate);
    }
}

void Person::Jump(const players::CharacterContext& context, float deltaTime) {
    constexpr float PatienceSeconds = 0.15f;
    _jumpWishSeconds = _host.Input().WasPressed(Key::Space) ? PatienceSeconds : _jumpWishSeconds - deltaTime;
    const bool isOnFoot =
        context.CurrentState == ECharacterState::OnGround || context.CurrentState == ECharacterState::Sprint;
    if (_jumpWishSeconds > 0 && isOnFoot && context.PlayerRigidbody->IsGrounded) {
        _input.SetInputCommand(_viewpoint.player, EInputCommand::Jump);
        _jumpWishSeconds = 0;
    }
}

void Person::ChangeWeapon() {
    const platform::Input& input = _host.Input();
    if (input.WasPressed(Key::Digit1)) {
        _hands.Draw(_viewpoint.player, 0);
    } else if (input.WasPressed(Key::Digit2)) {
        _hands.Draw(_viewpoint.player, 1);
    } else if (input.Wheel() != 0) {
        _hands.DrawNext(_viewpoint.player);
    } else if (input.WasPressed(Key::Digit3)) {
        _hands.ThrowAway(_viewpoint.player);
    } else if (input.WasPressed(Key::Digit4)) {
        _hands.PickUpFists(_viewpoint.player);
    } else if (input.WasPressed(Key::E)) {
        _hands.PickUpWeapon(_viewpoint.player);
    }
}

Trigger::Trigger(platform::Host& host, const Viewpoint& viewpoint, core::EntitiesContext& entities,
                 match::HitsStandIn& hits, weapons::IBulletHitPublisher& publisher)
    : _host(host), _viewpoint(viewpoint), _entities(entities), _hits(hits) {
    publisher.OnBulletHit.Subscribe(_traces, [this](const weapons::BulletHitData& hit) {
        constexpr float Seconds = 0.09f;
        const core::Vector3 muzzle = hit.Origin - core::Vector3(0, 0.25f, 0);
        _host.Lines().AddLine(muzzle, hit.ContactPoint, {1, 0.9f, 0.55f, 0.9f}, Seconds);
    });
}

void Trigger::Update(float) {
    constexpr float Sight = 100; // metres
    const platform::Input& input = _host.Input();
    for (const auto kind : {inventory::EDamageType::Ballistic, inventory::EDamageType::Energy,
                            inventory::EDamageType::Contact, inventory::EDamageType::Explosive}) {
        if (input.WasPressed(static_cast<Key>(static_cast<int>(Key::Digit5) + static_cast<int>(kind)))) {
            _kind = kind;
        }
    }
    const platform::SceneObject& eye = _viewpoint.camera;
    _aim = _hits.Aim(_viewpoint.player, eye.Position(), eye.Forward(), Sight);
    const auto* character = _entities.TryGet<players::Character>(_viewpoint.player);
    const bool canHit = input.IsMouseCaptured() && character && IsAlive(*character);
    if (canHit && input.WasPressed(Key::MouseLeft) && !_aim.TargetId.IsNull()) {
        _hits.Deal(_kind, _aim);
    }
}

} // namespace sandbox
