#pragma once

#include "core/installers/Installers.h"

namespace bots {

/// Binds the designers' tables for bots. All matches in child containers share them.
class RawBotsDataInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

/// Binds the AI for the bots of a match.
class RawBotsInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

/// Binds AI that plays for the local player of a replicated match when no person does. Install it after
/// RawBotsInstaller.
class RawLocalAutopilotInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

} // namespace bots
