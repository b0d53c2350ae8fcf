#pragma once

#include "core/mediation/Updatables.h"
#include "game/online/NetworkHelper.h"
#include "inventory/AbilityControllers.h"
#include "players/movement/CharacterContext.h"

namespace players {

/// Makes replicated players sprint and fly as on the server, and detects their jumps by their speed.
class InferredMovement final : public core::Implements<core::IUpdatable> {
public:
    InferredMovement(const ICharacterContextDatabase& contexts, ICharacterFsm& fsm, const game::INetworkHelper& network,
                     inventory::IKineticAbilitiesController& abilities)
        : _contexts(contexts), _fsm(fsm), _network(network), _abilities(abilities) {}

    void Update(float deltaTime) override;

private:
    const ICharacterContextDatabase& _contexts;
    ICharacterFsm& _fsm;
    const game::INetworkHelper& _network;
    inventory::IKineticAbilitiesController& _abilities;
};

} // namespace players
