#pragma once

#include "core/mediation/Lifecycle.h"
#include "shell/saves/PlayerData.h"
#include "shell/startup/GameRestart.h"
#include "shell/startup/StartupControllers.h"
#include "storage/SavedGames.h"

// Transfers the player's progress between devices, if a folder for saved games is configured.

namespace shell {

/// Creates snapshots of the player's progress and restores them.
class PlayerDataController final {
public:
    PlayerDataController(PlayerDataSynchronizer& synchronizer, IGameRestartService& restart)
        : _synchronizer(synchronizer), _restart(restart) {}

    PlayerData GetData() { return _synchronizer.GetPlayerData(); }
    /// Parses a snapshot. Returns nullopt if the text isn't valid.
    static std::optional<PlayerData> Read(const std::string& json);
    /// Replaces the current progress and restarts the game.
    void Load(const PlayerData& data);

private:
    PlayerDataSynchronizer& _synchronizer;
    IGameRestartService& _restart;
};

/// The timestamp of the saved game that this device last read or wrote.
class LastSavedGameDateStorage final {
public:
    explicit LastSavedGameDateStorage(storage::IDataService& store);

    core::UtcTime GetDate() const { return _date; }
    void SetDate(core::UtcTime date);

private:
    static constexpr const char* Key = "LastSavedGameDate";

    storage::IDataService& _store;
    core::UtcTime _date;
};

class CloudSavesService final {
public:
    CloudSavesService(storage::ISavedGames& games, PlayerDataController& data, LastSavedGameDateStorage& lastDate,
                      const core::IDateTimeProvider& clock)
        : _games(games), _data(data), _lastDate(lastDate), _clock(clock) {}

    bool IsOffered() const { return _games.IsOffered(); }
    /// Signs in and opens the saved game. Calls `onOpen` if that succeeds.
    void Authenticate(std::function<void()> onOpen = {});
    bool IsAuthenticating() const { return _isAuthenticating; }
    bool IsAuthenticated() const { return _games.IsSignedIn(); }
    void SignOut() { _games.SignOut(); }

    /// The saved game; nullopt until it has been opened, and if it couldn't be read.
    const std::optional<storage::SavedGame>& Game() const { return _game; }
    /// Whether the player is signed in and the last attempt to save has succeeded.
    bool IsSaved() const { return IsAuthenticated() && _isSaved; }
    bool IsSaving() const { return _pendingSaves > 0; }
    /// Returns the description and date of the saved game, as text for the player.
    std::string GetSavedGameDescription() const;

    void SaveGame();
    /// Restarts the game with the saved progress. If that can't be read, calls `onFail` and keeps the current progress;
    /// later saves don't overwrite the unreadable one.
    void LoadGame(std::function<void()> onFail);
    void DeleteGame();

private:
    static constexpr const char* FileName = "File1";

    storage::ISavedGames& _games;
    PlayerDataController& _data;
    LastSavedGameDateStorage& _lastDate;
    const core::IDateTimeProvider& _clock;
    std::optional<storage::SavedGame> _game;
    bool _isAuthenticating = false;
    bool _isSaved = false;
    int _pendingSaves = 0;    // saves without a response yet
    core::UtcTime _savedDate; // date of the last confirmed save; only used while a response is pending
};

/// Saves the game shortly after the player's currency has changed. The delay combines changes that happen together.
class CurrencyChangeSaver final : public core::Implements<core::IDisposable> {
public:
    CurrencyChangeSaver(CloudSavesService& saves, meta::IInventory& inventory, core::Scheduler& scheduler);

    /// Saves at once, and then after each change. Call this only after the player has chosen which progress to keep.
    void Start();
    bool IsStarted() const { return _isStarted; }
    void Dispose() override { _lifetime.End(); }

private:
    void CallSave();

    CloudSavesService& _saves;
    core::Scheduler& _scheduler;
    bool _isStarted = false;
    bool _isWaiting = false;
    core::Lifetime _lifetime;
};

/// Saves the game when the player gets a weapon or attachment in the menu, but only after CurrencyChangeSaver has been
/// started.
class WeaponAddedSaver final : public core::Implements<core::IDisposable> {
public:
    WeaponAddedSaver(CloudSavesService& saves, const CurrencyChangeSaver& currencySaver,
                     meta::IPlayerWeaponsController& weapons);

    void Dispose() override { _lifetime.End(); }

private:
    core::Lifetime _lifetime;
};

class IRestoreProgressScreenPresenter {
public:
    virtual ~IRestoreProgressScreenPresenter() = default;
    /// Asks whether to restore the progress from another device, which restarts the game. Calls `onClose` if the player
    /// keeps the local progress, or if the other progress can't be read.
    virtual void Show(std::function<void()> onClose) = 0;
};

class ProgressRestoreController final {
public:
    ProgressRestoreController(const CloudSavesService& saves, const LastSavedGameDateStorage& lastDate,
                              IRestoreProgressScreenPresenter& screen)
        : _saves(saves), _lastDate(lastDate), _screen(screen) {}

    /// Whether another device has saved the game since this device last read or wrote it.
    bool IsNewerSaveFound() const;
    void ShowRestoreWindow(std::function<void()> onClose) {
        _wasShown = true;
        _screen.Show(std::move(onClose));
    }
    bool WasShown() const { return _wasShown; }

private:
    const CloudSavesService& _saves;
    const LastSavedGameDateStorage& _lastDate;
    IRestoreProgressScreenPresenter& _screen;
    bool _wasShown = false;
};

/// A step of the menu's startup: signs in to the saved games, asks once whether to continue with newer progress from
/// another device, and then turns on automatic saving if the player is signed in.
class CloudSavesServicesStartupController final : public core::Implements<IStartupController, core::IDisposable> {
public:
    CloudSavesServicesStartupController(CloudSavesService& saves, ProgressRestoreController& restore,
                                        CurrencyChangeSaver& saver, core::Scheduler& scheduler)
        : _saves(saves), _restore(restore), _saver(saver), _scheduler(scheduler) {}

    void Run() override { _scheduler.Start(_lifetime, SignInAndAsk()); }
    bool StartupIsComplete() const override { return _isComplete; }
    void OnFinish() override;
    void Dispose() override { _lifetime.End(); }

private:
    core::Routine SignInAndAsk();

    CloudSavesService& _saves;
    ProgressRestoreController& _restore;
    CurrencyChangeSaver& _saver;
    core::Scheduler& _scheduler;
    core::Lifetime _lifetime;
    bool _isComplete = false;
};

} // namespace shell
