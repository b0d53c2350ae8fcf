#pragma once

#include "net/protocol/Messages.h"
#include "net/protocol/SharedRecords.h"

// Messages before and after a match: greeting, queue, joining, errors, and communication between servers.

namespace net {

/// The first message that a server sends on every connection.
struct WelcomeMessageS2C {
    static constexpr auto ClassType = Messages::WelcomeMessageS2C;

    uint32_t ProtocolVersion = 0;
};
BOOST_DESCRIBE_STRUCT(WelcomeMessageS2C, (), (ProtocolVersion))

struct TestMessageDtoA2A {
    static constexpr auto ClassType = Messages::TestMessageDtoA2A;

    int32_t TestInt = 0;
    Text TestString;
};
BOOST_DESCRIBE_STRUCT(TestMessageDtoA2A, (), (TestInt, TestString))

/// The match that a player has joined.
struct MatchInfoDtoS2C {
    static constexpr auto ClassType = Messages::MatchInfoDtoS2C;

    int32_t RandomSeed = 0;
    List<std::shared_ptr<PlayerInfoDto>> Players;
    int32_t GameMode = 0;
    int32_t GameSubMode = 0;
    int32_t Scene = 0;
    float Duration = 0;
};
BOOST_DESCRIBE_STRUCT(MatchInfoDtoS2C, (), (RandomSeed, Players, GameMode, GameSubMode, Scene, Duration))

/// Tells the server that the client has loaded the match's scene.
struct PlayerMatchLoadedDtoC2S {
    static constexpr auto ClassType = Messages::PlayerMatchLoadedDtoC2S;
};
BOOST_DESCRIBE_STRUCT(PlayerMatchLoadedDtoC2S, (), ())

struct PlayerMatchStartDtoS2C {
    static constexpr auto ClassType = Messages::PlayerMatchStartDtoS2C;
};
BOOST_DESCRIBE_STRUCT(PlayerMatchStartDtoS2C, (), ())

/// The player's status in the queue.
struct MatchMakingPlayerInfoDtoS2C {
    static constexpr auto ClassType = Messages::MatchMakingPlayerInfoDtoS2C;
    /// Special values of TimeToStart for players whose waiting time is over, but whose match can't start yet: another
    /// match must end first, or the server has no free port.
    static constexpr int32_t IsFull = 0;
    static constexpr int32_t HasNoPort = -1;

    GameRoomMode RoomMode{};
    GameRoomSubMode SubMode{};
    int32_t PlaceInQueue = 0;
    int32_t TimeToStart = 0; // in seconds
};
BOOST_DESCRIBE_STRUCT(MatchMakingPlayerInfoDtoS2C, (), (RoomMode, SubMode, PlaceInQueue, TimeToStart))

/// The status of a game server.
struct GameServerServerInfoDtoS2C {
    static constexpr auto ClassType = Messages::GameServerServerInfoDtoS2C;

    Text Server;
    int32_t Status = 0;
    int32_t RoomId = 0;
    int32_t PlayerCount = 0;
    int32_t SessionCount = 0;
};
BOOST_DESCRIBE_STRUCT(GameServerServerInfoDtoS2C, (), (Server, Status, RoomId, PlayerCount, SessionCount))

struct GameEndedMessageDtoS2C {
    static constexpr auto ClassType = Messages::GameEndedMessageS2C;

    int32_t WinnerTeam = 0;
    int32_t GameOverType = 0;
};
BOOST_DESCRIBE_STRUCT(GameEndedMessageDtoS2C, (), (WinnerTeam, GameOverType))

/// Announces a player who has joined the running match.
struct EnterPlayerInfoDtoS2C {
    static constexpr auto ClassType = Messages::EnterPlayerInfoDtoS2C;

