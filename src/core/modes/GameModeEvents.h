#pragma once

#include "core/modes/GameModes.h"
#include "core/runtime/Callback.h"

#include <functional>

namespace core {

class IGameplayTypeProvider {
public:
    virtual ~IGameplayTypeProvider() = default;
    /// Of the current match, or of the one that is being started.
    virtual EGameplayType GameplayType() const = 0;
};

class ICurrentSceneProvider {
public:
    virtual ~ICurrentSceneProvider() = default;
    /// The loaded map.
    virtual EScene CurrentScene() const = 0;
};

/// Which mode the player has chosen, for the next match and for the menu.
class IGameModeSettingsStorage {
public:
    virtual ~IGameModeSettingsStorage() = default;
    virtual EGameMode SelectedGameMode() const = 0;
    virtual EGameSubMode SelectedGameSubMode() const = 0;
};

/// The part of the game-mode switcher that tells when a mode has been loaded. It keeps one subscriber, the latest.
class IGameModeLoadedSource {
public:
    virtual ~IGameModeLoadedSource() = default;
    virtual void Subscribe(std::function<void(EGameMode)> onLoaded) = 0;
    virtual void Unsubscribe() = 0;
};

class IGameModeLoadedListener {
public:
    virtual ~IGameModeLoadedListener() = default;
    virtual void OnSceneLoaded(EGameMode gameMode) = 0;
};

} // namespace core
