#pragma once

#include <cstdint>
#include <limits>
#include <optional>
#include <string>

namespace storage {

/// Keeps what outlives the program, by key. An absent key gives the default. A value is read as the kind that it was
/// set as: a text that is too short for the number gives the default, too, and is logged.
class IDataService {
public:
    virtual ~IDataService() = default;

    /// Finds a text; nothing when the key is absent. An empty text is a text.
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
    /// Costs nothing: everything is written once, as it stands at the end of this frame. Without it, changes are lost
    /// with the program.
    virtual void Save() = 0;
    /// Comes back when all is written: for what the player is about to see. Takes as long as the disk does, at most a
    /// second.
    virtual void SaveNow() = 0;
    /// Forgets everything; what was saved stays until the next Save.
    virtual void Clear() = 0;
    /// Saves, and from then on nothing any more: what is kept now is for the next start, whatever still runs here.
    virtual void Finish() = 0;
};

} // namespace storage
