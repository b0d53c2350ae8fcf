#pragma once

#include "net/protocol/SharedRecords.h"

namespace server {

/// Where a match is played.
struct Room {
    std::string address;
    int32_t port = 0;
    int32_t id = 0;
};

/// Who plays the matches that the queue has gathered players for.
class IRooms {
public:
    virtual ~IRooms() = default;
    virtual Room Open(const net::MatchDataDto& match, size_t playerCount) = 0;
};

} // namespace server
