#pragma once

#include "core/mediation/Updatables.h"
#include "game/online/NetworkHelper.h"
#include "inventory/AbilityControllers.h"
#include "players/movement/CharacterContext.h"

namespace players {

/// Detects sprinting, jumping and flying in replicated players from their speed and height, because the server doesn't
/// send these states.
class InferredMovement final : public core::Implements<core::IUpdatable> {
public:
    InferredMovement(const ICharacterContextDatabase& contexts, ICharacterFsm& fsm,
                     const RigidbodyPlayerControllerSettings& settings, const game::INetworkHelper& network,
                     inventory::IKineticAbilitiesController& abilities)
        : _contexts(contexts), _fsm(fsm), _settings(settings), _network(network), _abilities(abilities) {}

    void Update(float deltaTime) override;

private:
    /// Detects players who are using a jetpack: their vertical speed drops more slowly than under gravity alone.
    struct JetpackDetector {
        float Speed = 0;   // at the start of the current interval
        float Seconds = 0; // elapsed in the interval
        bool IsFirst = true;
        int Pushes = 0; // consecutive intervals in which the speed has dropped too slowly for a fall

        void Update(float speed, bool isGrounded, float gravity, float deltaTime);
    };

    /// Detects sprinting from the speed and its changes. The speed alone isn't enough, because a player who starts to
    /// aim is still fast for a moment.
    struct SprintDetector {
        core::Vector3 Velocity; // at the start of the current interval
        float Seconds = 0;      // elapsed in the current interval
        float WalkSpeed = 0;    // the speed that a walking player approaches
        bool IsSprinting = false;

        void Update(const core::Vector3& velocity, float walkSpeed, float friction, float deltaTime);
    };

    ECharacterState InferState(const CharacterContext& context, bool isPushed, bool isSprinting) const;
    /// Returns the speed at which friction balances the force of walking.
    float WalkSpeed(const CharacterContext& context) const;

    const ICharacterContextDatabase& _contexts;
    ICharacterFsm& _fsm;
    const RigidbodyPlayerControllerSettings& _settings;
    const game::INetworkHelper& _network;
    inventory::IKineticAbilitiesController& _abilities;
    core::Dictionary<core::EntityId, JetpackDetector> _jetpacks;
    core::Dictionary<core::EntityId, SprintDetector> _sprints;
};

} // namespace players
