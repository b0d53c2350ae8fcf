#pragma once

#include "server/Rooms.h"

namespace server {

/// Until matches are played by a server: names a place where one will listen, and numbers the rooms.
class RoomsStandIn final : public IRooms {
public:
    RoomsStandIn(std::string address, int32_t port) : _address(std::move(address)), _port(port) {}

    Room Open(const net::MatchDataDto&, size_t) override { return {_address, _port, ++_lastId}; }

private:
    std::string _address;
    int32_t _port;
    int32_t _lastId = 0;
};

} // namespace server
