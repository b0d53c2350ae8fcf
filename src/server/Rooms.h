#pragma once

#include <cstdint>
#include <string>
#include <utility>

namespace server {

/// Where a match is played.
struct Room {
    std::string address;
    int32_t port = 0;
    int32_t id = 0;
};

/// Sends everybody to one place, and numbers the matches there.
class Rooms final {
public:
    Rooms(std::string address, int32_t port) : _address(std::move(address)), _port(port) {}

    Room Open() { return {_address, _port, ++_lastId}; }

private:
    std::string _address;
    int32_t _port;
    int32_t _lastId = 0;
};

} // namespace server
