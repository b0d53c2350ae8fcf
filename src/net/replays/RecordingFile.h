#pragma once

#include "net/replays/GameRecord.h"
#include "storage/Worker.h"

#include <filesystem>

namespace net {

inline constexpr const char* NothingRecorded = "it was left before its first moment";
/// Says why a recording isn't the whole match.
std::string FaultText(const std::filesystem::path& recording, const std::string& reason);

/// A recording on its way to the disk, written beside the main thread, each moment at once: if the program crashes, all
/// until then can be seen again. Until it is saved it has another name, and nothing stays of one that never is.
class RecordingFile final {
public:
    RecordingFile(std::filesystem::path file, const players::MatchInfo& match);
    ~RecordingFile();

    /// Adds a tick, whose records nobody may change afterwards.
    void Add(ReplayTick tick);
    /// Saves the file once all is written. Gives the reason why that isn't the whole match; empty if it is. What had
    /// room on the disk is kept.
    std::string Save();

    /// Gives the reason why no match can be recorded there, as far as one can know; empty if one can.
    static std::string FaultOf(const std::filesystem::path& file);

private:
    class Text;

    std::shared_ptr<Text> _text; // the thread's
    bool _isSaved = false;
    std::optional<storage::Worker> _writer{std::in_place}; // last: its tasks are done before the rest ends
};

} // namespace net
