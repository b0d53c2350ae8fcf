#pragma once

#include "core/installers/Installers.h"

namespace net {

/// Records a match if recording is enabled in the settings when the match is created. For a match on this device,
/// install this after everything that provides input.
class RawRecorderInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

/// Binds the replay of a recorded match. Its GameRecordData must already be bound. If states were recorded, the match
/// is replicated from them.
class RawReplayerInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

} // namespace net
