#include "net/session/NetworkGameSystem.h"

#include "players/auras/CharacterAuras.h"

#include <algorithm>
#include <cmath>

namespace net {

using ProtocolExtensions::ToClient;
using ProtocolExtensions::ToDto;

NetworkGameSystem::NetworkGameSystem(IGameNetworkService& server, IWorldStateApplicator& fullStates,
                                     WorldStatesPlayer& states, RemoteEventsApplicator& records,
                                     players::IPlayerInputHandler& commands, const players::IPlayersInfoDatabase& infos,
                                     const players::ILocalPlayerProvider& localPlayer, const InputWriter& input,
                                     PredictedPlayer& self, PredictedAttacks& attacks, IRoundtripTimeProvider& lag,
                                     const core::ITimeStampProvider& clock, const game::NetworkSettings& settings,
                                     const match::IGameplayFsm& match, const IMatchVisibility* visibility,
                                     core::EntitiesContext& entities, const physics::IReplicatedPoses* poses)
    : _server(server),
      _fullStates(fullStates),
      _states(states),
      _records(records),
      _infos(infos),
      _localPlayer(localPlayer),
      _input(input),
      _self(self),
      _attacks(attacks),
      _lag(lag),
      _clock(clock),
      _settings(settings),
      _match(match),
      _visibility(visibility),
      _entities(entities),
      _poses(poses) {
    commands.InputCommand.Subscribe(
        _lifetime, [this](core::EntityId playerId, const players::UnprocessedPlayerInputRudp& command) {
            OnCommand(playerId, command);
        });
    server.Connected().Subscribe(_lifetime, [this] {
        core::Logger::Log("NetworkGameSystem OnConnected");
        OnConnectionChanged();
    });
    server.Disconnected().Subscribe(_lifetime, [this] {
        core::Logger::Log("NetworkGameSystem OnDisconnected");
        OnConnectionChanged();
    });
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
    _states.Clear();
}

void NetworkGameSystem::OnFirstState(const ApplyFirstStateDtoS2C& message) {
    if (!_isSceneLoaded || message.IsReceived || !message.FullWorldStateDto) {
        return;
    }
    core::Logger::Log("NetworkGameSystem OnApplyFirstStateReceived");
    const WorldState state = ToClient(*message.FullWorldStateDto);
    _delayedRecords.clear();
    if (const auto weapon = _self.OutdatedWeapon(state)) {
        _delayedRecords.push_back(*weapon);
    }
    _newestTime = state.Timestamp;
    _isApplyingFirstState = true;
    const bool wasConnected = std::exchange(_hasWorld, true);
    _fullStates.ApplyFirstState(_self.WithoutOwnMotion(state, wasConnected));
    if (!wasConnected) {
        EndOldSpawnProtection(state);
    }
    _states.Begin(_self.WithoutOwnMotion(state));
    _attacks.OnMagazineApplied();
    _isApplyingFirstState = false;
    _isFirstStateReceived = true;
    _server.SendApplyFirstState(true);
}

void NetworkGameSystem::EndOldSpawnProtection(const WorldState& state) {
    constexpr int32_t LongestProtection = 3000; // milliseconds
    if (state.Timestamp > LongestProtection) {
        for (players::Character& character : _entities.Values<players::Character>()) {
            std::erase_if(character.Auras.Added, [](const std::shared_ptr<players::IAura>& aura) {
                return dynamic_cast<const players::InvulnerabilityOnSpawnAura*>(aura.get());
            });
        }
    }
}

void NetworkGameSystem::OnWorldState(const WorldState& state) {
    _lag.OnWorldStateReceived(state);
    if (_hasWorld && state.Timestamp > _newestTime) {
        _newestTime = state.Timestamp;
        _self.Compare(state);
        _states.Add(_self.WithoutOwnMotion(state));
    }
}

/// Returns the player that the record is about, or 0 if it isn't about a player.
static int32_t PlayerOf(const EntityRecord& record) {
    return std::visit(
        [](const auto& one) {
            if constexpr (requires { one.PlayerId; }) {
                return one.PlayerId;
            } else {
                return 0;
            }
        },
        record);
}

/// Whether the record reports the end of the match.
static bool IsEnd(const EntityRecord& record) {
    const auto* match = std::get_if<MatchStateDtoS2C>(&record);
    return match && match->GameplayFsmState == static_cast<int32_t>(match::EGameplayState::GameOver);
}

void NetworkGameSystem::OnRecord(const EntityRecord& record) {
    const bool isOfMatch =
        std::holds_alternative<MatchStateDtoS2C>(record) || std::holds_alternative<TickRecordDtoS2C>(record);
    if (!_hasWorld && !(_isSceneLoaded && isOfMatch)) { // the next full state will contain this record
        return;
    }
    _attacks.OnRecord(record);
    std::erase_if(_delayedRecords, [&](const EntityRecord& older) {
        return older.index() == record.index() && PlayerOf(older) == PlayerOf(record);
    });
    // Deaths take effect in a later frame than the hit. Those that end the match must still count for the reward.
    constexpr int32_t FramesUntilDeath = 2;
    if (_self.MayBeOutdated(record) || (IsEnd(record) && _framesSinceEnd++ < FramesUntilDeath)) {
        _delayedRecords.push_back(record);
    } else if (!_self.IsAlreadyApplied(record) && !IsMissedAttack(record)) {
        _records.Apply(record);
        if (std::holds_alternative<WeaponDtoS2C>(record) && _localPlayer.IsLocal(core::EntityId(PlayerOf(record)))) {
            _attacks.OnMagazineApplied();
        }
    }
}

// After an interruption, all of these attacks arrive at once. They would sound together, and their bullets would fly
// where the attackers aim by now.
bool NetworkGameSystem::IsMissedAttack(const EntityRecord& record) const {
    constexpr double MaxLateness = 0.5; // seconds; more than a message needs if it is lost once
    const auto* command = std::get_if<CommandDtoS2C>(&record);
    return _poses && command && command->Command && command->Command->AttackData &&
           !_localPlayer.IsLocal(core::EntityId(command->Command->PlayerId)) &&
           _poses->ExpectedMoment() - command->Command->Timestamp * 0.001 > MaxLateness;
}

void NetworkGameSystem::OnPlayerEntered(const players::PlayerInfo& player) {
    core::Logger::Log("EnterPlayer {0} count {1} id {2} Name {3}", player.Type, _infos.Values().size(), player.Id,
                      player.Name);
    _records.Enter(player);
}

void NetworkGameSystem::OnCommand(core::EntityId playerId, const players::UnprocessedPlayerInputRudp& command) {
    if (_localPlayer.IsLocal(playerId) && !_self.Ignores(command.InputCommand)) {
        _self.OnCommand(command.InputCommand);
        _commands.push_back(command);
    }
}

void NetworkGameSystem::SendCommands() {
    const core::EntityId player = _localPlayer.EntityId();
    for (const players::UnprocessedPlayerInputRudp& command : std::exchange(_commands, {})) {
        // Instead of commands that decide when the player attacks, SendAttack sends the result.
        if (_attacks.DecidesOn(command.InputCommand) || _self.HasFailed(command.InputCommand)) {
            continue;
        }
        PlayerInputDto input = ToDto(command);
        input.isReable = true;
        _server.SendPlayerInputRudp(_clock.TimeStamp(), player, input,
                                    IsAttack(command.InputCommand) ? std::optional(GetAim()) : std::nullopt);
    }
}

PlayerClientDataDto NetworkGameSystem::GetAim() const {
    const auto seen = _poses ? static_cast<int64_t>(std::lround(_poses->DisplayedMoment() * 1000)) : _newestTime;
    const auto* body = _entities.TryGet<players::Body>(_localPlayer.EntityId());
    return {.Aim = body ? std::optional(ToDto(body->Aim)) : std::nullopt, .SeenTime = static_cast<int32_t>(seen)};
}

void NetworkGameSystem::SendAttack() {
    _attacks.Update(GetAim());
    if (const PredictedAttacks::Attack* attack = _attacks.Unreported()) {
        _server.SendPlayerInput(attack->timeStamp, _localPlayer.EntityId(),
                                PlayerInputDto{.InputCommand = static_cast<int32_t>(players::EInputCommand::Attack),
                                               .InputCommandArg = attack->number},
                                attack->aim);
    }
}

void NetworkGameSystem::RequestFullState(core::EntityId player) {
    if (_localPlayer.IsLocal(player) && !_isApplyingFirstState) {
        _isFirstStateReceived = false; // the next physics step requests a full state
    }
}

void NetworkGameSystem::FixedUpdate(float) {
    if (_isSceneLoaded && !_isFirstStateReceived && _server.IsConnected()) {
        _server.SendApplyFirstState(false);
    }
}

void NetworkGameSystem::Update(float) {
    _states.Update();
    _lag.OnWorldStateApply(_fullStates.CurrentState());
    for (const EntityRecord& record : std::exchange(_delayedRecords, {})) {
        OnRecord(record); // the record may have to wait again
    }
    const bool wasSeen = std::exchange(_isVisible, !_visibility || _visibility->IsMatchVisible());
    if (_isVisible && !wasSeen) {
        OnConnectionChanged(); // request a full state: by now, the player may be elsewhere and hold other items
    }
    SendCommands();
    SendAttack();
    const bool isAway = !_isVisible && _match.CurrentState() == match::EGameplayState::GameProcess;
    if (_hasWorld && !isAway) {
        SendInput();
    }
}

/// Limits movement input to the range of a stick, which AI can exceed.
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
    const int32_t now = _clock.TimeStamp();
    PlayerInputDto input = _input.GetPlayerInput(player);
    LimitStick(input);
    if (_self.ControlsLook()) {
        _self.OnInput(now, input);
    }
    const bool isEmpty = !input.MoveInput && !input.LookInput;
    std::optional<PlayerClientDataDto> data;
    if (_settings.IKEnabled) {
        data = _input.GetPlayerClientData(player);
    }
    _server.SendPlayerInput(now, player, isEmpty ? std::nullopt : std::optional(input), data);
}

} // namespace net
