#pragma once

#include <boost/describe.hpp>

#include <string>

namespace game {

/// What a recording stores for each frame: the state of the match, or the players' inputs.
enum class EReplayType { StatesReplay, InputsReplay };
BOOST_DESCRIBE_ENUM(EReplayType, StatesReplay, InputsReplay)

struct ReplaysSettings {
    static constexpr size_t Unlisted = 1; // the number of fields that aren't saved: only Fault

    bool RecordingEnabled = false;                // takes effect in the next match
    EReplayType Type = EReplayType::InputsReplay; // for new recordings only; existing files know their own type
    // The file for recording the next match. If empty, each match gets a new file in the working directory, named after
    // its start time.
    std::string File;
    std::string DownloadHost; // server that shares recordings; empty if there is none
    std::string Fault;        // why the latest recording is incomplete; empty if it is complete
};
BOOST_DESCRIBE_STRUCT(ReplaysSettings, (), (RecordingEnabled, Type, File, DownloadHost))

} // namespace game
