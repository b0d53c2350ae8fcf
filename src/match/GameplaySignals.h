#pragma once

#include "core/signals/SignalBus.h"
#include "core/signals/SignalHandler.h"
#include "core/text/Format.h"
#include "game/ids/PlayerTeam.h"
#include "game/modes/GameModes.h"
#include "inventory/Loadout.h"

// Signals for the start and end of a match.

namespace match {

class IGameplayBus : public core::Implements<core::ISignalBus> {};
class IGameplayBusSubscriber : public core::Implements<core::ISignalBusSubscriber> {};

enum class EGameOverType {
    Timer,
    Points,
    Flag,
    Died,
    Cut // a replicated match no longer receives updates
};
BOOST_DESCRIBE_ENUM(EGameOverType, Timer, Points, Flag, Died, Cut)

/// Sent when all players are ready. After all listeners have been called, the match clock's time stamps start again at
/// 0.
struct GameStartSignal {
    using Subscriber = IGameplayBusSubscriber;

    game::EGameMode GameMode = game::EGameMode::Unknown;
    inventory::EWeaponPickMode WeaponPickMode = inventory::EWeaponPickMode::Unknown;

    std::string ToText() const {
        return core::Format("{0} gameMode:{1}, weaponPickMode:{2}", "GameStartSignal", GameMode, WeaponPickMode);
    }
};

struct GameOverSignal {
    using Subscriber = IGameplayBusSubscriber;

    EGameOverType GameOverType = EGameOverType::Timer;
    game::EPlayerTeam WinnerTeam = game::EPlayerTeam::None;

    std::string ToText() const {
        return core::Format("{0} gameOverType:{1}, winnerTeam:{2}", "GameOverSignal", GameOverType, WinnerTeam);
    }
};

/// Sent when the player is leaving the match, before any of it is destroyed.
struct GameLeaveSignal {
    using Subscriber = IGameplayBusSubscriber;

    std::string ToText() const { return "GameLeaveSignal"; }
};

/// Everything that the match displays has been loaded. Currently never sent.
struct GameLoadedSignal {
    using Subscriber = IGameplayBusSubscriber;
};

class IGameStartListener {
public:
    virtual ~IGameStartListener() = default;
    virtual void OnGameStart(const GameStartSignal& signal) = 0;
};

/// Gives a start listener a priority. These listeners are called before all others, lowest number first. Each priority
/// must be unique.
class IGameStartPriorityListener {
public:
    virtual ~IGameStartPriorityListener() = default;
    virtual int32_t GameStartListenerPriority() const = 0;
};

class IGameOverListener {
public:
    virtual ~IGameOverListener() = default;
    virtual void OnGameOver(const GameOverSignal& signal) = 0;
};

class IGameLeaveListener {
public:
    virtual ~IGameLeaveListener() = default;
    virtual void OnGameLeave(const GameLeaveSignal& signal) = 0;
};

class IGameLoadedListener {
public:
    virtual ~IGameLoadedListener() = default;
    virtual void OnGameLoaded(const GameLoadedSignal& signal) = 0;
};

class GameplaySignalBus final : public core::Extends<core::BaseSignalBus<IGameplayBus, IGameplayBusSubscriber>> {
public:
    GameplaySignalBus() { DeclareSignal<GameOverSignal, GameLoadedSignal, GameStartSignal, GameLeaveSignal>(); }
};

using GameOverSignalHandler = core::SignalHandler<GameOverSignal, &IGameOverListener::OnGameOver>;
using GameLeaveSignalHandler = core::SignalHandler<GameLeaveSignal, &IGameLeaveListener::OnGameLeave>;
using GameLoadedSignalHandler = core::SignalHandler<GameLoadedSignal, &IGameLoadedListener::OnGameLoaded>;

class GameStartSignalHandler final : public core::Implements<core::IDisposable> {
public:
    GameStartSignalHandler(IGameplayBusSubscriber& subscriber, const core::List<IGameStartListener>& listeners);

    void Dispose() override {
        _subscription.End();
        _listeners.clear();
    }

private:
    std::vector<IGameStartListener*> _listeners; // in calling order
    core::Lifetime _subscription;
};

} // namespace match
