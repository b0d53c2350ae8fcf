#pragma once

#include "core/container/Implements.h"
#include "core/container/List.h"
#include "core/mediation/Lifecycle.h"
#include "game/modes/GameModeEvents.h"

namespace game {

/// Notifies the container's listeners, in binding order, when a game mode has been loaded.
class GameModeEventMediator final : public core::Implements<core::IDisposable> {
public:
    GameModeEventMediator(IGameModeLoadedSource& source, const core::List<IGameModeLoadedListener>& listeners)
        : _source(source), _listeners(listeners) {
        _source.Subscribe([this](EGameMode gameMode) { OnSceneLoaded(gameMode); });
    }

    void OnSceneLoaded(EGameMode gameMode) {
        // A listener may dispose this mediator, which empties the list.
        for (size_t i = 0; i < _listeners.Count(); ++i) {
            _listeners[i].OnSceneLoaded(gameMode);
        }
    }

    void Dispose() override {
        _source.Unsubscribe();
        _listeners = {};
    }

private:
    IGameModeLoadedSource& _source;
    core::List<IGameModeLoadedListener> _listeners;
};

} // namespace game
