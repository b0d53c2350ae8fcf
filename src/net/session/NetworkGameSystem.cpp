#include "net/session/NetworkGameSystem.h"

#include <algorithm>
#include <cmath>

namespace net {

using ProtocolExtensions::ToClient;
using ProtocolExtensions::ToDto;

NetworkGameSystem::NetworkGameSystem(IGameNetworkService& server, IWorldStateApplicator& states,
                                     RemoteEventsApplicator& records, players::IPlayerInputHandler& commands,
                                     players::IPlayersInfoDatabase& infos, players::IProfileDatabase& profiles,
                                     const players::ILocalPlayerProvider& localPlayer, const InputWriter& input,
                                     const core::ITimeStampProvider& clock, const game::NetworkSettings& settings)
    : _server(server),
      _states(states),
      _records(records),
      _infos(infos),
      _profiles(profiles),
      _localPlayer(localPlayer),
      _input(input),
      _clock(clock),
      _settings(settings) {
    commands.InputCommand.Subscribe(
        _lifetime, [this](core::EntityId playerId, const players::UnprocessedPlayerInputRudp& command) {
            OnCommand(playerId, command);
        });
    server.Connected().Subscribe(_lifetime, [this] { OnConnectionChanged(); });
    server.Disconnected().Subscribe(_lifetime, [this] { OnConnectionChanged(); });
    server.OnGameSceneLoaded().Subscribe(_lifetime, [this] { _isSceneLoaded = true; });
    server.ApplyFirstStateReceived().Subscribe(_lifetime,
                                               [this](const ApplyFirstStateDtoS2C& message) { OnFirstState(message); });
    server.WorldStateReceived().Subscribe(_lifetime, [this](const WorldState& state) { OnWorldState(state); });
    server.RecordReceived().Subscribe(_lifetime, [this](const EntityRecord& record) { OnRecord(record); });
    server.EnterPlayerInfoReceived().Subscribe(
        _lifetime, [this](const players::EnterPlayerInfo& info) { OnPlayerEntered(info.NewPlayer); });
}

void NetworkGameSystem::OnConnectionChanged() {
    _hasWorld = false;
    _isFirstStateReceived = false;
    _newState.reset();
}

void NetworkGameSystem::OnFirstState(const ApplyFirstStateDtoS2C& message) {
    if (!_isSceneLoaded || message.IsReceived || !message.FullWorldStateDto) {
        return;
    }
    const WorldState state = ToClient(*message.FullWorldStateDto);
    _newState.reset(); // or everybody would jump back
    _stamp = state.Timestamp;
    _hasWorld = true;
    _isApplyingFirstState = true;
    _states.ApplyFirstState(state);
    _isApplyingFirstState = false;
    _isFirstStateReceived = true;
    _server.SendApplyFirstState(true);
}

void NetworkGameSystem::OnWorldState(const WorldState& state) {
    if (_hasWorld && state.Timestamp > _stamp) {
        _stamp = state.Timestamp;
        _newState = state;
    }
}

void NetworkGameSystem::OnRecord(const EntityRecord& record) {
    const bool isOfMatch =
        std::holds_alternative<MatchStateDtoS2C>(record) || std::holds_alternative<TickRecordDtoS2C>(record);
    if (_hasWorld || (_isSceneLoaded && isOfMatch)) { // else the full state has it
        _records.Apply(record);
    }
}

void NetworkGameSystem::OnPlayerEntered(const players::PlayerInfo& player) {
    core::Logger::Log("EnterPlayer {0} count {1} id {2} Name {3}", player.Type, _infos.Values().size(), player.Id,
                      player.Name);
    if (_infos.Get(player.Id).Id != player.Id) {
        return _infos.Add(player.Id, player);
    }
    _infos.Set(player.Id, player); // who takes a bot's place has its body, too
    for (players::Profile& profile : _profiles.Values()) {
        if (profile.Id == player.Id) {
            profile.Nickname = player.Name;
        }
    }
}

void NetworkGameSystem::OnCommand(core::EntityId playerId, const players::UnprocessedPlayerInputRudp& command) {
    if (_localPlayer.IsLocal(playerId)) {
        PlayerInputDto input = ToDto(command);
        input.isReable = true;
        _server.SendPlayerInputRudp(_clock.TimeStamp(), playerId, input);
    }
}

void NetworkGameSystem::AskAnew(core::EntityId player) {
    if (_localPlayer.IsLocal(player) && !_isApplyingFirstState) {
        _isFirstStateReceived = false; // the next physics step asks
    }
}

void NetworkGameSystem::FixedUpdate(float) {
    if (_isSceneLoaded && !_isFirstStateReceived && _server.IsConnected()) {
        _server.SendApplyFirstState(false);
    }
}

void NetworkGameSystem::Update(float) {
    if (const auto state = std::exchange(_newState, std::nullopt)) {
        _states.ApplyState(*state);
    }
    if (_isFirstStateReceived) {
        SendInput();
    }
}

/// Minds press harder than a stick can be.
static void LimitStick(PlayerInputDto& input) {
    if (auto& move = input.MoveInput) {
        const float length = std::max(std::hypot(move->X, move->Y), 1.0f);
        move->X /= length;
        move->Y /= length;
    }
}

void NetworkGameSystem::SendInput() {
    const core::EntityId player = _localPlayer.EntityId();
    if (player.IsNull()) {
        return;
    }
    std::optional<PlayerInputDto> input;
    if (_input.IsInputPresent(player)) {
        input = _input.GetPlayerInput(player);
        LimitStick(*input);
    }
    std::optional<PlayerClientDataDto> data;
    if (_settings.IKEnabled) {
        data = _input.GetPlayerClientData(player);
    }
    _server.SendPlayerInput(_clock.TimeStamp(), player, input, data);
}

} // namespace net
