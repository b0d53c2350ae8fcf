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

// What comes to a running match beside what players do: what testers do to it, here or in one that a server plays, the
// quiet help for beginners, and the word to jump out of an airplane, in which nobody has a body yet. Recordings keep
// it.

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

/// Gives full health, and also brings the dead back.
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

/// Hurts the player by its own hand, whatever protects it.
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

/// Kills all enemies, by the player's hand.
struct KillEnemiesCommand {
    core::EntityId PlayerId;
};
BOOST_DESCRIBE_STRUCT(KillEnemiesCommand, (), (PlayerId))

/// Protects the player for this life.
struct ProtectPlayerCommand {
    core::EntityId PlayerId;
    bool IsInvulnerable = false;
    bool IsInvisible = false; // for bots
};
BOOST_DESCRIBE_STRUCT(ProtectPlayerCommand, (), (PlayerId, IsInvulnerable, IsInvisible))

/// Adds a bot that was made up here.
struct AddBotCommand {
    players::PlayerInfo Bot;
    bool IsAtSpawnPoint = false; // else there:
    core::Vector3 Position;
    int32_t RandomSeed = 0; // of the match from then on: making it up has drawn some of its numbers
};
BOOST_DESCRIBE_STRUCT(AddBotCommand, (), (Bot, IsAtSpawnPoint, Position, RandomSeed))

/// Makes the ability ready at once, and charged.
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

/// Removes the first aura of the same class as the one named.
struct RemoveAuraCommand {
    core::EntityId PlayerId;
    int32_t Index = 0; // in the player's list
};
BOOST_DESCRIBE_STRUCT(RemoveAuraCommand, (), (PlayerId, Index))

/// Into the place of the one that the weapon in hand has there.
struct FitAttachmentCommand {
    core::EntityId PlayerId;
    inventory::AttachmentId AttachmentId;
};
BOOST_DESCRIBE_STRUCT(FitAttachmentCommand, (), (PlayerId, AttachmentId))

/// Gives a consumable in place of what the player has.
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

/// Whether teams score.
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

/// Helps who is new or loses too often; no tester asks for it.
struct HelpPlayerCommand {
    core::EntityId PlayerId;
    inventory::DeathInsuranceEntry Help;
};
BOOST_DESCRIBE_STRUCT(HelpPlayerCommand, (), (PlayerId, Help))

/// Gives an ability in place of the one that the player has.
struct GiveActiveAbilityCommand {
    core::EntityId PlayerId;
    inventory::AbilityId AbilityId;
    int32_t Level = 0;
};
BOOST_DESCRIBE_STRUCT(GiveActiveAbilityCommand, (), (PlayerId, AbilityId, Level))

/// Two perks, as somebody may draw them who has won so often.
struct AddRandomAbilitiesCommand {
    core::EntityId PlayerId;
    int32_t TotalWins = 0;
};
BOOST_DESCRIBE_STRUCT(AddRandomAbilitiesCommand, (), (PlayerId, TotalWins))

/// Changes the skin. The player draws its weapon anew.
struct ChangeSkinCommand {
    core::EntityId PlayerId;
    std::string Skin;
};
BOOST_DESCRIBE_STRUCT(ChangeSkinCommand, (), (PlayerId, Skin))

/// The present step, or all that the match teaches.
struct CompleteLessonCommand {
    bool IsWhole = false;
};
BOOST_DESCRIBE_STRUCT(CompleteLessonCommand, (), (IsWhole))

/// How a thing of the physics world is from now on.
struct ChangeThingCommand {
    physics::PhysTransformID ThingId; // in this match's world
    core::Vector3 Position;
    core::Vector3 Rotation; // degrees
    core::Vector3 Scale;
    bool IsEnabled = true; // what isn't simulated can be taken out of the world
    float Friction = 0;
    float RollingFriction = 0;
    float Restitution = 0;
    // Simulated bodies
    float Mass = 0;
    float LinearDamping = 0;
    bool IsKinematic = false;
    bool OverrideGravity = false;
};
BOOST_DESCRIBE_STRUCT(ChangeThingCommand, (),
                      (ThingId, Position, Rotation, Scale, IsEnabled, Friction, RollingFriction, Restitution, Mass,
                       LinearDamping, IsKinematic, OverrideGravity))

/// Lets everybody jump out of the airplane; no tester asks for it.
struct JumpOutCommand {
    float Turn = 0; // degrees to the right of the way ahead: there the person aboard looks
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

/// Does the commands, or has them done by the server that plays the match.
class IDebugCommandHandler {
public:
    virtual ~IDebugCommandHandler() = default;
    /// What can't be done, as to somebody who isn't there, comes to nothing.
    virtual void Do(const DebugCommand& command) = 0;
};

} // namespace match
