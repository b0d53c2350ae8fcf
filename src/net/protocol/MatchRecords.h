#pragma once

#include "net/protocol/Messages.h"
#include "net/protocol/SessionRecords.h"

// Records that are sent during a match: players' input, world states, and updates to individual entities. PlayerId,
// EntityId and the keys of `Map` fields are values of core::EntityId.

namespace net {

struct PlayerInputDto {
    std::optional<int32_t> InputCommand; // players::EInputCommand
    std::optional<int32_t> InputCommandArg;
    std::optional<Vector2Dto> MoveInput;
    std::optional<Vector2Dto> LookInput; // how far the player has turned since the previous input, in degrees
    float DeltaTime = 0;
    bool isReable = false; // true for commands, which are sent separately and reliably

    std::string ToText() const;
};
BOOST_DESCRIBE_STRUCT(PlayerInputDto, (), (InputCommand, InputCommandArg, MoveInput, LookInput, DeltaTime, isReable))

/// The match on the client's screen: the player's hit boxes and, in attacks, where the player aims.
struct PlayerClientDataDto {
    std::optional<Vector3Dto> HeadHitColliderPosition;
    std::optional<Vector3Dto> BodyHitColliderPosition;
    std::optional<Vector3Dto> BodyHitColliderRotation;
    std::optional<RayDto> Aim;
    std::optional<int32_t> SeenTime; // time stamp of the world state on the client's screen
};
BOOST_DESCRIBE_STRUCT(PlayerClientDataDto, (),
                      (HeadHitColliderPosition, BodyHitColliderPosition, BodyHitColliderRotation, Aim, SeenTime))

struct PlayerInputMessageDtoC2S {
    static constexpr auto ClassType = Messages::PlayerInputMessageDtoC2S;

    int32_t PlayerId = 0;
    int32_t TimeStamp = 0; // returned as PlayerStateDto::ClientTimeStamp
    std::optional<PlayerInputDto> PlayerInput;
    std::optional<PlayerClientDataDto> PlayerClientData;
};
BOOST_DESCRIBE_STRUCT(PlayerInputMessageDtoC2S, (), (PlayerId, TimeStamp, PlayerInput, PlayerClientData))

struct PlayerTransformDto {
    std::optional<Vector3Dto> Position;
    std::optional<float> Rotation; // the direction that the player faces, in degrees
};
BOOST_DESCRIBE_STRUCT(PlayerTransformDto, (), (Position, Rotation))

struct BodyDto {
    std::optional<RayDto> Aim;
    std::optional<Vector2Dto> Gliding;
    std::optional<Vector2Dto> Look;
    std::optional<Vector3Dto> LookAt;
    std::optional<Vector2Dto> ViewOffset; // only in third person
    std::optional<float> Stamina;         // missing while it is full
};
BOOST_DESCRIBE_STRUCT(BodyDto, (), (Aim, Gliding, Look, LookAt, ViewOffset, Stamina))

struct PlayerRigidbodyDto {
    Vector3Dto Velocity;
    float GroundDistance = 0;
    std::optional<int32_t> State; // players::ECharacterState, only while sprinting or flying
};
BOOST_DESCRIBE_STRUCT(PlayerRigidbodyDto, (), (Velocity, GroundDistance, State))

struct SharedDebugInfoDto {
    std::optional<RayDto> LastBulletRay;
    std::optional<int32_t> PRGCallsCount; // number of random numbers drawn in the match
    std::optional<Vector3Dto> HeadHitColliderPosition;
    std::optional<Vector3Dto> BodyHitColliderPosition;
    std::optional<Vector3Dto> BodyHitColliderRotation;
};
BOOST_DESCRIBE_STRUCT(SharedDebugInfoDto, (),
                      (LastBulletRay, PRGCallsCount, HeadHitColliderPosition, BodyHitColliderPosition,
                       BodyHitColliderRotation))

struct StatisticDto {
    int32_t Kills = 0;
    int32_t Assists = 0;
};
BOOST_DESCRIBE_STRUCT(StatisticDto, (), (Kills, Assists))

struct DamageDto {
    float Amount = 0;
    int32_t Dealer = 0;
    int32_t DamageType = 0; // inventory::EDamageType
    int32_t Limb = 0;       // physics::EBodyLimb
    bool IsQuickAttack = false;
    uint16_t Item = 0;  // the weapon or explosive
    int32_t ItemId = 0; // its instance id; 0 if no item has dealt the damage
};
BOOST_DESCRIBE_STRUCT(DamageDto, (), (Amount, Dealer, DamageType, Limb, IsQuickAttack, Item, ItemId))

struct AttackDto {
    bool IsMeleeAttack = false;
};
BOOST_DESCRIBE_STRUCT(AttackDto, (), (IsMeleeAttack))

struct LootPickUpDto {
    int32_t LootId = 0;
};
BOOST_DESCRIBE_STRUCT(LootPickUpDto, (), (LootId))

/// An attack by a player, damage to a player, or loot that a player has picked up, with the data for that type.
struct CommandDto {
    int32_t Timestamp = 0;
    int32_t Uid = 0;
    int32_t Command = 0; // net::ECommand
    std::optional<DamageDto> DamageData;
    std::optional<AttackDto> AttackData;
    std::optional<LootPickUpDto> LootPickUpData;
    int32_t PlayerId = 0;
};
BOOST_DESCRIBE_STRUCT(CommandDto, (), (Timestamp, Uid, Command, DamageData, AttackData, LootPickUpData, PlayerId))

struct CommandsHistoryDto {
    std::optional<CommandDto> Commands;
};
BOOST_DESCRIBE_STRUCT(CommandsHistoryDto, (), (Commands))

struct CommandDtoS2C {
    static constexpr auto ClassType = Messages::CommandHistoryDtoS2C;

