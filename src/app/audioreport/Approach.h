#pragma once

#include "app/audioreport/Listener.h"
#include "core/container/Container.h"

namespace app {

/// Statistics of how early players hear enemies who run up from behind.
struct ApproachStats {
    using Distances = std::vector<float>;

    // Distance of each enemy when the player had heard two footsteps, in metres; 0 if that never happened
    Distances usually;
    Distances duringHunt;

    void Print() const;
};

/// Simulates enemies who run up to the player from behind, one after the other, during a match with bots.
class Approach {
public:
    Approach(core::Container& match, Listener& listener, ApproachStats& stats);

    /// Call this before each frame of the game.
    void Frame(float seconds);

private:
    struct Step {
        platform::Voice voice;
        float metres = 0;
        bool isHeard = false;
    };

    void PlayStep();

    core::Container& _match;
    const Listener& _listener;
    ApproachStats& _stats;
    float _metres = 0; // distance of the current enemy
    bool _isDuringHunt = false;
    std::vector<Step> _steps;
    core::Lifetime _subscription;
};

} // namespace app
