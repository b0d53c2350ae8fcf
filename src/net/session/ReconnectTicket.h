#pragma once

#include "storage/StoredRecords.h"

namespace net {

/// The player's place in a match that a server plays, as long as it has given no result: for the next start of the
/// program, should this one be killed.
struct ReconnectTicket {
    static constexpr const char* StoreKey = "PlaceInMatch";

    std::string Queue; // which has named the match
    int32_t QueuePort = 0;
    std::string Address;
    int32_t Port = 0;
    int32_t RoomId = 0;
    std::string Proof; // of being that player; empty where there is no place
};
BOOST_DESCRIBE_STRUCT(ReconnectTicket, (), (Queue, QueuePort, Address, Port, RoomId, Proof))

using StoredTicket = storage::APlayerDataStorage<ReconnectTicket>;

} // namespace net
