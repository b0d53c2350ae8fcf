#pragma once

#include "core/installers/Installers.h"

// What each mode adds to a match: how it is scored, when it ends, and where its players appear.

namespace match {

class RawDeathmatchInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

class RawSoloDeathmatchInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

class RawDominationInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

class RawGunfightInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

/// In place of those above where a match is told.
class RawToldRulesInstaller : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

class RawToldDominationInstaller final : public core::Extends<RawToldRulesInstaller> {
public:
    void InstallBindings() override;
};

class RawToldGunfightInstaller final : public core::Extends<RawToldRulesInstaller> {
public:
    void InstallBindings() override;
};

/// The flight and the jump, too. When they come is the host's affair, if somebody watches.
class RawBattleRoyaleInstaller final : public core::Extends<core::PlainInstaller, core::IRawInstaller> {
public:
    void InstallBindings() override;
};

} // namespace match
