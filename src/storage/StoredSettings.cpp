#include "storage/StoredSettings.h"

#include "core/Errors.h"
#include "core/config/Json.h"
#include "core/logging/Logger.h"
#include "storage/ReplaceFile.h"

#include <fcntl.h>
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

/// Two running games would overwrite what the other one keeps. The lock ends with the program, however that ends.
class StoredSettings::FolderLock final {
public:
    explicit FolderLock(const std::filesystem::path& folder) {
        std::error_code error;
        std::filesystem::create_directories(folder, error);
        _folder = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
        if (_folder >= 0 && flock(_folder, LOCK_EX | LOCK_NB) == 0) {
            return;
        }
        const bool isTaken = errno == EWOULDBLOCK;
        const std::string reason = std::generic_category().message(errno);
        if (_folder >= 0) {
            close(_folder);
            _folder = -1;
        }
        if (isTaken) {
            throw core::InvalidOperationError(
                "The game is running already. Only one at a time can keep what you reach.");
        }
        core::Logger::LogWarning("{0} can't be locked: {1}", folder.string(), reason);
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

/// The thread that writes. Only the latest text waits.
class StoredSettings::Writer final {
public:
    Writer(std::filesystem::path file, std::string written) : _file(std::move(file)), _written(std::move(written)) {
        _thread = std::thread([this] { Run(); });
    }
    Writer(const Writer&) = delete;
    ~Writer() {
        {
            const std::lock_guard lock(_mutex);
            _isEnding = true;
        }
        _changed.notify_one();
        _thread.join();
    }

    void Write(std::string text) {
        {
            const std::lock_guard lock(_mutex);
            _waiting = std::move(text);
        }
        _changed.notify_one();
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
            std::string text = *std::exchange(_waiting, {});
            lock.unlock();
            WriteNow(std::move(text));
            lock.lock();
        }
    }

    void WriteNow(std::string text) {
        if (text == _written) {
            _hasFailed = false;
            return;
        }
        try {
            ReplaceFile(_file, text);
            _written = std::move(text);
            _hasFailed = false;
        } catch (const std::system_error& error) {
            _hasFailed = true;
            core::Logger::LogError("{0} is not saved: {1}", _file.string(), error.what());
        }
    }

    const std::filesystem::path _file;
    std::string _written; // what the file holds; the thread's own
    std::atomic<bool> _hasFailed = false;
    std::mutex _mutex; // guards what follows
    std::optional<std::string> _waiting;
    bool _isEnding = false;
    std::condition_variable _changed;
    std::thread _thread;
};

StoredSettings::StoredSettings(std::filesystem::path file) : _file(std::move(file)) {
    if (_file.empty()) {
        return;
    }
    _lock = std::make_unique<FolderLock>(_file.parent_path());
    std::error_code error;
    if (std::filesystem::exists(_file, error)) {
        Load();
    }
}

StoredSettings::~StoredSettings() = default;

void StoredSettings::Load() {
    try {
        std::ifstream stream(_file, std::ios::binary);
        if (!stream) {
            throw core::Error("it can't be opened");
        }
        std::string text{std::istreambuf_iterator<char>(stream), std::istreambuf_iterator<char>()};
        _values = core::FromJson<Values>(text, _file.filename().string());
        _loaded = std::move(text);
    } catch (const std::exception& error) {
        SetAside(error.what());
    }
}

void StoredSettings::SetAside(const std::string& reason) {
    std::error_code error;
    std::filesystem::path aside;
    for (int number = 1; aside.empty() || std::filesystem::exists(aside, error); ++number) {
        aside = core::Format("{0}.damaged{1}", _file.string(), number);
    }
    std::filesystem::rename(_file, aside, error);
    if (error) {
        core::Logger::LogError("What is stored in {0} is damaged ({1}) and can't be set aside ({2}), so nothing will "
                               "be saved.",
                               _file.string(), reason, error.message());
        _file.clear();
        _isLost = true;
        return;
    }
    core::Logger::LogError("What was stored is damaged ({0}). It is kept as {1}, and the game begins anew.", reason,
                           aside.string());
}

void StoredSettings::Save() {
    if (_file.empty()) {
        return;
    }
    if (!_writer) {
        _writer = std::make_unique<Writer>(_file, std::move(_loaded));
    }
    _writer->Write(core::ToJson(_values) + "\n");
}

bool StoredSettings::IsLosing() const {
    return _isLost || (_writer && _writer->HasFailed());
}

std::filesystem::path UserFile(const std::string& name) {
    const auto folder = [](const char* variable) {
        const char* value = std::getenv(variable);
        const std::filesystem::path path = value ? value : "";
        return path.is_absolute() ? path : std::filesystem::path();
    };
    std::filesystem::path data = folder("XDG_DATA_HOME");
    if (data.empty() && !folder("HOME").empty()) {
        data = folder("HOME") / ".local/share";
    }
    return data.empty() ? data : data / "fracas" / name;
}

} // namespace storage
