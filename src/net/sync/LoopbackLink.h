#pragma once

#include "core/container/Container.h"
#include "core/runtime/Lifetime.h"
#include "net/sync/RemoteEventsSender.h"

namespace net {

/// Tells a match of another one in the same program, byte by byte as over a network: for tests, and for whoever looks
/// for what a told match lacks. The one is composed with RawReplicationInstaller, the other with RawReplicaInstaller.
class LoopbackLink final {
public:
    LoopbackLink(core::Container& original, core::Container& copy);

    /// Tells the copy what is new, between a frame of the original and one of the copy. Nothing is told before
    /// everybody has appeared.
    void Replicate();

private:
    core::Container& _original;
    core::Container& _copy;
    std::vector<EntityRecord> _records; // since the last frame
    bool _hasBegun = false;
    core::Lifetime _end;
};

} // namespace net
