#pragma once

#include "core/installers/Installers.h"

namespace net {

/// Binds the classes that send the state of a match, over a network or to a recording.
class RawReplicationInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

/// Binds what a replicated match needs.
class RawReplicaInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

} // namespace net
