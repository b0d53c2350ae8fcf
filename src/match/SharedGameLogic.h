#pragma once

#include "core/container/Container.h"
#include "core/runtime/Scheduler.h"
#include "physics/IPhysCreator.h"
#include "players/registry/PlayerInfo.h"

#include <optional>

namespace match {

/// Deletes ended matches in the next frame, because the code that ended a match may still be running in it.
class EndedMatches {
public:
    explicit EndedMatches(core::Scheduler& scheduler) : _scheduler(scheduler) {}

    void Keep(std::unique_ptr<core::Container> match) {
        // The match is destroyed together with this callback.
        _scheduler.NextFrame(_lifetime, [match = std::move(match)] {});
    }

private:
    core::Scheduler& _scheduler;
    core::Lifetime _lifetime;
};

/// Creates and ends matches, one at a time, each in its own child container of the project. For each match, call
/// CreateSceneContainer, BuildGameplayContainer and CreatePhysicScene, and then Update in every frame. Between the
/// first two calls, the host adds its own bindings to the match.
class SharedGameLogic {
public:
    explicit SharedGameLogic(core::Container& project)
        : _project(project), _endedMatches(project.Get<EndedMatches>()) {}
    ~SharedGameLogic() { Dispose(); }

    /// Ends the previous match and creates the container of the next. Returns false if the mode has no match logic.
    bool CreateSceneContainer(const players::MatchInfo& match);
    void BuildGameplayContainer();
    /// Loads the map into the match. Returns nullopt if the map has no stored physics scene.
    std::optional<std::vector<std::shared_ptr<physics::PhysTransform>>> CreatePhysicScene(game::EScene scene);
    /// Runs the match's part of a frame.
    void Update(float deltaTime);
    /// Ends the match. Can be called from within the match, which receives no more events from then on.
    void Dispose();

    /// Sets the seed of the random numbers that all participants must share. It takes effect immediately.
    void SetRandomSeed(int32_t seed);
    /// Returns the container of the current match. Throws if there is no match.
    core::Container& SceneContainer();

private:
    core::Container& _project;
    EndedMatches& _endedMatches;
    std::unique_ptr<core::Container> _sceneContainer;
};

} // namespace match
