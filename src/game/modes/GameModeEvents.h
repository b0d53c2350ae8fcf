#pragma once

#include "core/container/Implements.h"
#include "core/runtime/Callback.h"
#include "game/modes/GameModes.h"

#include <cstdint>
#include <functional>

namespace game {

class IGameplayTypeProvider {
public:
    virtual ~IGameplayTypeProvider() = default;
    /// The type of the current match, or of the one that is being started.
    virtual EGameplayType GameplayType() const = 0;
};

class ICurrentSceneProvider {
public:
    virtual ~ICurrentSceneProvider() = default;
    /// The loaded map.
    virtual EScene CurrentScene() const = 0;
};

/// The mode that the player has chosen, for the next match and for the menu.
class IGameModeSettingsStorage {
public:
    virtual ~IGameModeSettingsStorage() = default;
    virtual EGameMode SelectedGameMode() const = 0;
    virtual EGameSubMode SelectedGameSubMode() const = 0;
    /// Chooses a mode. Ignored for what is none to be chosen. The owner is whoever decided it; it isn't stored.
    virtual void SetGameMode(EGameMode gameMode, EGameSubMode gameSubMode, int32_t ownerId) = 0;
};

/// The part of the game-mode switcher that tells when a mode has been loaded. It keeps one subscriber, the latest.
class IGameModeLoadedSource {
public:
    virtual ~IGameModeLoadedSource() = default;
    virtual void Subscribe(std::function<void(EGameMode)> onLoaded) = 0;
    virtual void Unsubscribe() = 0;
};

/// Leads from match to match, and to the menu. A switch happens after the present frame.
class IGameModeSwitcher : public core::Implements<IGameplayTypeProvider, ICurrentSceneProvider, IGameModeLoadedSource> {
public:
    /// The mode of the current match, or of the one that is being started.
    virtual EGameMode CurrentGameMode() const = 0;
    virtual void SwitchForLocalRandomScene(EGameMode gameMode) = 0;
    virtual void SwitchForLocal(EGameMode gameMode, EScene scene) = 0;
    /// Begins the match also when its scene is loaded already.
    virtual void SwitchForLocalForced(EGameMode gameMode, EScene scene) = 0;
};

class IGameModeLoadedListener {
public:
    virtual ~IGameModeLoadedListener() = default;
    virtual void OnSceneLoaded(EGameMode gameMode) = 0;
};

} // namespace game
