#pragma once

#include "core/mediation/Updatables.h"
#include "core/time/HostClock.h"
#include "players/movement/CharacterContext.h"
#include "players/signals/PlayerListeners.h"

namespace battle {

/// Animates every player's view direction, movement, hits and healing.
class CharacterContextAnimationHandler final
    : public core::Implements<core::IUpdatable, players::IPlayerDamageListener> {
public:
    CharacterContextAnimationHandler(const players::ICharacterContextDatabase& contexts,
                                     players::IAnimatorController& animator, const core::HostClock& clock)
        : _contexts(contexts), _animator(animator), _clock(clock) {}

    void Update(float deltaTime) override;
    void OnDamageApplied(const players::PlayerDamageSignal& signal) override;

private:
    struct Recovery {
        float health = 0;
        float speed = 0; // recent healing rate, in health points per second
    };

    void Show(const players::CharacterContext& context);
    bool IsHealing(core::EntityId player, const players::Character& character, float deltaTime);
    /// Returns the point that a player appears to look at. Bots hold their heads unnaturally still, so they are shown
    /// swaying a little.
    core::Vector3 DisplayedLookPoint(const players::CharacterContext& context) const;

    const players::ICharacterContextDatabase& _contexts;
    players::IAnimatorController& _animator;
    const core::HostClock& _clock;
    core::Dictionary<core::EntityId, Recovery> _recoveries;
};

} // namespace battle
