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

/// A table of the designers' data, or a small registry: values by key.
template <class TKey, class TValue>
class IDatabase {
public:
    virtual ~IDatabase() = default;
    virtual Pairs<TKey, std::shared_ptr<TValue>> All() const = 0;
    virtual core::Values<TKey, std::shared_ptr<TValue>> Values() const = 0;
    /// A key that is there already is an error.
    virtual void Add(const TKey& key, std::shared_ptr<TValue> value) = 0;
    virtual void Remove(const TKey& key) = 0;
    /// The value, or null; a miss is logged.
    virtual TValue* Get(const TKey& key) const = 0;
    virtual bool Has(const TKey& key) const = 0;
    /// The value, or null; never logs.
    virtual TValue* TryGet(const TKey& key) const = 0;
};

/// The base of keyed tables. A table fills itself in its constructor and adds its own lookups:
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
            throw ArgumentError("A table holds no empty values.", "value");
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
    /// The name is what log lines call the table: core::TypeName<ItemsDatabase>().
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

/// A set of objects that others own, walked in the order they were added.
template <class TValue>
class IHashDatabase {
public:
    virtual ~IHashDatabase() = default;
    virtual const std::vector<TValue*>& Values() const = 0;
    /// Adding what is there already changes nothing.
    virtual void Add(TValue& value) = 0;
    virtual void Remove(const TValue& value) = 0;
    /// The value itself when the set holds it, or null; a miss is logged.
    virtual TValue* Get(TValue* value) const = 0;
    virtual bool Has(const TValue& value) const = 0;
};

template <class TValue>
class AHashDatabase : public Implements<IHashDatabase<TValue>, IDisposable> {
public:
    const std::vector<TValue*>& Values() const final { return _values; }
    void Add(TValue& value) final {
        if (!Has(value)) {
            _values.push_back(&value);
        }
    }
    void Remove(const TValue& value) final { std::erase(_values, &value); }

    TValue* Get(TValue* value) const final {
        if (!value) {
            Logger::LogError("Requested value is null in DB {0}!", _name);
            return nullptr;
        }
        if (Has(*value)) {
            return value;
        }
        if constexpr (requires { ToText(*value); }) {
            Logger::LogError("Item not found in DB {0}! Value: {1}", _name, *value);
        } else {
            Logger::LogError("Item not found in DB {0}! Value: {1}", _name, TypeName<TValue>());
        }
        return nullptr;
    }
    bool Has(const TValue& value) const final { return std::ranges::find(_values, &value) != _values.end(); }

    void Dispose() final { _values.clear(); }

protected:
    /// Takes the values of any list of references, such as core::List.
    template <class List>
    AHashDatabase(std::string name, const List& values) : _name(std::move(name)) {
        for (TValue& value : values) {
            Add(value);
        }
    }

private:
    std::vector<TValue*> _values;
    std::string _name;
};

} // namespace core
