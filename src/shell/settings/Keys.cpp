/*
 * Ties the actions of a match to their keys in one table, and answers from it both whether an
 * action is triggered and what its keys are called on screen. IsDown and WasPressed share Any and
 * differ only in the test they hand it, while Direction compares the order of presses. The display
 * functions find a row, let TextFor name its first key, and KeyLines walks the whole table in
 * order. A changed binding therefore changes its displayed name too, except for walking with the
 * gamepad stick, whose name is fixed in TextFor.
 */
#include "shell/settings/Keys.h"

#include "core/Errors.h"
#include "core/text/Format.h"
#include "platform/host/Keyboard.h"

#include <algorithm>
#include <initializer_list>
#include <utility>

namespace shell {

using platform::InputDevice;
using platform::Key;

namespace {

/// An action and its alternative keys. Consecutive rows with the same label share a line in the settings.
struct KeyRow {
    KeyAction action;
    const char* label; // localisation key
    // The first key is the one shown to players; further ones work but are never named.
    std::initializer_list<Key> keys;
    std::initializer_list<Key> padKeys;

    // A device other than these two gets an empty list, which the display functions treat as
    // having no key.
    std::initializer_list<Key> Of(InputDevice device) const {
        return device == InputDevice::Keys ? keys : device == InputDevice::Pad ? padKeys : std::initializer_list<Key>();
    }
};

// The order here is also the order of the list of controls. Rows with the same label must stay
// together, or KeyLines shows the label twice. A new action needs a row even if it has no keys,
// since RowOf throws without one.
constexpr KeyRow Rows[] = {
    {KeyAction::Forward, "Windows/Keys.Walk", {Key::W}, {}}, // on a gamepad, the left stick
    {KeyAction::Left, "Windows/Keys.Walk", {Key::A}, {}},
    {KeyAction::Back, "Windows/Keys.Walk", {Key::S}, {}},
    {KeyAction::Right, "Windows/Keys.Walk", {Key::D}, {}},
    {KeyAction::Shoot, "Windows/Keys.Shoot", {Key::MouseLeft}, {Key::PadRightTrigger}},
    {KeyAction::Aim, "Windows/Keys.Aim", {Key::MouseRight}, {Key::PadLeftTrigger}},
    {KeyAction::FireMode, "Windows/Keys.FireMode", {Key::B}, {}},
    {KeyAction::Jump, "Windows/Keys.Jump", {Key::Space}, {Key::PadAccept}},
    {KeyAction::Sprint, "Windows/Keys.Sprint", {Key::Shift}, {Key::PadLeftStick}},
    {KeyAction::Fly, "Windows/Keys.Jetpack", {Key::F}, {Key::PadRightStick}},
    {KeyAction::Reload, "Windows/Keys.Reload", {Key::R}, {Key::PadWest}},
    {KeyAction::FirstWeapon, "Windows/Keys.Weapons", {Key::Digit1}, {}},
    {KeyAction::SecondWeapon, "Windows/Keys.Weapons", {Key::Digit2}, {}},
    {KeyAction::SwitchWeapon, "Windows/Keys.Weapons", {}, {Key::PadNorth}},
    {KeyAction::PickUpWeapon, "Windows/Keys.Take", {Key::E}, {Key::PadUp, Key::PadDown, Key::PadLeft, Key::PadRight}},
    {KeyAction::DropWeapon, "Windows/Keys.ThrowAway", {Key::Digit3}, {}},
    {KeyAction::Fists, "Windows/Keys.Fists", {Key::Digit4}, {}},
    {KeyAction::Melee, "Windows/Keys.Strike", {Key::C}, {Key::PadBack}},
    {KeyAction::Consumable, "Windows/Keys.Use", {Key::G}, {Key::PadRightShoulder}},
    {KeyAction::Ability, "Windows/Keys.Ability", {Key::Q}, {Key::PadLeftShoulder}},
    {KeyAction::SwitchCamera, "Windows/Keys.View", {Key::V}, {Key::PadView}},
    {KeyAction::Pause, "Windows/Keys.Pause", {Key::Escape}, {Key::PadMenu}}};

const KeyRow& RowOf(KeyAction action) {
    const auto* row = std::ranges::find(Rows, action, &KeyRow::action);
    if (row == std::end(Rows)) {
        throw core::KeyNotFoundError("An action is missing from the table of keys.");
    }
    return *row;
}

template <class F>
bool Any(const platform::Input& input, KeyAction action, std::optional<InputDevice> device, F is) {
    // Without a device, both lists are searched, because an empty optional is unequal to either
    // value.
    const KeyRow& row = RowOf(action);
    const auto counts = [&](Key key) { return is(key) && (!IsMouseButton(key) || input.IsMouseCaptured()); };
    return (device != InputDevice::Pad && std::ranges::any_of(row.keys, counts)) ||
           (device != InputDevice::Keys && std::ranges::any_of(row.padKeys, counts));
}

/// Names of keys. Those with a slash are localisation keys; the others are the same in every language.
constexpr std::pair<Key, const char*> Names[] = {{Key::MouseLeft, "Windows/Keys.LeftClick"},
                                                 {Key::MouseRight, "Windows/Keys.RightClick"},
                                                 {Key::Space, "Windows/Keys.Space"},
                                                 {Key::Shift, "Windows/Keys.Shift"},
                                                 {Key::Escape, "Esc"},
                                                 {Key::PadAccept, "A"},
                                                 {Key::PadBack, "B"},
                                                 {Key::PadWest, "X"},
                                                 {Key::PadNorth, "Y"},
                                                 {Key::PadLeftShoulder, "LB"},
                                                 {Key::PadRightShoulder, "RB"},
                                                 {Key::PadLeftTrigger, "LT"},
                                                 {Key::PadRightTrigger, "RT"},
                                                 {Key::PadUp, "Windows/Pad.Cross"},
                                                 {Key::PadLeftStick, "Windows/Pad.PressLeft"},
                                                 {Key::PadRightStick, "Windows/Pad.PressRight"},
                                                 {Key::PadMenu, "Windows/Pad.Menu"},
                                                 {Key::PadView, "Windows/Pad.View"}};

core::LocalisedText TextFor(Key key) {
    // The comparisons rely on the order of platform::Key: letters first, then the digits from 0 to
    // 9, then the rest. Digit3 becomes 3 by subtracting Digit0.
    if (key <= Key::Z) {
        return core::Plain(platform::CharacterOn(key));
    }
    if (key <= Key::Digit9) {
        return core::Plain(static_cast<int>(key) - static_cast<int>(Key::Digit0));
    }
    // Only keys that come first in some row need a name. PadDown has none, for example, because
    // picking up a weapon is shown by PadUp, whose name stands for the whole cross.
    const auto* row = std::ranges::find(Names, key, &std::pair<Key, const char*>::first);
    if (row == std::end(Names)) {
        throw core::KeyNotFoundError(core::Format("The key {0} has no name.", static_cast<int>(key)));
    }
    const bool isWord = std::string_view(row->second).find('/') != std::string_view::npos;
    return isWord ? core::LocalisedText(row->second) : core::Plain(row->second);
}

/// Returns the name of an action's key: the first if there are several, empty if there are none.
core::LocalisedText TextFor(const KeyRow& row, InputDevice device) {
    // The row has no gamepad keys, as the stick isn't a key. Without this case, walking would be
    // missing from the gamepad's list of controls.
    if (row.action == KeyAction::Forward && device == InputDevice::Pad) {
        return "Windows/Pad.LeftStick";
    }
    const std::initializer_list<Key> keys = row.Of(device);
    return keys.size() == 0 ? core::LocalisedText() : TextFor(*keys.begin());
}

} // namespace

bool IsDown(const platform::Input& input, KeyAction action, std::optional<InputDevice> device) {
    return Any(input, action, device, [&](Key key) { return input.IsDown(key); });
}

bool WasPressed(const platform::Input& input, KeyAction action, std::optional<InputDevice> device) {
    return Any(input, action, device, [&](Key key) { return input.WasPressed(key); });
}

float Direction(const platform::Input& input, KeyAction positive, KeyAction negative) {
    // Takes the latest press among an action's alternative keys, or 0 if it has none. Gamepad keys
    // aren't considered.
    const auto lastPress = [&](KeyAction action) {
        int64_t last = 0;
        for (const Key key : RowOf(action).keys) {
            last = std::max(last, input.PressNumber(key));
        }
        return last;
    };
    // Only the sign matters: press numbers 7 and 4 differ by 3 and give 1, 4 and 7 give -1, and
    // equal numbers give 0.
    const int64_t difference = lastPress(positive) - lastPress(negative);
    return static_cast<float>((difference > 0) - (difference < 0));
}

std::string GetKeyName(KeyAction action, InputDevice device) {
    return TextFor(RowOf(action), device).ToText();
}

std::string GetKeyPrefix(KeyAction action, InputDevice device) {
    const std::string key = GetKeyName(action, device);
    // Without a key there are no spaces either, so the action's name isn't indented.
    return key.empty() ? key : key + "   ";
}

std::vector<KeyLine> KeyLines(InputDevice device) {
    std::vector<KeyLine> lines;
    for (const KeyRow& row : Rows) {
        const core::LocalisedText keys = TextFor(row, device);
        // Skipped rows don't end a group, since the next row is compared with the last line added,
        // not with the last row. On a gamepad, the three other walking rows are dropped here and
        // the stick's line remains.
        if (keys.IsEmpty()) {
            continue;
        }
        // Compares the characters, not the pointers, as equal literals may have different
        // addresses.
        if (!lines.empty() && std::string_view(lines.back().label) == row.label) {
            // The four walking rows grow into "W  A  S  D" this way. Joining needs the finished
            // text of both names, so the result is plain text and no longer a localisation key.
            lines.back().keys = core::Plain(lines.back().keys.ToText() + "  " + keys.ToText());
        } else {
            lines.push_back({keys, row.label});
        }
    }
    return lines;
}

} // namespace shell
