/*
 * Answers for game settings, camera choice and player profile from plain members in memory. A
 * setter's new value is what the matching getter gives from then on, and nothing is written to
 * disk.
 */
#pragma once

#include "shell/settings/Settings.h"

namespace sandbox {

/// Keeps the settings as long as the program runs.
class SettingsStandIn final
    : public core::Implements<shell::IGameSettingsProvider, shell::ICameraSettings, shell::ILocalPlayerProfileStorage> {
public:
    // Gives out the data itself, so a change through this reference counts at once, without
    // Save().
    shell::GameSettingsData& Data() override { return _data; }
    void Save() override {}
    std::string DefaultCamera() const override { return _camera; }
    // Views writes the camera's id here before it switches to the default camera.
    void SetDefaultCamera(const std::string& id) override { _camera = id; }
    const std::string& PlayerNickname() const override { return _profile.PlayerNickname; }
    void SetPlayerNickname(const std::string& nickname) override { _profile.PlayerNickname = nickname; }
    const std::string& SkinName() const override { return _profile.SkinName; }
    void SetSkinName(const std::string& name) override { _profile.SkinName = name; }
    inventory::ERarity SkinRarity() const override { return _profile.SkinRarity; }
    void SetSkinRarity(inventory::ERarity rarity) override { _profile.SkinRarity = rarity; }
    bool PlayerIsTester() const override { return false; }

private:
    shell::GameSettingsData _data{.QualitySettings = 2};
    shell::PlayerProfileData _profile{"Ada", "Player"};
    std::string _camera = "FPS";
};

} // namespace sandbox
