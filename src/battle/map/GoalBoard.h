#pragma once

#include "core/container/Implements.h"
#include "core/container/List.h"
#include "core/ids/Ids.h"
#include "core/math/Vectors.h"
#include "core/mediation/Updatables.h"
#include "game/ids/PlayerTeam.h"

#include <vector>

namespace battle {

/// An objective on the map, with its current state.
struct Goal {
    enum class Kind { Point, Flag, Bomb };

    Kind kind = Kind::Point;
    core::EntityId id; // null for the flag
    core::Vector3 position;
    char letter = 0;                                      // capture points only
    game::EPlayerTeam owner = game::EPlayerTeam::None;    // capture points only
    game::EPlayerTeam taker = game::EPlayerTeam::None;    // the team that is capturing the objective
    game::EPlayerTeam advancer = game::EPlayerTeam::None; // the team that `progress` belongs to
    float progress = 0;                                   // of the capture, from 0 to 1
    bool isContested = false;
    bool isLocalPlayerThere = false;
};

/// Provides some of the match's objectives.
class IGoalSource {
public:
    virtual ~IGoalSource() = default;
    /// Adds the objectives in their current state.
    virtual void AddTo(std::vector<Goal>& goals) const = 0;
};

/// The current objectives: capture points, the flag once it has been raised, and bombs that are about to explode.
class GoalBoard final : public core::Implements<core::IUpdatable> {
public:
    explicit GoalBoard(const core::List<IGoalSource>& sources) : _sources(sources) {}

    const std::vector<Goal>& Goals() const { return _goals; }
    void Update(float) override {
        _goals.clear();
        for (const IGoalSource& source : _sources) {
            source.AddTo(_goals);
        }
    }

private:
    core::List<IGoalSource> _sources;
    std::vector<Goal> _goals;
};

} // namespace battle
