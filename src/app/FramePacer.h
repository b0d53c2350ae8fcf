#pragma once

#include "app/game/Game.h"
#include "net/replays/GameReplayer.h"

namespace app {

/// Advances the game by the time that has passed. Replays of recorded inputs use exactly the frame times of the
/// original match, so that the result is the same, however fast this device draws.
class FramePacer {
public:
    explicit FramePacer(Game& game) : _game(game) {}

    /// Advances the game. Returns false if the next frame isn't due yet.
    bool Advance(double seconds);

private:
    /// Returns the replayer while a replay is running; otherwise null.
    net::IGameReplayer* Replayer() const;
    /// Like Replayer, but returns null if the next frame can have any duration, because the recording has ended or
    /// doesn't contain durations.
    net::IGameReplayer* Recording() const;
    /// Fast-forwards: plays as many frames as possible in a fraction of a second.
    void Skip(net::IGameReplayer& replayer);

    Game& _game;
    double _pendingSeconds = 0; // seconds of real time that the game still has to catch up on; negative if it is ahead
    bool _isSkipping = false;
};

} // namespace app
