#pragma once

#include "net/protocol/SessionRecords.h"

namespace server {

/// What somebody wants to play. Each part may be any.
struct Wish {
    static constexpr auto AnyMode = net::GameRoomMode::Unknown;
    static constexpr int32_t Any = -1;

    explicit Wish(const net::FindMatchDtoC2S& message)
        : mode(message.RoomMode), subMode(message.SubMode), scene(message.Scene) {}

    /// Whether there are such matches at all.
    bool IsPossible() const;
    bool Fits(const Wish& other) const;
    /// Wants what both want.
    void Narrow(const Wish& other);
    /// What is still any becomes the usual.
    net::MatchDataDto Match() const;

    net::GameRoomMode mode;
    int32_t subMode;
    int32_t scene;
};

} // namespace server
