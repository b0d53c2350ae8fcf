#pragma once

#include "shell/saves/PlayerData.h"
#include "storage/StoredSettings.h"

namespace debugging {

/// Player data that testers have saved on this device. Entries that can't be read stay in the list.
class SavedProfiles final {
public:
    struct Profile {
        std::string Text; // JSON
        std::optional<shell::PlayerData> Data;
    };

    /// Loads the list. An unreadable list is moved to another key.
    explicit SavedProfiles(storage::StoredSettings& settings);

    /// Returns the profiles, oldest first.
    const std::vector<Profile>& All() const { return _profiles; }
    void Add(const shell::PlayerData& data);
    void Remove(size_t index);

private:
    static constexpr const char* Key = "PlayerDataDebugPanelData";

    void MoveToBackup(const std::string& list);
    void Save();

    storage::StoredSettings& _settings;
    std::vector<Profile> _profiles;
};

} // namespace debugging
