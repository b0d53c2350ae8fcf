#pragma once

#include "core/container/Container.h"
#include "core/runtime/Event.h"
#include "match/DebugCommands.h"

namespace match {

/// Executes debug commands in a match that is simulated on this device.
class DebugCommandHandler final : public core::Implements<IDebugCommandHandler> {
public:
    explicit DebugCommandHandler(core::Container& match) : _match(match) {}

    void Do(const DebugCommand& command) override;
    /// Returns commands that set every EMatchSwitch to its current value in this match.
    std::vector<DebugCommand> SwitchCommands() const;

    core::Event<const DebugCommand&> OnCommand; // raised before the command is executed

private:
    core::Container& _match;
};

} // namespace match
