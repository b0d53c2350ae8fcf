#pragma once

#include "match/GameModeSwitcherBattleDecorator.h"
#include "shell/scenes/SceneSwitch.h"

namespace shell {

/// Starts other matches from within a match, and notifies the current match that the player is leaving it.
class MatchStarterBattleDecorator final : public core::Implements<IMatchStarter> {
public:
    MatchStarterBattleDecorator(IMatchStarter& decorated, match::IGameplayBus& bus,
                                const core::IEngineEventBlocker* scenes)
        : _decorated(decorated), _exit(bus, scenes) {}

    void SwitchTo(const players::MatchInfo& match) override {
        _exit.Leave([&] { _decorated.SwitchTo(match); });
    }

private:
    IMatchStarter& _decorated;
    match::MatchExit _exit;
};

} // namespace shell
