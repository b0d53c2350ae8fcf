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

/// A row of keys that all do the same. Neighbours with the same meaning are one line of the settings.
struct KeyRow {
    KeyFor use;
    const char* meaning; // a text's key
    std::initializer_list<Key> keys;
    std::initializer_list<Key> padKeys;

    std::initializer_list<Key> Of(InputDevice device) const {
        return device == InputDevice::Keys ? keys : device == InputDevice::Pad ? padKeys : std::initializer_list<Key>();
    }
};

constexpr KeyRow Rows[] = {
    {KeyFor::Ahead, "Windows/Keys.Walk", {Key::W}, {}}, // on a pad by its left stick
    {KeyFor::Left, "Windows/Keys.Walk", {Key::A}, {}},
    {KeyFor::Back, "Windows/Keys.Walk", {Key::S}, {}},
    {KeyFor::Right, "Windows/Keys.Walk", {Key::D}, {}},
    {KeyFor::Shoot, "Windows/Keys.Shoot", {Key::MouseLeft}, {Key::PadRightTrigger}},
    {KeyFor::Aim, "Windows/Keys.Aim", {Key::MouseRight}, {Key::PadLeftTrigger}},
    {KeyFor::FireMode, "Windows/Keys.FireMode", {Key::B}, {}},
    {KeyFor::Jump, "Windows/Keys.Jump", {Key::Space}, {Key::PadAccept}},
    {KeyFor::Sprint, "Windows/Keys.Sprint", {Key::Shift}, {Key::PadLeftStick}},
    {KeyFor::Fly, "Windows/Keys.Jetpack", {Key::F}, {Key::PadRightStick}},
    {KeyFor::Reload, "Windows/Keys.Reload", {Key::R}, {Key::PadWest}},
    {KeyFor::FirstWeapon, "Windows/Keys.Weapons", {Key::Digit1}, {}},
    {KeyFor::SecondWeapon, "Windows/Keys.Weapons", {Key::Digit2}, {}},
    {KeyFor::OtherWeapon, "Windows/Keys.Weapons", {}, {Key::PadNorth}},
    {KeyFor::TakeWeapon, "Windows/Keys.Take", {Key::E}, {Key::PadUp, Key::PadDown, Key::PadLeft, Key::PadRight}},
    {KeyFor::ThrowWeaponAway, "Windows/Keys.ThrowAway", {Key::Digit3}, {}},
    {KeyFor::Fists, "Windows/Keys.Fists", {Key::Digit4}, {}},
    {KeyFor::Strike, "Windows/Keys.Strike", {Key::C}, {Key::PadBack}},
    {KeyFor::Consumable, "Windows/Keys.Use", {Key::G}, {Key::PadRightShoulder}},
    {KeyFor::Ability, "Windows/Keys.Ability", {Key::Q}, {Key::PadLeftShoulder}},
    {KeyFor::View, "Windows/Keys.View", {Key::V}, {Key::PadView}},
    {KeyFor::Pause, "Windows/Keys.Pause", {Key::Escape}, {Key::PadMenu}}};

const KeyRow& RowOf(KeyFor use) {
    const auto* row = std::ranges::find(Rows, use, &KeyRow::use);
    if (row == std::end(Rows)) {
        throw core::KeyNotFoundError("Something that one can press a key for is missing in the table of keys.");
    }
    return *row;
}

template <class F>
bool Any(const platform::Input& input, KeyFor use, std::optional<InputDevice> device, F is) {
    const KeyRow& row = RowOf(use);
    const auto counts = [&](Key key) { return is(key) && (!IsOfMouse(key) || input.IsMouseCaptured()); };
    return (device != InputDevice::Pad && std::ranges::any_of(row.keys, counts)) ||
           (device != InputDevice::Keys && std::ranges::any_of(row.padKeys, counts));
}

/// What has a slash is the key of a text; the rest is the same in every language.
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
    if (key <= Key::Z) {
        return core::Plain(platform::LetterOn(key));
    }
    if (key <= Key::Digit9) {
        return core::Plain(static_cast<int>(key) - static_cast<int>(Key::Digit0));
    }
    const auto* row = std::ranges::find(Names, key, &std::pair<Key, const char*>::first);
    if (row == std::end(Names)) {
        throw core::KeyNotFoundError(core::Format("The key {0} has no name.", static_cast<int>(key)));
    }
    const bool isWord = std::string_view(row->second).find('/') != std::string_view::npos;
    return isWord ? core::LocalisedText(row->second) : core::Plain(row->second);
}

/// The words of the first key, where several do the same.
core::LocalisedText TextFor(const KeyRow& row, InputDevice device) {
    if (row.use == KeyFor::Ahead && device == InputDevice::Pad) {
        return "Windows/Pad.LeftStick";
    }
    const std::initializer_list<Key> keys = row.Of(device);
    return keys.size() == 0 ? core::LocalisedText() : TextFor(*keys.begin());
}

} // namespace

bool IsDown(const platform::Input& input, KeyFor use, std::optional<InputDevice> device) {
    return Any(input, use, device, [&](Key key) { return input.IsDown(key); });
}

bool WasPressed(const platform::Input& input, KeyFor use, std::optional<InputDevice> device) {
    return Any(input, use, device, [&](Key key) { return input.WasPressed(key); });
}

std::string NameOfKey(KeyFor use, InputDevice device) {
    return TextFor(RowOf(use), device).ToText();
}

std::string KeyBefore(KeyFor use, InputDevice device) {
    const std::string key = NameOfKey(use, device);
    return key.empty() ? key : key + "   ";
}

std::vector<KeyLine> KeyLines(InputDevice device) {
    std::vector<KeyLine> lines;
    for (const KeyRow& row : Rows) {
        const core::LocalisedText keys = TextFor(row, device);
        if (keys.IsEmpty()) {
            continue;
        }
        if (!lines.empty() && std::string_view(lines.back().meaning) == row.meaning) {
            lines.back().keys = core::Plain(lines.back().keys.ToText() + "  " + keys.ToText());
        } else {
            lines.push_back({keys, row.meaning});
        }
    }
    return lines;
}

} // namespace shell
