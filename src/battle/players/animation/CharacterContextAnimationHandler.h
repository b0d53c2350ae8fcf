#pragma once

#include "core/mediation/Updatables.h"
#include "players/movement/CharacterContext.h"
#include "players/signals/PlayerListeners.h"

namespace battle {

/// Lets every player be seen looking, going and being hit.
class CharacterContextAnimationHandler final
    : public core::Implements<core::IUpdatable, players::IPlayerDamageListener> {
public:
    CharacterContextAnimationHandler(const players::ICharacterContextDatabase& contexts,
                                     players::IAnimatorController& animator)
        : _contexts(contexts), _animator(animator) {}

    void Update(float deltaTime) override;
    void OnDamageApplied(const players::PlayerDamageSignal& signal) override;

private:
    void Show(const players::CharacterContext& context);

    const players::ICharacterContextDatabase& _contexts;
    players::IAnimatorController& _animator;
};

} // namespace battle
