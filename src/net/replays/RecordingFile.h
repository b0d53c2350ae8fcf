#pragma once

#include "net/replays/GameRecord.h"
#include "storage/Worker.h"

#include <atomic>
#include <filesystem>

namespace net {

/// A recording on its way to the disk, written beside the main thread. Until it is saved it has another name, and
/// nothing stays of one that never is.
class RecordingFile final {
public:
    RecordingFile(std::filesystem::path file, const players::MatchInfo& match);
    ~RecordingFile();

    /// Nobody may change its records afterwards.
    void Add(ReplayTick tick);
    void Save();

private:
    class Text;

    void Write();

    std::shared_ptr<Text> _text; // the thread's
    std::vector<ReplayTick> _ticks;
    bool _isSaved = false;
    storage::Worker _writer; // last: its tasks are done before the rest ends
};

} // namespace net
