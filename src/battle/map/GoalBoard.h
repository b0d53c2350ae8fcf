#pragma once

#include "core/container/Implements.h"
#include "core/container/List.h"
#include "core/ids/Ids.h"
#include "core/math/Vectors.h"
#include "core/mediation/Updatables.h"
#include "game/ids/PlayerTeam.h"

#include <vector>

namespace battle {

/// A place that the match turns on, as it stands now.
struct Goal {
    enum class Kind { Point, Flag, Bomb };

    Kind kind = Kind::Point;
    core::EntityId id; // null for the flag
    core::Vector3 place;
    char letter = 0;                                      // of a point
    game::EPlayerTeam owner = game::EPlayerTeam::None;    // of a point
    game::EPlayerTeam taker = game::EPlayerTeam::None;    // who is taking it
    game::EPlayerTeam advancer = game::EPlayerTeam::None; // whose progress it is
    float progress = 0;                                   // from 0 to 1
    bool isContested = false;
    bool isLocalPlayerThere = false;
};

/// Some of what a mode turns on.
class IGoalSource {
public:
    virtual ~IGoalSource() = default;
    /// Adds the goals as they stand now.
    virtual void AddTo(std::vector<Goal>& goals) const = 0;
};

/// All that one must know of now: points, the flag once it is up, and bombs that are about to go off.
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
