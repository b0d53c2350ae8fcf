#pragma once

#include "core/collections/Dictionary.h"

#include <memory>

namespace core {

/// What components and table rows are kept in: each object at an address of its own.
template <class TKey, class T>
using SharedTable = Dictionary<TKey, std::shared_ptr<T>>;

/// Walks a table as keys and objects; copies nothing and counts no references:
///     for (auto [id, character] : context.All<Character>())
template <class TKey, class T>
class Pairs {
public:
    struct Pair {
        const TKey& key;
        T& value;
    };

    class Iterator {
    public:
        explicit Iterator(typename SharedTable<TKey, T>::ConstIterator inner) : _inner(inner) {}
        Pair operator*() const { return {_inner->first, *_inner->second}; }
        Iterator& operator++() {
            ++_inner;
            return *this;
        }
        bool operator==(std::default_sentinel_t end) const { return _inner == end; }

    private:
        typename SharedTable<TKey, T>::ConstIterator _inner;
    };

    explicit Pairs(const SharedTable<TKey, T>& table) : _table(&table) {}
    Iterator begin() const { return Iterator(_table->begin()); }
    std::default_sentinel_t end() const { return {}; }
    size_t Count() const { return _table->Count(); }

private:
    const SharedTable<TKey, T>* _table;
};

/// Walks a table as objects alone.
template <class TKey, class T>
class Values {
public:
    class Iterator {
    public:
        explicit Iterator(typename SharedTable<TKey, T>::ConstIterator inner) : _inner(inner) {}
        T& operator*() const { return *_inner->second; }
        Iterator& operator++() {
            ++_inner;
            return *this;
        }
        bool operator==(std::default_sentinel_t end) const { return _inner == end; }

    private:
        typename SharedTable<TKey, T>::ConstIterator _inner;
    };

    explicit Values(const SharedTable<TKey, T>& table) : _table(&table) {}
    Iterator begin() const { return Iterator(_table->begin()); }
    std::default_sentinel_t end() const { return {}; }
    size_t Count() const { return _table->Count(); }

private:
    const SharedTable<TKey, T>* _table;
};

} // namespace core
