/*
 * Lays out the settings as tabbed pages and declares the presenter that ties their controls to the
 * game's settings, sound and language. The view builds its widgets in member initialisers, which
 * run in order of declaration, so a parent such as `frame` or `fingers` must stand above whatever
 * is placed in it. Values pass through the presenter's Bind, which shows the current one, then
 * calls a setter and saves after each change. The same window serves the menu and a match: the
 * exit buttons belong to a match, while signing in to cloud saves belongs outside it.
 */
#pragma once

#include "match/ABTestConfig.h"
#include "menu/Widgets.h"
#include "platform/host/Host.h"
#include "platform/ui/widgets/Tabs.h"
#include "shell/audio/Sounds.h"
#include "shell/language/Translator.h"
#include "shell/notifications/Notifications.h"
#include "shell/saves/CloudSaves.h"
#include "shell/settings/Settings.h"
#include "shell/windows/WindowBases.h"
#include "shell/windows/WindowsController.h"

namespace menu {

// Formats slider values from 0 to 1. It differs from core::Percent, which is given whole
// percentages such as 50 for the render scale.
std::string Percent(float value);
// Formats the sensitivity sliders, whose values run from 0.01 to 3.
std::string Multiplier(float value);

/// The settings, with one tab per topic.
class SettingsWindowView final : public shell::AWindowView {
public:
    using AWindowView::AWindowView;

    /// Opens the window with its first tab.
    void Show() override;
    /// Shows the controls for the current input device: touch settings, or a list of keys or gamepad buttons.
    void ShowDevice(platform::InputDevice device);

    Rectangle& frame = AddFrame(window);
    // Shares the top right corner with `matchStatus`, so the two would overlap if both were
    // visible.
    Button& close = AsBackButton(
        AddButton(frame, Placement::At({1, 1}, {150, Style::ControlHeight}, {-Margin, -14}), "Windows/Back", "left"));
    // Must be declared before the first page, because AddPage also adds a tab here.
    platform::Tabs& tabs = AddTabs(frame, Placement::Top(Style::ControlHeight, Margin, HeaderHeight));

    Stack& general = AddPage("Windows/Settings.General");
    Slider& soundVolume = AddSliderRow(general, "Windows/Settings.Effects", 0, 1, Percent);
    Slider& musicVolume = AddSliderRow(general, "Windows/Settings.Music", 0, 1, Percent);
    // Bind identifies an option by an int, not by its caption. Reordering the options of a choice
    // therefore requires the same change wherever that int is turned into a setting.
    Choice& headphones = AddChoiceRow(general, "Windows/Settings.Headphones",
                                      {"Windows/Settings.ByItself", "Windows/Settings.Off", "Windows/Settings.On"});
    DropDown& language = AddDropDownRow(general, "Windows/Settings.Language");
    Choice& reminders = AddSwitchRow(general, "Windows/Settings.Reminders");
    Button& rename = AddButtonInRow(general, "Windows/Rename", "player"); // shows the player's name

    Stack& graphics = AddPage("Windows/Settings.Graphics");
    Choice& quality = AddChoiceRow(graphics, "Windows/Settings.Quality",
                                   {"Windows/Settings.Quality.Low", "Windows/Settings.Quality.Fair",
                                    "Windows/Settings.Quality.Good", "Windows/Settings.Quality.Best"});
    // The captions are percentages, but the presenter receives an int for the chosen option, so it
    // has to map that to a scale itself. The same goes for `fpsRate`, with 30 and 60.
    Choice& renderScale = AddChoiceRow(graphics, "Windows/Settings.RenderScale",
                                       {core::Percent(50), core::Percent(75), core::Percent(100)});
    Choice& fullScreen = AddSwitchRow(graphics, "Windows/Settings.FullScreen");
    Choice& motionBlur = AddSwitchRow(graphics, "Windows/Settings.MotionBlur");
    Choice& stepsMoveView = AddSwitchRow(graphics, "Windows/Settings.StepsMoveView");
    Choice& teammateOutlines = AddSwitchRow(graphics, "Windows/Settings.TeammateOutlines");
    Choice& fpsRate = AddChoiceRow(graphics, "Windows/Settings.FrameRate", {Plain(30), Plain(60)});

    Stack& controls = AddPage("Windows/Settings.Controls");
    // Groups the touch controls in a stack of their own, so that they can be hidden together on
    // other devices. Rows added straight to `controls`, such as `quickAttack`, stay outside this
    // group.
    Stack& fingers = AddStack(controls, Placement::Top(0), Direction::Down, RowGap);
    Choice& shooting = AddSwitchRow(fingers, "Windows/Settings.Shooting");
    Choice& fireButtons = AddChoiceRow(
        fingers, "Windows/Settings.FireButtons",
        {"Windows/Settings.FireButtons.Left", "Windows/Settings.FireButtons.Right", "Windows/Settings.Both"});
    Choice& stickVisibility =
        AddChoiceRow(fingers, "Windows/Settings.Stick",
                     {"Windows/Settings.Stick.Always", "Windows/Settings.Stick.Never", "Windows/Settings.Stick.InUse"});
    // Unlike the volumes, this slider holds the size itself, from 20 to 60, and not a fraction.
    Slider& stickSize = AddSliderRow(fingers, "Windows/Settings.StickSize", 20, 60, WholeNumber);
    Choice& quickAttack = AddChoiceRow(controls, "Windows/Settings.QuickAttack",
                                       {"Windows/Settings.ByHand", "Windows/Settings.ByItself"});
    Choice& aimAssist = AddSwitchRow(controls, "Windows/Settings.AimAssist"); // hidden for mouse and keyboard
    Choice& indicators = AddChoiceRow(controls, "Windows/Settings.Names",
                                      {"Windows/Settings.Names.None", "Windows/Settings.Names.Team",
                                       "Windows/Settings.Names.Enemies", "Windows/Settings.Both"});
    // Both lists are created along with the view, and ShowDevice only has to choose between them.
    Rectangle& keys = AddKeys(controls, platform::InputDevice::Keys);
    Rectangle& padKeys = AddKeys(controls, platform::InputDevice::Pad);

