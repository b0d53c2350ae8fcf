#pragma once

#include "app/game/Game.h"
#include "net/replays/GameReplayer.h"

namespace app {

/// Lets the game go on by the time that has passed. What is played again by its inputs has the very frames of its
/// match, so that all comes as it did then, however fast this device draws.
class FramePacer {
public:
    explicit FramePacer(Game& game) : _game(game) {}

    /// Advances the game; false when the next frame isn't due yet.
    bool Advance(double seconds);

private:
    /// The replayer of a match that is seen again, and goes on now; otherwise null.
    net::IGameReplayer* Replayer() const;
    /// The replayer of a match whose frames were recorded; null where nobody has recorded them.
    net::IGameReplayer* Recording() const;
    /// Plays as many frames as the device manages in a moment, unheard.
    void Skip(net::IGameReplayer& replayer);

    Game& _game;
    double _owed = 0; // seconds that have passed, and not in the game
    bool _isSkipping = false;
};

} // namespace app
