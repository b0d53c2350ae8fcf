#pragma once

#include "net/session/GameNetworkService.h"

namespace debugging {

/// Has the server do what testers want of an online match.
class DebugCommandSender final : public core::Implements<match::IDebugCommandHandler> {
public:
    explicit DebugCommandSender(net::IGameNetworkService& server) : _server(server) {}

    void Do(const match::DebugCommand& command) override { _server.SendDebugCommand(command); }

private:
    net::IGameNetworkService& _server;
};

} // namespace debugging
