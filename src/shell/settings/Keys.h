#pragma once

#include "core/text/LocalisedText.h"
#include "platform/input/Input.h"

#include <optional>
#include <string>
#include <vector>

namespace shell {

/// What one presses keys for in a match. Which ones, says the table in Keys.cpp to all who ask.
enum class KeyAction {
    Ahead,
    Left,
    Back,
    Right,
    Shoot,
    Aim,
    FireMode,
    Jump,
    Sprint,
    Fly,
    Reload,
    FirstWeapon,
    SecondWeapon,
    OtherWeapon,
    TakeWeapon,
    ThrowWeaponAway,
    Fists,
    Strike,
    Consumable,
    Ability,
    View,
    Pause,
    Count
};

/// Whether any key for that use is down, or any of one device. A mouse that shows its pointer presses what it points
/// at, and no keys.
bool IsDown(const platform::Input& input, KeyAction use, std::optional<platform::InputDevice> device = {});
/// Whether any key for that use went down since the last frame, by the rules of IsDown.
bool WasPressed(const platform::Input& input, KeyAction use, std::optional<platform::InputDevice> device = {});

/// The key's name as it is read beside what it does; empty for fingers, and where the device has no key for it.
std::string GetKeyName(KeyAction use, platform::InputDevice device);
/// The key's name before what it does, in one line.
std::string GetKeyPrefix(KeyAction use, platform::InputDevice device);

/// One thing to do, and what is pressed for it.
struct KeyLine {
    core::LocalisedText keys;
    const char* meaning; // a text's key
};
/// All that can be done with a device, for who learns it.
std::vector<KeyLine> KeyLines(platform::InputDevice device);

} // namespace shell
