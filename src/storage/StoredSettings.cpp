/*
 * Keeps settings in memory and saves them as JSON with a checksum, in a main file and a second
 * copy. The constructor locks the folder and then loads the main file or, if that fails, the copy.
 * Save hands a snapshot to a writing thread, so callers don't wait for the disk. Once _isLocked is
 * set, Save does nothing, which protects files that couldn't be read or moved aside; it is
 * unrelated to the lock on the folder.
 */
#include "storage/StoredSettings.h"

#include "core/Errors.h"
#include "core/config/Json.h"
#include "core/files/ReplaceFile.h"
#include "core/logging/Logger.h"
#include "storage/SignedSettings.h"

#include <fcntl.h>
#include <pwd.h>
#include <sys/file.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <condition_variable>
#include <cstdlib>
#include <fstream>
#include <mutex>
#include <system_error>
#include <thread>

namespace storage {

namespace {

using Values = StoredSettings::Values;

constexpr const char* Checksum = "checksum"; // the entry with the checksum of all others

std::filesystem::path BackupOf(const std::filesystem::path& file) {
    return file.string() + ".second";
}

/// Parses a file's values. Throws if they don't match their checksum, or if it is missing although `needsChecksum` is
/// set.
Values ReadValues(const std::string& text, bool needsChecksum) {
    Values values = core::FromJson<Values>(text, "the file");
    const std::string* stored = values.Find(Checksum);
    if (!stored && needsChecksum) {
        throw core::FormatError("it has no checksum");
    }
    if (stored) {
        // A copy is needed, because removing the entry invalidates the pointer.
        const std::string checksum = *stored;
        values.Remove(Checksum);
        // The checksum covers the other entries as ToJson writes them, not the bytes of the file.
        // A change to the output of ToJson would therefore make existing files look damaged.
        if (Md5(core::ToJson(values)) != checksum) {
            throw core::FormatError("its checksum is wrong");
        }
    }
    return values;
}

std::string TextOf(Values values) {
    // The hash is computed before Set adds the entry, so it covers all the others, just as
    // ReadValues expects.
    values.Set(Checksum, Md5(core::ToJson(values)));
    return core::ToJson(values) + "\n";
}

} // namespace

/// Locks the folder, because two running games would overwrite each other's data. The system releases the lock when the
/// program ends, even after a crash.
class StoredSettings::FolderLock final {
public:
    explicit FolderLock(const std::filesystem::path& folder) {
        std::error_code error;
        std::filesystem::create_directories(folder, error);
        // Without O_CLOEXEC, a program started by the game would inherit the descriptor and could
        // hold the lock after the game has ended.
        _folder = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
        // LOCK_NB makes flock fail with EWOULDBLOCK instead of waiting for the other game to end.
        if (_folder >= 0 && flock(_folder, LOCK_EX | LOCK_NB) == 0) {
            return;
        }
        // Both lines read errno before close can overwrite it.
        const bool isInUse = errno == EWOULDBLOCK;
        const std::string reason = std::generic_category().message(errno);
        // The destructor doesn't run if the constructor throws, so the folder is closed here. The
        // -1 prevents a second close if there is only a warning.
        if (_folder >= 0) {
            close(_folder);
            _folder = -1;
        }
        if (isInUse) {
            throw core::InvalidOperationError("The game is already running. Only one instance can save your progress.");
        }
        core::Logger::LogWarning("Cannot lock {0}: {1}", folder.string(), reason);
    }
    FolderLock(const FolderLock&) = delete;
    ~FolderLock() {
        if (_folder >= 0) {
            close(_folder);
        }
    }

private:
    int _folder = -1;
};

/// Writes the files on its own thread. Only the latest values are queued.
class StoredSettings::Writer final {
public:
    explicit Writer(std::filesystem::path file) : _file(std::move(file)) {
        _thread = std::thread([this] { Run(); });
    }
    Writer(const Writer&) = delete;
    // Run checks for waiting values before it ends, so the last save is still written before join
    // returns.
    ~Writer() {
        {
            const std::lock_guard lock(_mutex);
            _isEnding = true;
        }
        _changed.notify_one();
        _thread.join();
    }

