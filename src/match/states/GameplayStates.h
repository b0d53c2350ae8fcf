#pragma once

#include "core/fsm/Fsm.h"

#include <boost/describe.hpp>

#include <optional>

// The way of a match. Each state has two halves: the shared one is the match's logic, the client's one is what a device
// shows meanwhile, and is absent where nothing is shown.

namespace match {

enum class EGameplayState {
    Initialize, // the map is being loaded
    GameStartWaitState,
    GameProcess,
    GameOver,
    GameStart, // the players appear
    Custom1    // a second phase that a mode may have
};
BOOST_DESCRIBE_ENUM(EGameplayState, Initialize, GameStartWaitState, GameProcess, GameOver, GameStart, Custom1)

struct GameplayContext {
    EGameplayState PreviousState = EGameplayState::Initialize;
    EGameplayState CurrentState = EGameplayState::Initialize;
    bool NeedToReset = false;
    float Pause = 0;                                 // seconds, of the client's half of GameOver
    std::optional<EGameplayState> NextStateOverride; // a half that is done may choose where to go

    bool IsActive() const { return true; }
};

class IGameplayState : public core::Implements<core::IFsmState<EGameplayState, GameplayContext>> {
public:
    virtual EGameplayState NextState() const = 0;
};

/// Half of a state: its shared part, or the client's.
class IGameplaySeparatedState {
public:
    virtual ~IGameplaySeparatedState() = default;
    virtual void Enter(GameplayContext&) {}
    virtual void Exit(GameplayContext&) {}
    /// Whether the state is done: one half is enough.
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
    /// Changes the state from outside, as when a server says so.
    virtual void Switch(EGameplayState state) = 0;
};

/// Component: what the participants of an online match are told of its state. One entity of the match has it.
struct MatchState {
    float Timer = 0; // seconds left; below 0 while no time runs
    EGameplayState GameplayFsmState = EGameplayState::Initialize;
};

} // namespace match
