#pragma once

#include "core/text/TypeName.h"

#include <boost/describe.hpp>

#include <concepts>
#include <cstdint>
#include <memory>
#include <string>

namespace net {

/// The numbers that identify messages. S2C goes from the server to a client, C2S from a client to the server, A2A both
/// ways, and S2S between servers.
enum class Messages : int32_t {
    WelcomeMessageS2C = 1,
    TestMessageDtoA2A = 2,

    MatchInfoDtoS2C = 100,
    PlayerMatchLoadedDtoC2S = 101,
    PlayerMatchStartDtoS2C = 102,
    PlayerInputMessageDtoC2S = 103,
    WorldStateDtoS2C = 104,
    MatchMakingPlayerInfoDtoS2C = 105,
    GameServerServerInfoDtoS2C = 106,
    GameEndedMessageS2C = 107,
    EnterPlayerInfoDtoS2C = 108,
    DebugCommandDtoC2S = 109,
    JsonDtoS2C = 110,
    ApplyFirstStateDtoS2C = 111,
    WorldStateReliableDtoS2C = 112, // has no record: never sent, and ignored when received
    CommandHistoryDtoS2C = 113,
    CharacterDtoS2C = 114,
    WeaponDtoS2C = 115,
    InventoryDtoS2C = 116,
    ActiveAbilityDtoS2C = 117,
    ArmsContextDtoS2C = 118,
    MatchStateDtoS2C = 119,
    LootStateDtoS2C = 120,
    TransformDtoS2C = 121,

    ReconnectMessageC2S = 190,
    ReconnectMessageS2C = 191,
    ProofDtoA2A = 192,

    FindMatchDtoC2S = 300,
    MatchFoundDtoS2C = 301,
    JoinMatchDtoC2S = 302,
    LeaveQueueDtoA2A = 303,
    TickRecordDtoS2C = 304,
    CompanyDtoC2S = 305,
    OthersDtoS2C = 306,

    Error = 666,

    RegisterMatchMakingServerDtoS2S = 1000,
    CreateMatchRequestDtoS2S = 1001,
    CreateMatchResponseDtoS2S = 1002,
    EndMatchResponseDtoS2S = 1003,
    TryToAddDtoS2S = 1004,
    ChallengeDtoS2S = 1005,
    SignatureDtoS2S = 1006,
    AcceptedDtoS2S = 1007
};

/// A record that can be sent as a message, because it has a message number.
template <class T>
concept MessageRecord = std::same_as<std::remove_const_t<decltype(T::ClassType)>, Messages>;

/// A received message of any type.
class BaseMessageDto final {
public:
    template <MessageRecord T>
    explicit BaseMessageDto(std::shared_ptr<const T> record)
        : _classType(T::ClassType), _type(core::KeyOf<T>()), _record(std::move(record)) {}

    Messages ClassType() const { return _classType; }
    core::TypeKey Type() const { return _type; }
    /// Returns the record's name without its namespace.
    std::string Name() const;

    /// Returns the record, or null if it has another type.
    template <MessageRecord T>
    const T* As() const {
        return _type == core::KeyOf<T>() ? static_cast<const T*>(_record.get()) : nullptr;
    }
    const void* Record() const { return _record.get(); }

private:
    Messages _classType;
    core::TypeKey _type;
    std::shared_ptr<const void> _record;
};

} // namespace net