    // Replaces values that the thread hasn't picked up yet, so several quick saves may lead to a
    // single write.
    void Write(const Values& values) {
        {
            const std::lock_guard lock(_mutex);
            _waiting = values;
            _isSaved = false;
        }
        _changed.notify_one();
    }
    void WaitUntilSaved() {
        constexpr std::chrono::seconds MaxWait(1);
        std::unique_lock lock(_mutex);
        // Gives up after a second, so a slow disk can't block the caller for long. The caller
        // isn't told which of the two happened.
        _saved.wait_for(lock, MaxWait, [this] { return _isSaved; });
    }
    bool HasFailed() const { return _hasFailed; }

private:
    void Run() {
        std::unique_lock lock(_mutex);
        while (true) {
            _changed.wait(lock, [this] { return _waiting || _isEnding; });
            if (!_waiting) {
                return;
            }
            // Empties _waiting, so that Write can queue newer values during this write.
            Values values = *std::exchange(_waiting, {});
            // Write would otherwise block until the disk is done, and NotifySaved would deadlock
            // on the same mutex.
            lock.unlock();
            WriteNow(TextOf(std::move(values)));
            NotifySaved(); // also after a failed write: waiting any longer wouldn't help
            lock.lock();
        }
    }

    void WriteNow(std::string text) {
        if (text == _written) {
            _hasFailed = false;
            return;
        }
        try {
            core::ReplaceFile(_file, text);
            // The main file is complete now, so callers needn't wait for the copy.
            NotifySaved();
            core::ReplaceFile(BackupOf(_file), text);
            _written = std::move(text);
            _hasFailed = false;
        } catch (const std::system_error& error) {
            _hasFailed = true;
            core::Logger::LogError("Cannot save {0}: {1}", _file.string(), error.what());
        }
    }
    /// Reports that the save is finished, unless newer values are waiting.
    void NotifySaved() {
        const std::lock_guard lock(_mutex);
        _isSaved = !_waiting;
        _saved.notify_all();
    }

