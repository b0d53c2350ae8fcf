#include "players/movement/CharacterContextHelper.h"

#include "core/math/QuaternionUtility.h"
#include "core/math/VectorUtility.h"
#include "physics/PhysTransform.h"

#include <algorithm>

namespace players {

namespace {

float Sign(float value) {
    return static_cast<float>((value > 0) - (value < 0));
}

} // namespace

void CharacterContextHelper::Move(CharacterContext& context) {
    context.PlayerRigidbody->MoveImpulse = GetCurrentMoveImpulse(context);
}

core::Vector3 CharacterContextHelper::GetCurrentMoveImpulse(const CharacterContext& context) const {
    const core::Vector2 stick = context.Input->MoveInput;
    // For people, even a half-pushed stick means full speed.
    const bool isBot = context.Player->Type == EPlayerType::Bot;
    const core::Vector2 speed =
        GetSpeed(context.Character->CurrentModel, stick) * (isBot ? std::min(stick.Length(), 1.0f) : 1);
    return core::QuaternionUtility::Rotate(context.Transform->Rotation(), {speed.x, 0, speed.y});
}

core::Vector2 CharacterContextHelper::GetSpeed(const CharacterModel& character, core::Vector2 input) const {
    if (std::abs(input.x) < _settings.StickDeadZone && std::abs(input.y) < _settings.StickDeadZone) {
        return {};
    }
    constexpr float AsideAngle = 50; // degrees from straight ahead; from this angle on, the sideways speed applies
    const float angle = core::Vector2Utility::Angle({0, 1}, input);
    const float aside = angle < AsideAngle ? character.MovementSpeed : character.AsideMovementSpeed;
    const float forward = input.y > 0 ? character.MovementSpeed : character.BackMovementSpeed;

    if (angle < _settings.ForwardAngle || angle > _settings.BackwardAngle) {
        return {0, forward * Sign(input.y)};
    }
    if (angle > _settings.MinAsideAngle && angle < _settings.MaxAsideAngle) {
        return {aside * Sign(input.x), 0};
    }
    const core::Vector2 direction = input * (1 / input.Length());
    return {aside * direction.x, forward * direction.y};
}

void CharacterContextHelper::Rotate(CharacterContext& context, float deltaTime) {
    core::Vector2& look = context.Body->Look;
    const core::EntityId player = context.Player->EntityId;
    if (_network.IsLookControlledHere(player)) {
        const core::Vector2 input = context.Input->LookInput;
        look = look + (_assist ? _assist->CorrectLook(player, input) : input);
    }
    // Keeps the yaw from growing without limit when a player turns round several times.
    look.x = core::QuaternionUtility::NormalizeAngles({0, look.x, 0}).y();
    look.y = std::clamp(look.y, _settings.MinAngle, _settings.MaxAngle);

    const core::Quaternion current = context.Transform->Rotation();
    core::Quaternion rotation = core::QuaternionUtility::RotationAxisDeg({0, 1, 0}, look.x);
    if (context.Player->Type == EPlayerType::Bot) {
        // Only bots turn gradually. People's cameras follow their bodies, which must therefore turn at once.
        rotation = core::QuaternionUtility::Lerp(current, rotation, _settings.TurnFraction(deltaTime));
    }
    if (rotation != current) {
        context.Transform->SetRotation(rotation);
    }
}

bool CharacterContextHelper::IsPlayerUnderWater(const CharacterContext& context) const {
    return context.Transform->Position().y() < _sceneInfos.Get(_match.Scene).WaterLevel;
}

bool CharacterContextHelper::IsMoving(const CharacterContext& context) const {
    return _bodies.IsMoving(context.Player->EntityId);
}

} // namespace players