    int32_t RandomSeed = 0;
    std::optional<PlayerInfoDto> NewPlayer;
    int32_t GameMode = 0;
    int32_t GameSubMode = 0;
    int32_t Scene = 0;
    float Duration = 0;
};
BOOST_DESCRIBE_STRUCT(EnterPlayerInfoDtoS2C, (), (RandomSeed, NewPlayer, GameMode, GameSubMode, Scene, Duration))

struct DebugCommandDtoC2S {
    static constexpr auto ClassType = Messages::DebugCommandDtoC2S;

    Text CommandJson;
};
BOOST_DESCRIBE_STRUCT(DebugCommandDtoC2S, (), (CommandJson))

/// A WorldStateDtoS2C as JSON.
struct JsonDtoS2C {
    static constexpr auto ClassType = Messages::JsonDtoS2C;

    Text Message;
    std::optional<GameServerServerInfoDtoS2C> GameServerServerInfo;
};
BOOST_DESCRIBE_STRUCT(JsonDtoS2C, (), (Message, GameServerServerInfo))

/// Asks a match to take the player back, or asks the queue whether a match is still running.
struct PlayerReconnectMessageC2S {
    static constexpr auto ClassType = Messages::ReconnectMessageC2S;

    int32_t RoomId = 0;
    int32_t PlayerId = 0; // the player's own id in the room `RoomId`
};
BOOST_DESCRIBE_STRUCT(PlayerReconnectMessageC2S, (), (RoomId, PlayerId))

struct PlayerReconnectMessageS2C {
    static constexpr auto ClassType = Messages::ReconnectMessageS2C;

    GameRoomState GameState{};
    List<std::shared_ptr<PlayerInfoDto>> PlayerInfos;
};
BOOST_DESCRIBE_STRUCT(PlayerReconnectMessageS2C, (), (GameState, PlayerInfos))

/// A secret that a match shares with one player only. Whoever presents it gets that player's slot.
struct ProofDtoA2A {
    static constexpr auto ClassType = Messages::ProofDtoA2A;

    Text Proof;
};
BOOST_DESCRIBE_STRUCT(ProofDtoA2A, (), (Proof))

/// Joins the queue. Mode -100, sub-mode -1 and scene -1 mean any.
struct FindMatchDtoC2S {
    static constexpr auto ClassType = Messages::FindMatchDtoC2S;

    GameRoomMode RoomMode{};
    Text PlayerId;
    int32_t SubMode = 0;
    int32_t Scene = 0;
};
BOOST_DESCRIBE_STRUCT(FindMatchDtoC2S, (), (RoomMode, PlayerId, SubMode, Scene))

/// Describes a player who joins the queue, and the player's last match.
struct CompanyDtoC2S {
    static constexpr auto ClassType = Messages::CompanyDtoC2S;

    Text Name;
    int32_t RoomId = 0; // 0 if the player hasn't joined an online match since starting the program
    int32_t People = 0; // number of people in the player's last match
};
BOOST_DESCRIBE_STRUCT(CompanyDtoC2S, (), (Name, RoomId, People))

/// The names of the other players in a waiting player's group. If there are none, the names of players whom this player
/// could join by accepting any match.
struct OthersDtoS2C {
    static constexpr auto ClassType = Messages::OthersDtoS2C;

    List<Text> Names;
    // The match of the players in `Names`; nullopt if they are in the same group as the player.
    std::optional<MatchDataDto> Match;
};
BOOST_DESCRIBE_STRUCT(OthersDtoS2C, (), (Names, Match))

/// The address of the player's match. `ServerAddress` is nullopt if it is the address at which the player has reached
/// the queue.
struct MatchFoundDtoS2C {
    static constexpr auto ClassType = Messages::MatchFoundDtoS2C;

    Text ServerAddress;
    int32_t ServerPort = 0;
    int32_t RoomId = 0;
    std::optional<MatchDataDto> MatchData;
    Text PlayerId;
};
BOOST_DESCRIBE_STRUCT(MatchFoundDtoS2C, (), (ServerAddress, ServerPort, RoomId, MatchData, PlayerId))

struct JoinMatchDtoC2S {
    static constexpr auto ClassType = Messages::JoinMatchDtoC2S;

