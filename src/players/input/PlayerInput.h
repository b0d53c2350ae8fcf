#pragma once

#include "core/ids/Ids.h"
#include "core/math/Vectors.h"
#include "core/runtime/Event.h"

#include <boost/describe.hpp>
#include <boost/mp11.hpp>

#include <algorithm>
#include <cmath>
#include <optional>

namespace players {

enum class EInputCommand {
    None,
    Jump,
    UseActiveAbility,
    KineticAbilityActivate,
    KineticAbilityDeactivate,
    FirePress,
    Attack, // argument in online matches: the number of an attack that the player's device has already simulated
    Aim,    // argument 0 stops aiming, any other starts it; without an argument, it toggles
    Reload,
    QuickAttack,
    ChangeWeapon,
    SetFireWeaponMode, // argument: an EWeaponFireMode
    SetAimingAssist,   // argument: 0 for off, any other number for on
    LootPickUp,        // argument: the loot's entity id
    UseConsumable,
    // Add new commands at the end, because their numbers are sent and stored.
    SelectKineticAbility, // argument: 0 for sprinting, any other number for the jetpack
    ActiveAbilityDeactivate,
    ThrowWeaponAway,
    PickUpFists,
    SetViewOffset // argument: the third-person view's offset from the eyes (PackViewOffset), or 0 in first person
};
BOOST_DESCRIBE_ENUM(EInputCommand, None, Jump, UseActiveAbility, KineticAbilityActivate, KineticAbilityDeactivate,
                    FirePress, Attack, Aim, Reload, QuickAttack, ChangeWeapon, SetFireWeaponMode, SetAimingAssist,
                    LootPickUp, UseConsumable, SelectKineticAbility, ActiveAbilityDeactivate, ThrowWeaponAway,
                    PickUpFists, SetViewOffset)

/// Whether the value is a valid command. Received values may be arbitrary numbers.
constexpr bool IsCommand(EInputCommand command) {
    using Last = boost::mp11::mp_back<boost::describe::describe_enumerators<EInputCommand>>;
    return command > EInputCommand::None && command <= Last::value;
}

constexpr bool NeedsArgument(EInputCommand command) {
    using enum EInputCommand;
    return command == SetFireWeaponMode || command == SetAimingAssist || command == LootPickUp ||
           command == SelectKineticAbility || command == SetViewOffset;
}

// Converts a view's offset from metres to the argument of SetViewOffset, with a precision of a centimetre, and back.
// Each axis has one byte, so that no client can look from farther away than 1.3 m.
constexpr int32_t PackViewOffset(core::Vector2 metres) {
    const auto pack = [](float value) {
        const float centimetres = std::clamp(value * 100, -127.0f, 127.0f);
        return static_cast<uint8_t>(static_cast<int8_t>(centimetres + (centimetres < 0 ? -0.5f : 0.5f)));
    };
    return pack(metres.x) << 8 | pack(metres.y);
}
constexpr core::Vector2 UnpackViewOffset(int32_t argument) {
    const auto unpack = [](int32_t byte) { return static_cast<float>(static_cast<int8_t>(byte)) / 100; };
    return {unpack(argument >> 8), unpack(argument)};
}

constexpr bool IsAttack(EInputCommand command) {
    using enum EInputCommand;
    return command == FirePress || command == Attack || command == QuickAttack;
}

/// Component: the input used by the simulation. The movement applies for DeltaTime, everything else for one frame.
struct PlayerInput {
    EInputCommand InputCommand = EInputCommand::None;
    std::optional<int32_t> InputCommandArg;
    core::Vector2 MoveInput; // x sideways, y forwards
    core::Vector2 LookInput; // degrees to turn: x sideways, y up
    float DeltaTime = 0;     // seconds for which the move remains valid
};

/// Component: the movement and view input produced on this device in the current frame.
struct UnprocessedPlayerInput {
    core::Vector2 MoveInput;
    core::Vector2 LookInput;
    float DeltaTime = 0;
};

inline bool IsEmpty(core::Vector2 input) {
    constexpr float Epsilon = 1e-6f;
    return std::abs(input.x) < Epsilon && std::abs(input.y) < Epsilon;
}
inline bool InputIsEmpty(const UnprocessedPlayerInput& input) {
    return IsEmpty(input.MoveInput) && IsEmpty(input.LookInput);
}

/// Component: the command produced on this device in the current frame. It must be sent reliably.
struct UnprocessedPlayerInputRudp {
    EInputCommand InputCommand = EInputCommand::None;
    std::optional<int32_t> InputCommandArg;
    float DeltaTime = 0;
};

/// The interface through which people, bots, servers and recordings control players. All commands of a frame take
/// effect together, after the early updates and before all other updates.
class IPlayerInputHandler {
public:
    virtual ~IPlayerInputHandler() = default;

    /// Raised for every command set on this device, before it is processed.
    core::Event<core::EntityId, const UnprocessedPlayerInputRudp&> InputCommand;

    // Input produced on this device:
    virtual void SetInputCommand(core::EntityId playerId, EInputCommand command,
                                 std::optional<int32_t> commandArg = {}) = 0;
    virtual void SetMoveInput(core::EntityId playerId, core::Vector2 moveInput, float deltaTime) = 0;
    virtual void SetLookInput(core::EntityId playerId, core::Vector2 lookInput, float deltaTime) = 0;

    // Input for the simulation, including received and recorded input:
    virtual void ProcessInputCommand(core::EntityId playerId, EInputCommand command,
                                     std::optional<int32_t> commandArg = {}) = 0;
    /// `clientDeltaTime` is how long the sender's movement lasts. View inputs of the same frame are added up.
    virtual void ProcessMoveLookInput(core::EntityId playerId, core::Vector2 moveInput, core::Vector2 lookInput,
                                      float deltaTime, float clientDeltaTime) = 0;

    /// Whether the player's hands and ability are ready for the command. Otherwise, it would have no effect.
    virtual bool IsReadyFor(core::EntityId playerId, EInputCommand command) const = 0;

    virtual void SetActive(bool enabled) = 0;
};

} // namespace players
