/*
 * Builds the settings window and connects its controls to the stored settings. The view's
 * functions lay out rows, key lists and tabbed pages. The presenter's `Subscribe` goes through the
 * settings group by group, mainly with `Bind`, which first shows the current value, then passes
 * each change to a setter and saves. Signing in to cloud saves is optional and runs in routines
 * that check its state every frame. The input device decides which controls and key lists are
 * visible.
 */
#include "menu/settings/SettingsWindow.h"

#include "menu/settings/RenamePopUp.h"

#include "core/text/Format.h"
#include "shell/language/TranslatorExtensions.h"
#include "shell/settings/Keys.h"
#include "shell/settings/VersionText.h"

namespace menu {

using namespace platform;

namespace {

/// Keeps the names in a list of keys up to date, because the player can switch to another keyboard layout.
class KeyNames final : public Component {
public:
    explicit KeyNames(InputDevice device) : _device(device) {}

    // Line i belongs to label i, so `KeyLines` must keep returning the lines in the order, and no
    // more of them, than when `AddKeys` created the labels.
    void OnUpdate(float) override {
        const std::vector<shell::KeyLine> lines = shell::KeyLines(_device);
        for (size_t i = 0; i < lines.size(); ++i) {
            names[i]->Set(lines[i].keys);
        }
    }

