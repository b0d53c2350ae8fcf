#pragma once

#include "core/Errors.h"

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <iterator>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

namespace core {

/// A hash map that iterates in insertion order, except that a new item gets the position of the last one removed. Use
/// it wherever match logic iterates over a map: the order decides which object draws which random number, so it must be
/// reproducible. Changing the map while iterating makes the next step throw. Iterating allocates no memory.
template <class TKey, class TValue, class THash = std::hash<TKey>>
class Dictionary {
public:
    using Pair = std::pair<const TKey, TValue>;

    template <class TPair>
    class BasicIterator {
    public:
        explicit BasicIterator(const Dictionary& owner)
            : _pair(owner.PairAt(0)),
              _end(owner.PairAt(owner._links.size())),
              _link(owner._firstFree == None ? nullptr : owner._links.data()),
              _owner(&owner),
              _version(owner._version) {
            SkipFree();
        }

        TPair& operator*() const { return *_pair; }
        TPair* operator->() const { return _pair; }

        BasicIterator& operator++() {
            if (_version != _owner->_version) [[unlikely]] {
                throw InvalidOperationError("The collection was modified during iteration.");
            }
            ++_pair;
            if (_link) {
                ++_link;
                SkipFree();
            }
            return *this;
        }

        bool operator==(std::default_sentinel_t) const { return _pair == _end; }

    private:
        void SkipFree() {
            while (_link && _pair != _end && (*_link & Free)) {
                ++_pair;
                ++_link;
            }
        }

        // Plain pointers are safe: any change to the dictionary changes its version, which is checked first.
        TPair* _pair;
        TPair* _end;
        const uint32_t* _link; // null in the usual case that there are no free slots to skip
        const Dictionary* _owner;
        uint32_t _version;
    };
    using Iterator = BasicIterator<Pair>;
    using ConstIterator = BasicIterator<const Pair>;

    Dictionary() = default;
    Dictionary(const Dictionary& other)
        : _slots(Allocate(other._buckets.size())), _buckets(other._buckets), _firstFree(other._firstFree) {
        _links.reserve(other._links.size());
        for (size_t i = 0; i < other._links.size(); ++i) {
            if (!(other._links[i] & Free)) {
                std::construct_at(PairAt(i), *other.PairAt(i));
                ++_count;
            }
            _links.push_back(other._links[i]);
        }
    }
    Dictionary(Dictionary&& other) noexcept { Swap(other); }
    Dictionary& operator=(Dictionary other) noexcept {
        Swap(other);
        return *this;
    }
    ~Dictionary() {
        for (size_t i = 0; i < _links.size(); ++i) {
            if (!(_links[i] & Free)) {
                std::destroy_at(PairAt(i));
            }
        }
    }

    Iterator begin() { return Iterator(*this); }
    ConstIterator begin() const { return ConstIterator(*this); }
    std::default_sentinel_t end() const { return {}; }

    size_t Count() const { return _count; }
    bool IsEmpty() const { return _count == 0; }

    /// Returns null if the key is missing.
    TValue* Find(const TKey& key) {
        const uint32_t slot = FindSlot(key);
        return slot == None ? nullptr : &PairAt(slot)->second;
    }
    const TValue* Find(const TKey& key) const { return const_cast<Dictionary*>(this)->Find(key); }
    bool Has(const TKey& key) const { return FindSlot(key) != None; }

    /// Throws if the key is missing.
    TValue& At(const TKey& key) {
        if (TValue* value = Find(key)) {
            return *value;
        }
        throw KeyNotFoundError("The given key was not present in the dictionary.");
    }
    const TValue& At(const TKey& key) const { return const_cast<Dictionary*>(this)->At(key); }

    /// Inserts the value. If the key already exists, throws and leaves the dictionary unchanged.
    TValue& Add(const TKey& key, TValue value) {
        if (Has(key)) {
            throw DuplicateKeyError("An item with the same key has already been added.", "key");
        }
        return Insert(key, std::move(value));
    }

    /// Inserts or replaces the value.
    TValue& Set(const TKey& key, TValue value) {
        if (TValue* old = Find(key)) {
            ++_version;
            *old = std::move(value);
            return *old;
        }
        return Insert(key, std::move(value));
    }

