#pragma once

#include "core/container/Container.h"
#include "core/runtime/Scheduler.h"
#include "physics/IPhysCreator.h"
#include "players/registry/PlayerInfo.h"

#include <optional>

namespace match {

/// Ends what is left of silenced matches in the next frame: whoever ended a match may still be running in it.
class EndedMatches {
public:
    explicit EndedMatches(core::Scheduler& scheduler) : _scheduler(scheduler) {}

    void Keep(std::unique_ptr<core::Container> match) {
        _scheduler.NextFrame(_lifetime, [match = std::move(match)] {}); // which goes with its callback
    }

private:
    core::Scheduler& _scheduler;
    core::Lifetime _lifetime;
};

/// Composes and ends matches, one at a time, each in a container of its own below the project's. The steps are taken
/// in the order in which they stand here; between the first two the host adds what it brings to the match.
class SharedGameLogic {
public:
    explicit SharedGameLogic(core::Container& project)
        : _project(project), _endedMatches(project.Get<EndedMatches>()) {}
    ~SharedGameLogic() { Dispose(); }

    /// Ends the match before. False for a mode without match logic: its container holds nothing yet.
    bool CreateSceneContainer(const players::MatchInfo& match);
    void BuildGameplayContainer();
    /// Puts the map into the match; nothing when it has no stored physics scene.
    std::optional<std::vector<std::shared_ptr<physics::PhysTransform>>> CreatePhysicScene(game::EScene scene);
    /// The match's part of a frame.
    void Update(float deltaTime);
    /// Can be called by anything in the match itself, which hears nothing more from then on.
    void Dispose();

    /// Sets the seed of what all participants must draw alike. It counts from the moment it is set.
    void SetRandomSeed(int32_t seed);
    /// The container of the present match; there must be one.
    core::Container& SceneContainer();

private:
    core::Container& _project;
    EndedMatches& _endedMatches;
    std::unique_ptr<core::Container> _sceneContainer;
};

} // namespace match
