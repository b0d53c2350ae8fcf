#pragma once

#include "match/DebugCommands.h"
#include "net/protocol/SessionRecords.h"

#include <limits>

namespace net {

/// Converts debug commands to JSON for servers and recordings. Each JSON object names its type, except for
/// players::PlayerInfo.
class DebugCommandSerializer final {
public:
    static DebugCommandDtoC2S Serialize(const match::DebugCommand& command);
    /// Creates only known commands with valid values. Throws for anything else, and for floating-point numbers whose
    /// absolute value exceeds `maxNumber`.
    static match::DebugCommand Deserialize(const DebugCommandDtoC2S& message,
                                           float maxNumber = std::numeric_limits<float>::max());
};

} // namespace net
