#pragma once

#include "core/math/Vectors.h"
#include "game/ids/PlayerTeam.h"
#include "inventory/DeathInsurance.h"
#include "inventory/ItemIds.h"
#include "physics/PhysTransformID.h"
#include "players/registry/PlayerInfo.h"
#include "weapons/Consumables.h"
#include "weapons/Weapons.h"

#include <variant>

// Commands that aren't player input: debug commands from testers (for a match on this device or on a server), help for
// beginners, and the jump out of the airplane, where players have no bodies yet. Recordings include all these commands.

namespace weapons {

BOOST_DESCRIBE_STRUCT(Consumable, (),
                      (OwnerId, ConsumableId, UseState, CooldownTimer, Quantity, CurrentUsesCount, UsedCount,
                       MaxUsesCount))

} // namespace weapons

namespace match {

struct SpawnBotCommand {
    core::Vector3 Position;
    core::Quaternion Rotation;
    game::EPlayerTeam Team = game::EPlayerTeam::None;
};
BOOST_DESCRIBE_STRUCT(SpawnBotCommand, (), (Position, Rotation, Team))

/// Gives the player a weapon, with as much ammunition as weapons have after a spawn.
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

/// Restores full health. Respawns the player instead if they are dead.
struct FullHealthCommand {
    core::EntityId PlayerId;
};
BOOST_DESCRIBE_STRUCT(FullHealthCommand, (), (PlayerId))

struct FullAbilityChargeCommand {
    core::EntityId PlayerId;
};
BOOST_DESCRIBE_STRUCT(FullAbilityChargeCommand, (), (PlayerId))

struct FullStaminaCommand {
    core::EntityId PlayerId;
};
BOOST_DESCRIBE_STRUCT(FullStaminaCommand, (), (PlayerId))

/// Damages the player, even if they are invulnerable. The player counts as the attacker.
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

/// Makes the player hard to kill: high health and fast regeneration.
struct SetPlayerFatCommand {
    core::EntityId PlayerId;
};
BOOST_DESCRIBE_STRUCT(SetPlayerFatCommand, (), (PlayerId))

/// Hits all enemies hard enough to kill them, unless they are protected. The player counts as the killer.
struct KillEnemiesCommand {
    core::EntityId PlayerId;
};
BOOST_DESCRIBE_STRUCT(KillEnemiesCommand, (), (PlayerId))

/// Turns the player's protection on or off. It lasts until the next such command, even after a respawn.
struct ProtectPlayerCommand {
    core::EntityId PlayerId;
    bool IsInvulnerable = false;
    bool IsInvisible = false; // only to bots
};
BOOST_DESCRIBE_STRUCT(ProtectPlayerCommand, (), (PlayerId, IsInvulnerable, IsInvisible))

/// Adds a bot that the sender has generated.
struct AddBotCommand {
    players::PlayerInfo Bot;
    bool IsAtSpawnPoint = false; // otherwise at `Position`
    core::Vector3 Position;
    // New seed for the match's random numbers, because only the sender has used some of them to generate the bot.
    int32_t RandomSeed = 0;
};
BOOST_DESCRIBE_STRUCT(AddBotCommand, (), (Bot, IsAtSpawnPoint, Position, RandomSeed))

/// Ends the cooldown of the player's ability and charges it fully.
struct ReadyAbilityCommand {
    core::EntityId PlayerId;
};
BOOST_DESCRIBE_STRUCT(ReadyAbilityCommand, (), (PlayerId))

struct AddPassiveAbilityCommand {
    core::EntityId PlayerId;
    inventory::AbilityId AbilityId;
    int32_t Level = 0;
};
BOOST_DESCRIBE_STRUCT(AddPassiveAbilityCommand, (), (PlayerId, AbilityId, Level))

/// Removes the first aura of the same class as the one at `Index`.
struct RemoveAuraCommand {
    core::EntityId PlayerId;
    int32_t Index = 0; // in the player's list of auras
};
BOOST_DESCRIBE_STRUCT(RemoveAuraCommand, (), (PlayerId, Index))

/// Fits an attachment to the weapon in hand, replacing the attachment of the same type.
struct FitAttachmentCommand {
    core::EntityId PlayerId;
    inventory::AttachmentId AttachmentId;
};
BOOST_DESCRIBE_STRUCT(FitAttachmentCommand, (), (PlayerId, AttachmentId))

/// Replaces the player's consumable.
struct SetConsumableCommand {
    core::EntityId PlayerId;
    weapons::Consumable Consumable;
};
BOOST_DESCRIBE_STRUCT(SetConsumableCommand, (), (PlayerId, Consumable))

enum class EMatchSwitch {
    UnlimitedInventoryAmmo,
    UnlimitedMagazineAmmo,
    BulletMagnetism,
    WeaponAccuracy,
    InfiniteConsumables
};
BOOST_DESCRIBE_ENUM(EMatchSwitch, UnlimitedInventoryAmmo, UnlimitedMagazineAmmo, BulletMagnetism, WeaponAccuracy,
                    InfiniteConsumables)

struct SwitchCommand {
    EMatchSwitch Switch = EMatchSwitch::UnlimitedInventoryAmmo;
    bool IsOn = false;
};
BOOST_DESCRIBE_STRUCT(SwitchCommand, (), (Switch, IsOn))

/// Turns scoring on or off in a team deathmatch.
struct SwitchTeamScoresCommand {
    bool IsOn = false;
};
BOOST_DESCRIBE_STRUCT(SwitchTeamScoresCommand, (), (IsOn))

struct AddDominationScoreCommand {
    game::EPlayerTeam Team = game::EPlayerTeam::None;
    int32_t Score = 0;
};
BOOST_DESCRIBE_STRUCT(AddDominationScoreCommand, (), (Team, Score))

struct GivePointCommand {
    core::EntityId PointId;
    game::EPlayerTeam Team = game::EPlayerTeam::None;
};
BOOST_DESCRIBE_STRUCT(GivePointCommand, (), (PointId, Team))

/// Helps players who are new or lose too often. Sent by the game, not by testers.
struct HelpPlayerCommand {
    core::EntityId PlayerId;
    inventory::DeathInsuranceEntry Help;
};
BOOST_DESCRIBE_STRUCT(HelpPlayerCommand, (), (PlayerId, Help))

/// Replaces the player's active ability.
struct GiveActiveAbilityCommand {
    core::EntityId PlayerId;
    inventory::AbilityId AbilityId;
    int32_t Level = 0;
};
BOOST_DESCRIBE_STRUCT(GiveActiveAbilityCommand, (), (PlayerId, AbilityId, Level))

/// Gives two random perks, chosen as for a player with `TotalWins` wins.
struct AddRandomAbilitiesCommand {
    core::EntityId PlayerId;
    int32_t TotalWins = 0;
};
BOOST_DESCRIBE_STRUCT(AddRandomAbilitiesCommand, (), (PlayerId, TotalWins))

/// Changes the player's outfit. The player draws the weapon again.
struct ChangeSkinCommand {
    core::EntityId PlayerId;
    std::string Skin;
};
BOOST_DESCRIBE_STRUCT(ChangeSkinCommand, (), (PlayerId, Skin))

/// Completes the current step of the tutorial, or all of it.
struct CompleteLessonCommand {
    bool IsWhole = false;
};
BOOST_DESCRIBE_STRUCT(CompleteLessonCommand, (), (IsWhole))

/// Changes the properties of an object in the physics world.
struct ChangeThingCommand {
    physics::PhysTransformID ThingId; // id in the physics world of this match
    core::Vector3 Position;
    core::Vector3 Rotation; // degrees
    core::Vector3 Scale;
    bool IsEnabled = true; // ignored for rigid bodies
    float Friction = 0;
    float RollingFriction = 0;
    float Restitution = 0;
    // Only for rigid bodies:
    float Mass = 0;
    float LinearDamping = 0;
    bool IsKinematic = false;
    bool OverrideGravity = false;
};
BOOST_DESCRIBE_STRUCT(ChangeThingCommand, (),
                      (ThingId, Position, Rotation, Scale, IsEnabled, Friction, RollingFriction, Restitution, Mass,
                       LinearDamping, IsKinematic, OverrideGravity))

/// Makes everybody jump out of the airplane. Sent by the game, not by testers.
struct JumpOutCommand {
    float Turn = 0; // view direction of the player aboard, in degrees to the right of the flight direction
};
BOOST_DESCRIBE_STRUCT(JumpOutCommand, (), (Turn))

using DebugCommand =
    std::variant<SpawnBotCommand, ChangeWeaponCommand, AddWeaponAmmoCommand, SetTimerStateCommand, SetTimerTimeCommand,
                 FullHealthCommand, FullAbilityChargeCommand, SendDamageCommand, HealHpCommand, SetPlayerFatCommand,
                 KillEnemiesCommand, ProtectPlayerCommand, AddBotCommand, ReadyAbilityCommand, AddPassiveAbilityCommand,
                 RemoveAuraCommand, FitAttachmentCommand, SetConsumableCommand, SwitchCommand, SwitchTeamScoresCommand,
                 AddDominationScoreCommand, GivePointCommand, HelpPlayerCommand, GiveActiveAbilityCommand,
                 AddRandomAbilitiesCommand, ChangeSkinCommand, FullStaminaCommand, CompleteLessonCommand,
                 ChangeThingCommand, JumpOutCommand>;

/// Executes debug commands, or sends them to the server that simulates the match.
class IDebugCommandHandler {
public:
    virtual ~IDebugCommandHandler() = default;
    /// Does nothing if the command's player doesn't exist. Throws if the command is for another game mode, e.g.
    /// AddDominationScoreCommand in a deathmatch.
    virtual void Do(const DebugCommand& command) = 0;
};

} // namespace match
