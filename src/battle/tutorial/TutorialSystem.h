#pragma once

#include "battle/players/LocalPlayer.h"
#include "battle/tutorial/Steps.h"
#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "inventory/Loot.h"
#include "meta/Hints.h"
#include "meta/Stored.h"
#include "players/registry/PlayerInfo.h"
#include "players/signals/PlayerListeners.h"
#include "players/signals/PlayerSignalBus.h"
#include "weapons/WeaponSignals.h"

namespace battle {

/// The players' signal bus, with an additional signal for the steps of the tutorial.
class TutorialPlayerSignalBus final : public core::Extends<players::PlayerSignalBus> {
public:
    TutorialPlayerSignalBus() { DeclareSignal<TutorialStepChangeSignal>(); }
};

using TutorialSignalHandler =
    core::SignalHandler<TutorialStepChangeSignal, &ITutorialStepChangeListener::OnStepChanged>;

/// Adds up the time during which the player does something, including short breaks.
class SuspendTimer {
public:
    void Update(bool isActive, float deltaTime);
    float TotalTime() const { return _total; }

private:
    float _total = 0;
    float _graceSeconds = 0; // for how many more seconds a break counts as part of the activity
};

/// Moves on to the next step when the player has done what the current one asks for. Events from before a step, e.g. a
/// change of weapons, don't count towards it.
class TutorialSystem final
    : public core::Implements<ITutorialSystem, core::IUpdatable, players::IPlayerDeadListener,
                              inventory::IItemLootPickUpSignalListener, weapons::IWeaponChangedListener> {
public:
    TutorialSystem(players::IPlayerBus& bus, meta::Stored<meta::PlayerTutorialData>& record,
                   core::EntitiesContext& entities, const ILocalPlayerProvider& localPlayer,
                   const players::MatchInfo& match)
        : _bus(bus), _record(record), _entities(entities), _localPlayer(localPlayer), _match(match) {}

    void Start() override;
    bool Started() const override { return _isStarted; }
    ETutorialStep CurrentStep() const override { return _current; }
    bool IsComplete(ETutorialStep step) const override { return step < _current || _isOver; }
    bool AllStepsCompleted() const override { return _isOver; }
    void CompleteStep() override { _isDone = _isStarted; }
    void ForceCompleteTutor() override;

    void Update(float deltaTime) override;
    /// Completes the steps that end with a death, no matter who dies.
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override;
    void OnItemLootPickUp(const inventory::ItemLootPickUpSignal& signal) override;
    void OnWeaponChanged(const weapons::WeaponChangedSignal& signal) override;

private:
    void Complete(ETutorialStep step) { _isDone |= _isStarted && _current == step; }
    /// Whether the current step is done, for steps that depend on the state of the match rather than on an event. Must
    /// be called every frame.
    bool IsDone(float deltaTime);
    bool HasTurned(float deltaTime);
    bool HasWalked(float deltaTime);
    bool AreAllEnemiesDead() const;
    const core::Vector3& Position() const;
    void SaveComplete();

    players::IPlayerBus& _bus;
    meta::Stored<meta::PlayerTutorialData>& _record;
    core::EntitiesContext& _entities;
    const ILocalPlayerProvider& _localPlayer;
    const players::MatchInfo& _match;
    ETutorialStep _current = ETutorialStep::SwipeRightLeftStep;
    bool _isStarted = false;
    bool _isDone = false; // whether the current step has been completed by an event
    bool _isOver = false;
    SuspendTimer _turning;
    std::optional<float> _lastYaw; // the player's view direction in the previous frame, in degrees
    SuspendTimer _walking;
    std::optional<core::Vector3> _lastPosition;
};

} // namespace battle
