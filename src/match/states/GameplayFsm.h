/*
 * Runs a match as a state machine whose states pass their calls on to a shared half and, where
 * there is one, a client half. GameplayFsm keeps the context that is handed to the states. A
 * state's Update answers with the state to be in next, and its own id means to stay. The template
 * arguments name the usual successor, which a half can replace through NextStateOverride.
 */
#pragma once

#include "core/mediation/Lifecycle.h"
#include "core/time/TimestampProvider.h"
#include "match/RemoteEventsSender.h"
#include "match/states/GameplayStates.h"

namespace match {

/// A state with a shared and a client half. It ends when either half is done.
template <EGameplayState State, EGameplayState Next>
class GameplayState : public core::Implements<IGameplayState> {
public:
    GameplayState(ISharedState<State>& shared, IClientState<State>* client) : _shared(shared), _client(client) {}

    EGameplayState Id() const final { return State; }
    EGameplayState NextState() const final { return Next; }

    void Enter(GameplayContext& context) override {
        _shared.Enter(context);
        if (_client) {
            _client->Enter(context);
        }
    }
    void Exit(GameplayContext& context) override {
        _shared.Exit(context);
        if (_client) {
            _client->Exit(context);
        }
    }
    EGameplayState Update(GameplayContext& context, float deltaTime) override {
        // Drops an override left by an earlier update, so that one set without ending the state
        // can't redirect a later transition.
        context.NextStateOverride.reset();
        // Both results are taken before they are combined, so the client half is still updated in
        // the frame in which the shared half ends the state.
        const bool isSharedDone = _shared.Update(context, deltaTime);
        const bool isClientDone = _client && _client->Update(context, deltaTime);
        // An override counts only once a half is done: GameProcess goes to GameOver by default, to
        // Custom1 if a half has set that, and stays while both return false.
        return isSharedDone || isClientDone ? context.NextStateOverride.value_or(Next) : State;
    }

private:
    ISharedState<State>& _shared;
    IClientState<State>* _client;
};

using InitializeState = GameplayState<EGameplayState::Initialize, EGameplayState::GameStartWaitState>;
using GameStartState = GameplayState<EGameplayState::GameStart, EGameplayState::GameProcess>;
using GameProcessState = GameplayState<EGameplayState::GameProcess, EGameplayState::GameOver>;

/// The state between Initialize and GameStart. Lasts one update.
class GameStartWaitState final
    : public core::Extends<GameplayState<EGameplayState::GameStartWaitState, EGameplayState::GameStart>> {
public:
    using Extends::Extends;

    EGameplayState Update(GameplayContext& context, float deltaTime) override {
        // The halves run, but their answer and any override are dropped, so GameStart follows even
        // if neither is done.
        Extends::Update(context, deltaTime);
        return NextState();
    }
};

/// Lasts until a received update changes the state.
template <EGameplayState State>
class ReplicatedState final : public core::Extends<GameplayState<State, EGameplayState::GameOver>> {
public:
    using ReplicatedState::Extends::Extends;

    EGameplayState Update(GameplayContext& context, float deltaTime) override {
        // Keeps the halves running but ignores their verdict, so leaving takes a call such as
        // GameplayFsm::Switch.
        ReplicatedState::Extends::Update(context, deltaTime);
        return State;
    }
};

/// The last state of a match.
class GameOverState final : public core::Extends<GameplayState<EGameplayState::GameOver, EGameplayState::GameProcess>> {
public:
    GameOverState(ISharedGameOverState& shared, IClientGameOverState* client, core::ITimeStampProvider& clock)
        : Extends(shared, client), _clock(clock) {}

    void Enter(GameplayContext& context) override {
        // The clock is stopped and reset before the halves enter, so listeners to the signal that
        // SharedGameOverState fires already find it that way.
        _clock.Stop();
        _clock.Reset();
        Extends::Enter(context);
    }

private:
    core::ITimeStampProvider& _clock;
};

/// Runs the match through its states.
class GameplayFsm final : public core::Extends<core::AFsm<EGameplayState, IGameplayState, GameplayContext>,
                                               IGameplayFsm, core::IInitializable, core::IUpdatable> {
public:
    GameplayFsm(const core::List<IGameplayState>& states, IRemoteEventsSender* remoteEvents)
        : Extends(states), _remoteEvents(remoteEvents) {}

    using AFsm::Initialize;
    using AFsm::Switch;
    using AFsm::Update;

    EGameplayState CurrentState() const override { return _context.CurrentState; }
    void Switch(EGameplayState state) override {
        // Reports only after the local switch. A null sender means that nobody is told.
        AFsm::Switch(_context, state);
        if (_remoteEvents) {
            _remoteEvents->UpdateMatchState(state);
        }
    }
    void Initialize() override { AFsm::Initialize(_context, EGameplayState::Initialize); }
    void Update(float deltaTime) override { AFsm::Update(_context, deltaTime); }

private:
    GameplayContext _context;
    IRemoteEventsSender* _remoteEvents;
};

} // namespace match
