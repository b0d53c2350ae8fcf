/*
 * Runs a complete game within a test and operates its debug panels. Play moves the game on frame
 * by frame, and the other helpers build on it: they find a caption in the last drawn frame, send
 * mouse or key input there and play a few frames so that the game reacts. Get and Panel search the
 * container of the present scene, so their results shouldn't be kept when the scene changes.
 */
#pragma once

#include "app/FramePacer.h"
#include "core/Errors.h"
#include "core/text/Utf8.h"
#include "debugging/DebugInstaller.h"
#include "debugging/DebugPanelsController.h"
#include "menu/MainWindow.h"
#include "shell/startup/GameRestart.h"

#include <gtest/gtest.h>

namespace debugging {

/// The whole game, with a tester who uses mouse and keyboard. Without a mode, the game starts in the menu.
struct Tester {
    // The number of frames matters only with a mode; in the menu, AwaitMenu decides how long to
    // play. The fixed seed keeps runs comparable.
    explicit Tester(
        std::optional<game::EGameMode> mode = {}, int frames = 120, bool isAsked = true,
        const shell::InstallFunction& addToMatch = [](core::Container&) {})
        : game({.mode = mode,
                .map = mode ? "Arena" : "",
                .language = "English",
                .seed = 1,
                .isSample = mode.has_value(),
                .projectTools = {InstallProjectDebugging(isAsked)},
                .matchTools = {InstallDebugging(isAsked), addToMatch},
                .menuTools = {InstallMenuDebugging(isAsked)}}) {
        if (mode) {
            game.StartMatch();
            Play(frames);
        } else {
            AwaitMenu();
        }
    }

    // Plays at 60 frames per second of game time. Input set before the call reaches the first
    // frame, since BeginFrame comes after it.
    void Play(int frames) {
        for (int i = 0; i < frames; ++i) {
            pace.Advance(1.0 / 60);
            game.Host().Input().BeginFrame();
        }
    }
    bool IsInMenu() {
        core::Container* scene = game.Containers() ? game.Containers()->SceneContainer() : nullptr;
        return scene && scene->Find<menu::MainWindowPresenter>() && Get<menu::MainWindowPresenter>().IsOpened();
    }
    void AwaitMenu() {
        for (int frame = 0; frame < 1000 && !IsInMenu(); ++frame) {
            Play(1);
        }
        // Throws instead of asserting, because the constructor calls this and gtest's fatal
        // assertions can't be used there.
        if (!IsInMenu()) {
            throw core::Error("The menu did not come");
        }
        Play(130); // until the loading screen has gone
    }
    /// Restarts the game. Saved data remains.
    void Restart() {
        Get<shell::IGameRestartService>().Restart();
        // Lets the old menu go first, or else AwaitMenu might accept it as the new one.
        Play(2);
        AwaitMenu();
    }

    // Sees only what was drawn last, so a changed caption is found after another frame.
    std::optional<platform::Vector2> Find(std::string_view caption) {
        return Tools().Screen().LastFrame().Find(caption);
    }
    // Moving, pressing and releasing each get a frame of their own, so that the interface notices
    // every change.
    void PressAt(platform::Vector2 position) {
        platform::Input& input = game.Host().Input();
        input.MoveMouse(position, {});
        Play(1);
        input.SetKey(platform::Key::MouseLeft, true);
        Play(1);
        input.SetKey(platform::Key::MouseLeft, false);
        Play(2);
    }
    void Press(std::string_view caption) {
        const auto position = Find(caption);
        ASSERT_TRUE(position) << caption;
        PressAt(*position);
    }
    /// Replaces the text in the field to the right of the button.
    void Type(std::string_view button, float buttonWidth, std::string_view text) {
        const auto position = Find(button);
        ASSERT_TRUE(position) << button;
        const float unit = game.Host().Interface().Screen().x / Gui::ScreenWidth;
        // Half the width leads from the button's centre to its edge, and 13 more units into the
        // field. A width of 170 gives 98 units, which "unit" converts to screen size.
        PressAt(*position + platform::Vector2{(buttonWidth / 2 + 13) * unit, 0});
        platform::Input& input = game.Host().Input();
        for (const bool isDown : {true, false}) { // selects the whole text
            input.SetKey(platform::Key::Control, isDown);
            input.SetKey(platform::Key::A, isDown);
            Play(2);
        }
        // NextCodePoint moves the index on, so a character of several bytes is typed as one.
        for (size_t i = 0; i < text.size();) {
            input.Type(core::NextCodePoint(text, i));
            Play(2);
        }
        PressAt({1, 700}); // clicks an empty spot, to leave the field
    }
    /// Opens this panel and closes all others.
    void Open(std::string_view name) {
        Tools().Show(Panel(name));
        Play(2);
    }
    IDebugPanel& Panel(std::string_view name) {
        for (IDebugPanel& panel : game.Match().All<IDebugPanel>()) {
            if (panel.Name() == name) {
                return panel;
            }
        }
        throw core::KeyNotFoundError(std::string(name));
    }

    template <class T>
    T& Get() {
        return game.Match().Get<T>();
    }
    DebugPanelsController& Tools() { return Get<DebugPanelsController>(); }

    app::Game game;
    // Declared after the game, because it is initialised with it.
    app::FramePacer pace{game};
};

} // namespace debugging
