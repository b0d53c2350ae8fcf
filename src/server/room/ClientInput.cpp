#include "server/room/ClientInput.h"

#include "core/container/Container.h"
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

bool ClientInput::Receive(const net::PlayerInputMessageDtoC2S& message) {
    constexpr float MaxMove = 100; // can be large without harm, because any length above the dead zone means full speed
    constexpr float MaxTurn = 720; // degrees per frame, even if the frame is long
    if (const auto& input = message.PlayerInput) {
        if (!IsInRange(input->MoveInput, MaxMove) || !IsInRange(input->LookInput, MaxTurn) ||
            !(input->DeltaTime >= 0)) {
            return false;
        }
        if (input->InputCommand && !ReceiveCommand(*input)) {
            return false;
        }
    }
    const bool isCommand = message.PlayerInput && message.PlayerInput->InputCommand;
    if (!isCommand) { // commands are sent separately, without movement or hit boxes
        ReceiveMove(message.PlayerInput.value_or(net::PlayerInputDto()));
        _hitBoxes = message.PlayerClientData.value_or(net::PlayerClientDataDto());
        ReceiveFrame(message.TimeStamp);
    } else if (const auto& look = message.PlayerInput->LookInput;
               look && IsAttack(static_cast<EInputCommand>(*message.PlayerInput->InputCommand))) {
        _aim = ToClient(*look);
        _aimTimeStamp = message.TimeStamp;
    }
    return true;
}

void ClientInput::ReceiveFrame(int32_t timeStamp) {
    constexpr float Share = 0.05f;
    constexpr int64_t MaxMilliseconds = 50;
    const int64_t passed = int64_t{timeStamp} - std::exchange(_timeStamp, timeStamp);
    _frameSeconds +=
        (static_cast<float>(std::clamp<int64_t>(passed, 0, MaxMilliseconds)) / 1000 - _frameSeconds) * Share;
}

float ClientInput::ViewDelay() const {
    // Interpolation delay in seconds: clients show others slightly in the past, to move them smoothly between states.
    // The match's hit boxes are already one step older than the states.
    constexpr float Evenness = 0.046f;
    constexpr float Frames = 1.4f; // frames until a state has been drawn and the player's reaction has been sent
    return Evenness + Frames * _frameSeconds + _aimLateness;
}

void ClientInput::ReceiveMove(const net::PlayerInputDto& input) {
    _look = _look + ToClient(input.LookInput.value_or(net::Vector2Dto()));
    const core::Vector2 move = ToClient(input.MoveInput.value_or(net::Vector2Dto()));
    if (players::IsEmpty(move)) {
        return; // the player stops once all earlier movement has been applied, as on their own screen
    }
    _move = move;
    _moveSeconds = std::min(_moveSeconds + _seconds.TakeUpTo(input.DeltaTime), MaxSeconds);
}

bool ClientInput::ReceiveCommand(const net::PlayerInputDto& input) {
    const auto kind = static_cast<EInputCommand>(*input.InputCommand);
    const bool isLacking = players::NeedsArgument(kind) && !input.InputCommandArg;
    // Only bots use ActiveAbilityDeactivate, which ends an ability and skips its cooldown.
    if (!players::IsCommand(kind) || kind == EInputCommand::ActiveAbilityDeactivate || isLacking) {
        return false;
    }
    // Clients send these in many frames, e.g. while the trigger is held, but only the latest counts. If they used up the
    // limit, most jumps and reloads would be dropped at 144 frames per second.
    const bool isFrequent = players::IsAttack(kind) || kind == EInputCommand::SetViewOffset;
    if (isFrequent) {
        std::erase_if(_commands, [kind](const Command& command) { return command.kind == kind; });
    }
    if (isFrequent || _commandLimit.Take()) { // commands above the limit are dropped
        _commands.push_back({kind, input.InputCommandArg});
    }
    return true;
}

void ClientInput::Apply(core::Container& match, core::EntityId player, float stepSeconds) {
    auto& entities = match.Get<core::EntitiesContext>();
    auto& inputs = match.Get<players::IPlayerInputHandler>();
    _seconds.Refill(stepSeconds);
    _commandLimit.Refill(stepSeconds);
    // Rounded to whole steps. The remainder, which may be negative, counts towards the next step.
    const bool isMoving = _moveSeconds > stepSeconds / 2;
    const core::Vector2 move = isMoving ? _move : core::Vector2();
    const core::Vector2 look = std::exchange(_look, {});
    const std::vector<Command> commands = std::exchange(_commands, {});
    const std::optional<core::Vector2> aim = std::exchange(_aim, {});
    _moveSeconds -= isMoving ? stepSeconds : 0;

    const auto* context = entities.TryGet<players::CharacterContext>(player);
    if (!context || !context->IsActive()) {
        return;
    }
    if (!players::IsEmpty(move) || !players::IsEmpty(look)) {
        inputs.ProcessMoveLookInput(player, move, look, stepSeconds, stepSeconds);
    }
    for (const Command& command : commands) {
        if (command.kind != EInputCommand::LootPickUp || entities.Has<inventory::ItemLoot>(*command.argument)) {
            inputs.ProcessInputCommand(player, command.kind, command.argument);
        }
    }
    if (aim) {
        constexpr int64_t MaxMilliseconds = 1000;
        const int64_t passed = std::clamp<int64_t>(_timeStamp - _aimTimeStamp, 0, MaxMilliseconds);
        // The length of a frame doesn't count as lateness, because clients send a frame's input at its end.
        _aimLateness = std::max(static_cast<float>(passed) / 1000 - _frameSeconds, 0.0f);
        // Attacks follow this direction, even if the player has turned since.
        match.Get<weapons::IPlayerAimingController>().AimAlong(player, *aim);
    }
    net::PlayerClientDataApplicator(entities).SetClientTimeStamp(player, _timeStamp);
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
