/*
 * Lets a range-based for loop walk a Dictionary of pointers as if it held the objects themselves.
 * Pairs keeps a pointer to the table and dereferences each stored pointer during the walk, and
 * Values wraps Pairs and drops the key. Both are views that own nothing, so the dictionary must
 * outlive them and must hold no null pointers.
 */
#pragma once

#include "core/collections/Dictionary.h"

#include <memory>

namespace core {

/// Iterates over a dictionary of plain or shared pointers, yielding each key with a reference to its object:
///     for (auto [id, character] : context.All<Character>())
template <class TKey, class TPointer>
class Pairs {
public:
    using Table = Dictionary<TKey, TPointer>;
    using Object = typename std::pointer_traits<TPointer>::element_type;

    struct Pair {
        const TKey& key;
        // The table is const, but that protects only the stored pointers, so a loop can change the
        // object through this reference.
        Object& value;
    };

    class Iterator {
    public:
        explicit Iterator(typename Table::ConstIterator inner) : _inner(inner) {}
        Pair operator*() const { return {_inner->first, *_inner->second}; }
        Iterator& operator++() {
            ++_inner;
            return *this;
        }
        // The inner iterator knows where its table ends, so the end marker carries no state.
        bool operator==(std::default_sentinel_t end) const { return _inner == end; }

    private:
        typename Table::ConstIterator _inner;
    };

    explicit Pairs(const Table& table) : _table(&table) {}
    Iterator begin() const { return Iterator(_table->begin()); }
    std::default_sentinel_t end() const { return {}; }
    size_t Count() const { return _table->Count(); }

private:
    const Table* _table;
};

/// Iterates over the objects in a dictionary of pointers, without their keys.
template <class TKey, class TPointer>
class Values {
public:
    class Iterator {
    public:
        explicit Iterator(typename Pairs<TKey, TPointer>::Iterator inner) : _inner(inner) {}
        // Refers to the object itself, not to the temporary Pair, so the reference stays valid
        // after this call.
        auto& operator*() const { return (*_inner).value; }
        Iterator& operator++() {
            ++_inner;
            return *this;
        }
        bool operator==(std::default_sentinel_t end) const { return _inner == end; }

    private:
        typename Pairs<TKey, TPointer>::Iterator _inner;
    };

    explicit Values(const Dictionary<TKey, TPointer>& table) : _pairs(table) {}
    Iterator begin() const { return Iterator(_pairs.begin()); }
    std::default_sentinel_t end() const { return {}; }
    size_t Count() const { return _pairs.Count(); }

private:
    Pairs<TKey, TPointer> _pairs;
};

} // namespace core
