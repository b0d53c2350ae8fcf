#pragma once

#include "core/collections/Pairs.h"
#include "core/container/Implements.h"
#include "core/logging/Logger.h"
#include "core/mediation/Lifecycle.h"
#include "core/text/TypeName.h"

#include <algorithm>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace core {

/// A lookup table by key, for designers' data or a small registry of objects.
template <class TKey, class TValue>
class IDatabase {
public:
    virtual ~IDatabase() = default;
    virtual Pairs<TKey, std::shared_ptr<TValue>> All() const = 0;
    virtual core::Values<TKey, std::shared_ptr<TValue>> Values() const = 0;
    /// Throws if the key already exists.
    virtual void Add(const TKey& key, std::shared_ptr<TValue> value) = 0;
    virtual void Remove(const TKey& key) = 0;
    /// Returns the value. Logs an error and returns null if the key is missing.
    virtual TValue* Get(const TKey& key) const = 0;
    virtual bool Has(const TKey& key) const = 0;
    /// Returns the value, or null if the key is missing. Never logs.
    virtual TValue* TryGet(const TKey& key) const = 0;
};

/// The base class of lookup tables. Derived classes fill the table in their constructor and add their own lookups:
///     class ItemsDatabase final : public core::Extends<core::ADatabase<ItemId, Item>, IItemsDatabase>
template <class TKey, class TValue>
class ADatabase : public Implements<IDatabase<TKey, TValue>, IDisposable> {
public:
    Pairs<TKey, std::shared_ptr<TValue>> All() const final { return Pairs<TKey, std::shared_ptr<TValue>>(_table); }
    core::Values<TKey, std::shared_ptr<TValue>> Values() const final {
        return core::Values<TKey, std::shared_ptr<TValue>>(_table);
    }

    void Add(const TKey& key, std::shared_ptr<TValue> value) final {
        if (!value) {
            throw ArgumentError("A table can't contain null values.", "value");
        }
        _table.Add(key, std::move(value));
    }
    void Remove(const TKey& key) final { _table.Remove(key); }

    TValue* Get(const TKey& key) const final {
        TValue* value = TryGet(key);
        if (!value) {
            LogMiss(key);
        }
        return value;
    }
    bool Has(const TKey& key) const final { return _table.Has(key); }
    TValue* TryGet(const TKey& key) const final {
        const std::shared_ptr<TValue>* value = _table.Find(key);
        return value ? value->get() : nullptr;
    }

    void Dispose() final { _table.Clear(); }

protected:
    /// The name identifies the table in the log. Derived classes pass their own type name, e.g.
    /// core::TypeName<ItemsDatabase>().
    explicit ADatabase(std::string name) : _name(std::move(name)) {}

private:
    void LogMiss(const TKey& key) const {
        if constexpr (std::same_as<TKey, std::string>) {
            if (key.empty()) {
                return Logger::LogError("Requested key is null in DB {0}!", _name);
            }
        }
        Logger::LogError("Item not found in DB {0}! Key: {1}", _name, key);
    }

    Dictionary<TKey, std::shared_ptr<TValue>> _table;
    std::string _name;
};

/// A set that keeps insertion order. Only suitable for small sets, e.g. of ids, because it searches linearly.
template <class TValue>
class AHashDatabase final {
public:
    AHashDatabase(std::initializer_list<TValue> values = {}) {
        std::ranges::for_each(values, [this](const TValue& value) { Add(value); });
    }

    const std::vector<TValue>& Values() const { return _values; }
    /// Adds the value unless the set already contains it.
    void Add(const TValue& value) {
        if (!Has(value)) {
            _values.push_back(value);
        }
    }
    void Remove(const TValue& value) { std::erase(_values, value); }
    /// Returns the value from the set. Logs an error and returns null if it is missing.
    const TValue* Get(const TValue& value) const {
        const auto found = std::ranges::find(_values, value);
        if (found == _values.end()) {
            Logger::LogError("Item not found in DB {0}! Value: {1}", TypeName<AHashDatabase>(), value);
            return nullptr;
        }
        return &*found;
    }
    bool Has(const TValue& value) const { return std::ranges::find(_values, value) != _values.end(); }

    void Dispose() { _values.clear(); }

private:
    std::vector<TValue> _values;
};

} // namespace core
