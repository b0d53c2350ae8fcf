#pragma once

#include "core/container/Implements.h"
#include "core/runtime/Scheduler.h"
#include "core/time/DateTime.h"
#include "storage/Worker.h"

#include <functional>
#include <optional>

// A player's progress where all the player's machines find it.

namespace storage {

/// What is known of a saved game without reading it.
struct SavedGame {
    std::string Description; // empty for one that nobody has written yet
    core::UtcTime LastModified = core::UtcTime::min();
};

struct ReadGame {
    SavedGame game; // the game may be younger than when it was opened
    std::string data;
};

/// Games are found by name. Answers come in a later frame. Nothing is an answer, too: it has failed, which is logged.
class ISavedGames {
public:
    virtual ~ISavedGames() = default;
    /// Whether there is a place for saved games at all, signed in or not.
    virtual bool IsOffered() const = 0;
    /// Answers at once where there is no place for saved games.
    virtual void SignIn(std::function<void(bool)> onAnswer) = 0;
    virtual void SignOut() = 0;
    virtual bool IsSignedIn() const = 0;

    using OnGame = std::function<void(const std::optional<SavedGame>&)>;
    /// Opens the youngest of several copies, as two machines leave them that wrote at once.
    virtual void Open(const std::string& name, OnGame onAnswer) = 0;
    virtual void Read(const std::string& name, std::function<void(const std::optional<ReadGame>&)> onAnswer) = 0;
    /// Puts the game in the place of all copies there are.
    virtual void Commit(const std::string& name, const SavedGame& game, const std::string& data, OnGame onAnswer) = 0;
    virtual void Delete(const std::string& name) = 0;
};

/// The record "SavedGames".
struct SavedGamesConfig {
    static constexpr const char* ConfigName = "SavedGames";

    std::string Folder; // a folder that another program keeps the same on all machines; without one nobody is signed in
};
BOOST_DESCRIBE_STRUCT(SavedGamesConfig, (), (Folder))

/// Saved games are files of a folder. Another thread works on them.
class FolderSavedGames final : public core::Implements<ISavedGames> {
public:
    FolderSavedGames(const SavedGamesConfig& config, core::Scheduler& scheduler);
    /// Waits until what was committed is written, unless the folder hangs, as one on another machine may.
    ~FolderSavedGames();

    bool IsOffered() const override { return !_folder.empty(); }
    void SignIn(std::function<void(bool)> onAnswer) override;
    void SignOut() override { _isSignedIn = false; }
    bool IsSignedIn() const override { return _isSignedIn; }
    void Open(const std::string& name, OnGame onAnswer) override;
    void Read(const std::string& name, std::function<void(const std::optional<ReadGame>&)> onAnswer) override;
    void Commit(const std::string& name, const SavedGame& game, const std::string& data, OnGame onAnswer) override;
    void Delete(const std::string& name) override;

    std::chrono::milliseconds patience{3000}; // at the end

private:
    /// The place where answers are handed in.
    struct Desk;

    /// Works beside the main thread, and answers there. An error is logged, and answers with nothing.
    template <class T>
    void Do(std::function<std::optional<T>()> work, std::function<void(const std::optional<T>&)> onAnswer);

    const std::filesystem::path _folder;
    bool _isSignedIn = false;
    std::unique_ptr<Worker> _worker; // from the first question on
    std::shared_ptr<Desk> _desk;
};

} // namespace storage
