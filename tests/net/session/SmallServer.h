#pragma once

#include "bots/HeadlessMatch.h"
#include "game/online/NetworkHelper.h"
#include "match/states/GameOver.h"
#include "net/sync/Input.h"
#include "net/sync/RemoteEventsSender.h"
#include "net/sync/SyncInstallers.h"
#include "net/transport/NetPeer.h"
#include "players/registry/PlayerServices.h"

#include <variant>

namespace net {

/// Plays a match for one person, who is its first player, and believes all that it is told.
class SmallServer {
public:
    static constexpr int32_t Room = 77;

    SmallServer(Transport& transport, const players::MatchInfo& info)
        : match(info, {.HasLocalPlayer = true},
                [](core::Container& container) { core::RawInstaller::Install<RawTellerInstaller>(container); }),
          _server(transport, {.application = game::NetworkSettings().GameApplication,
                              .port = 0,
                              .mostLines = 8,
                              .mostLinesPerAddress = 8}) {
        _server.Connected.Subscribe(_lifetime, [this](const std::shared_ptr<Session>& session) { Hear(session); });
        match.Get<RemoteEventsSender>().OnRecord.Subscribe(_lifetime, [this](const EntityRecord& record) {
            std::visit([this](const auto& one) { Tell(one); }, record);
        });
    }

    int32_t Port() const { return _server.Port(); }
    core::EntityId Person() { return match.Players().front(); }

    void Frame() {
        if (!isRunning) {
            return;
        }
        match.Frame();
        if (guest && !match.Players().empty()) {
            guest->SendMessage(*ProtocolExtensions::ToDto(match.Get<IWorldStateWriter>().WriteState()));
        }
        if (match.IsOver() && !std::exchange(isEndTold, true)) {
            const match::GameOverInfo end = match.Get<match::IGameOverController>().GameOverInfo();
            Tell(GameEndedMessageDtoS2C{static_cast<int32_t>(end.WinnerTeam), static_cast<int32_t>(end.GameOverType)});
        }
    }
    /// From now on it answers so to who comes back.
    void Refuse(MorvanthNetworkErrors code) { _refusal = code; }

    bots::HeadlessMatch match;
    std::shared_ptr<Session> guest; // who has joined
    bool isRunning = false;
    bool isEndTold = false;
    int joins = 0;
    int returns = 0;
    std::vector<players::EInputCommand> commands;

private:
    template <class T>
    void Tell(const T& message) {
        if (guest) {
            guest->SendReliableMessageOrdered(message);
        }
    }

    void Hear(const std::shared_ptr<Session>& session) {
        const std::weak_ptr<Session> caller = session;
        session->AddMessageHandler<JoinMatchDtoC2S>(_lifetime, [this, caller](const JoinMatchDtoC2S& message) {
            ASSERT_EQ(message.RoomId, Room);
            ++joins;
            guest = caller.lock();
            players::MatchInfo info = match.Get<players::MatchInfo>();
            info.Players = match.Get<players::IPlayersInfoDatabase>().Values();
            for (players::PlayerInfo& player : info.Players) {
                player.Type = player.Id == 1 ? players::EPlayerType::Local : players::EPlayerType::Remote;
            }
            Tell(ProtocolExtensions::ToDto(info));
        });
        session->AddMessageHandler<PlayerReconnectMessageC2S>(_lifetime, [this, caller](const auto& message) {
            ++returns;
            guest = caller.lock();
            EXPECT_EQ(message.RoomId, Room);
            EXPECT_EQ(message.PlayerId, 1);
            if (_refusal) {
                return Tell(ErrorDtoS2C{*_refusal, "No"});
            }
            Tell(PlayerReconnectMessageS2C{isRunning ? GameRoomState::InGame : GameRoomState::WaitForPlayers});
        });
        session->AddMessageHandler<PlayerMatchLoadedDtoC2S>(_lifetime, [this](const auto&) { isRunning = true; });
        session->AddMessageHandler<ApplyFirstStateDtoS2C>(_lifetime, [this](const ApplyFirstStateDtoS2C& message) {
            if (!message.IsReceived && !match.Players().empty()) {
                Tell(ApplyFirstStateDtoS2C{
                    .FullWorldStateDto = ProtocolExtensions::ToDto(match.Get<IWorldStateWriter>().WriteFullState())});
                Tell(TickRecordDtoS2C{0, StandingWriter().Changes(match.Get<match::MatchStanding>())});
                Tell(PlayerMatchStartDtoS2C());
            }
        });
        session->AddMessageHandler<PlayerInputMessageDtoC2S>(
            _lifetime, [this](const PlayerInputMessageDtoC2S& message) { Lead(message); });
    }

    void Lead(const PlayerInputMessageDtoC2S& message) {
        ASSERT_EQ(message.PlayerId, Person().Value);
        PlayerClientDataApplicator(match.Get<core::EntitiesContext>()).SetClientTimeStamp(Person(), message.TimeStamp);
        if (message.PlayerInput) {
            InputApplicator(match.Get<players::IPlayerInputHandler>(), match.Get<core::EntitiesContext>())
                .ApplyInput(Person(), *message.PlayerInput, 0);
            if (message.PlayerInput->InputCommand) {
                commands.push_back(static_cast<players::EInputCommand>(*message.PlayerInput->InputCommand));
            }
        }
    }

    Server _server;
    std::optional<MorvanthNetworkErrors> _refusal;
    core::Lifetime _lifetime;
};

} // namespace net
