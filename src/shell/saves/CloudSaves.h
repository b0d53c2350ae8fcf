#pragma once

#include "core/mediation/Lifecycle.h"
#include "shell/saves/PlayerData.h"
#include "shell/startup/GameRestart.h"
#include "shell/startup/StartupControllers.h"
#include "storage/SavedGames.h"

// Progress follows its player to other machines, if there is a place for saved games.

namespace shell {

/// Puts a snapshot in the place of the present progress.
class PlayerDataController final {
public:
    PlayerDataController(PlayerDataSynchronizer& synchronizer, IGameRestartService& restart)
        : _synchronizer(synchronizer), _restart(restart) {}

    PlayerData GetData() { return _synchronizer.GetPlayerData(); }
    /// Reads a snapshot; nothing when the text is none.
    static std::optional<PlayerData> Read(const std::string& json);
    /// Loads a snapshot, with which the game starts anew.
    void Load(const PlayerData& data);

private:
    PlayerDataSynchronizer& _synchronizer;
    IGameRestartService& _restart;
};

/// How old the saved game is that this device has last read or written.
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
    /// Signs in and opens the saved game. Calls back when it is there.
    void Authenticate(std::function<void()> onOpen = {});
    bool IsAuthenticating() const { return _isAuthenticating; }
    bool IsAuthenticated() const { return _games.IsSignedIn(); }
    void SignOut() { _games.SignOut(); }

    /// The saved game; nothing until one could be opened.
    const std::optional<storage::SavedGame>& Game() const { return _game; }
    /// Whether the last attempt to save has succeeded, since signing in.
    bool IsSaved() const { return IsAuthenticated() && _isSaved; }
    bool IsSaving() const { return _unanswered > 0; }
    /// Tells what the saved game holds, and when it was written.
    std::string GetSavedGameDescription() const;

    void SaveGame();
    /// The game starts anew. When the saved game can't be read, nothing changes, and it isn't written over.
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
    int _unanswered = 0;      // saves
    core::UtcTime _savedDate; // of the last one known to be there, until all are answered
};

/// Saves when money has come or gone, a moment later: most changes come with others.
class CurrencyChangeSaver final : public core::Implements<core::IDisposable> {
public:
    CurrencyChangeSaver(CloudSavesService& saves, meta::IInventory& inventory, core::Scheduler& scheduler);

    /// Saves at once, and from then on after each change. Nothing is saved before: the player may want the other
    /// progress.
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

/// Saves each new weapon and each new part at once, in the menu, from when money is saved, too.
class WeaponAddedSaver final : public core::Implements<core::IDisposable> {
public:
    WeaponAddedSaver(CloudSavesService& saves, const CurrencyChangeSaver& money,
                     meta::IPlayerWeaponsController& weapons);

    void Dispose() override { _lifetime.End(); }

private:
    core::Lifetime _lifetime;
};

class IRestoreProgressScreenPresenter {
public:
    virtual ~IRestoreProgressScreenPresenter() = default;
    /// Asks whether to go on from there. Calls back when the player goes on from here, also because the other progress
    /// can't be read. Otherwise the game starts anew.
    virtual void Show(std::function<void()> onClose) = 0;
};

class ProgressRestoreController final {
public:
    ProgressRestoreController(const CloudSavesService& saves, const LastSavedGameDateStorage& lastDate,
                              IRestoreProgressScreenPresenter& screen)
        : _saves(saves), _lastDate(lastDate), _screen(screen) {}

    /// Whether another machine has saved since this one has last read or written the saved game.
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

/// A step of the menu's start: asks once whether to go on with what was played elsewhere.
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
