/*
 * Carries progress between this device and a saved game in the cloud. At startup, the controller
 * signs in, waits for the saved game to open, and offers its progress if it is newer. When startup
 * finishes, it starts CurrencyChangeSaver, whose started state also enables WeaponAddedSaver.
 * Saving and loading both need `_game`, which the callbacks of Authenticate set. The stored date
 * links the parts: saves and loads update it, and the check for newer progress compares the cloud
 * date with it.
 */
#include "shell/saves/CloudSaves.h"

#include "storage/StoredRecords.h"

namespace shell {

using storage::SavedGame;

/// Formats a date as it is stored, in UTC.
static std::string StoredDateText(core::UtcTime date) {
    // Wraps the UTC time as a local time without converting it, so 18:00 UTC is written as 18:00
    // in any time zone.
    return core::DateText(core::LocalTime(date.time_since_epoch()));
}

std::optional<PlayerData> PlayerDataController::Read(const std::string& json) {
    std::optional<PlayerData> data;
    try {
        // An exception and an empty parsed value both end as nullopt and reach the error below.
        data = core::FromJson<std::optional<PlayerData>>(json, "the saved game");
    } catch (const std::exception& error) {
        core::Logger::LogException(error);
    }
    if (!data) {
        core::Logger::LogError("Can't deserialize PlayerData! {0}", json);
    }
    return data;
}

void PlayerDataController::Load(const PlayerData& data) {
    core::Logger::LogWarning("Loading data: {0}", data);
    // The progress must be written before the restart, so that the restarted game finds it in the
    // store.
    _synchronizer.Set(data);
    _restart.Restart();
}

// Reads the store once; after that, GetDate answers from memory and SetDate updates both.
LastSavedGameDateStorage::LastSavedGameDateStorage(storage::IDataService& store)
    : _store(store), _date(core::ParseDate(_store.GetString(Key, ""), core::EarliestDate).time_since_epoch()) {}

void LastSavedGameDateStorage::SetDate(core::UtcTime date) {
    _date = date;
    _store.SetString(Key, StoredDateText(date));
    _store.Save();
}

void CloudSavesService::Authenticate(std::function<void()> onOpen) {
    _isAuthenticating = true;
    _isSaved = false;
    _games.SignIn([this, onOpen = std::move(onOpen)](bool isSignedIn) {
        if (IsOffered()) {
            core::Logger::LogWarning("GP sign in status: {0}", isSignedIn ? "Success" : "Failed");
        }
        // After a successful sign-in the flag stays set until Open has answered, because the
        // startup routine waits for the opened game and not just for the sign-in.
        _isAuthenticating = isSignedIn;
        if (isSignedIn) {
            _games.Open(FileName, [this, onOpen](const std::optional<SavedGame>& game) {
                if (game) {
                    core::Logger::LogWarning("Saved game opened: {0}. Description: {1}", FileName, game->Description);
                } else {
                    core::Logger::LogError("Error opening saved game: {0}", FileName);
                }
                _game = game;
                _isAuthenticating = false;
                if (game && onOpen) {
                    onOpen();
                }
            });
        }
    });
}

std::string CloudSavesService::GetSavedGameDescription() const {
    return _game
               ? core::Format("{0}\r\n{1}", _game->Description, core::DateText(core::ToLocalTime(_game->LastModified)))
               : "Empty data";
}

void CloudSavesService::SaveGame() {
    if (!_game || !IsAuthenticated()) {
        return core::Logger::LogWarning("Can't save the game. Metadata is null.");
    }
    const PlayerData data = _data.GetData();
    const SavedGame saved{.Description = data.GetDescription(), .LastModified = _clock.UtcNow()};
    // Only the first of several overlapping saves records the date to fall back to; the later ones
    // would record a date that isn't confirmed yet.
    if (_pendingSaves++ == 0) {
        _savedDate = _lastDate.GetDate();
    }
    _lastDate.SetDate(saved.LastModified); // set before the response arrives, because the program may end first
    _games.Commit(FileName, saved, storage::ToStoredText(data), [this](const std::optional<SavedGame>& game) {
        _isSaved = game.has_value();
        if (game) {
            core::Logger::LogWarning("Game saving complete. {0}", StoredDateText(game->LastModified));
            _game = game;
            _savedDate = game->LastModified;
        } else {
            core::Logger::LogError("Error saving game data! {0}", FileName);
        }
        // Once no response is pending, the date returns to the last confirmed save. If 10:00 was
        // confirmed and a save at 10:05 fails, 10:05 is replaced by 10:00. If another save at
        // 10:06 had succeeded meanwhile, its date would be kept.
        if (--_pendingSaves == 0 && _savedDate != _lastDate.GetDate()) {
            _lastDate.SetDate(_savedDate);
        }
    });
}

void CloudSavesService::LoadGame(std::function<void()> onFail) {
    if (!_game) {
        return onFail();
    }
    _games.Read(FileName, [this, onFail = std::move(onFail)](const std::optional<storage::ReadGame>& read) {
        const std::optional<PlayerData> data = read ? PlayerDataController::Read(read->data) : std::nullopt;
        if (!data) {
            core::Logger::LogError("Error reading saved game data!");
            // Without `_game`, SaveGame refuses to write until Authenticate has opened the saved
            // game again.
            _game.reset();
            return onFail();
        }
        core::Logger::LogWarning("Reading GP game complete");
        // Must precede Load, which restarts the game. With the old date, the same save would look
        // newer after the restart and be offered again.
        _lastDate.SetDate(read->game.LastModified);
        _data.Load(*data); // also saves the date that was just set
    });
}

void CloudSavesService::DeleteGame() {
    if (!_game) {
        return core::Logger::LogWarning("Can't delete the game. Metadata is null.");
    }
    _games.Delete(FileName);
}

CurrencyChangeSaver::CurrencyChangeSaver(CloudSavesService& saves, meta::IInventory& inventory,
                                         core::Scheduler& scheduler)
    : _saves(saves), _scheduler(scheduler) {
    inventory.OnCurrencyChange.Subscribe(_lifetime, [this] { CallSave(); });
}

void CurrencyChangeSaver::Start() {
    _isStarted = true;
    _saves.SaveGame();
}

void CurrencyChangeSaver::CallSave() {
    constexpr float DelaySeconds = 0.1f;
    // The order of the conditions matters. Before Start, `_isWaiting` must stay false, because no
    // timer would be running to clear it and all later saves would be blocked.
    if (!_isStarted || std::exchange(_isWaiting, true)) {
        return;
    }
    // Changes at 0, 0.04 and 0.08 seconds lead to one save at about 0.1. A change at 0.12 starts a
    // new delay.
    _scheduler.After(_lifetime, DelaySeconds, [this] {
        // Cleared before saving, so that a change from now on schedules another save.
        _isWaiting = false;
        _saves.SaveGame();
    });
}

WeaponAddedSaver::WeaponAddedSaver(CloudSavesService& saves, const CurrencyChangeSaver& currencySaver,
                                   meta::IPlayerWeaponsController& weapons) {
    // The subscriptions keep references to the service and the saver, so both must live until
    // `_lifetime` ends. Unlike currency changes, these events save without delay.
    const auto save = [&] {
        if (currencySaver.IsStarted()) {
            saves.SaveGame();
        }
    };
    weapons.OnWeaponAdded.Subscribe(_lifetime, save);
    weapons.OnUnlockAttachment.Subscribe(_lifetime, save);
}

bool ProgressRestoreController::IsNewerSaveFound() const {
    const std::optional<SavedGame>& game = _saves.Game();
    if (!game) {
        return false;
    }
    const std::string cloudDate = StoredDateText(game->LastModified);
    if (game->Description.empty()) {
        core::Logger::LogWarning(
            "Cloud save don't have description. CloudSaveDate: {0}. IsNewerSaveFound() return false", cloudDate);
        return false;
    }
    // A cloud save counts as newer only if it is more than 5 seconds ahead: exactly 5 is not
    // enough, 6 is. The log shows whole seconds, rounded down, so 5.4 appears as 5 although the
    // result is true.
    const auto difference = game->LastModified - _lastDate.GetDate();
    core::Logger::LogWarning("Local saved: {0}. Cloud Save: {1}. Diff: {2} ", StoredDateText(_lastDate.GetDate()),
                             cloudDate, std::chrono::floor<std::chrono::seconds>(difference).count());
    return difference > std::chrono::seconds(5);
}

core::Routine CloudSavesServicesStartupController::SignInAndAsk() {
    constexpr float TimeoutSeconds = 5; // after this time, the game starts without the saved progress
    // If a sign-in is already running, the routine waits for that one instead of starting a
    // second.
    if (!_saves.IsAuthenticated() && !_saves.IsAuthenticating()) {
        _saves.Authenticate();
    }
    // The timeout ends only the wait. The sign-in continues, and its callbacks can still set the
    // saved game later.
    for (float passed = 0; _saves.IsAuthenticating() && passed < TimeoutSeconds;) {
        passed += co_await core::NextFrame();
    }
    if (!_restore.WasShown() && _restore.IsNewerSaveFound()) {
        _restore.ShowRestoreWindow([this] { _isComplete = true; });
    } else {
        _isComplete = true;
    }
}

void CloudSavesServicesStartupController::OnFinish() {
    // After a timeout, the player may be signed in while the game is still being opened. Automatic
    // saving then stays off, since the player hasn't been asked about progress that may be newer.
    if (_saves.IsAuthenticated() && !_saves.IsAuthenticating()) {
        _saver.Start();
    }
}

} // namespace shell
