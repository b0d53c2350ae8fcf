#pragma once

#include "core/installers/Installers.h"

namespace net {

/// Binds what tells others of a match, over a network or by a recording.
class RawReplicationInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

/// Binds what a match needs that is told.
class RawReplicaInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

} // namespace net
