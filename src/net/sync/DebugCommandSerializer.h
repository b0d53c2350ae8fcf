#pragma once

#include "match/DebugCommands.h"
#include "net/protocol/SessionRecords.h"

#include <limits>

namespace net {

/// What testers do to a match, as JSON in which each object names its type: for servers and recordings.
class DebugCommandSerializer final {
public:
    static DebugCommandDtoC2S Serialize(const match::DebugCommand& command);
    /// Makes nothing but the known commands and their values from the text; all else is an error, and so is a number
    /// beyond the largest.
    static match::DebugCommand Deserialize(const DebugCommandDtoC2S& message,
                                           float largest = std::numeric_limits<float>::max());
};

} // namespace net
