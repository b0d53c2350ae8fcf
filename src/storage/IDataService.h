#pragma once

#include <cstdint>
#include <limits>
#include <optional>
#include <string>

namespace storage {

/// Keeps data between runs of the program, by key. Returns the default if a key is missing. Values must be read as the
/// type they were written as. If a stored value is too short for a number, logs an error and returns the default.
class IDataService {
public:
    virtual ~IDataService() = default;

    /// Returns nullopt if the key is missing. Empty strings are valid values.
    virtual std::optional<std::string> GetString(const std::string& key) const = 0;
    virtual std::string GetString(const std::string& key, const std::string& defaultValue) const = 0;
    virtual void SetString(const std::string& key, const std::string& value) = 0;
    virtual int32_t GetInt(const std::string& key,
                           int32_t defaultValue = std::numeric_limits<int32_t>::min()) const = 0;
    virtual void SetInt(const std::string& key, int32_t value) = 0;
    virtual int64_t GetLong(const std::string& key,
                            int64_t defaultValue = std::numeric_limits<int64_t>::min()) const = 0;
    virtual void SetLong(const std::string& key, int64_t value) = 0;
    virtual float GetFloat(const std::string& key, float defaultValue = std::numeric_limits<float>::lowest()) const = 0;
    virtual void SetFloat(const std::string& key, float value) = 0;
    virtual bool GetBool(const std::string& key, bool defaultValue = false) const = 0;
    virtual void SetBool(const std::string& key, bool value) = 0;

    virtual bool Has(const std::string& key) const = 0;
    virtual void Delete(const std::string& key) = 0;
    /// Schedules a save of the data as it is at the end of this frame. Calling it repeatedly costs nothing. Changes
    /// that are never saved are lost when the program ends.
    virtual void Save() = 0;
    /// Saves, and waits up to a second for the data to reach the disk. Use it before showing the player a result that
    /// must not be lost.
    virtual void SaveNow() = 0;
    /// Removes all data. The last save stays on disk until Save is called again.
    virtual void Clear() = 0;
    /// Saves for the last time. All later saves are ignored, so that code still running can't overwrite the data for
    /// the next start.
    virtual void Finish() = 0;
};

} // namespace storage
