#pragma once

#include "core/collections/Dictionary.h"
#include "core/container/Implements.h"
#include "storage/IDataService.h"

#include <filesystem>

namespace storage {

/// Keeps values as long as the program runs: for tests, and for runs that nobody plays.
class MemoryDataService : public core::Implements<IDataService> {
public:
    std::string GetString(const std::string& key, const std::string& defaultValue) const override;
    void SetString(const std::string& key, const std::string& value) override { _values.Set(key, value); }
    int32_t GetInt(const std::string& key, int32_t defaultValue) const override;
    void SetInt(const std::string& key, int32_t value) override;
    int64_t GetLong(const std::string& key, int64_t defaultValue) const override;
    void SetLong(const std::string& key, int64_t value) override;
    float GetFloat(const std::string& key, float defaultValue) const override;
    void SetFloat(const std::string& key, float value) override;
    bool GetBool(const std::string& key, bool defaultValue) const override;
    void SetBool(const std::string& key, bool value) override;

    bool Has(const std::string& key) const override { return _values.Has(key); }
    void Delete(const std::string& key) override { _values.Remove(key); }
    void Save() override {}
    void Clear() override { _values.Clear(); }

protected:
    using Values = core::Dictionary<std::string, std::string>; // each as text

    Values _values;

private:
    /// A text that stands for no such value is logged and gives the default.
    template <class T>
    T Read(const std::string& key, T defaultValue) const;
};

/// Keeps values in one file, which is whole at any moment: Save writes another one and puts it in its place. A file
/// that can't be read is set aside under a name of its own, and the store begins anew.
class FileDataService final : public core::Extends<MemoryDataService> {
public:
    /// Without a path nothing outlives the program.
    explicit FileDataService(std::filesystem::path file);

    /// What can't be written is logged, and tried again by the next call.
    void Save() override;

private:
    void Load();
    void SetAside(const std::string& reason);

    std::filesystem::path _file;
    std::string _saved; // what the file holds
};

/// A file of the game in the user's own folder; empty when the user has none.
std::filesystem::path UserFile(const std::string& name);

} // namespace storage
