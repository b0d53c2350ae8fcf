#pragma once

#include "core/container/Container.h"
#include "core/runtime/Event.h"
#include "match/DebugCommands.h"

namespace match {

/// Does the commands in a match that runs here.
class DebugCommandHandler final : public core::Implements<IDebugCommandHandler> {
public:
    explicit DebugCommandHandler(core::Container& match) : _match(match) {}

    void Do(const DebugCommand& command) override;
    /// The commands that lead to the switches of this match as they stand.
    std::vector<DebugCommand> SwitchCommands() const;

    core::Event<const DebugCommand&> OnCommand; // before it is done

private:
    core::Container& _match;
};

} // namespace match
