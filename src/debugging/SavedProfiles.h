#pragma once

#include "shell/saves/PlayerData.h"
#include "storage/StoredSettings.h"

namespace debugging {

/// What players had reached when a tester kept it, on this device. What can't be read any more stays in the list.
class SavedProfiles final {
public:
    struct Profile {
        std::string Text; // JSON
        std::optional<shell::PlayerData> Data;
    };

    /// A list that can't be read is set aside.
    explicit SavedProfiles(storage::StoredSettings& settings);

    /// The oldest first.
    const std::vector<Profile>& All() const { return _profiles; }
    void Add(const shell::PlayerData& data);
    void Remove(size_t index);

private:
    static constexpr const char* Key = "PlayerDataDebugPanelData";

    void SetAside(const std::string& list);
    void Save();

    storage::StoredSettings& _settings;
    std::vector<Profile> _profiles;
};

} // namespace debugging
