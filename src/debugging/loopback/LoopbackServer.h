#pragma once

#include "bots/HeadlessMatch.h"
#include "net/sync/Input.h"
#include "net/sync/LoopbackLink.h"
#include "shell/startup/ContainerSceneContext.h"

namespace debugging {

/// Simulates a hidden copy of the match, and replicates it to the visible match as a server would. Anything missing
/// from the visible match would also be missing online and in recorded states.
class LoopbackServer final : public core::Implements<core::IEarlyUpdatable, core::IUpdatable, core::IDisposable> {
public:
    LoopbackServer(const players::MatchInfo& shown, core::Container& match, core::EntitiesContext& entities,
                   players::IPlayerInputHandler& input);

    void EarlyUpdate(float deltaTime) override;
    /// Sends the local player's input to the hidden match.
    void Update(float deltaTime) override;
    void Dispose() override { _commands.End(); }

private:
    bots::HeadlessMatch _original;
    net::LoopbackLink _link;
    net::InputWriter _writer;
    net::InputApplicator _applicator;
    core::EntitiesContext& _entities;
    core::Lifetime _commands;
};

/// Binds the loopback server if the match is replicated.
shell::InstallFunction InstallLoopbackServer();

} // namespace debugging
