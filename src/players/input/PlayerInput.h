#pragma once

#include "core/ids/Ids.h"
#include "core/math/Vectors.h"
#include "core/runtime/Event.h"

#include <boost/describe.hpp>
#include <boost/mp11.hpp>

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
    Attack,
    Aim, // an argument of 0 ends it, another one starts it, none changes it
    Reload,
    QuickAttack,
    ChangeWeapon,
    SetFireWeaponMode, // the argument is the mode's number
    SetAimingAssist,   // an argument other than 0 means on
    LootPickUp,        // the argument is the loot's entity
    UseConsumable,
    // Numbers travel and are stored: what is new stands at the end
    SelectKineticAbility, // an argument of 0 means the sprint, another one the jetpack
    ActiveAbilityDeactivate,
    ThrowWeaponAway,
    PickUpFists
};
BOOST_DESCRIBE_ENUM(EInputCommand, None, Jump, UseActiveAbility, KineticAbilityActivate, KineticAbilityDeactivate,
                    FirePress, Attack, Aim, Reload, QuickAttack, ChangeWeapon, SetFireWeaponMode, SetAimingAssist,
                    LootPickUp, UseConsumable, SelectKineticAbility, ActiveAbilityDeactivate, ThrowWeaponAway,
                    PickUpFists)

/// Whether a player can be asked for it: a number from outside may be anything.
constexpr bool IsCommand(EInputCommand command) {
    using Last = boost::mp11::mp_back<boost::describe::describe_enumerators<EInputCommand>>;
    return command > EInputCommand::None && command <= Last::value;
}

constexpr bool NeedsArgument(EInputCommand command) {
    using enum EInputCommand;
    return command == SetFireWeaponMode || command == SetAimingAssist || command == LootPickUp ||
           command == SelectKineticAbility;
}

constexpr bool IsAttack(EInputCommand command) {
    using enum EInputCommand;
    return command == FirePress || command == Attack || command == QuickAttack;
}

/// Component: what the simulation consumes. Look and command last one frame, the move as long as its DeltaTime.
struct PlayerInput {
    EInputCommand InputCommand = EInputCommand::None;
    std::optional<int32_t> InputCommandArg;
    core::Vector2 MoveInput; // x sideways, y forwards
    core::Vector2 LookInput; // degrees to turn: x sideways, y up
    float DeltaTime = 0;     // seconds for which the move is still valid
};

/// Component: the move and look that this device produced in the current frame.
struct UnprocessedPlayerInput {
    core::Vector2 MoveInput;
    core::Vector2 LookInput;
    float DeltaTime = 0;
};

inline bool IsEmpty(core::Vector2 input) {
    constexpr float Least = 1e-6f;
    return std::abs(input.x) < Least && std::abs(input.y) < Least;
}
inline bool InputIsEmpty(const UnprocessedPlayerInput& input) {
    return IsEmpty(input.MoveInput) && IsEmpty(input.LookInput);
}

/// Component: the command that this device produced in the current frame, to be sent reliably.
struct UnprocessedPlayerInputRudp {
    EInputCommand InputCommand = EInputCommand::None;
    std::optional<int32_t> InputCommandArg;
    float DeltaTime = 0;
};

/// The one door by which people, bots, servers and recordings lead players. What is asked for in a frame counts from
/// one moment on, after the early updates and before all others.
class IPlayerInputHandler {
public:
    virtual ~IPlayerInputHandler() = default;

    /// Raised for every command set on this device, with its player, before it is processed here.
    core::Event<core::EntityId, const UnprocessedPlayerInputRudp&> InputCommand;

    // Input produced on this device:
    virtual void SetInputCommand(core::EntityId playerId, EInputCommand command,
                                 std::optional<int32_t> commandArg = {}) = 0;
    virtual void SetMoveInput(core::EntityId playerId, core::Vector2 moveInput, float deltaTime) = 0;
    virtual void SetLookInput(core::EntityId playerId, core::Vector2 lookInput, float deltaTime) = 0;

    // Input to be executed in the simulation, also when received or recorded:
    virtual void ProcessInputCommand(core::EntityId playerId, EInputCommand command,
                                     std::optional<int32_t> commandArg = {}) = 0;
    /// clientDeltaTime is the time span the sender gave its move. The looks of one frame add up.
    virtual void ProcessMoveLookInput(core::EntityId playerId, core::Vector2 moveInput, core::Vector2 lookInput,
                                      float deltaTime, float clientDeltaTime) = 0;

    virtual void SetActive(bool enabled) = 0;
};

} // namespace players
