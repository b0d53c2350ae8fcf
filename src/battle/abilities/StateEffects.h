#pragma once

#include "battle/abilities/CharacterVfx.h"
#include "battle/players/PlayerPositions.h"
#include "battle/sounds/GamePlaySounds.h"
#include "inventory/ActiveAbilities.h"
#include "players/AnimatorViews.h"
#include "players/signals/PlayerSignalBus.h"

namespace battle {

/// Who flies has flames on the back.
class JetpackStateVfx final : public core::Implements<core::IDisposable> {
public:
    JetpackStateVfx(const core::EntitiesContext& entities, players::IAnimatorController& animator,
                    players::IPlayerBusSubscriber& bus);
    void Dispose() override { _subscription.End(); }

private:
    void OnStateChange(const players::PlayerJetpackStateChangeSignal& signal);

    const core::EntitiesContext& _entities;
    players::IAnimatorController& _animator;
    core::Lifetime _subscription;
};

/// Who goes berserk glows like embers, and is heard by all around.
class BerserkVfx final : public core::Implements<inventory::IAbilityStateChangedListener> {
public:
    BerserkVfx(ICharacterVfxService& service, const IPlayerPositionHelper& positions, IGamePlaySoundController& sounds);

    void OnAbilityStateChanged(const inventory::AbilityStateChangedSignal& signal) override;

private:
    CharacterVfxSwitch _embers;
    const IPlayerPositionHelper& _positions;
    IGamePlaySoundController& _sounds;
};

/// Shows who can hardly be hurt.
class InvulnerabilityVfx final : public core::Implements<core::IDisposable> {
public:
    InvulnerabilityVfx(players::IPlayerBusSubscriber& bus, ICharacterVfxService& service);
    void Dispose() override { _subscription.End(); }

private:
    // Both effects can be on at once.
    CharacterVfxSwitch _durability;
    CharacterVfxSwitch _onSpawn;
    core::Lifetime _subscription;
};

} // namespace battle
