#pragma once

#include "core/container/Implements.h"
#include "core/mediation/Updatables.h"
#include "core/runtime/Scheduler.h"
#include "storage/IDataService.h"
#include "storage/SerializableDictionary.h"
#include "storage/StoredSettings.h"

namespace storage {

/// The game's data store, saved as a single entry in the settings. Keys and values are scrambled, which only hides them
/// from a casual look at the file or the memory. It doesn't stop anyone determined.
class SecuredDataService : public core::Implements<IDataService, core::IAlwaysApplicationPauseListener> {
public:
    /// Loads the stored data. Damaged data is kept in the settings under another name.
    SecuredDataService(StoredSettings& settings, core::Scheduler& scheduler);
    ~SecuredDataService();

    std::optional<std::string> GetString(const std::string& key) const override;
    std::string GetString(const std::string& key, const std::string& defaultValue) const override;
    void SetString(const std::string& key, const std::string& value) override;
    int32_t GetInt(const std::string& key, int32_t defaultValue) const override;
    void SetInt(const std::string& key, int32_t value) override;
    int64_t GetLong(const std::string& key, int64_t defaultValue) const override;
    void SetLong(const std::string& key, int64_t value) override;
    float GetFloat(const std::string& key, float defaultValue) const override;
    void SetFloat(const std::string& key, float value) override;
    bool GetBool(const std::string& key, bool defaultValue) const override;
    void SetBool(const std::string& key, bool value) override;

    bool Has(const std::string& key) const override;
    void Delete(const std::string& key) override;
    void Save() override;
    void SaveNow() override;
    void Clear() override;
    void Finish() override;

    /// Writes a scheduled save at once when the program is paused, because the next frame may come much later or never.
    void OnApplicationPause(bool isPaused, float pauseSeconds) override;

private:
    using Bytes = std::vector<uint8_t>;

    template <class T>
    T Read(const std::string& key, T defaultValue) const;
    template <class T>
    void Write(const std::string& key, T value);

    void Load();
    void LoadPairs(const std::string& stored);
    void ImportPlainValues();
    void BackUpDamagedData(const std::string& stored);
    void WriteAll();
    void SetEntry();

    StoredSettings& _settings;
    core::Scheduler& _scheduler;
    SerializableDictionary<std::string, Bytes> _database;
    bool _isWritePending = false;
    bool _isFinished = false;
    core::Lifetime _writing;
};

namespace detail {

struct Memory {
    StoredSettings settings;
    core::Scheduler scheduler;
};

} // namespace detail

/// Keeps data in memory only, for tests, tools and headless matches.
class MemoryDataService final : private detail::Memory, public core::Extends<SecuredDataService> {
public:
    MemoryDataService() : Extends(settings, scheduler) {}
};

} // namespace storage
