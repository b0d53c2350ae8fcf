#pragma once

#include "core/fsm/Fsm.h"

#include <boost/describe.hpp>

#include <optional>

// The states of a match. Each state has two halves: the shared half is the match's logic, and the client half controls
// what the device shows. Without a display, there is no client half.

namespace match {

enum class EGameplayState {
    Initialize, // the map is being loaded
    GameStartWaitState,
    GameProcess,
    GameOver,
    GameStart, // the players spawn
    Custom1    // a second phase that a mode may have
};
BOOST_DESCRIBE_ENUM(EGameplayState, Initialize, GameStartWaitState, GameProcess, GameOver, GameStart, Custom1)

struct GameplayContext {
    EGameplayState PreviousState = EGameplayState::Initialize;
    EGameplayState CurrentState = EGameplayState::Initialize;
    bool NeedToReset = false;
    float Pause = 0; // seconds until the results appear; counted down by ClientGameOverState
    // Overrides the usual next state. Each state has a shared and a client part; the part that ends the state may set
    // this.
    std::optional<EGameplayState> NextStateOverride;

    bool IsActive() const { return true; }
};

class IGameplayState : public core::Implements<core::IFsmState<EGameplayState, GameplayContext>> {
public:
    virtual EGameplayState NextState() const = 0;
};

/// One half of a state: the shared half exists in every match, and the client half only where the match is displayed.
class IGameplaySeparatedState {
public:
    virtual ~IGameplaySeparatedState() = default;
    virtual void Enter(GameplayContext&) {}
    virtual void Exit(GameplayContext&) {}
    /// Returns true when the state should end.
    virtual bool Update(GameplayContext&, float) { return false; }
};

template <EGameplayState State>
class ISharedState : public core::Implements<IGameplaySeparatedState> {};
template <EGameplayState State>
class IClientState : public core::Implements<IGameplaySeparatedState> {};

using ISharedInitializeState = ISharedState<EGameplayState::Initialize>;
using ISharedGameStartWaitState = ISharedState<EGameplayState::GameStartWaitState>;
using ISharedGameStartState = ISharedState<EGameplayState::GameStart>;
using ISharedGameProcessState = ISharedState<EGameplayState::GameProcess>;
using ISharedGameOverState = ISharedState<EGameplayState::GameOver>;

using IClientInitializeState = IClientState<EGameplayState::Initialize>;
using IClientGameStartWaitState = IClientState<EGameplayState::GameStartWaitState>;
using IClientGameStartState = IClientState<EGameplayState::GameStart>;
using IClientGameProcessState = IClientState<EGameplayState::GameProcess>;
using IClientGameOverState = IClientState<EGameplayState::GameOver>;

class IGameplayFsm {
public:
    virtual ~IGameplayFsm() = default;
    virtual EGameplayState CurrentState() const = 0;
    /// Changes the state from outside, e.g. when the server sends a new one.
    virtual void Switch(EGameplayState state) = 0;
};

/// Component: the part of an online match's state that all participants receive. Only one entity in the match has it.
struct MatchState {
    float Timer = 0; // seconds left; below 0 while the clock is off
    EGameplayState GameplayFsmState = EGameplayState::Initialize;
};

} // namespace match
