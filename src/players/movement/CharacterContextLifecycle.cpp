#include "players/movement/CharacterContextLifecycle.h"

#include "core/Errors.h"
#include "physics/PhysTransform.h"

namespace players {

void PlayerCharacterContextFiller::OnAdded(const PlayerAddedSignal& signal) {
    const core::EntityId id = signal.Player.EntityId;
    auto context = std::make_shared<CharacterContext>();
    const auto take = [&]<class T>(std::shared_ptr<T>& component) {
        component = _entities.GetShared<T>(id);
        if (!component) {
            throw core::InvalidOperationError(
                core::Format("A player without its {0} cannot move.", core::ShortTypeName<T>()));
        }
    };
    take(context->Player);
    take(context->Transform);
    take(context->Character);
    take(context->Body);
    take(context->Input);
    take(context->PlayerRigidbody);
    context->Animators = _entities.GetShared<AnimatorViewsCollection>(id);
    _contexts.Add(id, std::move(context));
}

void PlayerCharacterContextFiller::OnRemoved(const PlayerRemovedSignal& signal) {
    _contexts.Remove(signal.Player.EntityId);
}

void CharacterContextActivator::OnPlayerDead(const PlayerDeadSignal& signal) {
    CharacterContext* context = _contexts.Get(signal.Player.EntityId);
    if (context && context->CurrentState == ECharacterState::JetpackFlying) {
        _fsm.Switch(*context, ECharacterState::Falling);
    }
}

void CharacterContextActivator::SetEnabled(core::EntityId playerId, bool isEnabled) {
    if (CharacterContext* context = _contexts.Get(playerId)) {
        context->IsEnable = isEnabled;
    }
}

} // namespace players
