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
    Stack& left = AddHalf(page, false);
    Stack& right = AddHalf(page, true);

    Stack& sound = AddSection(left, "Sound");
    Slider& soundVolume = AddSliderRow(sound, "Effects", 0, 1, Percent);
    Slider& musicVolume = AddSliderRow(sound, "Music", 0, 1, Percent);

    Stack& picture = AddSection(left, "Picture");
    Choice& quality = AddChoiceRow(picture, "Quality", {"Low", "Fair", "Good", "Best"});
    Choice& fpsRate = AddChoiceRow(picture, "Frames a second", {"30", "60"});

    Stack& look = AddSection(right, "Sensitivity");
    Slider& hipsSensitivity = AddSliderRow(look, "Looking", 0.01f, 3, Times);
    Slider& aimingSensitivity = AddSliderRow(look, "Aiming", 0.01f, 3, Times);
    Slider& sniperSensitivity = AddSliderRow(look, "Through a scope", 0.01f, 3, Times);
    Button& reset = AddRowButton(AddButtonRow(look), "Reset", "undo");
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
    void SubscribeSensitivity();

    shell::WindowsController& _windows;
    platform::Host& _host;
    shell::IGameSettingsProvider& _settings;
    shell::IAudioSettingsController& _audio;
};

} // namespace menu
