#pragma once

#include "core/logging/Logger.h"
#include "storage/IDataService.h"
#include "storage/SerializableDictionary.h"

#include <optional>

// Stores records as JSON text in the data store.

namespace storage {

/// Writes a record as a single line of JSON.
template <class T>
std::string ToStoredText(const T& value) {
    core::JsonWriter writer(false);
    core::JsonTraits<T>::Write(writer, value);
    return writer.Take();
}

/// Returns nullopt if the key is missing or the record is damaged. Damaged records are logged.
template <class T>
std::optional<T> GetObject(const IDataService& service, const std::string& key) {
    const std::optional<std::string> text = service.GetString(key);
    if (!text) {
        return {};
    }
    try {
        return core::FromJson<T>(*text, key);
    } catch (const std::exception& error) {
        core::Logger::LogException(error);
        return {};
    }
}

template <class T>
void SetObject(IDataService& service, const std::string& key, const T& value) {
    service.SetString(key, ToStoredText(value));
}

/// A record in the data store. It is read on construction.
template <class T>
class APlayerDataStorage {
public:
    /// Uses the defaults if nothing is stored, without saving them. A damaged record is kept under another key.
    APlayerDataStorage(IDataService& service, std::string key, const T& defaults = {})
        : _service(service), _key(std::move(key)) {
        std::optional<T> stored = GetObject<T>(_service, _key);
        _wasStored = stored.has_value();
        if (const auto damaged = stored ? std::nullopt : _service.GetString(_key)) {
            _service.SetString(_key + ".Damaged", *damaged);
        }
        _data = stored ? std::move(*stored) : defaults;
    }

    const T& Get() const { return _data; }
    /// The record, for changing it in place. Call Save afterwards.
    T& Data() { return _data; }
    bool WasStored() const { return _wasStored; }
    void Set(const T& data) {
        _data = data;
        Save();
    }
    /// Saves the record together with the rest of the store.
    void Save() {
        SetObject(_service, _key, _data);
        _service.Save();
    }

private:
    IDataService& _service;
    std::string _key;
    T _data;
    bool _wasStored = false;
};

} // namespace storage
