#pragma once

#include "core/container/Container.h"
#include "match/DebugCommands.h"

namespace match {

/// For a match that runs here.
class DebugCommandHandler final : public core::Implements<IDebugCommandHandler> {
public:
    explicit DebugCommandHandler(core::Container& match) : _match(match) {}

    void Do(const DebugCommand& command) override;

private:
    core::Container& _match;
};

} // namespace match
