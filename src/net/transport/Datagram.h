#pragma once

struct _ENetHost;

namespace net {

/// Whether the network library can safely process the datagram that it has just received. The library limits the bytes
/// of messages that wait for earlier ones, but not their overhead. It also allocates memory for each announced part of
/// a long message.
bool IsSafe(const _ENetHost& host);

} // namespace net
