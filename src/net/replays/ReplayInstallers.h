#pragma once

#include "core/installers/Installers.h"

namespace net {

/// Records a match, if its settings say so when it is composed: one of this device after all who give inputs, and one
/// that a server plays as it is told.
class RawRecorderInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

/// Binds what shows a recorded match, whose GameRecordData is bound; the match is told where states were.
class RawReplayerInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

} // namespace net
