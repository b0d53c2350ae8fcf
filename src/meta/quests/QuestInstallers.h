#pragma once

#include "core/installers/Installers.h"

namespace meta {

/// Binds the player's quests for the whole program. MetaInstaller installs it after the bindings it needs.
class QuestInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// Binds the quest rules that apply in the menu.
class QuestMainMenuInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// Binds the quest rules that apply in a match with a local player. Must be installed after BattleRewardsInstaller.
class QuestGameInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace meta
