#pragma once

#include "app/game/Game.h"

namespace app {

/// A match of ten bots without a window.
class HeadlessMatch {
public:
    static constexpr int FramesPerSecond = 60;

    HeadlessMatch(core::EGameMode mode, int32_t seed);

    void Frame() { _game.Host().Advance(1.0 / FramesPerSecond); }
    bool IsOver();

    core::HostClock& Clock() { return _game.Host().Clock(); }
    core::Container& Container() { return _game.Match(); }

private:
    Game _game;
};

} // namespace app
