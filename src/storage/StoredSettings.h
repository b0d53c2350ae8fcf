#pragma once

#include "core/collections/Dictionary.h"

#include <filesystem>
#include <memory>
#include <string>

namespace storage {

/// Plain texts by key, in one file of the player's device. Whoever reads it at any moment, even after a power cut,
/// finds a whole one. A file that can't be read is set aside under a name of its own, and the settings begin anew.
class StoredSettings final {
public:
    /// Without a path nothing outlives the program. An error while another program has the file's folder.
    explicit StoredSettings(std::filesystem::path file);
    /// Waits until the last text is written.
    ~StoredSettings();

    /// Null when the key is absent.
    const std::string* Find(const std::string& key) const { return _values.Find(key); }
    void Set(const std::string& key, const std::string& text) { _values.Set(key, text); }
    void Delete(const std::string& key) { _values.Remove(key); }
    void Clear() { _values.Clear(); }

    /// Another thread writes the file. What it can't write is logged, and tried again with the next call.
    void Save();
    /// The last text could not be written, or none can.
    bool IsLosing() const;

    using Values = core::Dictionary<std::string, std::string>;
    const Values& All() const { return _values; }

private:
    class FolderLock;
    class Writer;

    void Load();
    void SetAside(const std::string& reason);

    std::filesystem::path _file;
    bool _isLost = false; // a damaged file is in the way
    std::unique_ptr<FolderLock> _lock;
    Values _values;
    std::string _loaded;             // what the file held at the start
    std::unique_ptr<Writer> _writer; // from the first save on
};

/// A file of the game in the user's own folder; empty when the user has none.
std::filesystem::path UserFile(const std::string& name);

} // namespace storage
