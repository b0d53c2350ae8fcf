#include "server/room/ClientInput.h"

#include "core/container/Container.h"
#include "inventory/AbilityControllers.h"
#include "inventory/Loot.h"
#include "players/movement/CharacterContext.h"
#include "weapons/Aiming.h"

#include <cmath>

namespace server {

using net::ProtocolExtensions::ToClient;
using players::EInputCommand;

static bool IsInRange(const std::optional<net::Vector2Dto>& vector, float limit) {
    return !vector || (std::abs(vector->X) <= limit && std::abs(vector->Y) <= limit); // false for NaN
}

bool ClientInput::Receive(const net::PlayerInputMessageDtoC2S& message, bool hasMatchBegun) {
    constexpr float MaxMove = 100; // can be large without harm, because any length above the dead zone means full speed
    constexpr float MaxTurn = 720; // degrees per frame, even if the frame is long
    const net::PlayerInputDto input = message.PlayerInput.value_or(net::PlayerInputDto());
    if (!IsInRange(input.MoveInput, MaxMove) || !IsInRange(input.LookInput, MaxTurn) || !(input.DeltaTime >= 0)) {
        return false;
    }
    if (input.InputCommand) { // sent separately, without movement or hit boxes
        return ReceiveCommand(input, message, hasMatchBegun);
    }
    if (!hasMatchBegun) {
        return true;
    }
    _movement.Add(input, message.TimeStamp);
    _hitBoxes = message.PlayerClientData.value_or(net::PlayerClientDataDto());
    return true;
}

bool ClientInput::ReceiveCommand(const net::PlayerInputDto& input, const net::PlayerInputMessageDtoC2S& message,
                                 bool hasMatchBegun) {
    using enum EInputCommand;
    const auto kind = static_cast<EInputCommand>(*input.InputCommand);
    const bool isLacking = players::NeedsArgument(kind) && !input.InputCommandArg;
    if (message.CommandNumber) {
        if (_latestCommand && *message.CommandNumber != int64_t{*_latestCommand} + 1) {
            return true; // a copy, or a command that has overtaken another one, and will arrive again
        }
        _latestCommand = message.CommandNumber;
    }
    // Only bots use ActiveAbilityDeactivate, which ends an ability and skips its cooldown.
    if (!players::IsCommand(kind) || kind == ActiveAbilityDeactivate || isLacking) {
        return false;
    }
    const auto aim = ClientAim::From(message.PlayerClientData.value_or(net::PlayerClientDataDto()));
    if (kind == FirePress || kind == Attack) {
        _trigger.Add({kind, kind == Attack ? input.InputCommandArg : std::nullopt, message.TimeStamp, aim});
    } else {
        // When the match begins, the client's clock starts again. Until then, commands don't belong to any frame.
        const int32_t time = hasMatchBegun ? message.TimeStamp : _timeBeforeMatch++;
        _commands.Add({kind, input.InputCommandArg, time, aim});
    }
    return true;
}

void ClientInput::Apply(core::Container& match, core::EntityId player, float stepSeconds) {
    auto& entities = match.Get<core::EntitiesContext>();
    const ClientMovement::Step step = _movement.Take(stepSeconds);
    const auto* context = entities.TryGet<players::CharacterContext>(player);
    if (!context || !context->IsActive()) {
        _commands = {};
        _trigger.Release();
        return;
    }
    if (!players::IsEmpty(step.move) || !players::IsEmpty(step.turn)) {
        match.Get<players::IPlayerInputHandler>().ProcessMoveLookInput(player, step.move, step.turn, stepSeconds,
                                                                       stepSeconds);
    }
    _commands.Apply(match, *context, _movement.Begun(), _trigger.NextAttack(), stepSeconds);
    _trigger.Apply(match, player, _movement, stepSeconds);
    net::PlayerClientDataApplicator(entities).SetClientTimeStamp(player, _movement.Answered());
}

void ClientInput::OnDisconnected() {
    _trigger.Release();
    _movement = {};
    _commands = {};
    _hitBoxes = {};
    _latestCommand = {};
}

void ClientInput::PlaceHitBoxes(core::EntitiesContext& entities, core::EntityId player) const {
    constexpr float Tolerance = 0.1f;
    constexpr float SlightTurn = 10; // degrees; moves the edge of a body by no more than Tolerance
    const auto* known = entities.TryGet<players::Body>(player);
    if (!known || !known->HeadHitCollider || !known->BodyHitCollider) {
        return;
    }
    const players::Body& body = *known;
    net::PlayerClientDataDto taken = _hitBoxes;
    const auto check = [](std::optional<net::Vector3Dto>& claimed, const core::Vector3& known) {
        if (claimed && !(ToClient(*claimed).distance(known) <= Tolerance)) {
            claimed.reset();
        }
    };
    check(taken.HeadHitColliderPosition, body.HeadHitCollider->Position());
    check(taken.BodyHitColliderPosition, body.BodyHitCollider->Position());
    if (taken.BodyHitColliderRotation) {
        const core::Vector3 turn = ToClient(*taken.BodyHitColliderRotation) - body.BodyHitCollider->RotationEuler();
        for (const float angle : {turn.x(), turn.y(), turn.z()}) {
            if (!(std::abs(std::remainder(angle, 360.0f)) <= SlightTurn)) {
                taken.BodyHitColliderRotation.reset();
            }
        }
    }
    net::PlayerClientDataApplicator(entities).ApplyClientData(player, taken, 0);
}

} // namespace server