    Stack& sensitivity = AddPage("Windows/Settings.Sensitivity");
    // The lower limit is 0.01 rather than 0, so that a player can't turn looking around off
    // completely.
    Slider& hipsSensitivity = AddFineSliderRow(sensitivity, "Windows/Settings.Looking", 0.01f, 3, Multiplier);
    Slider& aimingSensitivity = AddFineSliderRow(sensitivity, "Windows/Settings.Aiming", 0.01f, 3, Multiplier);
    Slider& sniperSensitivity = AddFineSliderRow(sensitivity, "Windows/Settings.Scope", 0.01f, 3, Multiplier);
    Button& reset = AddRowButton(AddButtonRow(sensitivity), "Windows/Settings.Reset", "undo");

    Text& version = AddText(frame, Placement::At({0, 0}, {360, Style::ControlHeight}, {Margin, 20}), "",
                            TextOf(Style::Small), Style::FaintTextColor);
    /// Signs in to cloud saves. Hidden in a match, and if cloud saves aren't available.
    Button& signIn =
        AddButton(frame, Placement::At({1, 0}, {420, Style::ControlHeight}, {-Margin, 20}), "Windows/Settings.SignIn");
    /// The match status, and the buttons for resuming and leaving. Only visible in a match.
    Text& matchStatus = AddText(frame, Placement::At({1, 1}, {560, HeaderHeight}, {-Margin, 0}), "",
                                {.font = &platform::Font::Bold(), .size = Style::Body, .align = platform::Align::End});
    // Holds both exit buttons, so hiding this stack hides them together.
    Stack& exits = AddExits(frame);
    Button& leave = AddRowButton(exits, "Windows/Settings.Leave", "exit", ButtonKind::Danger);
    Button& resume = AsBackButton(AddRowButton(exits, "Windows/Settings.GoOn", "play", ButtonKind::Main));

private:
    static constexpr float Margin = 32;
    // The strip above the tabs: `tabs` starts this far below the top, and `matchStatus` is exactly
    // this high.
    static constexpr float HeaderHeight = 80;
    static constexpr float RowGap = 8;

    // This and the other static helpers don't depend on the view object, so member initialisers
    // can call them while the view is still being built.
    static std::string WholeNumber(float value);
    // Lets a setting be hidden together with its caption, which belongs to the row and not to the
    // control.
    static platform::SceneObject& RowOf(const platform::Control& control);
    // Returns a Choice, so on/off settings go through the same int version of Bind as settings
    // with several options.
    static Choice& AddSwitchRow(Stack& column, const LocalisedText& caption);
    static Rectangle& AddKeys(Stack& column, platform::InputDevice device);
    static Rectangle& AddFrame(Rectangle& window);
    static Stack& AddExits(Rectangle& frame);
    /// Adds a page and its tab.
    Stack& AddPage(const LocalisedText& caption);
};

/// Every change takes effect immediately and is saved.
class SettingsWindowPresenter : public core::Extends<shell::AWindowPresenter<SettingsWindowView>> {
public:
    // `build` and `canvas` get no field in this class, so whatever depends on them must be settled
    // during construction. The last three parameters may be null.
    SettingsWindowPresenter(shell::CanvasProvider& canvas, shell::WindowsController& windows, platform::Host& host,
                            shell::IGameSettingsProvider& settings, shell::IAudioSettingsController& audio,
                            shell::ITranslator& translator, const match::ABTestConfig& build,
                            const shell::ILocalPlayerProfileStorage& profile,
                            shell::NotificationEventObserver& reminders, shell::CloudSavesService* saves,
                            shell::ProgressRestoreController* restore, shell::CurrencyChangeSaver* saver);

    void Subscribe() override;
    void Unsubscribe() override;

protected:
    // Open to derived presenters, since this class, unlike its view, isn't final.
    shell::WindowsController& windows;

private:
    void SubscribeGeneral();
    // Depends on the three cloud save pointers, so they must be checked for null before use.
    void SubscribeSavedGames();
    core::Routine SignIn();
    /// Keeps the sign-in button up to date, because signing in and saving take a while.
    core::Routine ShowSignIn();
    void SubscribeGraphics();
    void SubscribeControls();
    void SubscribeSensitivity();
    /// Shows the current value. Calls `set` and saves the settings after each change.
    void Bind(Choice& choice, int current, std::function<void(int)> set);
    // The value is on the slider's own scale, for example 0 to 1 for a volume but 20 to 60 for the
    // stick size. `current` has to be on that scale too.
    void Bind(Slider& slider, float current, std::function<void(float)> set);
    void SaveSettings();

    // The references aren't owned and must outlive the presenter.
    platform::Host& _host;
    shell::IGameSettingsProvider& _settings;
    shell::IAudioSettingsController& _audio;
    shell::ITranslator& _translator;
    // Const, so the player's name can be read here but not changed through this field.
    const shell::ILocalPlayerProfileStorage& _profile;
    shell::NotificationEventObserver& _reminders;
    shell::CloudSavesService* _saves; // null in a match, like the next two
    shell::ProgressRestoreController* _restore;
    shell::CurrencyChangeSaver* _saver;
};

} // namespace menu
