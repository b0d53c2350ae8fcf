#pragma once

#include "bots/HeadlessMatch.h"
#include "net/sync/Input.h"
#include "net/sync/LoopbackLink.h"
#include "shell/startup/ContainerSceneContext.h"

namespace debugging {

/// Plays the match out of sight, and tells the one that is seen of it as a server would. What one doesn't see, hear or
/// read then, nobody would who plays online or watches a recording.
class LoopbackServer final : public core::Implements<core::IEarlyUpdatable, core::IUpdatable, core::IDisposable> {
public:
    LoopbackServer(const players::MatchInfo& shown, core::Container& match, core::EntitiesContext& entities,
                   players::IPlayerInputHandler& input);

    void EarlyUpdate(float deltaTime) override;
    /// What the player at the device does travels the other way.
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

/// Binds the teller for matches that are told: nobody else tells them.
shell::InstallFunction InstallLoopbackServer();

} // namespace debugging
