/*
 * Ends the tutorial in two stages: a victory banner for three seconds, then a window with a single
 * button. The delay belongs to a lifetime that ends on disposal. The button reports the closing,
 * stores the next mode and switches to the menu, in that order.
 */
#pragma once

#include "battle/hud/BattleFinishing.h"
#include "battle/tutorial/TutorialAnalytics.h"
#include "core/runtime/Scheduler.h"
#include "game/modes/GameModeEvents.h"
#include "platform/host/Host.h"
#include "shell/windows/WindowsController.h"

namespace battle {

/// The final window of the tutorial, displayed over the map.
class TutorialFinishView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    // Members are initialised in the order of declaration, so the card has to stay above the
    // elements that are placed on it. The veil comes first and fills the window behind the card.
    Image& veil = AddImage(window, Placement::Fill(), Sprite::Plain(), Style::Dimmer);
    Rectangle& card = AddPanel(window, Placement::Middle({620, 410}));
    Image& sign = AddImage(card, Placement::At({0.5f, 1}, {92, 92}, {0, -34}), Sprite::Symbol("medal"), Style::Accent);
    Text& title = AddText(card, Placement::Top(60, 30, 138), "Windows/Tutorial", TextOf(Style::Title, Align::Middle));
    // Empty here, because the wording depends on the input device. Subscribe fills it in.
    Text& more = AddText(card, Placement::Top(92, 40, 196), "",
                         {.size = Style::Body, .align = Align::Middle, .wraps = true}, Style::FaintTextColor);
    platform::Button& go = AddButton(card, Placement::At({0.5f, 0}, {280, 60}, {0, 38}), "Windows/Tutorial.Go", "play",
                                     platform::ButtonKind::Main);
};

/// Explains where to find what the tutorial has left out, and returns to the menu, with Deathmatch selected as the next
/// mode.
class TutorialFinishPresenter final : public core::Extends<shell::AWindowPresenter<TutorialFinishView>, shell::IPopUp> {
public:
    TutorialFinishPresenter(shell::CanvasProvider& canvas, TutorialAnalytics& analytics,
                            game::IGameModeSettingsStorage& choice, game::IGameModeSwitcher& switcher,
                            platform::Host& host)
        : Extends(canvas), _analytics(analytics), _choice(choice), _switcher(switcher), _host(host) {
        view.go.isBackButton = true; // the only way to close the window
    }

    void Subscribe() override {
        // The device is read once, when the window subscribes. Changing to another device while
        // the window is open doesn't change the text.
        const bool isTouch = _host.Input().Device() == platform::InputDevice::Touch;
        // The text for keys and gamepads names the controls section of the settings. It inserts
        // the localised title of that section, so that both wordings stay the same in every
        // language.
        view.more.Set(isTouch ? LocalisedText("Windows/Tutorial.More.Fingers")
                              : LocalisedText("Windows/Tutorial.More",
                                              {{"controls", LocalisedText("Windows/Settings.Controls")}}));
        view.go.OnClick.Subscribe(subscribed, [this] {
            // The report and the choice of mode come before the switch, because the switch leaves
            // the match that this window belongs to.
            _analytics.SendFinish();
            _choice.SetGameMode(game::EGameMode::Deathmatch, game::EGameSubMode::DeathmatchCore, -1);
            _switcher.SwitchForLocal(game::EGameMode::Menu2D, game::EScene::Menu2D);
        });
    }

private:
    TutorialAnalytics& _analytics;
    game::IGameModeSettingsStorage& _choice;
    game::IGameModeSwitcher& _switcher;
    platform::Host& _host;
};

/// Celebrates the end of the tutorial for a moment, and then opens the final window.
class TutorialFinish final : public core::Implements<ITutorialStepChangeListener, core::IDisposable> {
public:
    TutorialFinish(BattleFinishingPanelPresenter& banner, shell::WindowsController& windows, core::Scheduler& scheduler)
        : _banner(banner), _windows(windows), _scheduler(scheduler) {}

    void OnStepChanged(const TutorialStepChangeSignal& signal) override {
        // Only the last change has an empty NewStep, so all earlier steps pass without effect
        // here.
        if (signal.TutorialFinished()) {
            constexpr float Seconds = 3;
            _banner.Show(match::ERoundResult::Win);
            // The callback uses this object, so the wait is tied to _lifetime, which Dispose ends.
            // The banner is hidden first, so that it doesn't overlap the window.
            _scheduler.After(_lifetime, Seconds, [this] {
                _banner.Hide();
                _windows.Window<TutorialFinishPresenter>().Open();
            });
        }
    }
    void Dispose() override { _lifetime.End(); }

private:
    BattleFinishingPanelPresenter& _banner;
    shell::WindowsController& _windows;
    core::Scheduler& _scheduler;
    core::Lifetime _lifetime;
};

} // namespace battle
