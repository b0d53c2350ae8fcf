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
    /// Returns the type of the current match, or of the one being started.
    virtual EGameplayType GameplayType() const = 0;
};

class ICurrentSceneProvider {
public:
    virtual ~ICurrentSceneProvider() = default;
    /// Returns the scene of the current match or of the menu, or the one being started.
    virtual EScene CurrentScene() const = 0;
};

/// The mode that the player has selected in the menu, for the next match.
class IGameModeSettingsStorage {
public:
    virtual ~IGameModeSettingsStorage() = default;
    virtual EGameMode SelectedGameMode() const = 0;
    virtual EGameSubMode SelectedGameSubMode() const = 0;
    /// Selects a mode; ignores values that stand for any mode. `ownerId` is the local player's id in an online match,
    /// -1 for a mode chosen on this device, and 0 for a default that replaces an unknown stored mode. Unlike the mode,
    /// the id isn't saved.
    virtual void SetGameMode(EGameMode gameMode, EGameSubMode gameSubMode, int32_t ownerId) = 0;
};

/// Notifies a single subscriber when a game mode has been loaded. A new subscriber replaces the old one.
class IGameModeLoadedSource {
public:
    virtual ~IGameModeLoadedSource() = default;
    virtual void Subscribe(std::function<void(EGameMode)> onLoaded) = 0;
    virtual void Unsubscribe() = 0;
};

/// Switches between matches and the menu. Switches take effect after the current frame.
class IGameModeSwitcher : public core::Implements<IGameplayTypeProvider, ICurrentSceneProvider, IGameModeLoadedSource> {
public:
    /// Returns the mode of the current match, or of the one being started.
    virtual EGameMode CurrentGameMode() const = 0;
    virtual void SwitchForLocalRandomScene(EGameMode gameMode) = 0;
    virtual void SwitchForLocal(EGameMode gameMode, EScene scene) = 0;
    /// Like SwitchForLocal, but if another switch is running, cancels it instead of doing nothing.
    virtual void SwitchForLocalForced(EGameMode gameMode, EScene scene) = 0;
};

class IGameModeLoadedListener {
public:
    virtual ~IGameModeLoadedListener() = default;
    virtual void OnSceneLoaded(EGameMode gameMode) = 0;
};

} // namespace game
