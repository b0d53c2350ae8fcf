#pragma once

#include "core/text/Format.h"

#include <boost/describe.hpp>

#include <cstdint>
#include <string>

namespace match {

/// A setting that a remote service can change by name.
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

/// Settings that differ between groups of players in A/B tests.
struct ABTestSettings {
    static constexpr std::string_view Unused[] = {"UseFireIconAtApplicationName", "FireIconCode"};

    StringSettingEntity ABTestName{"ABTestName"};
    BoolSettingEntity CampShowBattleMenuActive{"CampShowBattleMenuActive"};
    BoolSettingEntity BattlemenuGFBattlesUnlockActive{"BattlemenuGFBattlesUnlockActive"};
    IntSettingEntity BattlemenuGFBattlesUnlockAmount{"BattlemenuGFBattlesUnlockAmount"};
    StringSettingEntity InventoryModelId{"InventoryModelId"};
    std::string VersionCode = "1"; // an integer that increases with each version
};
BOOST_DESCRIBE_STRUCT(ABTestSettings, (),
                      (ABTestName, CampShowBattleMenuActive, BattlemenuGFBattlesUnlockActive,
                       BattlemenuGFBattlesUnlockAmount, InventoryModelId, VersionCode))

/// Build information as an app store shows it.
struct CurrentBuildSettings {
    static constexpr size_t Unlisted = 1; // the number of fields that aren't part of the record: only Version

    std::string ApplicationIdentifier = "fracas";
    std::string Version;                // filled in by the program
    bool IsManagedRuntimeBuild = false; // false: native code
    int32_t BundleVersionCode = 1;
    bool UseAPKExpansionFiles = false; // the store delivers the game's large files separately

    std::string ToText() const {
        return core::Format("Application identifier: {0}; Version: {1}; Scripting Backend: {2}; Bundle version code: "
                            "{3}; ExpansionFile: {4};",
                            ApplicationIdentifier, Version, IsManagedRuntimeBuild ? "Managed" : "Native",
                            BundleVersionCode, UseAPKExpansionFiles ? "+" : "-");
    }
};
BOOST_DESCRIBE_STRUCT(CurrentBuildSettings, (),
                      (ApplicationIdentifier, IsManagedRuntimeBuild, BundleVersionCode, UseAPKExpansionFiles))

/// The record "ABTestConfig": the settings for A/B tests, and information about this build.
struct ABTestConfig {
    static constexpr const char* ConfigName = "ABTestConfig";

    ABTestSettings Settings;
    CurrentBuildSettings BuildSettings;
};
BOOST_DESCRIBE_STRUCT(ABTestConfig, (), (Settings, BuildSettings))

} // namespace match
