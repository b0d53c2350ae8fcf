#pragma once

#include "core/container/Container.h"
#include "core/runtime/Lifetime.h"
#include "net/sync/RemoteEventsSender.h"

namespace net {

/// Replicates a match to another one in the same program, using the same bytes as over a network. For tests, and for
/// finding out what a replicated match lacks. The original must be set up with RawReplicationInstaller, and the copy
/// with RawReplicaInstaller.
class LoopbackLink final {
public:
    LoopbackLink(core::Container& original, core::Container& copy);

    /// Sends the latest changes to the copy. Call this between a frame of the original and a frame of the copy. Nothing
    /// is sent until all players have spawned.
    void Replicate();

private:
    core::Container& _original;
    core::Container& _copy;
    std::vector<EntityRecord> _records; // changes that haven't been applied to the copy yet
    bool _hasBegun = false;
    core::Lifetime _end;
};

} // namespace net
