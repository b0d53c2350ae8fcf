#pragma once

#include "core/logging/Logger.h"
#include "storage/IDataService.h"
#include "storage/SerializableDictionary.h"

#include <optional>

// Records in the store, as JSON text.

namespace storage {

/// Writes a record in one line.
template <class T>
std::string ToStoredText(const T& value) {
    core::JsonWriter writer(false);
    core::JsonTraits<T>::Write(writer, value);
    return writer.Take();
}

/// Reads a record; nothing when the key is absent. A damaged one is logged and counts as absent.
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

/// A stored record, read when this is made.
template <class T>
class APlayerDataStorage {
public:
    /// Starts from the defaults when nothing is stored; that alone writes nothing. A damaged record is kept beside it.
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
    /// The record, to be changed in its place; Save keeps it.
    T& Data() { return _data; }
    bool WasStored() const { return _wasStored; }
    void Set(const T& data) {
        _data = data;
        Save();
    }
    /// Writes the record, and the whole store with it.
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
