#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/ids/IdGenerator.h"
#include "core/mediation/Updatables.h"
#include "game/online/NetworkHelper.h"
#include "match/Timers.h"
#include "match/states/GameplayStates.h"

namespace match {

/// Keeps the match's state component true. Only the authority makes it; the others receive it.
class MatchStateSystem final : public core::Implements<core::IUpdatable> {
public:
    MatchStateSystem(core::EntitiesContext& entities, core::IIdGenerator& ids, const game::INetworkHelper& network,
                     const ITimer& timer, const IGameplayFsm& fsm)
        : _entities(entities), _ids(ids), _network(network), _timer(timer), _fsm(fsm) {}

    void Update(float) override {
        if (_network.IsMasterLogic() && _entities.Count<MatchState>() == 0) {
            _entities.Add(_ids.GetEntityId(), std::make_shared<MatchState>());
        }
        for (MatchState& state : _entities.Values<MatchState>()) {
            state = {.Timer = _timer.CurrentTime(), .GameplayFsmState = _fsm.CurrentState()};
        }
    }

private:
    core::EntitiesContext& _entities;
    core::IIdGenerator& _ids;
    const game::INetworkHelper& _network;
    const ITimer& _timer;
    const IGameplayFsm& _fsm;
};

} // namespace match
