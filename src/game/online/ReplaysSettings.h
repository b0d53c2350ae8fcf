#pragma once

#include <boost/describe.hpp>

#include <string>

namespace game {

/// What a recording keeps of each frame: how everybody stood, or what everybody did.
enum class EReplayType { StatesReplay, InputsReplay };
BOOST_DESCRIBE_ENUM(EReplayType, StatesReplay, InputsReplay)

struct ReplaysSettings {
    static constexpr size_t Unlisted = 1; // Fault

    bool RecordingEnabled = false;                // of the matches that begin from now on
    EReplayType Type = EReplayType::InputsReplay; // of new recordings; each moment of a file says what it is
    std::string File; // for one match; empty: a new one for each in the working directory, named by the match's start
    std::string DownloadHost; // where recordings are shared; empty: nowhere
    std::string Fault;        // why the latest recording isn't the whole match; empty if it is
};
BOOST_DESCRIBE_STRUCT(ReplaysSettings, (), (RecordingEnabled, Type, File, DownloadHost))

} // namespace game
