/*
 * Connects the settings controls to the stored settings, the audio controller, the graphics and
 * the translator. Subscribe puts the current value into each control before listening to it, so
 * filling the window doesn't write anything back through these handlers. From then on each change
 * is applied as it happens, and Unsubscribe saves the audio and game settings.
 */
#include "menu/SettingsWindow.h"

#include "core/text/Format.h"
#include "shell/language/TranslatorExtensions.h"

namespace menu {

using namespace platform;

// Takes a share: 0.5 becomes "50 %".
std::string Percent(float value) {
    return core::Format("{0:F0} %", value * 100);
}

std::string Times(float value) {
    return core::Format("{0:F2}", value);
}

void SettingsWindowPresenter::Subscribe() {
    view.page.back.OnClick.Subscribe(subscribed, [this] { _windows.Back(); });

    view.soundVolume.SetValue(_audio.SoundVolume());
    view.musicVolume.SetValue(_audio.MusicVolume());
    view.soundVolume.OnChanged.Subscribe(subscribed, [this](float volume) { _audio.SetSoundVolume(volume); });
    view.musicVolume.OnChanged.Subscribe(subscribed, [this](float volume) { _audio.SetMusicVolume(volume); });
    SubscribePicture();
    SubscribeSensitivity();
    SubscribeLanguage();
}

void SettingsWindowPresenter::Unsubscribe() {
    Extends::Unsubscribe();
    _audio.Save();
    _settings.Save();
}

void SettingsWindowPresenter::SubscribePicture() {
    shell::GameSettingsData& data = _settings.Data();
    static constexpr int Rates[] = {30, 60};
    view.quality.Select(data.QualitySettings);
    // The comparison doubles as the option's index: 60 selects option 1, and any other rate
    // selects option 0 without altering the stored rate.
    view.fpsRate.Select(data.FpsRate == Rates[1]);
    // The chained assignment sets the running graphics first and then the stored setting, so the
    // two stay equal.
    view.quality.OnChanged.Subscribe(
        subscribed, [this, &data](int level) { data.QualitySettings = _host.Graphics().quality = level; });
    view.fpsRate.OnChanged.Subscribe(
        subscribed, [this, &data](int option) { data.FpsRate = _host.Graphics().framesPerSecond = Rates[option]; });
}

void SettingsWindowPresenter::SubscribeSensitivity() {
    shell::SensitivitySettingsData& look = _settings.Data().SensitivitySettings;
    struct Row {
        Slider& slider;
        float& value;
        float usual;
    };
    // A default-constructed settings object supplies the values that Reset returns to.
    const shell::SensitivitySettingsData usual = shell::GameSettingsData().SensitivitySettings;
    for (const Row& row : {Row{view.hipsSensitivity, look.HipsSensitivity, usual.HipsSensitivity},
                           {view.aimingSensitivity, look.AimingSensitivity, usual.AimingSensitivity},
                           {view.sniperSensitivity, look.SniperAimingSensitivity, usual.SniperAimingSensitivity}}) {
        row.slider.SetValue(row.value);
        // `row` is gone after its turn of the loop, so the handler binds to the stored float that
        // it refers to.
        row.slider.OnChanged.Subscribe(subscribed, [&value = row.value](float changed) { value = changed; });
        // Captures a copy of `row`, whose references still lead to the slider. Each turn adds a
        // handler, so one click resets all three sliders.
        view.reset.OnClick.Subscribe(subscribed, [row] { row.slider.SetValue(row.usual); });
    }
}

void SettingsWindowPresenter::SubscribeLanguage() {
    const std::vector<std::string> languages = _translator.GetAllLanguages();
    std::vector<Words> names;
    for (const std::string& language : languages) {
        // Keeps the order of `languages`, so that an option's index is also the index of its
        // language.
        names.push_back(shell::TranslatorExtensions::GetLanguage(language));
    }
    view.language.SetOptions(names);
    view.language.Select(
        static_cast<int>(std::ranges::find(languages, _translator.CurrentLanguage()) - languages.begin()));
    // Copies `languages`, since the local list is gone by the time somebody chooses.
    view.language.OnChanged.Subscribe(subscribed,
                                      [this, languages](int chosen) { _translator.SetLanguage(languages[chosen]); });
}

} // namespace menu
