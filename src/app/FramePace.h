#pragma once

#include "app/game/Game.h"
#include "net/replays/GameReplayer.h"

namespace app {

/// Lets the game go on by the time that has passed. What is played again by its inputs has the very frames of its
/// match, so that all comes as it did then, however fast this device draws.
class FramePace {
public:
    explicit FramePace(Game& game) : _game(game) {}

    /// False when the next frame isn't due yet.
    bool Advance(double seconds);

private:
    /// Of a match that is seen again, and goes on now; else null.
    net::IGameReplayer* Replayer() const;
    /// Null where nobody has recorded the frames.
    net::IGameReplayer* Recording() const;
    /// As many frames as the device manages in a moment, unheard.
    void Skip(net::IGameReplayer& replayer);

    Game& _game;
    double _owed = 0; // seconds that have passed, and not in the game
    bool _isSkipping = false;
};

} // namespace app