    std::optional<CommandDto> Command;
};
BOOST_DESCRIBE_STRUCT(CommandDtoS2C, (), (Command))

struct CharacterDtoS2C {
    static constexpr auto ClassType = Messages::CharacterDtoS2C;

    float Health = 0;
    float Armor = 0;
    float AbilityCharge = 0;
    bool IsDead = false;
    bool IsRespawnActive = false;
    int32_t PlayerId = 0;
};
BOOST_DESCRIBE_STRUCT(CharacterDtoS2C, (), (Health, Armor, AbilityCharge, IsDead, IsRespawnActive, PlayerId))

struct WeaponDtoS2C {
    static constexpr auto ClassType = Messages::WeaponDtoS2C;

    int32_t NextWeaponId = 0;    // the weapon that is in hand or about to be drawn
    int32_t WeaponSlotIndex = 0; // -1 for none
    int32_t MagazineAmount = 0;
    int32_t MagazineMax = 0;
    bool WasAiming = false;
    List<uint16_t> Attachments;
    int32_t UpgradeLevel = 0;
    int32_t MagazineStorage = 0;
    int32_t PlayerId = 0;
};
BOOST_DESCRIBE_STRUCT(WeaponDtoS2C, (),
                      (NextWeaponId, WeaponSlotIndex, MagazineAmount, MagazineMax, WasAiming, Attachments, UpgradeLevel,
                       MagazineStorage, PlayerId))

struct InventoryDtoS2C {
    static constexpr auto ClassType = Messages::InventoryDtoS2C;

    uint16_t Weapon0Item = 0;
    int32_t Weapon0Id = 0;
    uint16_t Weapon1Item = 0;
    int32_t Weapon1Id = 0;
    int32_t ButtGunId = 0;
    int32_t PlayerId = 0;
};
BOOST_DESCRIBE_STRUCT(InventoryDtoS2C, (), (Weapon0Item, Weapon0Id, Weapon1Item, Weapon1Id, ButtGunId, PlayerId))

struct ActiveAbilityDtoS2C {
    static constexpr auto ClassType = Messages::ActiveAbilityDtoS2C;

    bool Selected = false; // if false, the player has no ability and the other fields mean nothing
    int32_t State = 0;     // inventory::EAbilityState
    float StateTimer = 0;
    float CooldownTime = 0;
    int32_t PlayerId = 0;
};
BOOST_DESCRIBE_STRUCT(ActiveAbilityDtoS2C, (), (Selected, State, StateTimer, CooldownTime, PlayerId))

struct ArmsContextDtoS2C {
    static constexpr auto ClassType = Messages::ArmsContextDtoS2C;

    int32_t CurrentState = 0; // weapons::EArmsState
    int32_t PlayerId = 0;
};
BOOST_DESCRIBE_STRUCT(ArmsContextDtoS2C, (), (CurrentState, PlayerId))

struct MatchStateDtoS2C {
    static constexpr auto ClassType = Messages::MatchStateDtoS2C;

