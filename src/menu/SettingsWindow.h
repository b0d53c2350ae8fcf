/*
 * Lays out the settings page in two halves and declares the presenter that connects it. Sound and
 * picture stand on the left, sensitivity and language on the right. The view only builds the
 * controls; Subscribe gives them their current values, handling sound itself and leaving the other
 * groups to one helper each.
 */
#pragma once

#include "menu/Pieces.h"
#include "platform/host/Host.h"
#include "shell/audio/Sounds.h"
#include "shell/language/Translator.h"
#include "shell/settings/Settings.h"
#include "shell/windows/WindowBases.h"
#include "shell/windows/WindowsController.h"

namespace menu {

std::string Percent(float value);
std::string Times(float value);

class SettingsWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    // The halves are cut from this page, the sections from the halves and the rows from the
    // sections, so each member has to follow the one it is built in.
    Page page = AddPage(window, "Windows/Settings", "settings");
    Stack& left = AddHalf(page, false);
    Stack& right = AddHalf(page, true);

    Stack& sound = AddSection(left, "Windows/Settings.Sound");
    Slider& soundVolume = AddSliderRow(sound, "Windows/Settings.Effects", 0, 1, Percent);
    Slider& musicVolume = AddSliderRow(sound, "Windows/Settings.Music", 0, 1, Percent);

    Stack& picture = AddSection(left, "Windows/Settings.Picture");
    // The index of an option is stored as the quality level, from 0 for Low to 3 for Best, so
    // reordering the options changes what saved settings mean.
    Choice& quality = AddChoiceRow(picture, "Windows/Settings.Quality",
                                   {"Windows/Settings.Quality.Low", "Windows/Settings.Quality.Fair",
                                    "Windows/Settings.Quality.Good", "Windows/Settings.Quality.Best"});
    // Has to match the order of `Rates` in SubscribePicture, which turns the chosen index into a
    // rate.
    Choice& fpsRate = AddChoiceRow(picture, "Windows/Settings.FrameRate", {Plain(30), Plain(60)});

    Stack& look = AddSection(right, "Windows/Settings.Sensitivity");
    // The lower end of 0.01 keeps the sensitivity above zero, and is still readable with the two
    // decimals of Times.
    Slider& hipsSensitivity = AddSliderRow(look, "Windows/Settings.Looking", 0.01f, 3, Times);
    Slider& aimingSensitivity = AddSliderRow(look, "Windows/Settings.Aiming", 0.01f, 3, Times);
    Slider& sniperSensitivity = AddSliderRow(look, "Windows/Settings.Scope", 0.01f, 3, Times);
    Button& reset = AddRowButton(AddButtonRow(look), "Windows/Settings.Reset", "undo");

    Stack& game = AddSection(right, "Windows/Settings.Game");
    DropDown& language = AddDropDownRow(game, "Windows/Settings.Language");
};

/// Whatever is changed holds at once, and is kept when the window closes.
class SettingsWindowPresenter final : public core::Extends<shell::AWindowPresenter<SettingsWindowView>> {
public:
    SettingsWindowPresenter(shell::CanvasProvider& canvas, shell::WindowsController& windows, platform::Host& host,
                            shell::IGameSettingsProvider& settings, shell::IAudioSettingsController& audio,
                            shell::ITranslator& translator)
        : Extends(canvas),
          _windows(windows),
          _host(host),
          _settings(settings),
          _audio(audio),
          _translator(translator) {}

    void Subscribe() override;
    // Saves the settings, besides what the base class does.
    void Unsubscribe() override;

private:
    void SubscribePicture();
    void SubscribeSensitivity();
    void SubscribeLanguage();

    // These services are only referred to, so they must outlive the presenter.
    shell::WindowsController& _windows;
    platform::Host& _host;
    shell::IGameSettingsProvider& _settings;
    shell::IAudioSettingsController& _audio;
    shell::ITranslator& _translator;
};

} // namespace menu
