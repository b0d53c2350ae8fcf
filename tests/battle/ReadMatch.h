/*
 * Runs a match with the shell windows and the HUD by handing AddHud to ShownMatch, which calls it
 * while filling a match container, and lets tests read the resulting objects under the Canvas.
 */
#pragma once

#include "battle/ShownMatch.h"
#include "battle/hud/HudInstaller.h"
#include "bots/AiController.h"
#include "shell/windows/WindowsInstaller.h"

namespace battle {

/// A match with windows and the whole HUD.
struct ReadMatch : ShownMatch {
    ReadMatch() : ShownMatch(60, AddHud) {}

    /// Switches AI off, so that bots stand still.
    struct StillBots final : core::Implements<bots::IAiController> {
        bool AiEnabled() const override { return false; }
        bool GlobalSettingIsEnabled() const override { return false; }
        bool LocalIsEnabled() const override { return false; }
        void SetGlobalSettingIsEnabled(bool) override {}
        void SetLocalIsEnabled(bool) override {}
        void StartAi(core::EntityId) override {}
        void StopAi(core::EntityId) override {}
    };
    // Static, because the base class constructor takes it before any part of ReadMatch exists.
    static void AddHud(core::Container& container) {
        container.Bind<StillBots>();
        core::RawInstaller::Install<shell::WindowsInstaller>(container);
        core::RawInstaller::Install<HudInstaller>(container);
    }

    // A T must exist under the Canvas, because the result is dereferenced at once.
    template <class T>
    const T& View() {
        return *host.Tree().Find("Canvas")->FindInChildren<T>();
    }
    template <class T>
    std::vector<T*> All() {
        return host.Tree().Find("Canvas")->FindAllInChildren<T>();
    }
};

} // namespace battle
