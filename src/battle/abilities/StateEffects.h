#pragma once

#include "battle/abilities/CharacterVfx.h"
#include "battle/players/PlayerPositions.h"
#include "battle/sounds/GamePlaySounds.h"
#include "inventory/ActiveAbilities.h"
#include "players/AnimatorViews.h"
#include "players/signals/PlayerSignalBus.h"

namespace battle {

/// Shows flames on the backs of players who fly with a jetpack.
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

/// Makes berserk players glow like embers, and plays a sound that everyone nearby can hear.
class BerserkVfx final : public core::Implements<inventory::IAbilityStateChangedListener> {
public:
    BerserkVfx(ICharacterVfxService& service, const IPlayerPositionHelper& positions, IGamePlaySoundController& sounds);

    void OnAbilityStateChanged(const inventory::AbilityStateChangedSignal& signal) override;

private:
    CharacterVfxSwitch _embers;
    const IPlayerPositionHelper& _positions;
    IGamePlaySoundController& _sounds;
};

/// Makes players glow while an aura protects them from damage.
class InvulnerabilityVfx final : public core::Implements<core::IDisposable> {
public:
    InvulnerabilityVfx(players::IPlayerBusSubscriber& bus, ICharacterVfxService& service);
    void Dispose() override { _subscription.End(); }

private:
    // The auras Durability and InvulnerabilityOnSpawn can be active at once, so each has its own switch.
    CharacterVfxSwitch _durability;
    CharacterVfxSwitch _onSpawn;
    core::Lifetime _subscription;
};

} // namespace battle
