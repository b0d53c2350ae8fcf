#pragma once

#include "storage/StoredRecords.h"

namespace net {

/// The player's slot in a match on a server that hasn't reported a result yet. Stored for the next run of the program,
/// in case this one is killed.
struct ReconnectTicket {
    static constexpr const char* StoreKey = "PlaceInMatch";

    std::string Queue; // host name or address of the queue that found the match
    int32_t QueuePort = 0;
    std::string Address;
    int32_t Port = 0;
    int32_t RoomId = 0;
    std::string Proof; // identifies the player; empty if there is no slot
};
BOOST_DESCRIBE_STRUCT(ReconnectTicket, (), (Queue, QueuePort, Address, Port, RoomId, Proof))

using StoredTicket = storage::APlayerDataStorage<ReconnectTicket>;

} // namespace net
