#pragma once

#include "menu/Pieces.h"
#include "platform/host/Host.h"
#include "shell/audio/Sounds.h"
#include "shell/settings/Settings.h"
#include "shell/windows/WindowBases.h"
#include "shell/windows/WindowsController.h"

namespace menu {

std::string Percent(float value);
std::string Times(float value);

class SettingsWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    Page page = AddPage(window, "Settings", "settings");
    platform::Stack& left = AddStack(AddRectangle(page.body, "Left", platform::Placement::Part({0, 0}, {0.48f, 1})),
                                     platform::Placement::Top(0), platform::Direction::Down, 26);
    platform::Stack& right = AddStack(AddRectangle(page.body, "Right", platform::Placement::Part({0.52f, 0}, {1, 1})),
                                      platform::Placement::Top(0), platform::Direction::Down, 26);

    platform::Stack& sound = AddSection(left, "Sound");
    platform::Slider& soundVolume = AddSliderRow(sound, "Effects", 0, 1, Percent);
    platform::Slider& musicVolume = AddSliderRow(sound, "Music", 0, 1, Percent);

    platform::Stack& picture = AddSection(left, "Picture");
    platform::Choice& quality = AddChoiceRow(picture, "Quality", {"Fast", "Low", "Good", "Best"});
    platform::Choice& fpsRate = AddChoiceRow(picture, "Frames a second", {"30", "60"});

    platform::Stack& look = AddSection(right, "Sensitivity");
    platform::Slider& hipsSensitivity = AddSliderRow(look, "Looking", 0.01f, 3, Times);
    platform::Slider& aimingSensitivity = AddSliderRow(look, "Aiming", 0.01f, 3, Times);
    platform::Slider& sniperSensitivity = AddSliderRow(look, "Through a scope", 0.01f, 3, Times);
    platform::Button& reset = AddRowButton(AddButtonRow(look), "Reset", "undo");

    platform::Stack& controls = AddSection(right, "Shooting");
    platform::Choice& aimingAssist = AddChoiceRow(controls, "Aim assist", {"Off", "On"});
};

/// Whatever is changed holds at once, and is kept when the window closes.
class SettingsWindowPresenter final : public core::Extends<shell::AWindowPresenter<SettingsWindowView>> {
public:
    SettingsWindowPresenter(shell::CanvasProvider& canvas, shell::WindowsController& windows, platform::Host& host,
                            shell::IGameSettingsProvider& settings, shell::IAudioSettingsController& audio)
        : Extends(canvas), _windows(windows), _host(host), _settings(settings), _audio(audio) {}

    void Subscribe() override;
    void Unsubscribe() override;

private:
    void SubscribePicture();
    void SubscribeControls();

    shell::WindowsController& _windows;
    platform::Host& _host;
    shell::IGameSettingsProvider& _settings;
    shell::IAudioSettingsController& _audio;
};

} // namespace menu
