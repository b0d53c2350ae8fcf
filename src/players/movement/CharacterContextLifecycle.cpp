#include "players/movement/CharacterContextLifecycle.h"

#include "physics/PhysTransform.h"

namespace players {

void PlayerCharacterContextFiller::OnAdded(const PlayerAddedSignal& signal) {
    const core::EntityId id = signal.Player.EntityId;
    auto context = std::make_shared<CharacterContext>();
    _entities.Require(id, context->Player, context->Transform, context->Character, context->Body, context->Input,
                      context->PlayerRigidbody);
    context->Animators = _entities.GetShared<AnimatorViewsCollection>(id);
    _contexts.Add(id, std::move(context));
}

void PlayerCharacterContextFiller::OnRemoved(const PlayerRemovedSignal& signal) {
    const core::EntityId id = signal.Player.EntityId;
    _contexts.Get(id)->IsEnable = false; // the context may be in the middle of an update
    _contexts.Remove(id);
}

void CharacterContextActivator::OnPlayerDead(const PlayerDeadSignal& signal) {
    const auto context = _contexts.Get(signal.Player.EntityId);
    if (context && context->CurrentState == ECharacterState::JetpackFlying) {
        _fsm.Switch(*context, ECharacterState::Falling);
    }
}

void CharacterContextActivator::SetEnabled(core::EntityId playerId, bool isEnabled) {
    if (const auto context = _contexts.Get(playerId)) {
        context->IsEnable = isEnabled;
    }
}

} // namespace players
