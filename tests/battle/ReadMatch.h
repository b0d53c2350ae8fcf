#pragma once

#include "battle/ShownMatch.h"
#include "battle/hud/HudInstaller.h"
#include "shell/windows/WindowBases.h"
#include "shell/windows/WindowsInstaller.h"

namespace battle {

/// A shown match with the panels that a person reads.
struct ReadMatch : ShownMatch {
    ReadMatch() : ShownMatch(60, AddHud) {}

    struct Window final : core::Implements<shell::IPanelContainer> {
        explicit Window(shell::CanvasProvider& canvas) : area(canvas.Canvas()) {}
        platform::Parent SafeArea() override { return area; }
        platform::Rectangle& area;
    };
    static void AddHud(core::Container& container) {
        core::RawInstaller::Install<shell::WindowsInstaller>(container);
        container.Bind<Window>();
        core::RawInstaller::Install<HudInstaller>(container);
    }

    template <class T>
    const T& View() {
        return *host.Tree().Find("Canvas")->FindBelow<T>();
    }
};

} // namespace battle
