#pragma once

#include "match/DebugCommandHandler.h"
#include "net/session/GameNetworkService.h"

namespace debugging {

/// Has the server do what testers want of an online match.
class DebugCommandSender final : public core::Implements<match::IDebugCommandHandler> {
public:
    DebugCommandSender(net::IGameNetworkService& server, core::Container& match) : _server(server), _here(match) {}

    void Do(const match::DebugCommand& command) override {
        if (!std::holds_alternative<match::ChangeThingCommand>(command)) { // of this device's world alone
            _server.SendDebugCommand(command);
        }
        if (!IsReplicated(command)) {
            _here.Do(command);
        }
    }

private:
    /// Whether the server tells what has come of it. What players have to use, what is changed on the weapon in hand,
    /// and how things stand, each device keeps for itself.
    static bool IsReplicated(const match::DebugCommand& command) {
        const auto* one = std::get_if<match::SwitchCommand>(&command);
        return !std::holds_alternative<match::ChangeThingCommand>(command) &&
               !std::holds_alternative<match::FitAttachmentCommand>(command) &&
               !std::holds_alternative<match::SetConsumableCommand>(command) &&
               !(one && one->Switch == match::EMatchSwitch::InfiniteConsumables);
    }

    net::IGameNetworkService& _server;
    match::DebugCommandHandler _here;
};

} // namespace debugging
