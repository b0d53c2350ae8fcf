#pragma once

#include "core/math/Vectors.h"
#include "game/ids/PlayerTeam.h"
#include "inventory/ItemIds.h"
#include "weapons/Weapons.h"

#include <variant>

// What testers do to a running match: here, or in one that a server plays. Recordings keep it.

namespace match {

struct SpawnBotCommand {
    core::Vector3 Position;
    core::Quaternion Rotation;
    game::EPlayerTeam Team = game::EPlayerTeam::None;
};
BOOST_DESCRIBE_STRUCT(SpawnBotCommand, (), (Position, Rotation, Team))

/// Gives a weapon, with as many rounds as at the start of a life.
struct ChangeWeaponCommand {
    core::EntityId PlayerId;
    inventory::ItemId WeaponId;
};
BOOST_DESCRIBE_STRUCT(ChangeWeaponCommand, (), (PlayerId, WeaponId))

struct AddWeaponAmmoCommand {
    core::EntityId PlayerId;
    weapons::EWeaponRequest WeaponRequest = weapons::EWeaponRequest::Current;
    int32_t AmmoCount = 0;
};
BOOST_DESCRIBE_STRUCT(AddWeaponAmmoCommand, (), (PlayerId, WeaponRequest, AmmoCount))

struct SetTimerStateCommand {
    bool Enabled = false;
};
BOOST_DESCRIBE_STRUCT(SetTimerStateCommand, (), (Enabled))

struct SetTimerTimeCommand {
    float Time = 0; // seconds left
};
BOOST_DESCRIBE_STRUCT(SetTimerTimeCommand, (), (Time))

/// Also brings the dead back.
struct FullHealthCommand {
    core::EntityId PlayerId;
};
BOOST_DESCRIBE_STRUCT(FullHealthCommand, (), (PlayerId))

struct FullAbilityChargeCommand {
    core::EntityId PlayerId;
};
BOOST_DESCRIBE_STRUCT(FullAbilityChargeCommand, (), (PlayerId))

/// By the player's own hand, and whatever protects it.
struct SendDamageCommand {
    core::EntityId PlayerId;
    float Damage = 0;
};
BOOST_DESCRIBE_STRUCT(SendDamageCommand, (), (PlayerId, Damage))

struct HealHpCommand {
    core::EntityId PlayerId;
    float Value = 0;
};
BOOST_DESCRIBE_STRUCT(HealHpCommand, (), (PlayerId, Value))

/// Hard to kill: much health, which comes back quickly.
struct SetPlayerFatCommand {
    core::EntityId PlayerId;
};
BOOST_DESCRIBE_STRUCT(SetPlayerFatCommand, (), (PlayerId))

/// All of them, by the player's hand.
struct KillEnemiesCommand {
    core::EntityId PlayerId;
};
BOOST_DESCRIBE_STRUCT(KillEnemiesCommand, (), (PlayerId))

/// For this life.
struct ProtectPlayerCommand {
    core::EntityId PlayerId;
    bool IsInvulnerable = false;
    bool IsInvisible = false; // for bots
};
BOOST_DESCRIBE_STRUCT(ProtectPlayerCommand, (), (PlayerId, IsInvulnerable, IsInvisible))

using DebugCommand = std::variant<SpawnBotCommand, ChangeWeaponCommand, AddWeaponAmmoCommand, SetTimerStateCommand,
                                  SetTimerTimeCommand, FullHealthCommand, FullAbilityChargeCommand, SendDamageCommand,
                                  HealHpCommand, SetPlayerFatCommand, KillEnemiesCommand, ProtectPlayerCommand>;

/// Does them, or has them done by the server that plays the match.
class IDebugCommandHandler {
public:
    virtual ~IDebugCommandHandler() = default;
    /// What can't be done, as to somebody who isn't there, comes to nothing.
    virtual void Do(const DebugCommand& command) = 0;
};

} // namespace match