    std::vector<Text*> names;

private:
    const InputDevice _device;
};

} // namespace

// Rounds to whole percents before the sign is added: 0.754 becomes 75.4 and then "75".
std::string Percent(float value) {
    return core::Percent(core::Format("{0:F0}", value * 100)).ToText();
}

// Keeps two decimals, so 1.5 is formatted as "1.50" before it is localised.
std::string Multiplier(float value) {
    return core::Localized(core::Format("{0:F2}", value));
}

std::string SettingsWindowView::WholeNumber(float value) {
    return core::Format("{0:F0}", value);
}

// "Off" is option 0 and "On" is option 1. Setters therefore test for `option == 1`, and a bool can
// be passed to `Bind` as the current option.
Choice& SettingsWindowView::AddSwitchRow(Stack& column, const LocalisedText& caption) {
    return AddChoiceRow(column, caption, {"Windows/Settings.Off", "Windows/Settings.On"});
}

Rectangle& SettingsWindowView::AddFrame(Rectangle& window) {
    constexpr core::Vector2 Size{960, 660}; // room for seven rows above the buttons
    AddDimmer(window);
    Rectangle& frame = AddPanel(window, Placement::Middle(Size));
    AddImage(frame, Placement::At({0, 1}, {36, 36}, {Margin, -22}), Sprite::Symbol("settings"), Style::Accent);
    AddText(frame, Placement::Top(HeaderHeight, Margin + 52), "Windows/Settings", TextOf(Style::Heading));
    return frame;
}

/// Adds a list of keys and their functions, arranged in two columns.
Rectangle& SettingsWindowView::AddKeys(Stack& column, InputDevice device) {
    const std::vector<shell::KeyLine> lines = shell::KeyLines(device);
    // Rounded up, so the left column gets the extra line: 7 lines make 4 on the left and 3 on the
    // right, and a height of 4 * 28 = 112.
    const size_t linesInColumn = (lines.size() + 1) / 2;
    constexpr float Height = 28;
    const float keyWidth = device == InputDevice::Pad ? 200 : 150;
    Rectangle& keys = AddRectangle(column, "Keys", Placement::Middle({0, static_cast<float>(linesInColumn) * Height}));
    // A reference to the component's own list, so the labels added below are the ones it keeps up
    // to date.
    auto& names = keys.Object().Add<KeyNames>(device).names;
    for (size_t i = 0; i < lines.size(); ++i) {
        const float left = i < linesInColumn ? 0 : 0.5f;
        const float above = static_cast<float>(i % linesInColumn) * Height;
        Rectangle& row =
            AddRectangle(keys, "Key", {{left, 1}, {left + 0.5f, 1}, {0, 1}, {0, -above}, {-Style::Gap, Height}});
        names.push_back(&AddText(row, Placement::Left(keyWidth), lines[i].keys,
                                 {.font = &Font::Bold(), .size = Style::Body, .shrinks = true}));
        AddText(row, Placement::Inside(keyWidth + Style::Gap, 0, 0, 0), lines[i].label,
                {.size = Style::Body, .shrinks = true}, Style::FaintTextColor);
    }
    return keys;
}

Stack& SettingsWindowView::AddPage(const LocalisedText& caption) {
    // Leaves room for the header and the row of tabs above the page.
    constexpr float Above = HeaderHeight + Style::ControlHeight + 24;
    Stack& page = AddStack(frame, Placement::Top(0, Margin, Above), Direction::Down, RowGap);
    // Tabs get their numbers in the order in which pages are added, so the first page added is the
    // one that `Show` selects.
    tabs.Add(caption, &page.Object());
    return page;
}

Stack& SettingsWindowView::AddExits(Rectangle& frame) {
    Stack& exits = AddButtonRow(frame);
    // Replaces the placement from `AddButtonRow` to put the buttons in the bottom right corner of
    // the frame.
    exits.Object().Get<Rectangle>().placement = Placement::At({1, 0}, {520, Style::ControlHeight}, {-Margin, 20});
    // Hidden by default; `BattleSettingsWindowPresenter` shows these buttons during a match.
    exits.Object().SetActive(false);
    return exits;
}

/// Returns the row that contains a control and its caption.
SceneObject& SettingsWindowView::RowOf(const Control& control) {
    // Relies on controls being nested two levels below their row. If rows are built differently,
    // this would hide the wrong object.
    return *control.Object().Parent()->Parent();
}

void SettingsWindowView::Show() {
    // The window starts at the first tab each time, whichever was open before.
    tabs.Select(0);
    AWindowView::Show();
}

void SettingsWindowView::ShowDevice(InputDevice device) {
    keys.Object().SetActive(device == InputDevice::Keys);
    padKeys.Object().SetActive(device == InputDevice::Pad);
    fingers.Object().SetActive(device == InputDevice::Touch);
    // Hides the whole row, since hiding just the control would leave its caption behind. Only
    // players with a keyboard don't get this setting.
    RowOf(aimAssist).SetActive(device != InputDevice::Keys);
}

// `saves`, `restore` and `saver` may all be null, as they are in a match. They belong together: if
// `saves` is given and offered, signing in uses the other two without checking them.
SettingsWindowPresenter::SettingsWindowPresenter(
    shell::CanvasProvider& canvas, shell::WindowsController& windows, Host& host,
    shell::IGameSettingsProvider& settings, shell::IAudioSettingsController& audio, shell::ITranslator& translator,
    const match::ABTestConfig& build, const shell::ILocalPlayerProfileStorage& profile,
    shell::NotificationEventObserver& reminders, shell::CloudSavesService* saves,
    shell::ProgressRestoreController* restore, shell::CurrencyChangeSaver* saver)
    : Extends(canvas),
      windows(windows),
      _host(host),
      _settings(settings),
      _audio(audio),
      _translator(translator),
      _profile(profile),
      _reminders(reminders),
      _saves(saves),
      _restore(restore),
      _saver(saver) {
    view.version.Set(shell::VersionCodeHelper::GetVersionPretty(build.Settings));
}

void SettingsWindowPresenter::Subscribe() {
    view.close.OnClick.Subscribe(subscribed, [this] { windows.Back(); });
    SubscribeGeneral();
    SubscribeSavedGames();
    SubscribeGraphics();
    SubscribeControls();
    SubscribeSensitivity();
}

void SettingsWindowPresenter::Unsubscribe() {
    // The handlers are removed first, so the save that follows covers their last changes.
    Extends::Unsubscribe();
    SaveSettings();
}

void SettingsWindowPresenter::SubscribeGeneral() {
    Bind(view.soundVolume, _audio.SoundVolume(), [this](float volume) { _audio.SetSoundVolume(volume); });
    Bind(view.musicVolume, _audio.MusicVolume(), [this](float volume) { _audio.SetMusicVolume(volume); });
    // Options are converted to and from enum values by number, so the captions must be in the
    // order of the enum. The same goes for the fire buttons and the stick's visibility.
    Bind(view.headphones, static_cast<int>(_audio.Headphones()),
         [this](int option) { _audio.SetHeadphones(static_cast<Headphones>(option)); });

    shell::GameSettingsData& data = _settings.Data();
    // The handler keeps a reference to the settings data rather than a copy, so it writes to the
    // object that `SaveSettings` stores.
    Bind(view.reminders, data.Notifications, [this, &data](int option) {
        data.Notifications = option == 1;
        // Called after the new value is stored, so that the observer can already read it.
        _reminders.SettingChanged();
    });

    SetCaption(view.rename, Plain(_profile.PlayerNickname()));
    view.rename.OnClick.Subscribe(subscribed, windows.Window<RenamePopUpWindowPresenter>().OpenDeferred());

    const std::vector<std::string> languages = _translator.GetAllLanguages();
    std::vector<LocalisedText> names;
    for (const std::string& language : languages) {
        names.push_back(shell::TranslatorExtensions::GetLanguage(language));
    }
    view.language.SetOptions(names);
    // `names` was filled in the order of `languages`, so a position in one list is valid in the
    // other.
    view.language.Select(
        static_cast<int>(std::ranges::find(languages, _translator.CurrentLanguage()) - languages.begin()));
    // The handler holds its own copy of the list, because it runs long after this method has
    // returned.
    view.language.OnChanged.Subscribe(subscribed, [this, languages](int chosen) {
        _translator.SetLanguage(languages[chosen]);
        SaveSettings();
    });
}

void SettingsWindowPresenter::SubscribeSavedGames() {
    // Without cloud saves, the button is hidden and neither routine starts, which keeps the null
    // pointers unused.
    const bool isOffered = _saves && _saves->IsOffered();
    view.signIn.Object().SetActive(isOffered);
    if (!isOffered) {
        return;
    }
    const auto signIn = [this] { _host.Scheduler().Start(subscribed, SignIn()); };
    view.signIn.OnClick.Subscribe(subscribed, signIn);
    // Runs alongside `SignIn`: this routine only updates the button, while the other one acts on
    // the result.
    _host.Scheduler().Start(subscribed, ShowSignIn());
    if (_saves->IsAuthenticating()) {
        signIn(); // a sign-in is already running, so wait for its result
    }
}

core::Routine SettingsWindowPresenter::SignIn() {
    // Skipped if a sign-in is already running, for example because the player closed the settings
    // and opened them again, so no second request is made.
    if (!_saves->IsAuthenticating()) {
        _saves->Authenticate();
    }
    while (_saves->IsAuthenticating()) {
        co_await core::NextFrame();
    }
    // After a failure there is nothing to undo: `ShowSignIn` makes the button available again for
    // another try.
    if (!_saves->IsAuthenticated()) {
        co_return;
    }
    // If there is newer progress elsewhere, saving waits until the player has dealt with the
    // restore window; otherwise the current game could overwrite that progress. The function
    // captures only the saver, because it may run after this window has closed.
    if (_restore->IsNewerSaveFound()) {
        _restore->ShowRestoreWindow([saver = _saver] { saver->Start(); });
    } else {
        _saver->Start();
    }
}

core::Routine SettingsWindowPresenter::ShowSignIn() {
    // Has no end of its own; it is started with `subscribed`, like the window's handlers.
    while (true) {
        const bool isWaiting = _saves->IsAuthenticating() || _saves->IsSaving();
        // "Done" comes before "Wait", so a game that counts as saved shows as done even during
        // another save.
        SetCaption(view.signIn, _saves->IsSaved() ? "Windows/Settings.SignIn.Done"
                                : isWaiting       ? "Windows/Settings.SignIn.Wait"
                                                  : "Windows/Settings.SignIn");
        view.signIn.isInteractable = !isWaiting && !_saves->IsSaved();
        co_await core::NextFrame();
    }
}

void SettingsWindowPresenter::SubscribeGraphics() {
    shell::GameSettingsData& data = _settings.Data();
    // Indexed by option: 0 stands for 30 frames per second and 1 for 60.
    static constexpr int Rates[] = {30, 60};
    Bind(view.quality, data.QualitySettings, [this, &data](int level) {
        core::Logger::LogWarning("Quality was set: {0}", view.quality.captions.at(static_cast<size_t>(level))->Get());
        // Assigns from right to left, so the new level takes effect at once and is also stored for
        // later.
        data.QualitySettings = _host.Graphics().quality = level;
    });
    Graphics& graphics = _host.Graphics();
    static constexpr float Scales[] = {0.5f, 0.75f, 1};
    // Finds the first scale that isn't below the stored one, which requires `Scales` to be in
    // ascending order. A stored 0.6 selects 0.75 (option 1). A value above 1 would give 3, so the
    // next line limits it to 2.
    const auto scale = std::ranges::lower_bound(Scales, data.RenderScale) - Scales;
    Bind(view.renderScale, std::min(static_cast<int>(scale), 2),
         [&graphics, &data](int option) { data.RenderScale = graphics.worldScale = Scales[option]; });
    // Starts from the actual state of the graphics, not from the stored settings, and doesn't
    // write to `data`.
    Bind(view.fullScreen, graphics.isFullScreen, [&graphics](int option) {
        if (std::exchange(graphics.isFullScreen, option == 1) != graphics.isFullScreen) {
            graphics.OnFullScreenChanged();
        }
    });
    graphics.OnFullScreenChanged.Subscribe(subscribed, // players can also toggle full screen with a key
                                           [this, &graphics] { view.fullScreen.Select(graphics.isFullScreen); });
    Bind(view.motionBlur, data.MotionBlur, [&data](int option) { data.MotionBlur = option == 1; });
    Bind(view.stepsMoveView, data.StepsMoveView, [&data](int option) { data.StepsMoveView = option == 1; });
    Bind(view.teammateOutlines, data.TeammateOutlines, [&data](int option) { data.TeammateOutlines = option == 1; });
    // The comparison gives option 1 for 60; any other stored rate shows as option 0.
    Bind(view.fpsRate, data.FpsRate == Rates[1],
         [this, &data](int option) { data.FpsRate = _host.Graphics().framesPerSecond = Rates[option]; });
}

void SettingsWindowPresenter::SubscribeControls() {
    using weapons::EWeaponFireMode;
    shell::GameSettingsData& data = _settings.Data();
    shell::ControlsSettingsData& controls = data.ControlsSettings;
    // Read once per opening, so the visible controls match the device that was in use at that
    // moment.
    const InputDevice device = _host.Input().Device();
    view.ShowDevice(device);

    Bind(view.shooting, controls.ShootingKind() == EWeaponFireMode::Auto, [&controls](int option) {
        controls.SetShootingKind(option == 1 ? EWeaponFireMode::Auto : EWeaponFireMode::Manual);
    });
    using shell::EQuickMeleeAttackKind;
    // Touch has its own setting for quick attacks, while keyboard and gamepad share one. The
    // reference makes sure that the same field is shown and changed.
    EQuickMeleeAttackKind& striking =
        device == InputDevice::Touch ? controls.QuickMeleeAttackKind : controls.KeysQuickMeleeAttackKind;
    Bind(view.quickAttack, striking == EQuickMeleeAttackKind::Auto, [&striking](int option) {
        striking = option == 1 ? EQuickMeleeAttackKind::Auto : EQuickMeleeAttackKind::Manual;
    });
    Bind(view.aimAssist, controls.AimingAssist(), [&controls](int option) { controls.SetAimingAssist(option == 1); });
    Bind(view.fireButtons, static_cast<int>(controls.FireButtonsKind()),
         [&controls](int option) { controls.SetFireButtonsKind(static_cast<shell::EFireButtonsKind>(option)); });
    Bind(view.stickVisibility, static_cast<int>(controls.MovementStickVisibilityKind), [&controls](int option) {
        controls.MovementStickVisibilityKind = static_cast<shell::EMovementStickVisibilityKind>(option);
    });
    Bind(view.stickSize, controls.MovementStickSize, [&controls](float size) { controls.MovementStickSize = size; });

    // Packs two switches into one choice with four options: enemies count 2 and teammates 1.
    // Enemies only is option 2, both is 3 and neither is 0.
    Bind(view.indicators, 2 * data.ShowCharacterIndicatorsEnemies + data.ShowCharacterIndicatorsTeammates,
         [&data](int option) {
             // Unpacks the option again: for 2, 2 / 2 = 1 turns enemies on and 2 % 2 = 0 turns
             // teammates off.
             data.ShowCharacterIndicatorsEnemies = option / 2 == 1;
             data.ShowCharacterIndicatorsTeammates = option % 2 == 1;
         });
}

void SettingsWindowPresenter::SubscribeSensitivity() {
    shell::SensitivitySettingsData& look = _settings.Data().SensitivitySettings;
    // Links a slider to the setting it changes and to the value that the reset button restores.
    struct Row {
        Slider& slider;
        float& value;
        float usual;
    };
    // A newly created settings object supplies the default values, so they needn't be repeated
    // here.
    const shell::SensitivitySettingsData usual = shell::GameSettingsData().SensitivitySettings;
    for (const Row& row : {Row{view.hipsSensitivity, look.HipsSensitivity, usual.HipsSensitivity},
                           {view.aimingSensitivity, look.AimingSensitivity, usual.AimingSensitivity},
                           {view.sniperSensitivity, look.SniperAimingSensitivity, usual.SniperAimingSensitivity}}) {
        // Refers to the field in the settings data, not to `row`, which is gone after the loop.
        Bind(row.slider, row.value, [&value = row.value](float changed) { value = changed; });
        // Each pass adds one handler to the same button, so a single click resets all three
        // sliders. Copying `row` is enough, because its reference still leads to the slider.
        view.reset.OnClick.Subscribe(subscribed, [row] { row.slider.SetValue(row.usual); });
    }
}

// The current option is selected before the handler is added, so merely showing a stored value
// neither calls `set` nor saves.
void SettingsWindowPresenter::Bind(Choice& choice, int current, std::function<void(int)> set) {
    choice.Select(current);
    choice.OnChanged.Subscribe(subscribed, [this, set = std::move(set)](int option) {
        set(option);
        // Must follow `set`, or the previous value would be saved.
        SaveSettings();
    });
}

// Works like the overload for choices, with a number instead of an option. Each change that the
// slider reports is saved, not just the final one.
void SettingsWindowPresenter::Bind(Slider& slider, float current, std::function<void(float)> set) {
    slider.SetValue(current);
    slider.OnChanged.Subscribe(subscribed, [this, set = std::move(set)](float value) {
        set(value);
        SaveSettings();
    });
}

// Saves both stores, because `Bind` doesn't know whether a setter changed the audio or the other
// settings.
void SettingsWindowPresenter::SaveSettings() {
    _audio.Save();
    _settings.Save();
}

} // namespace menu
