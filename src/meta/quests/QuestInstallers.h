#pragma once

#include "core/installers/Installers.h"

namespace meta {

/// The player's quests, for the whole program. Needs the rest of what the player owns.
class QuestInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// What counts in the menu.
class QuestMainMenuInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

/// What counts in a match of a local player. Comes after the match's rewards.
class QuestGameInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override;
};

} // namespace meta
