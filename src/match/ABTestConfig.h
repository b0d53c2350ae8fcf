#pragma once

#include <boost/describe.hpp>

#include <cstdint>
#include <string>

namespace match {

/// A value that a remote service may set under this name.
template <class T>
struct SettingEntity {
    std::string Name;
    T Value{};

    BOOST_DESCRIBE_CLASS(SettingEntity, (), (Name, Value), (), ())
};

using BoolSettingEntity = SettingEntity<bool>;
using FloatSettingEntity = SettingEntity<float>;
using IntSettingEntity = SettingEntity<int32_t>;
using StringSettingEntity = SettingEntity<std::string>;

/// What differs between groups of players, to find out what they like.
struct ABTestSettings {
    bool UseFireIconAtApplicationName = false;
    std::string FireIconCode;
    StringSettingEntity ABTestName{"ABTestName"};
    BoolSettingEntity CampShowBattleMenuActive{"CampShowBattleMenuActive"};
    BoolSettingEntity BattlemenuGFBattlesUnlockActive{"BattlemenuGFBattlesUnlockActive"};
    IntSettingEntity BattlemenuGFBattlesUnlockAmount{"BattlemenuGFBattlesUnlockAmount"};
    StringSettingEntity InventoryModelId{"InventoryModelId"};
    std::string VersionCode = "1"; // a whole number, higher with each version
};
BOOST_DESCRIBE_STRUCT(ABTestSettings, (),
                      (UseFireIconAtApplicationName, FireIconCode, ABTestName, CampShowBattleMenuActive,
                       BattlemenuGFBattlesUnlockActive, BattlemenuGFBattlesUnlockAmount, InventoryModelId, VersionCode))

/// The record "ABTestConfig".
struct ABTestConfig {
    static constexpr const char* ConfigName = "ABTestConfig";

    ABTestSettings Settings;
};
BOOST_DESCRIBE_STRUCT(ABTestConfig, (), (Settings))

} // namespace match
