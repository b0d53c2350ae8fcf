#pragma once

#include "core/entities/EntitiesContext.h"
#include "inventory/ActiveAbilities.h"
#include "players/registry/LocalPlayer.h"
#include "players/signals/PlayerListeners.h"
#include "weapons/Arms.h"
#include "weapons/Consumables.h"

namespace weapons {

/// Creates the arms context of a new player. The components that it refers to must exist already.
class PlayerArmsContextFiller final : public core::Implements<players::IPlayerFiller, players::ISkinChangedListener> {
public:
    PlayerArmsContextFiller(core::EntitiesContext& entities, IArmsContextDatabase& arms,
                            const players::ILocalPlayerProvider* localPlayer)
        : _entities(entities), _arms(arms), _localPlayer(localPlayer) {}

    void OnAdded(const players::PlayerAddedSignal& signal) override;
    void OnRemoved(const players::PlayerRemovedSignal& signal) override;
    /// Draws the weapon again for the new body.
    void OnSkinChanged(const players::SkinChangedSignal& signal) override;

private:
    core::EntitiesContext& _entities;
    IArmsContextDatabase& _arms;
    const players::ILocalPlayerProvider* _localPlayer; // null in matches that nobody sees
};

/// Enables players' hands while they are alive. Death cancels everything that the hands are doing.
class PlayerArmsContextListener final
    : public core::Implements<players::IPlayerEnableListener, players::IPlayerDeadListener> {
public:
    PlayerArmsContextListener(const IArmsContextDatabase& arms, IAimingHelper& aiming) : _arms(arms), _aiming(aiming) {}

    void OnPlayerEnable(const players::PlayerEnableSignal& signal) override;
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;

private:
    const IArmsContextDatabase& _arms;
    IAimingHelper& _aiming;
};

// Handlers that make the hands use an ability or consumable.

class PlayerArmsAbilitiesHandler final : public core::Implements<inventory::IAbilityStateChangedListener> {
public:
    explicit PlayerArmsAbilitiesHandler(const IArmsContextDatabase& arms) : _arms(arms) {}

    void OnAbilityStateChanged(const inventory::AbilityStateChangedSignal& signal) override {
        if (signal.State == inventory::EAbilityState::PreActive) {
            _arms.Get(signal.OwnerId)->Request(EArmsCommand::Ability);
        }
    }

private:
    const IArmsContextDatabase& _arms;
};

class PlayerArmsConsumableHandler final : public core::Implements<IConsumableStateChangeListener> {
public:
    explicit PlayerArmsConsumableHandler(const IArmsContextDatabase& arms) : _arms(arms) {}

    void OnConsumableStateChange(const ConsumableStateChangedSignal& signal) override {
        if (signal.ConsumableState == EConsumableState::PreAction) {
            _arms.Get(signal.OwnerId)->Request(EArmsCommand::UseConsumable);
        }
    }

private:
    const IArmsContextDatabase& _arms;
};

} // namespace weapons
