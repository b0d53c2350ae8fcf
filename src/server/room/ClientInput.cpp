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

bool ClientInput::Receive(const net::PlayerInputMessageDtoC2S& message) {
    constexpr float MaxMove = 100; // can be large without harm, because any length above the dead zone means full speed
    constexpr float MaxTurn = 720; // degrees per frame, even if the frame is long
    if (const auto& input = message.PlayerInput) {
        if (!IsInRange(input->MoveInput, MaxMove) || !IsInRange(input->LookInput, MaxTurn) ||
            !(input->DeltaTime >= 0)) {
            return false;
        }
        if (input->InputCommand && !ReceiveCommand(*input, message.TimeStamp)) {
            return false;
        }
    }
    const bool isCommand = message.PlayerInput && message.PlayerInput->InputCommand;
    if (!isCommand) { // commands are sent separately, without movement or hit boxes
        ReceiveMove(message.PlayerInput.value_or(net::PlayerInputDto()), message.TimeStamp);
        _hitBoxes = message.PlayerClientData.value_or(net::PlayerClientDataDto());
        ReceiveFrame(message.TimeStamp);
        if (message.TimeStamp > _triggerTimeStamp) {
            _triggerTimeStamp.reset();
        }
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

void ClientInput::ReceiveMove(const net::PlayerInputDto& input, int32_t timeStamp) {
    constexpr float Rounding = 0.002f; // seconds
    constexpr float MaxGap = 0.1f;
    Frame frame{.timeStamp = timeStamp,
                .move = ToClient(input.MoveInput.value_or(net::Vector2Dto())),
                .look = ToClient(input.LookInput.value_or(net::Vector2Dto()))};
    const float length = frame.IsMoving() ? input.DeltaTime : 0;
    if (_isMoving || frame.IsMoving()) {
        // Longer than the frame itself if earlier frames were lost, or if it has no movement and therefore no length.
        const float passed = static_cast<float>(int64_t{timeStamp} - _timeStamp) / 1000;
        const bool isLonger = _isMoving && passed > length + Rounding && passed < length + MaxGap;
        frame.seconds = _seconds.TakeUpTo(isLonger ? passed : length);
    }
    _frames.push_back(frame);
}

ClientInput::Frame ClientInput::TakeStep(float stepSeconds) {
    constexpr float MaxAhead = 0.05f; // seconds for which movement continues while frames are late
    constexpr float Epsilon = 1e-4f;
    Frame step{.look = std::exchange(_laterLook, {})};
    const bool isLate = _frames.empty() && _last.IsMoving() && _ahead < MaxAhead;
    const bool wasMoving = std::exchange(_isMoving, isLate || std::ranges::any_of(_frames, &Frame::IsMoving));
    if (_isMoving && !wasMoving) {
        // Begins one step late. Otherwise, the next frame would often arrive too late to continue the movement, and the
        // player would stop for a step.
        return step;
    }
    float left = stepSeconds + std::exchange(_ahead, 0.0f);
    // Frames that would apply for less than half a step belong to the next one.
    for (bool isFirst = true; !_frames.empty() && (!_isMoving || left > stepSeconds / 2);) {
        Frame& frame = _frames.front();
        if (!std::exchange(frame.hasBegun, true)) {
            // Clients compare their view and position at the beginning of a frame with those after this step.
            core::Vector2& look = isFirst ? step.look : _laterLook;
            look = look + frame.look;
            _stepTimeStamp = isFirst ? frame.timeStamp : _stepTimeStamp;
            _last = frame;
            isFirst = false;
        }
        const float taken = std::min(left, frame.seconds);
        left -= taken;
        frame.seconds -= taken;
        if (!_isMoving || frame.seconds <= Epsilon) {
            _frames.pop_front();
        }
    }
    if (!_isMoving) {
        _last.move = {}; // if it is still moving, its client has fallen silent
        return step;
    }
    step.move = _last.move;
    _ahead = left;
    return step;
}

bool ClientInput::MustWait(Command& command, float stepSeconds) const {
    using enum EInputCommand;
    const bool isMovement = command.kind == Jump || command.kind == KineticAbilityActivate ||
                            command.kind == KineticAbilityDeactivate || command.kind == SelectKineticAbility;
    command.waitedSeconds += stepSeconds;
    return isMovement && command.timeStamp > _last.timeStamp && command.waitedSeconds < MaxSeconds;
}

bool ClientInput::ReceiveCommand(const net::PlayerInputDto& input, int32_t timeStamp) {
    const auto kind = static_cast<EInputCommand>(*input.InputCommand);
    const bool isLacking = players::NeedsArgument(kind) && !input.InputCommandArg;
    // Only bots use ActiveAbilityDeactivate, which ends an ability and skips its cooldown.
    if (!players::IsCommand(kind) || kind == EInputCommand::ActiveAbilityDeactivate || isLacking) {
        return false;
    }
    // Clients send these in many frames, e.g. while the trigger is held, but only the latest counts. If they used up
    // the limit, most jumps and reloads would be dropped at 144 frames per second.
    const bool isFrequent = players::IsAttack(kind) || kind == EInputCommand::SetViewOffset;
    if (isFrequent) {
        std::erase_if(_commands, [kind](const Command& command) { return command.kind == kind; });
    }
    if (kind == EInputCommand::FirePress) {
        _triggerTimeStamp = timeStamp;
    }
    if (isFrequent || _commandLimit.Take()) { // commands above the limit are dropped
        _commands.push_back({kind, input.InputCommandArg, timeStamp});
    }
    return true;
}

void ClientInput::HoldTrigger(std::vector<Command>& commands, float stepSeconds) {
    constexpr float MaxSeconds = 0.1f; // for which a frame may be late
    if (std::ranges::find(commands, EInputCommand::FirePress, &Command::kind) != commands.end()) {
        _triggerSeconds = 0;
    } else if ((_triggerSeconds += stepSeconds) > MaxSeconds) {
        _triggerTimeStamp.reset();
    } else if (_triggerTimeStamp) {
        commands.push_back({.kind = EInputCommand::FirePress});
    }
}

void ClientInput::Apply(core::Container& match, core::EntityId player, float stepSeconds) {
    auto& entities = match.Get<core::EntitiesContext>();
    auto& inputs = match.Get<players::IPlayerInputHandler>();
    _seconds.Refill(stepSeconds);
    _commandLimit.Refill(stepSeconds);
    const Frame step = TakeStep(stepSeconds);
    std::vector<Command> commands;
    for (Command& command : std::exchange(_commands, {})) {
        (MustWait(command, stepSeconds) ? _commands : commands).push_back(command);
    }
    HoldTrigger(commands, stepSeconds);
    const std::optional<core::Vector2> aim = _triggerTimeStamp ? _aim : std::exchange(_aim, {});

    const auto* context = entities.TryGet<players::CharacterContext>(player);
    if (!context || !context->IsActive()) {
        _repeated = {};
        return;
    }
    if (step.IsMoving() || !players::IsEmpty(step.look)) {
        inputs.ProcessMoveLookInput(player, step.move, step.look, stepSeconds, stepSeconds);
    }
    Repeat(match, *context, stepSeconds);
    for (const Command& command : commands) {
        if (command.kind == EInputCommand::Jump || command.kind == EInputCommand::KineticAbilityActivate) {
            _repeated = {.kind = command.kind,
                         .isWaitingToLand = context->CurrentState == players::ECharacterState::Jumping};
        } else if (command.kind == EInputCommand::KineticAbilityDeactivate) {
            _repeated = {};
        }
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
    net::PlayerClientDataApplicator(entities).SetClientTimeStamp(player, _stepTimeStamp);
}

void ClientInput::Repeat(core::Container& match, const players::CharacterContext& player, float stepSeconds) {
    using enum EInputCommand;
    constexpr float MaxLateness = 0.15f; // seconds
    const core::EntityId id = player.Player->EntityId;
    _repeated.waitedSeconds += stepSeconds;
    const bool isJumping = player.CurrentState == players::ECharacterState::Jumping;
    _repeated.isWaitingToLand &= isJumping;
    const bool hasBegun = _repeated.kind == Jump
                              ? isJumping && !_repeated.isWaitingToLand
                              : match.Get<inventory::IKineticAbilitiesController>().IsAbilityActive(id);
    if (hasBegun || _repeated.waitedSeconds > MaxLateness) {
        _repeated.kind = None;
    }
    if (_repeated.kind != None) {
        match.Get<players::IPlayerInputHandler>().ProcessInputCommand(id, _repeated.kind);
    }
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