    /// Returns the value for the key, adding a default-constructed one if the key is missing.
    TValue& GetOrAdd(const TKey& key) {
        TValue* value = Find(key);
        return value ? *value : Insert(key, TValue());
    }

    bool Remove(const TKey& key) { return Take(key).has_value(); }

    /// Removes the key and returns its value, or nullopt if the key is missing.
    std::optional<TValue> Take(const TKey& key) {
        if (_count == 0) {
            return {};
        }
        for (uint32_t* link = &Bucket(THash{}(key)); *link != None; link = &_links[*link]) {
            const uint32_t slot = *link;
            Pair* pair = PairAt(slot);
            if (pair->first == key) {
                std::optional<TValue> value = std::move(pair->second);
                *link = _links[slot];
                _links[slot] = std::exchange(_firstFree, slot) | Free;
                --_count;
                ++_version;
                std::destroy_at(pair);
                return value;
            }
        }
        return {};
    }

    void Clear() {
        if (!_links.empty()) {
            // Empty the dictionary before destroying its values: their destructors may access it.
            *this = Dictionary();
        }
    }

private:
    struct alignas(Pair) Slot {
        std::byte bytes[sizeof(Pair)];
    };

    static constexpr uint32_t Free = 1u << 31;
    static constexpr uint32_t None = Free - 1;

    static std::unique_ptr<Slot[]> Allocate(size_t count) { return std::unique_ptr<Slot[]>(new Slot[count]); }

    Pair* PairAt(size_t slot) const { return reinterpret_cast<Pair*>(_slots.get() + slot); }

    uint32_t& Bucket(size_t hash) {
        // The multiplication spreads keys that differ in only a few bits. The number of buckets is a power of two.
        return _buckets[(hash * 0x9E3779B97F4A7C15u >> 32) & (_buckets.size() - 1)];
    }

    uint32_t FindSlot(const TKey& key) const {
        if (_count == 0) {
            return None;
        }
        uint32_t slot = const_cast<Dictionary*>(this)->Bucket(THash{}(key));
        while (slot != None && !(PairAt(slot)->first == key)) {
            slot = _links[slot];
        }
        return slot;
    }

    TValue& Insert(const TKey& key, TValue value) {
        if (_firstFree == None && _links.size() == _buckets.size()) {
            const TKey kept = key; // the key may be stored in this dictionary, and Grow moves it
            Grow();
            return Insert(kept, std::move(value));
        }
        const bool isNew = _firstFree == None;
        const uint32_t slot = isNew ? static_cast<uint32_t>(_links.size()) : _firstFree;
        Pair* pair = std::construct_at(PairAt(slot), key, std::move(value));
        uint32_t& bucket = Bucket(THash{}(pair->first));
        if (isNew) {
            _links.push_back(bucket); // never allocates: Grow reserved it
        } else {
            _firstFree = _links[slot] & ~Free;
            _links[slot] = bucket;
        }
        bucket = slot;
        ++_count;
        ++_version;
        return pair->second;
    }

    /// Doubles the number of slots. Called when all of them are in use.
    void Grow() {
        Dictionary grown;
        const size_t size = std::max<size_t>(8, _buckets.size() * 2);
        grown._slots = Allocate(size);
        grown._buckets.assign(size, None);
        grown._links.reserve(size);
        for (size_t i = 0; i < _links.size(); ++i) {
            Pair* pair = PairAt(i);
            grown.Insert(pair->first, std::move(pair->second));
        }
        Swap(grown);
    }

    void Swap(Dictionary& other) noexcept {
        std::swap(_slots, other._slots);
        std::swap(_links, other._links);
        std::swap(_buckets, other._buckets);
        std::swap(_firstFree, other._firstFree);
        std::swap(_count, other._count);
        // Invalidates the iterators of both dictionaries.
        _version = other._version = std::max(_version, other._version) + 1;
    }

    std::unique_ptr<Slot[]> _slots;
    // For each slot, the next slot in the same bucket. For each free slot, the next free slot, marked with Free.
    std::vector<uint32_t> _links;
    std::vector<uint32_t> _buckets; // the first slot of each bucket; there are as many buckets as _slots has room for
    uint32_t _firstFree = None;
    size_t _count = 0;
    uint32_t _version = 0;
};

} // namespace core
