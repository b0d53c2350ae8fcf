#pragma once

#include "core/collections/Dictionary.h"

#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <utility>

namespace storage {

/// Plain texts by key, in one file of the player's device. Whoever reads it at any moment, even after a power cut,
/// finds a whole one. A second file beside it holds the same, and serves in its place when the first one is damaged.
class StoredSettings final {
public:
    /// What the program has found at its start.
    enum class ELoadProblem {
        None,
        Restored, // from the second file
        Lost      // both were damaged: all begins anew
    };

    /// Keeps nothing beyond the program, and isn't meant to.
    StoredSettings();
    /// The file may be missing. Without a path, as of a user who has no folder, all is lost with the program. An error
    /// while another program has the folder.
    explicit StoredSettings(std::filesystem::path file);
    /// Waits until the last text is written.
    ~StoredSettings();

    /// Null when the key is absent.
    const std::string* Find(const std::string& key) const { return _values.Find(key); }
    void Set(const std::string& key, const std::string& text) { _values.Set(key, text); }
    void Delete(const std::string& key) { _values.Remove(key); }
    void Clear() { _values.Clear(); }

    /// Has another thread write the files. What it can't write is logged, and tried again with the next call.
    void Save();
    /// Waits until the first of the files holds what was saved last, but not for a disk that hangs.
    void WaitUntilSaved();
    /// The last text could not be written, or none may be: a file that can't be opened now may still hold everything.
    bool IsLosingData() const;
    /// Whether it is meant to outlive the program.
    bool HasFile() const { return !_file.empty(); }
    /// Answers once, for the player is told once.
    ELoadProblem TakeLoadProblem() { return std::exchange(_damage, ELoadProblem::None); }

    using Values = core::Dictionary<std::string, std::string>;
    const Values& All() const { return _values; }

private:
    class FolderLock;
    class Writer;

    void Load();
    /// Reads a file; nothing when there is none, or none that can be read now.
    std::optional<std::string> ReadText(const std::filesystem::path& file);
    /// Loads the values of a file. False when there is nothing, or nothing whole.
    bool LoadFrom(const std::filesystem::path& file, bool needsChecksum);
    /// Sets a damaged file aside under a name of its own, where whoever knows how may still look into it.
    void SetAside(const std::filesystem::path& file, const std::string& reason);

    std::filesystem::path _file;
    bool _isLocked = false; // there is no place for it, or what is there must not be replaced
    ELoadProblem _damage = ELoadProblem::None;
    std::unique_ptr<FolderLock> _lock;
    Values _values;
    std::unique_ptr<Writer> _writer; // from the first save on
};

/// A file of the game in the user's own folder, also where the environment doesn't name that; empty when the user has
/// none.
std::filesystem::path UserFile(const std::string& name);

} // namespace storage
