#pragma once

#include "shell/settings/Settings.h"

namespace sandbox {

/// Keeps the settings as long as the program runs.
class SettingsStandIn final : public core::Implements<shell::IGameSettingsProvider, shell::ICameraSettings> {
public:
    shell::GameSettingsData& Data() override { return _data; }
    void Save() override {}
    std::string DefaultCamera() const override { return _camera; }
    void SetDefaultCamera(const std::string& id) override { _camera = id; }

private:
    shell::GameSettingsData _data{.QualitySettings = 2};
    std::string _camera = "FPS";
};

} // namespace sandbox
