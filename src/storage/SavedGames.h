#pragma once

#include "core/container/Implements.h"
#include "core/runtime/Scheduler.h"
#include "core/time/DateTime.h"
#include "storage/Worker.h"

#include <functional>
#include <optional>

// Cloud saves: a player's progress, shared between the player's machines.

namespace storage {

/// Information about a saved game that is available without reading its data.
struct SavedGame {
    std::string Description; // empty if nothing has been saved under this name yet
    core::UtcTime LastModified{core::EarliestDate.time_since_epoch()};
};

struct ReadGame {
    SavedGame game; // may be newer than the copy that was opened
    std::string data;
};

/// Saved games by name. Callbacks run in a later frame, unless noted otherwise. If an operation fails, the error is
/// logged, and the callback receives nullopt, or false in the case of SignIn.
class ISavedGames {
public:
    virtual ~ISavedGames() = default;
    /// Whether this device can store saved games at all, even if the player isn't signed in.
    virtual bool IsOffered() const = 0;
    /// Calls back immediately if saved games aren't available.
    virtual void SignIn(std::function<void(bool)> onAnswer) = 0;
    virtual void SignOut() = 0;
    virtual bool IsSignedIn() const = 0;

    using OnGame = std::function<void(const std::optional<SavedGame>&)>;
    /// Finds the newest copy, without reading its data. There can be several copies if two machines saved at the same
    /// time.
    virtual void Open(const std::string& name, OnGame onAnswer) = 0;
    virtual void Read(const std::string& name, std::function<void(const std::optional<ReadGame>&)> onAnswer) = 0;
    /// Stores a new version, which replaces all existing copies.
    virtual void Commit(const std::string& name, const SavedGame& game, const std::string& data, OnGame onAnswer) = 0;
    virtual void Delete(const std::string& name) = 0;
};

/// The configuration for saved games.
struct SavedGamesConfig {
    static constexpr const char* ConfigName = "SavedGames";

    // A folder that another program synchronises between machines; if empty, saved games are unavailable.
    std::string Folder;
};
BOOST_DESCRIBE_STRUCT(SavedGamesConfig, (), (Folder))

/// Stores saved games as files in a folder. A background thread reads and writes them.
class FolderSavedGames final : public core::Implements<ISavedGames> {
public:
    FolderSavedGames(const SavedGamesConfig& config, core::Scheduler& scheduler);
    /// Waits until pending changes are written, but not for longer than `maxWait`: a network folder may hang.
    ~FolderSavedGames();

    bool IsOffered() const override { return !_folder.empty(); }
    void SignIn(std::function<void(bool)> onAnswer) override;
    void SignOut() override { _isSignedIn = false; }
    bool IsSignedIn() const override { return _isSignedIn; }
    void Open(const std::string& name, OnGame onAnswer) override;
    void Read(const std::string& name, std::function<void(const std::optional<ReadGame>&)> onAnswer) override;
    void Commit(const std::string& name, const SavedGame& game, const std::string& data, OnGame onAnswer) override;
    void Delete(const std::string& name) override;

    std::chrono::milliseconds maxWait{3000}; // how long the destructor waits

private:
    /// Passes results from the background thread to the main thread.
    struct ResultQueue;

    /// Runs work on the background thread, then calls back on the main thread. If the work throws, logs the error and
    /// passes nullopt.
    template <class T>
    void Run(std::function<std::optional<T>()> work, std::function<void(const std::optional<T>&)> onAnswer);

    const std::filesystem::path _folder;
    bool _isSignedIn = false;
    std::unique_ptr<Worker> _worker; // created on first use
    std::shared_ptr<ResultQueue> _results;
};

} // namespace storage