    int32_t RoomId = 0;
    std::optional<PlayerInfoDto> PlayerInfo;
};
BOOST_DESCRIBE_STRUCT(JoinMatchDtoC2S, (), (RoomId, PlayerInfo))

/// Leaves the queue. The server answers with the same message.
struct LeaveQueueDtoA2A {
    static constexpr auto ClassType = Messages::LeaveQueueDtoA2A;

    GameRoomMode RoomMode{};
    Text PlayerId;
};
BOOST_DESCRIBE_STRUCT(LeaveQueueDtoA2A, (), (RoomMode, PlayerId))

struct TickRecordDtoS2C {
    static constexpr auto ClassType = Messages::TickRecordDtoS2C;

    int32_t Timestamp = 0;
    Text SyncData;
};
BOOST_DESCRIBE_STRUCT(TickRecordDtoS2C, (), (Timestamp, SyncData))

struct ErrorDtoS2C {
    static constexpr auto ClassType = Messages::Error;

    MorvanthNetworkErrors Code{};
    Text Message;
};
BOOST_DESCRIBE_STRUCT(ErrorDtoS2C, (), (Code, Message))

struct RegisterGameServerDtoS2S {
    static constexpr auto ClassType = Messages::RegisterMatchMakingServerDtoS2S;

    Text Address;
    int32_t Port = 0;
};
BOOST_DESCRIBE_STRUCT(RegisterGameServerDtoS2S, (), (Address, Port))

struct CreateMatchRequestDtoS2S {
    static constexpr auto ClassType = Messages::CreateMatchRequestDtoS2S;

    int32_t MatchUid = 0;
    GameRoomMode RoomMode{};
    GameRoomSubMode SubMode{};
    int32_t Size = 0; // number of players
    int32_t Scene = 0;
};
BOOST_DESCRIBE_STRUCT(CreateMatchRequestDtoS2S, (), (MatchUid, RoomMode, SubMode, Size, Scene))

struct CreateMatchResponceDtoS2S {
    static constexpr auto ClassType = Messages::CreateMatchResponseDtoS2S;

    int32_t MatchUid = 0;
    int32_t RoomId = 0;
    std::optional<MatchDataDto> MatchData;
};
BOOST_DESCRIBE_STRUCT(CreateMatchResponceDtoS2S, (), (MatchUid, RoomId, MatchData))

struct EndMatchResponceDtoS2S {
    static constexpr auto ClassType = Messages::EndMatchResponseDtoS2S;

    int32_t MatchUid = 0;
    int32_t RoomId = 0;
    std::optional<MatchDataDto> MatchData;
};
BOOST_DESCRIBE_STRUCT(EndMatchResponceDtoS2S, (), (MatchUid, RoomId, MatchData))

struct TryToAddDtoS2S {
    static constexpr auto ClassType = Messages::TryToAddDtoS2S;

    int32_t RoomId = 0;
    bool IsFound = false;
    Text PlayerId;
};
BOOST_DESCRIBE_STRUCT(TryToAddDtoS2S, (), (RoomId, IsFound, PlayerId))

/// A random text that a host must sign with the hosts' key before it can register with the queue.
struct ChallengeDtoS2S {
    static constexpr auto ClassType = Messages::ChallengeDtoS2S;

    Text Challenge;
};
BOOST_DESCRIBE_STRUCT(ChallengeDtoS2S, (), (Challenge))

/// The host's answer to a ChallengeDtoS2S.
struct SignatureDtoS2S {
    static constexpr auto ClassType = Messages::SignatureDtoS2S;

    Text Signature;
};
BOOST_DESCRIBE_STRUCT(SignatureDtoS2S, (), (Signature))

/// Allows a host to register.
struct AcceptedDtoS2S {
    static constexpr auto ClassType = Messages::AcceptedDtoS2S;
};
BOOST_DESCRIBE_STRUCT(AcceptedDtoS2S, (), ())

} // namespace net
