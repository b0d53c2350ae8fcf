#pragma once

#include "net/protocol/MatchRecords.h"

#include <boost/mp11.hpp>

namespace net {

/// All messages, sorted by ClassType.
using AllMessages = boost::mp11::mp_list<
    WelcomeMessageS2C, TestMessageDtoA2A, MatchInfoDtoS2C, PlayerMatchLoadedDtoC2S, PlayerMatchStartDtoS2C,
    PlayerInputMessageDtoC2S, WorldStateDtoS2C, MatchMakingPlayerInfoDtoS2C, GameServerServerInfoDtoS2C,
    GameEndedMessageDtoS2C, EnterPlayerInfoDtoS2C, DebugCommandDtoC2S, JsonDtoS2C, ApplyFirstStateDtoS2C, CommandDtoS2C,
    CharacterDtoS2C, WeaponDtoS2C, InventoryDtoS2C, ActiveAbilityDtoS2C, ArmsContextDtoS2C, MatchStateDtoS2C,
    LootStateDtoS2C, TransformDtoS2C, PlayerReconnectMessageC2S, PlayerReconnectMessageS2C, ProofDtoA2A,
    FindMatchDtoC2S, MatchFoundDtoS2C, JoinMatchDtoC2S, LeaveQueueDtoA2A, TickRecordDtoS2C, CompanyDtoC2S, OthersDtoS2C,
    ErrorDtoS2C, RegisterGameServerDtoS2S, CreateMatchRequestDtoS2S, CreateMatchResponceDtoS2S, EndMatchResponceDtoS2S,
    TryToAddDtoS2S, ChallengeDtoS2S, SignatureDtoS2S, AcceptedDtoS2S>;

} // namespace net
