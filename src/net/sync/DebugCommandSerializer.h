#pragma once

#include "match/DebugCommands.h"
#include "net/protocol/SessionRecords.h"

namespace net {

/// What testers ask of a server, as JSON in which each object names its type.
class DebugCommandSerializer final {
public:
    static DebugCommandDtoC2S Serialize(const match::DebugCommand& command);
    /// Nothing but the known commands and their values is made from the text; all else is an error.
    static match::DebugCommand Deserialize(const DebugCommandDtoC2S& message);
};

} // namespace net
