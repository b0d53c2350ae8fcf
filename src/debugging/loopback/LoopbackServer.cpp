#include "debugging/loopback/LoopbackServer.h"

#include "net/sync/SyncInstallers.h"

namespace debugging {

static players::MatchInfo Simulated(players::MatchInfo match) {
    match.IsReplicated = false;
    match.GameplayType = game::EGameplayType::Local;
    return match;
}

LoopbackServer::LoopbackServer(const players::MatchInfo& shown, core::Container& match, core::EntitiesContext& entities,
                               players::IPlayerInputHandler& input)
    : _original(Simulated(shown), {}, &core::RawInstaller::Install<net::RawReplicationInstaller>),
      _link(_original.Container(), match),
      _writer(entities),
      _applicator(_original.Get<players::IPlayerInputHandler>(), _original.Get<core::EntitiesContext>()),
      _entities(entities) {
    input.InputCommand.Subscribe(_commands,
                                 [this](core::EntityId player, const players::UnprocessedPlayerInputRudp& command) {
                                     _applicator.ApplyInput(player, net::ProtocolExtensions::ToDto(command), 0);
                                 });
}

void LoopbackServer::EarlyUpdate(float deltaTime) {
    // Skips the first frame, which has length 0, because the hidden match has already played its own first frame.
    if (deltaTime > 0) {
        _original.Frame(deltaTime);
    }
    _link.Replicate();
}

void LoopbackServer::Update(float deltaTime) {
    for (auto&& [id, player] : _entities.All<players::Player>()) {
        if (player.Type == players::EPlayerType::Local && _writer.IsInputPresent(id)) {
            _applicator.ApplyInput(id, _writer.GetPlayerInput(id), deltaTime);
        }
    }
}

shell::InstallFunction InstallLoopbackServer() {
    return [](core::Container& match) {
        if (!players::IsSimulated(match)) {
            core::RawInstaller::Install<net::RawReplicaInstaller>(match);
            match.BindFactory<LoopbackServer>([](core::Container& c) {
                return std::make_unique<LoopbackServer>(c.Get<players::MatchInfo>(), c, c.Get<core::EntitiesContext>(),
                                                        c.Get<players::IPlayerInputHandler>());
            });
        }
    };
}

} // namespace debugging
