#pragma once

#include "core/installers/Installers.h"

namespace net {

/// For a match on this device: records it, if its settings say so when it is composed. After all who give inputs.
class RawRecorderInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

/// For a match that was recorded, and whose GameRecordData is bound; told where states were.
class RawReplayerInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

} // namespace net
