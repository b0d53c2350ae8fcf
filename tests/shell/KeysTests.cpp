/*
 * Checks the key bindings by going through all keys and actions, so new enum values are covered
 * without changing the loops. One test presses keys one at a time and counts the actions they
 * trigger, the other asks for the names shown to the player per device.
 */
#include "shell/settings/Keys.h"

#include <gtest/gtest.h>

namespace {

using platform::InputDevice;
using platform::Key;
using shell::KeyAction;

constexpr int Uses = static_cast<int>(KeyAction::Count);

TEST(Keys, TriggerAtMostOneActionEach) {
    for (int key = 0; key < static_cast<int>(Key::Count); ++key) {
        // A fresh input for each key, so that no key pressed earlier is still down.
        platform::Input input;
        input.CaptureMouse(true);
        input.SetKey(static_cast<Key>(key), true);
        int does = 0;
        for (int action = 0; action < Uses; ++action) {
            does += IsDown(input, static_cast<KeyAction>(action));
        }
        // Zero is fine, since a key may be unused.
        EXPECT_LE(does, 1) << key;
    }
}

TEST(Keys, HaveNamesExceptOnTouchScreens) {
    for (int action = 0; action < Uses; ++action) {
        const auto isRead = [&](InputDevice device) {
            return !GetKeyName(static_cast<KeyAction>(action), device).empty();
        };
        // A name on one of the two devices is enough.
        EXPECT_TRUE(isRead(InputDevice::Keys) || isRead(InputDevice::Pad)) << action;
        EXPECT_FALSE(isRead(InputDevice::Touch)) << action;
    }
    // These lines rely on the movement keys being the first entry for both devices.
    EXPECT_EQ(shell::KeyLines(InputDevice::Keys)[0].keys, core::LocalisedText(core::Plain("W  A  S  D")));
    EXPECT_EQ(shell::KeyLines(InputDevice::Pad)[0].keys, core::LocalisedText("Windows/Pad.LeftStick"));
    EXPECT_EQ(GetKeyPrefix(KeyAction::PickUpWeapon, InputDevice::Keys), "E   ");
}

} // namespace
