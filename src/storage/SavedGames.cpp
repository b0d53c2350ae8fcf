/*
 * Stores each saved game as a file with a line of JSON followed by the data. Run hands the file
 * work to a background worker, which searches the folder anew for each request, and posts the
 * answer back through the scheduler. The work captures copies of the folder and the arguments
 * rather than the object, because it may still be running when the destructor stops waiting. Both
 * sides share only the ResultQueue; once its scheduler pointer is null, answers are dropped.
 */
#include "storage/SavedGames.h"

#include "core/Errors.h"
#include "core/config/Json.h"
#include "core/files/ReplaceFile.h"
#include "core/logging/Logger.h"
#include "storage/SignedSettings.h"

#include <fstream>

namespace storage {

namespace {

namespace fs = std::filesystem;

/// The first line of a file. The saved game's data follows it.
struct Header {
    std::string Description;
    int64_t LastModified = 0; // milliseconds since 1970, in UTC
    // The length of the data in bytes, without the header line.
    int64_t Size = 0;
    // The MD5 hash of the data alone. ReadData compares it to detect damage.
    std::string Hash;
};
BOOST_DESCRIBE_STRUCT(Header, (), (Description, LastModified, Size, Hash))

struct Copy {
    fs::path file;
    Header header;

    SavedGame Game() const {
        return {header.Description, core::UtcTime(std::chrono::milliseconds(header.LastModified))};
    }
};

constexpr const char* Ending = ".save";

fs::path FileOf(const fs::path& folder, const std::string& name) {
    return folder / (name + Ending);
}

std::optional<Header> ReadHeader(std::istream& stream, const fs::path& file) {
    try {
        std::string line;
        // Leaves the stream at the first byte of the data, which ReadData relies on.
        std::getline(stream, line);
        auto header = core::FromJson<Header>(line, file.filename().string());
        const core::LocalTime date{std::chrono::milliseconds(header.LastModified)};
        // The date decides which copy is the newest, so a nonsensical one in the far future would
        // otherwise win over every real save.
        if (date < core::EarliestDate || date > core::LatestDate) {
            throw core::FormatError("its date is invalid");
        }
        return header;
    } catch (const std::exception& error) {
        core::Logger::LogError("{0} is not a valid saved game: {1}", file.string(), error.what());
        return {};
    }
}

/// Returns all copies of a saved game, newest first. When two machines have saved at the same time, programs that
/// synchronise folders keep both versions, and insert text into the name of one of them.
std::vector<Copy> CopiesOf(const fs::path& folder, const std::string& name) {
    std::vector<Copy> copies;
    // Throws if the folder is missing, which Run turns into a failed answer.
    for (const auto& entry : fs::directory_iterator(folder)) {
        const std::string file = entry.path().filename().string();
        // For the name "slot", this finds "slot.save" as well as "slot (2).save", but not
        // "slot.save.damaged", because of its ending.
        if (entry.is_regular_file() && file.starts_with(name) && file.ends_with(Ending)) {
            std::ifstream stream(entry.path(), std::ios::binary);
            if (std::optional<Header> header = ReadHeader(stream, entry.path())) {
                copies.push_back({entry.path(), std::move(*header)});
            }
        }
    }
    // Callers take the first copy as the newest. The order of copies with equal dates is
    // unspecified.
    std::ranges::sort(copies, std::greater(), [](const Copy& copy) { return copy.header.LastModified; });
    return copies;
}

std::string ReadData(const Copy& copy) {
    std::ifstream stream(copy.file, std::ios::binary);
    // Called only to move past the header line. The checks below use the header that was read when
    // the copy was found.
    ReadHeader(stream, copy.file);
    std::string data{std::istreambuf_iterator<char>(stream), std::istreambuf_iterator<char>()};
    // Catches files that are incomplete, for example because they are still being synchronised.
    if (std::ssize(data) != copy.header.Size || Md5(data) != copy.header.Hash) {
        throw core::FormatError(copy.file.string() + " is damaged");
    }
    return data;
}

void Write(const fs::path& folder, const std::string& name, const Header& header, const std::string& data) {
    if (!fs::is_directory(folder)) {
        // Don't create a missing folder: no program would synchronise it with other devices.
        throw core::Error(folder.string() + " no longer exists");
    }
    // Collected before the new file is written, so the list holds only what it replaces.
    const std::vector<Copy> older = CopiesOf(folder, name);
    const fs::path file = FileOf(folder, name);
    const auto isSameFile = [&](const Copy& copy) { return copy.file == file; };
    // A file that exists but isn't in the list has an unreadable header. It is set aside under a
    // name that CopiesOf ignores, rather than overwritten.
    if (fs::exists(file) && std::ranges::none_of(older, isSameFile)) {
        fs::rename(file, file.string() + ".damaged");
    }
    core::JsonWriter writer(false);
    core::JsonTraits<Header>::Write(writer, header);
    // The header must stay on a single line, since ReadHeader stops at the first line break. The
    // data may contain any number of them.
    core::ReplaceFile(file, writer.Take() + "\n" + data);
    // Old copies go only once the new file is in place, so a failed write leaves them untouched.
    // The file itself is skipped, as it now holds the new version.
    for (const Copy& copy : older) {
        if (!isSameFile(copy)) {
            fs::remove(copy.file);
        }
    }
}

} // namespace

// Owned jointly by FolderSavedGames and the queued work, so the mutex still exists for work that
// finishes after the object is gone.
struct FolderSavedGames::ResultQueue {
    std::mutex mutex;           // protects the scheduler pointer
    core::Scheduler* scheduler; // null once results are no longer wanted
};

FolderSavedGames::FolderSavedGames(const SavedGamesConfig& config, core::Scheduler& scheduler)
    : _folder(config.Folder), _results(new ResultQueue{.scheduler = &scheduler}) {}

FolderSavedGames::~FolderSavedGames() {
    if (_worker) {
        _worker->EndWithin(maxWait);
    }
    // The lock waits for a worker that is just posting a result. Any work that finishes later sees
    // the null pointer and posts nothing.
    const std::lock_guard lock(_results->mutex);
    _results->scheduler = nullptr;
}

template <class T>
void FolderSavedGames::Run(std::function<std::optional<T>()> work,
                           std::function<void(const std::optional<T>&)> onAnswer) {
    // No lock protects this check, so the public methods must all be called from the same thread.
    if (!_worker) {
        _worker = std::make_unique<Worker>();
    }
    _worker->Add([work = std::move(work), onAnswer = std::move(onAnswer), results = _results] {
        std::optional<T> answer;
        try {
            answer = work();
        } catch (const std::exception& error) {
            // A failure ends here as an empty answer, so the callback still runs and the exception
            // doesn't leave the worker's task.
            core::Logger::LogException(error);
        }
        // Held while posting, so that the destructor can't reset the pointer between the check and
        // the call.
        const std::lock_guard lock(results->mutex);
        if (results->scheduler) {
            results->scheduler->Post([=] {
                if (results->scheduler) { // null if the destructor has run in the meantime
                    onAnswer(answer);
                }
            });
        }
    });
}

void FolderSavedGames::SignIn(std::function<void(bool)> onAnswer) {
    if (_folder.empty()) {
        return onAnswer(false);
    }
    // Signing in only means checking that the folder exists. The callback may use `this` because
    // Run drops answers once the destructor has run.
    Run<bool>([folder = _folder] { return fs::is_directory(folder); },
              [this, onAnswer = std::move(onAnswer)](const std::optional<bool>& exists) {
                  _isSignedIn = exists.value_or(false);
                  onAnswer(_isSignedIn);
              });
}

void FolderSavedGames::Open(const std::string& name, OnGame onAnswer) {
    Run<SavedGame>(
        [folder = _folder, name]() -> std::optional<SavedGame> {
            const std::vector<Copy> copies = CopiesOf(folder, name);
            // A name without copies gives an empty SavedGame, not nullopt, so that callers can
            // tell a new game from a failure.
            return copies.empty() ? SavedGame() : copies.front().Game();
        },
        std::move(onAnswer));
}

void FolderSavedGames::Read(const std::string& name, std::function<void(const std::optional<ReadGame>&)> onAnswer) {
    Run<ReadGame>(
        [folder = _folder, name] {
            // Throws if there is no copy, so the callback receives nullopt. The same happens if
            // the newest copy is damaged; older ones aren't tried.
            const Copy newest = CopiesOf(folder, name).at(0);
            return ReadGame{newest.Game(), ReadData(newest)};
        },
        std::move(onAnswer));
}

void FolderSavedGames::Commit(const std::string& name, const SavedGame& game, const std::string& data,
                              OnGame onAnswer) {
    Run<SavedGame>(
        [folder = _folder, name, game, data] {
            Write(folder, name,
                  {.Description = game.Description,
                   .LastModified = game.LastModified.time_since_epoch().count(),
                   .Size = std::ssize(data),
                   .Hash = Md5(data)},
                  data);
            // Reached only if Write hasn't thrown, so an answer with a value means that the file
            // was written.
            return game;
        },
        std::move(onAnswer));
}

void FolderSavedGames::Delete(const std::string& name) {
    Run<bool>(
        [folder = _folder, name] {
            for (const Copy& copy : CopiesOf(folder, name)) {
                fs::remove(copy.file);
            }
            return true;
        },
        [](const std::optional<bool>&) {});
}

} // namespace storage
