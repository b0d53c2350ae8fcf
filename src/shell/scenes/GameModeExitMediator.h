#pragma once

#include "game/modes/GameModeEvents.h"
#include "match/GameModeHelper.h"

namespace shell {

class IGameModeExitMediator {
public:
    virtual ~IGameModeExitMediator() = default;
    /// Leaves the match for the mode that the program starts with, normally the menu.
    virtual void Exit() = 0;
};

class GameModeExitMediator final : public core::Implements<IGameModeExitMediator> {
public:
    GameModeExitMediator(const match::StartingSceneSettings& start, game::IGameModeSwitcher& switcher)
        : _start(start), _switcher(switcher) {}

    void Exit() override { _switcher.SwitchForLocalRandomScene(_start.GameMode); }

private:
    const match::StartingSceneSettings& _start;
    game::IGameModeSwitcher& _switcher;
};

} // namespace shell
