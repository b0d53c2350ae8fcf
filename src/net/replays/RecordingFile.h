#pragma once

#include "net/replays/GameRecord.h"
#include "storage/Worker.h"

#include <filesystem>

namespace net {

inline constexpr const char* NothingRecorded = "the match was left before its first frame";
/// Returns a text that says why a recording is incomplete.
std::string FaultText(const std::filesystem::path& recording, const std::string& reason);

/// A recording that is being written to disk, on another thread. Each tick is written immediately, so that a recording
/// survives a crash of the program. The file has a temporary name until it is saved, and is deleted if it never is.
class RecordingFile final {
public:
    RecordingFile(std::filesystem::path file, const players::MatchInfo& match);
    ~RecordingFile();

    /// Adds a tick. Its records must not change afterwards.
    void Add(ReplayTick tick);
    /// Saves the file once everything is written. Returns why the recording is incomplete, or an empty string if it
    /// isn't. Keeps as much as fits on the disk.
    std::string Save();

    /// Returns why no recording can be saved to this file, as far as this can be known in advance. Empty if there is no
    /// problem.
    static std::string FaultOf(const std::filesystem::path& file);

private:
    class Text;

    std::shared_ptr<Text> _text; // used by the writer's thread
    bool _isSaved = false;
    // Last, so that its tasks finish before the other members are destroyed.
    std::optional<storage::Worker> _writer{std::in_place};
};

} // namespace net
