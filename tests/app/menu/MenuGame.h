#pragma once

#include "app/game/Game.h"
#include "core/Errors.h"
#include "menu/MainWindow.h"
#include "shell/windows/WindowsController.h"

#include <gtest/gtest.h>

namespace app {

inline void ReachLevel(meta::IPlayerLevelController& levels, int32_t level) {
    while (levels.Level() < level) {
        levels.AddExp(levels.Model().Exp - levels.Exp());
    }
}

inline bool IsSeen(const platform::Control& control) {
    return control.Object().IsActive();
}

/// The whole game in its menu, without a window. Stores nothing unless the settings ask for it.
struct MenuGame {
    /// Starts the game for a new player, or for a sample player from data/Configs/Players.
    explicit MenuGame(const GameSettings& settings = {.language = "English"}, const std::string& player = {})
        : game(settings) {
        if (!player.empty()) {
            game.StartWithProfile(player);
            Frame();
        }
        for (int frame = 0; frame < 1000 && !IsInMenu(); ++frame) {
            Frame();
        }
        if (!IsInMenu()) {
            throw core::Error("The menu did not come");
        }
        Play(0.5); // until the main window accepts presses
    }

    bool IsInMenu() {
        return game.Containers() && game.Containers()->SceneContainer() &&
               game.Containers()->SceneContainer()->Find<menu::MainWindowPresenter>() &&
               Get<menu::MainWindowPresenter>().IsOpened();
    }

    /// Returns a service of the scene or of the project.
    template <class T>
    T& Get() {
        return game.Containers()->SceneContainer()->Get<T>();
    }
    template <class Presenter>
    auto& View() {
        return Get<Presenter>().view;
    }
    template <class Presenter>
    bool IsOnTop() {
        return Get<shell::WindowsController>().WindowIsOnTop<Presenter>();
    }

    void ReachLevel(int32_t level) { app::ReachLevel(Get<meta::IPlayerLevelController>(), level); }

    void Frame(double seconds = 1.0 / 60) {
        game.Host().Advance(seconds);
        game.Host().Input().BeginFrame();
    }
    void Play(double seconds) {
        for (double passed = 0; passed < seconds; passed += 1.0 / 60) {
            Frame();
        }
    }
    void PressKey(platform::Key key) {
        game.Host().Input().SetKey(key, true);
        Frame();
        game.Host().Input().SetKey(key, false);
        Frame();
    }
    /// Taps the centre of a control, wherever it is.
    void Tap(const platform::Control& control) {
        const platform::Rectangle& area = control.Area();
        const platform::Vector2 position = area.ToScreen(area.LocalBox().Middle());
        for (const auto kind : {platform::PointerChange::Kind::Down, platform::PointerChange::Kind::Up}) {
            game.Host().Input().SetPointer(kind, {0, {position.x, game.Host().Interface().Screen().y - position.y}});
            Frame();
        }
    }

    Game game;
};

} // namespace app
