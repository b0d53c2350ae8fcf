#pragma once

#include "net/protocol/Record.h"

// Records that several messages contain: vectors, players with their loadouts, and matches.

namespace net {

enum class MorvanthNetworkErrors : int32_t {
    UnknownSocketError = -1, // a received message could not be handled
    ConnectionError = 0,     // the connection failed or was lost
    InvalidProtocolError = 1,
    IllegalServerState = 10,
    RoomNotFound = 11
};
BOOST_DESCRIBE_ENUM(MorvanthNetworkErrors, UnknownSocketError, ConnectionError, InvalidProtocolError,
                    IllegalServerState, RoomNotFound)

enum class GameRoomState : int32_t {
    WaitForPlayers,
    InGame,
    Ended,
    Silent // the queue can't reach the room's host; the match may have ended or still be running
};
BOOST_DESCRIBE_ENUM(GameRoomState, WaitForPlayers, InGame, Ended, Silent)

/// The game modes, with the same numbers as in game::EGameMode. Modes without a name here can be sent as well.
enum class GameRoomMode : int32_t {
    Unknown = -100,
    Initialization = -1,
    Camp = 0,
    Menu2D,
    BattleRoyale,
    Gunfight,
    Deathmatch,
    Domination,
    Tutorial
};
BOOST_DESCRIBE_ENUM(GameRoomMode, Unknown, Initialization, Camp, Menu2D, BattleRoyale, Gunfight, Deathmatch, Domination,
                    Tutorial)

enum class GameRoomSubMode : int32_t {
    DeathmatchCore = 10,
    DeathmatchBlitz = 15,
    DeathmatchChaos = 20,
    GunfightCore = 110,
    GunfightKillZone = 115,
    GunfightHill = 120,
    DominationCore = 210,
    DominationAllIn = 215,
    DominationFortress = 220
};
BOOST_DESCRIBE_ENUM(GameRoomSubMode, DeathmatchCore, DeathmatchBlitz, DeathmatchChaos, GunfightCore, GunfightKillZone,
                    GunfightHill, DominationCore, DominationAllIn, DominationFortress)

struct Vector2Dto {
    float X = 0;
    float Y = 0;

    std::string ToText() const;
};
BOOST_DESCRIBE_STRUCT(Vector2Dto, (), (X, Y))

/// Coordinates as 16-bit floating-point numbers (HalfHelper.h).
struct Vector3Dto {
    uint16_t X = 0;
    uint16_t Y = 0;
    uint16_t Z = 0;

    /// Shows the raw bits, not the coordinates.
    std::string ToText() const;
};
BOOST_DESCRIBE_STRUCT(Vector3Dto, (), (X, Y, Z))

struct RayDto {
    std::optional<Vector3Dto> Origin;
    std::optional<Vector3Dto> Direction;
};
BOOST_DESCRIBE_STRUCT(RayDto, (), (Origin, Direction))

struct AbilityDto {
    Text AbilityId;
    int32_t Level = 0;
};
BOOST_DESCRIBE_STRUCT(AbilityDto, (), (AbilityId, Level))

struct PlayerLoadoutInfoDto {
    std::optional<AbilityDto> ActiveAbility;
    Text KineticAbility;
    std::optional<AbilityDto> PassiveAbility1;
    std::optional<AbilityDto> PassiveAbility2;
    Text PrimaryWeapon;
    Text SecondaryWeapon;
    bool DebugLoadoutOverride = false; // chosen with a debug tool
    int32_t AmmoCountOverride = 0;
    Map<std::string, List<Text>> WeaponAttachments{std::in_place}; // by weapon
    Map<std::string, int32_t> WeaponUpgrades{std::in_place};       // levels by weapon
};
BOOST_DESCRIBE_STRUCT(PlayerLoadoutInfoDto, (),
                      (ActiveAbility, KineticAbility, PassiveAbility1, PassiveAbility2, PrimaryWeapon, SecondaryWeapon,
                       DebugLoadoutOverride, AmmoCountOverride, WeaponAttachments, WeaponUpgrades))

struct PlayerInfoDto {
    int32_t Id = 0;
    Text Name;
    int32_t Rank = 0;
    int32_t Type = 0; // players::EPlayerType
    int32_t Team = 0; // game::EPlayerTeam
    Text AiModel;     // only for bots
    Text Skin;
    std::optional<PlayerLoadoutInfoDto> LoadoutInfo;
    bool NotControlledRemotePlayer = false;
};
BOOST_DESCRIBE_STRUCT(PlayerInfoDto, (),
                      (Id, Name, Rank, Type, Team, AiModel, Skin, LoadoutInfo, NotControlledRemotePlayer))

struct MatchDataDto {
    GameRoomMode RoomMode{};
    GameRoomSubMode SubMode{};
    int32_t Scene = 0;
};
BOOST_DESCRIBE_STRUCT(MatchDataDto, (), (RoomMode, SubMode, Scene))

} // namespace net
