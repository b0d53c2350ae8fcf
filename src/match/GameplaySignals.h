#pragma once

#include "core/ids/PlayerTeam.h"
#include "core/modes/GameModes.h"
#include "core/signals/SignalBus.h"
#include "core/signals/SignalHandler.h"
#include "core/text/Format.h"

// How a match as a whole begins and ends.

namespace match {

class IGameplayBus : public core::Implements<core::ISignalBus> {};
class IGameplayBusSubscriber : public core::Implements<core::ISignalBusSubscriber> {};

enum class EGameOverType { Timer, Points, Flag, Died };
BOOST_DESCRIBE_ENUM(EGameOverType, Timer, Points, Flag, Died)

/// Everybody has appeared.
struct GameStartSignal {
    using Subscriber = IGameplayBusSubscriber;

    core::EGameMode GameMode = core::EGameMode::Unknown;

    std::string ToText() const { return core::Format("{0} gameMode:{1}", "GameStartSignal", GameMode); }
};

struct GameOverSignal {
    using Subscriber = IGameplayBusSubscriber;

    EGameOverType GameOverType = EGameOverType::Timer;
    core::EPlayerTeam WinnerTeam = core::EPlayerTeam::None;

    std::string ToText() const {
        return core::Format("{0} gameOverType:{1}, winnerTeam:{2}", "GameOverSignal", GameOverType, WinnerTeam);
    }
};

/// The player leaves for another match.
struct GameLeaveSignal {
    using Subscriber = IGameplayBusSubscriber;

    std::string ToText() const { return "GameLeaveSignal"; }
};

class IGameStartListener {
public:
    virtual ~IGameStartListener() = default;
    virtual void OnGameStart(const GameStartSignal& signal) = 0;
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

class GameplaySignalBus final : public core::Extends<core::BaseSignalBus<IGameplayBus, IGameplayBusSubscriber>> {
public:
    GameplaySignalBus() { DeclareSignal<GameOverSignal, GameStartSignal, GameLeaveSignal>(); }
};

using GameOverSignalHandler = core::SignalHandler<GameOverSignal, &IGameOverListener::OnGameOver>;
using GameStartSignalHandler = core::SignalHandler<GameStartSignal, &IGameStartListener::OnGameStart>;
using GameLeaveSignalHandler = core::SignalHandler<GameLeaveSignal, &IGameLeaveListener::OnGameLeave>;

} // namespace match
