#include "shell/settings/Keys.h"

#include <gtest/gtest.h>

namespace {

using platform::InputDevice;
using platform::Key;
using shell::KeyFor;

constexpr int Uses = static_cast<int>(KeyFor::Count);

TEST(Keys, EachDoesOneThing) {
    for (int key = 0; key < static_cast<int>(Key::Count); ++key) {
        platform::Input input;
        input.CaptureMouse(true);
        input.SetKey(static_cast<Key>(key), true);
        int does = 0;
        for (int use = 0; use < Uses; ++use) {
            does += IsDown(input, static_cast<KeyFor>(use));
        }
        EXPECT_LE(does, 1) << key;
    }
}

TEST(Keys, AreReadAsOnePressesThem) {
    for (int use = 0; use < Uses; ++use) {
        const auto isRead = [&](InputDevice device) { return !NameOfKey(static_cast<KeyFor>(use), device).empty(); };
        EXPECT_TRUE(isRead(InputDevice::Keys) || isRead(InputDevice::Pad)) << use;
        EXPECT_FALSE(isRead(InputDevice::Fingers)) << use;
    }
    EXPECT_EQ(shell::KeyLines(InputDevice::Keys)[0].keys, core::LocalisedText(core::Plain("W  A  S  D")));
    EXPECT_EQ(shell::KeyLines(InputDevice::Pad)[0].keys, core::LocalisedText("Windows/Pad.LeftStick"));
    EXPECT_EQ(KeyBefore(KeyFor::TakeWeapon, InputDevice::Keys), "E   ");
}

} // namespace
