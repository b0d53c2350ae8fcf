#pragma once

#include "core/mediation/Updatables.h"
#include "game/online/NetworkHelper.h"
#include "inventory/AbilityControllers.h"
#include "players/movement/CharacterContext.h"

namespace players {

/// Sees by speed and height who sprints, jumps and flies, where nobody tells it.
class InferredMovement final : public core::Implements<core::IUpdatable> {
public:
    InferredMovement(const ICharacterContextDatabase& contexts, ICharacterFsm& fsm,
                     const RigidbodyPlayerControllerSettings& settings, const game::INetworkHelper& network,
                     inventory::IKineticAbilitiesController& abilities)
        : _contexts(contexts), _fsm(fsm), _settings(settings), _network(network), _abilities(abilities) {}

    void Update(float deltaTime) override;

private:
    /// What keeps somebody in the air shows in how the speed upwards changes.
    struct Rise {
        float Speed = 0;   // when this look began
        float Seconds = 0; // since then
        bool IsFirst = true;
        bool IsPushed = false;

        void Look(float speed, bool isGrounded, float gravity, float deltaTime);
    };

    /// How hard the legs push shows in how the speed changes: who begins to aim is still fast, and already slows down.
    struct Stride {
        core::Vector3 Velocity; // when this look began
        float Seconds = 0;      // since then
        float Walk = 0;         // the speed to which a walk leads
        bool IsRun = false;

        void Look(const core::Vector3& velocity, float walk, float friction, float deltaTime);
    };

    ECharacterState See(const CharacterContext& context, bool isPushed, bool isRunning) const;
    /// The speed at which friction takes what the legs give.
    float WalkSpeed(const CharacterContext& context) const;

    const ICharacterContextDatabase& _contexts;
    ICharacterFsm& _fsm;
    const RigidbodyPlayerControllerSettings& _settings;
    const game::INetworkHelper& _network;
    inventory::IKineticAbilitiesController& _abilities;
    core::Dictionary<core::EntityId, Rise> _rises;
    core::Dictionary<core::EntityId, Stride> _strides;
};

} // namespace players
