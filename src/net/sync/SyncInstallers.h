#pragma once

#include "core/installers/Installers.h"

namespace net {

/// Binds the classes that send the state of a match, over a network or to a recording.
class RawReplicationInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

/// Binds the classes that apply received or recorded states to a match.
class RawReplicaInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

} // namespace net
