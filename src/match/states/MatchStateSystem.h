/*
 * Copies the timer and the current state of the match into a single MatchState component on each
 * update, adding the component first if no entity has one.
 */
#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/ids/IdGenerator.h"
#include "core/mediation/Updatables.h"
#include "match/Timers.h"
#include "match/states/GameplayStates.h"

namespace match {

/// Creates the match's state component and keeps it up to date. A replicated match receives the component instead.
class MatchStateSystem final : public core::Implements<core::IUpdatable> {
public:
    MatchStateSystem(core::EntitiesContext& entities, core::IIdGenerator& ids, const ITimer& timer,
                     const IGameplayFsm& fsm)
        : _entities(entities), _ids(ids), _timer(timer), _fsm(fsm) {}

    void Update(float) override {
        if (_entities.Count<MatchState>() == 0) {
            _entities.Add(_ids.GetEntityId(), std::make_shared<MatchState>());
        }
        for (MatchState& state : _entities.Values<MatchState>()) {
            // Replaces the whole component, so changes made to it elsewhere last until the next
            // update at most. A negative IntegerTime is published as exactly -1, whatever
            // CurrentTime returns, while 0 still counts as running.
            state = {.Timer = _timer.IntegerTime() >= 0 ? _timer.CurrentTime() : -1,
                     .GameplayFsmState = _fsm.CurrentState()};
        }
    }

private:
    core::EntitiesContext& _entities;
    core::IIdGenerator& _ids;
    const ITimer& _timer;
    const IGameplayFsm& _fsm;
};

} // namespace match
