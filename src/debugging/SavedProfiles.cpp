/*
 * Keeps a list of player data as JSON texts in the settings. The constructor reads the list once;
 * after that, Add and Remove change the copy in memory and write the whole list back.
 */
#include "debugging/SavedProfiles.h"

#include "shell/saves/CloudSaves.h"
#include "storage/StoredRecords.h"

namespace debugging {

using TextList = core::ListContainer<std::string>;

SavedProfiles::SavedProfiles(storage::StoredSettings& settings) : _settings(settings) {
    const std::string* stored = _settings.Find(Key);
    if (!stored) {
        return;
    }
    try {
        const core::JsonValue root = core::ParseJson(*stored, Key);
        const auto list = core::JsonNode(root, Key).Find("List");
        if (!list || !list->IsList()) {
            // Text without a list counts as damaged and not as empty, so it is backed up before a
            // later Save could overwrite it.
            throw core::FormatError("The list of saved profiles is missing.");
        }
        for (const std::string& text : core::FromJson<TextList>(*stored, Key).List) {
            _profiles.push_back({text, shell::PlayerDataController::Read(text)});
        }
    } catch (const std::exception& error) {
        core::Logger::LogException(error);
        MoveToBackup(*stored);
    }
}

void SavedProfiles::MoveToBackup(const std::string& list) {
    int number = 1;
    const auto name = [&] { return core::Format("{0}.damaged{1}", Key, number); };
    while (_settings.Find(name())) {
        ++number;
    }
    // The copy is made before Key is deleted, as the list refers to the text found under it.
    _settings.Set(name(), list);
    _settings.Delete(Key);
    _settings.Save();
}

void SavedProfiles::Add(const shell::PlayerData& data) {
    _profiles.push_back({storage::ToStoredText(data), data});
    Save();
}

void SavedProfiles::Remove(size_t index) {
    _profiles.erase(_profiles.begin() + static_cast<std::ptrdiff_t>(index));
    Save();
}

void SavedProfiles::Save() {
    TextList list;
    for (const Profile& profile : _profiles) {
        // Writes the original text, so entries whose Data couldn't be read survive unchanged.
        list.List.push_back(profile.Text);
    }
    _settings.Set(Key, storage::ToStoredText(list));
    _settings.Save();
}

} // namespace debugging