    const std::filesystem::path _file;
    std::string _written; // the contents of both files; only used by the writing thread
    // Atomic, because HasFailed reads it from other threads without the mutex.
    std::atomic<bool> _hasFailed = false;
    std::mutex _mutex; // protects the members below
    std::optional<Values> _waiting;
    bool _isSaved = true;
    bool _isEnding = false;
    std::condition_variable _changed;
    std::condition_variable _saved;
    std::thread _thread;
};

StoredSettings::StoredSettings() = default;

StoredSettings::StoredSettings(std::filesystem::path file) : _file(std::move(file)) {
    if (_file.empty()) {
        core::Logger::LogError("No home folder found: nothing will be saved.");
        // Makes IsLosingData return true.
        _isLocked = true;
        return;
    }
    // Must come before Load, so that no other game changes the files while they are read. Throws
    // if the folder is in use.
    _lock = std::make_unique<FolderLock>(_file.parent_path());
    Load();
}

// Defined here because FolderLock and Writer must be complete types to be deleted.
StoredSettings::~StoredSettings() = default;

void StoredSettings::Load() {
    std::error_code error;
    // Earlier versions wrote no checksum and no second file.
    const bool isOld = !std::filesystem::exists(BackupOf(_file), error);
    // The copy is read only if the main file gave no values, and it may lack a checksum. Restored
    // replaces the Lost that a damaged main file has set. If a file couldn't be read or renamed,
    // the copy's values are still used, but not reported as restored.
    if (!LoadFrom(_file, !isOld) && LoadFrom(BackupOf(_file), false) && !_isLocked) {
        core::Logger::LogWarning("Restored the saved data from {0}.", BackupOf(_file).string());
        _damage = ELoadProblem::Restored;
    }
}

std::optional<std::string> StoredSettings::ReadText(const std::filesystem::path& file) {
    // Clears an older error. If reading fails and errno is still 0, the file counts as unreadable,
    // not as missing.
    errno = 0;
    try {
        std::ifstream stream(file, std::ios::binary);
        if (stream) {
            return std::string(std::istreambuf_iterator<char>(stream), {});
        }
    } catch (const std::ios_base::failure&) { // reading failed halfway
    }
    // A missing file is normal on the first start. After other errors, such as a denied
    // permission, saving could overwrite good data.
    if (errno != ENOENT && errno != ENOTDIR) { // the file exists, and may be readable another time
        core::Logger::LogError("Cannot read {0} ({1}): nothing will be saved.", file.string(),
                               std::generic_category().message(errno));
        _isLocked = true;
    }
    return {};
}

bool StoredSettings::LoadFrom(const std::filesystem::path& file, bool needsChecksum) {
    const std::optional<std::string> text = ReadText(file);
    if (!text) {
        return false;
    }
    try {
        // If ReadValues throws, _values keeps its contents.
        _values = ReadValues(*text, needsChecksum);
        return true;
    } catch (const std::exception& error) {
        RenameDamagedFile(file, error.what());
        _damage = ELoadProblem::Lost;
        return false;
    }
}

void StoredSettings::RenameDamagedFile(const std::filesystem::path& file, const std::string& reason) {
    std::error_code error;
    std::filesystem::path renamed;
    // Takes the first free number, so earlier damaged files are kept: if .damaged1 exists, the
    // name ends in .damaged2.
    for (int number = 1; renamed.empty() || std::filesystem::exists(renamed, error); ++number) {
        renamed = core::Format("{0}.damaged{1}", file.string(), number);
    }
    std::filesystem::rename(file, renamed, error);
    if (error) {
        core::Logger::LogError("{0} is damaged ({1}) and can't be renamed ({2}): nothing will be saved.", file.string(),
                               reason, error.message());
        // The damaged file still has its old name, and the next save would overwrite it.
        _isLocked = true;
        return;
    }
    core::Logger::LogError("{0} is damaged ({1}) and was renamed to {2}.", file.string(), reason, renamed.string());
}

void StoredSettings::Save() {
    if (_file.empty() || _isLocked) {
        return;
    }
    if (!_writer) {
        _writer = std::make_unique<Writer>(_file);
    }
    // Returns before anything is written. A failure shows up later in IsLosingData.
    _writer->Write(_values);
}

void StoredSettings::WaitUntilSaved() {
    if (_writer) {
        _writer->WaitUntilSaved();
    }
}

bool StoredSettings::IsLosingData() const {
    return _isLocked || (_writer && _writer->HasFailed());
}

std::filesystem::path UserFile(const std::string& name) {
    const auto folder = [](const char* variable) {
        const char* value = std::getenv(variable);
        const std::filesystem::path path = value ? value : "";
        // An unset variable gives an empty path, which isn't absolute, so it is treated like a
        // relative one: both are ignored.
        return path.is_absolute() ? path : std::filesystem::path();
    };
    if (const std::filesystem::path data = folder("XDG_DATA_HOME"); !data.empty()) {
        return data / "fracas" / name;
    }
    std::filesystem::path home = folder("HOME");
    // Asks the user database only if HOME is unusable. It may have no entry for the user, and its
    // folder must be absolute too.
    if (const passwd* user = home.empty() ? getpwuid(getuid()) : nullptr; user && *user->pw_dir == '/') {
        home = user->pw_dir;
    }
    // With HOME set to /home/player, the result is /home/player/.local/share/fracas/ and the name.
    // An empty result makes the StoredSettings constructor turn saving off.
    return home.empty() ? home : home / ".local/share/fracas" / name;
}

} // namespace storage
