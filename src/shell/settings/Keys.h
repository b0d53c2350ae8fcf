#pragma once

#include "core/text/LocalisedText.h"
#include "platform/input/Input.h"

#include <optional>
#include <string>
#include <vector>

namespace shell {

/// The actions that have keys in a match. The table in Keys.cpp assigns the keys.
enum class KeyAction {
    Forward,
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
    SwitchWeapon,
    PickUpWeapon,
    DropWeapon,
    Fists,
    Melee,
    Consumable,
    Ability,
    SwitchCamera,
    Pause,
    Count
};

/// Whether a key for this action is held down, on the given device or, without one, on any device. Mouse buttons only
/// count while the mouse is captured; otherwise they click on the UI.
bool IsDown(const platform::Input& input, KeyAction action, std::optional<platform::InputDevice> device = {});
/// Whether a key for this action has been pressed since the last frame. Devices and mouse buttons are treated as in
/// IsDown.
bool WasPressed(const platform::Input& input, KeyAction action, std::optional<platform::InputDevice> device = {});
/// Returns 1 if the key for the first action is held, -1 if the key for the second is, and 0 if neither is. If both are
/// held, the key pressed last counts, so that players turn back at once while they change fingers.
float Direction(const platform::Input& input, KeyAction positive, KeyAction negative);

/// Returns the key's name for display. It is empty for touch control, and if the device has no key for the action.
std::string GetKeyName(KeyAction action, platform::InputDevice device);
/// Returns the key's name followed by spaces, to be put in front of an action's name. It is empty if there is no key.
std::string GetKeyPrefix(KeyAction action, platform::InputDevice device);

/// An action and its keys, for display.
struct KeyLine {
    core::LocalisedText keys;
    const char* label; // localisation key
};
/// Returns all actions available on a device, for the list of controls.
std::vector<KeyLine> KeyLines(platform::InputDevice device);

} // namespace shell
