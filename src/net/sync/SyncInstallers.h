#pragma once

#include "core/installers/Installers.h"

namespace net {

/// For a match that others are told of, over a network or by a recording.
class RawTellerInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

/// For a match that is told.
class RawToldInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

} // namespace net
