#pragma once

#include "core/collections/Dictionary.h"

#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <utility>

namespace storage {

/// Strings by key, saved in a file on this device. The file is always complete, even after a power cut. A second file
/// with the same contents replaces it if it is damaged.
class StoredSettings final {
public:
    /// The result of loading the settings.
    enum class ELoadProblem {
        None,
        Restored, // from the second copy of the file
        Lost      // no intact file was left, so all settings are gone
    };

    /// Creates settings that are never saved.
    StoredSettings();
    /// Loads the file if it exists. An empty path means that the user has no home folder, so nothing can be saved.
    /// Throws if another running instance of the game uses the folder.
    explicit StoredSettings(std::filesystem::path file);
    /// Waits until the last save is written.
    ~StoredSettings();

    /// Returns null if the key is missing.
    const std::string* Find(const std::string& key) const { return _values.Find(key); }
    void Set(const std::string& key, const std::string& text) { _values.Set(key, text); }
    void Delete(const std::string& key) { _values.Remove(key); }
    void Clear() { _values.Clear(); }

    /// Writes the files on another thread. Errors are logged, and the next call tries again.
    void Save();
    /// Waits up to one second for the last save to be written to the main file. The second copy may take longer.
    void WaitUntilSaved();
    /// Whether the last save failed, or saving is disabled. It is disabled if the user has no home folder, and if an
    /// existing file can't be read or renamed: the file may still be intact and must not be replaced.
    bool IsLosingData() const;
    /// Whether the settings have a file. False if they are never saved, or if the user has no home folder.
    bool HasFile() const { return !_file.empty(); }
    /// Returns the problem found while loading, but only once, so that the player isn't informed twice.
    ELoadProblem TakeLoadProblem() { return std::exchange(_damage, ELoadProblem::None); }

    using Values = core::Dictionary<std::string, std::string>;
    const Values& All() const { return _values; }

private:
    class FolderLock;
    class Writer;

    void Load();
    /// Returns nullopt if the file is missing or unreadable. An unreadable file also disables saving.
    std::optional<std::string> ReadText(const std::filesystem::path& file);
    /// Loads the values of a file. Returns false if it is missing or damaged.
    bool LoadFrom(const std::filesystem::path& file, bool needsChecksum);
    /// Renames a damaged file, so that someone may still recover its contents.
    void RenameDamagedFile(const std::filesystem::path& file, const std::string& reason);

    std::filesystem::path _file;
    bool _isLocked = false; // never save: there is no folder, or an existing file must not be replaced
    ELoadProblem _damage = ELoadProblem::None;
    std::unique_ptr<FolderLock> _lock;
    Values _values;
    std::unique_ptr<Writer> _writer; // created by the first save
};

/// Returns the path of one of the game's files in the user's data folder, even if the environment variables for it
/// aren't set. Empty if the user has no home folder.
std::filesystem::path UserFile(const std::string& name);

} // namespace storage
