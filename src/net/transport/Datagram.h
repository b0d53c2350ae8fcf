#pragma once

struct _ENetHost;

namespace net {

/// Whether the library may take the datagram that it has just received. It counts the bytes of messages that wait for
/// earlier ones, but not what stands around them, and keeps a mark for each part that a long message is said to have.
bool IsSound(const _ENetHost& host);

} // namespace net