    float Timer = 0;
    int32_t GameplayFsmState = 0; // match::EGameplayState
};
BOOST_DESCRIBE_STRUCT(MatchStateDtoS2C, (), (Timer, GameplayFsmState))

struct LootStateDtoS2C {
    static constexpr auto ClassType = Messages::LootStateDtoS2C;

    uint16_t ItemId = 0;
    std::optional<Vector3Dto> Position;
    bool Dropped = false; // whether a player has dropped the item
    std::optional<int32_t> PreviousOwner;

    // The following five fields are only set for weapons.
    std::optional<int32_t> UpgradeLevel;
    List<uint16_t> Attachments{std::in_place};
    std::optional<int32_t> MagazineMax;
    std::optional<int32_t> CurrentMagazine;
    std::optional<int32_t> CurrentStorage;

    bool IsDestroy = false; // the item is being removed
    int32_t EntityId = 0;
};
BOOST_DESCRIBE_STRUCT(LootStateDtoS2C, (),
                      (ItemId, Position, Dropped, PreviousOwner, UpgradeLevel, Attachments, MagazineMax,
                       CurrentMagazine, CurrentStorage, IsDestroy, EntityId))

/// Where a player respawns. Older world states, which may arrive later, still contain the place of death.
struct TransformDtoS2C {
    static constexpr auto ClassType = Messages::TransformDtoS2C;

    PlayerTransformDto Value;
    int32_t PlayerId = 0;
    int32_t TimeStamp = 0; // on the same clock as WorldStateDtoS2C::TimeStamp
};
BOOST_DESCRIBE_STRUCT(TransformDtoS2C, (), (Value, PlayerId, TimeStamp))

/// A player's movement. Full states also contain everything else about the player.
struct PlayerStateDto {
    std::optional<PlayerTransformDto> Transform;
    std::optional<BodyDto> Body;
    std::optional<PlayerRigidbodyDto> PlayerRigidbody;
    std::optional<SharedDebugInfoDto> SharedDebugInfo;
    int32_t ClientTimeStamp = 0; // time stamp of the client's first frame that began in the latest step
    std::optional<WeaponDtoS2C> Weapon;
    std::optional<CharacterDtoS2C> Character;
    std::optional<InventoryDtoS2C> Inventory;
    std::optional<ActiveAbilityDtoS2C> ActiveAbility;
    std::optional<ArmsContextDtoS2C> ArmsContext;
    std::optional<StatisticDto> Statistic;
    std::optional<CommandsHistoryDto> CommandsHistory;

    /// Equality ignores the fields that only full states contain.
    auto ComparedFields() const { return std::tie(Transform, Body, PlayerRigidbody, SharedDebugInfo, ClientTimeStamp); }
};
BOOST_DESCRIBE_STRUCT(PlayerStateDto, (),
                      (Transform, Body, PlayerRigidbody, SharedDebugInfo, ClientTimeStamp, Weapon, Character, Inventory,
                       ActiveAbility, ArmsContext, Statistic, CommandsHistory))

/// The state of the whole match. Each entity is in only one of the three `Map` fields.
struct WorldStateDtoS2C {
    static constexpr auto ClassType = Messages::WorldStateDtoS2C;

    int32_t TimeStamp = 0;
    Map<int32_t, std::shared_ptr<PlayerStateDto>> PlayersState;
    Map<int32_t, std::shared_ptr<LootStateDtoS2C>> LootState;
    Map<int32_t, std::shared_ptr<MatchStateDtoS2C>> MatchState;
    std::optional<GameServerServerInfoDtoS2C> GameServerServerInfo;
    int32_t DefaultOffset = 0;
};
BOOST_DESCRIBE_STRUCT(WorldStateDtoS2C, (),
                      (TimeStamp, PlayersState, LootState, MatchState, GameServerServerInfo, DefaultOffset))

/// Sent by the client to request the complete world state, or to confirm that it has arrived. The server answers a
/// request with a message of the same type.
struct ApplyFirstStateDtoS2C {
    static constexpr auto ClassType = Messages::ApplyFirstStateDtoS2C;

    int32_t PlayerId = 0;
    double TimeStamp = 0;
    bool IsReceived = false;
    std::optional<WorldStateDtoS2C> FullWorldStateDto; // only set in the server's answer, not in the client's request
};
BOOST_DESCRIBE_STRUCT(ApplyFirstStateDtoS2C, (), (PlayerId, TimeStamp, IsReceived, FullWorldStateDto))

} // namespace net
