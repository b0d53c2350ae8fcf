#pragma once

#include "match/DebugCommandHandler.h"
#include "net/session/GameNetworkService.h"

namespace debugging {

/// Sends debug commands for an online match to the server, except those that only affect this device. Also runs a
/// command locally if its result isn't replicated.
class DebugCommandSender final : public core::Implements<match::IDebugCommandHandler> {
public:
    DebugCommandSender(net::IGameNetworkService& server, core::Container& match) : _server(server), _local(match) {}

    void Do(const match::DebugCommand& command) override {
        // A ChangeThingCommand only changes this device's physics world.
        if (!std::holds_alternative<match::ChangeThingCommand>(command)) {
            _server.SendDebugCommand(command);
        }
        if (!IsReplicated(command)) {
            _local.Do(command);
        }
    }

private:
    /// Whether the server replicates the result of the command. Each device keeps track of consumables, of attachments
    /// on the weapon in hand and of changes to its physics world itself.
    static bool IsReplicated(const match::DebugCommand& command) {
        const auto* one = std::get_if<match::SwitchCommand>(&command);
        return !std::holds_alternative<match::ChangeThingCommand>(command) &&
               !std::holds_alternative<match::FitAttachmentCommand>(command) &&
               !std::holds_alternative<match::SetConsumableCommand>(command) &&
               !(one && one->Switch == match::EMatchSwitch::InfiniteConsumables);
    }

    net::IGameNetworkService& _server;
    match::DebugCommandHandler _local;
};

} // namespace debugging
