#pragma once

#include "game/modes/GameModeEvents.h"
#include "match/GameModeHelper.h"

namespace shell {

class IGameModeExitMediator {
public:
    virtual ~IGameModeExitMediator() = default;
    /// Abandons the match and switches to the game's starting scene.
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
