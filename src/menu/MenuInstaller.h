#pragma once

#include "core/installers/Installers.h"

namespace menu {

/// The scene of the main menu, which opens its window by itself.
class MenuInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// The menu of a match: what Escape leads to.
class BattleMenuInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace menu
