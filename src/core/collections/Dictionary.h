#pragma once

#include "core/Errors.h"

#include <cstdint>
#include <functional>
#include <iterator>
#include <optional>
#include <utility>
#include <vector>

namespace core {

/// A hash map that is walked in the order of insertion; an insertion after removals takes the slot freed last.
/// That order decides who draws first from a match's random numbers, so use this wherever a map is walked.
/// Any change during a walk is an error at the walk's next step. A walk allocates nothing.
template <class TKey, class TValue, class THash = std::hash<TKey>>
class Dictionary {
public:
    using Pair = std::pair<const TKey, TValue>;

    template <bool IsConst>
    class BasicIterator {
    public:
        using Owner = std::conditional_t<IsConst, const Dictionary, Dictionary>;
        using Reference = std::conditional_t<IsConst, const Pair, Pair>&;

        BasicIterator(Owner& owner, size_t slot) : _owner(&owner), _slot(slot), _version(owner._version) { SkipFree(); }

        Reference operator*() const { return *_owner->_slots[_slot].pair; }
        auto* operator->() const { return &**this; }

        BasicIterator& operator++() {
            if (_version != _owner->_version) {
                throw InvalidOperationError("Collection was modified; the walk over it cannot go on.");
            }
            ++_slot;
            SkipFree();
            return *this;
        }

        /// Every end is the same place, also when the dictionary shrank during the walk.
        bool operator==(std::default_sentinel_t) const { return _slot >= _owner->_slots.size(); }

    private:
        void SkipFree() {
            while (_slot < _owner->_slots.size() && !_owner->_slots[_slot].pair) {
                ++_slot;
            }
        }

        Owner* _owner;
        size_t _slot;
        uint32_t _version;
    };
    using Iterator = BasicIterator<false>;
    using ConstIterator = BasicIterator<true>;

    Iterator begin() { return {*this, 0}; }
    ConstIterator begin() const { return {*this, 0}; }
    std::default_sentinel_t end() const { return {}; }

    size_t Count() const { return _count; }
    bool IsEmpty() const { return _count == 0; }

    /// The value under the key, or null.
    TValue* Find(const TKey& key) {
        const uint32_t slot = FindSlot(key);
        return slot == None ? nullptr : &_slots[slot].pair->second;
    }
    const TValue* Find(const TKey& key) const { return const_cast<Dictionary*>(this)->Find(key); }
    bool Has(const TKey& key) const { return FindSlot(key) != None; }

    /// The value under the key; a missing key is an error.
    TValue& At(const TKey& key) {
        if (TValue* value = Find(key)) {
            return *value;
        }
        throw KeyNotFoundError("The given key was not present in the dictionary.");
    }
    const TValue& At(const TKey& key) const { return const_cast<Dictionary*>(this)->At(key); }

    /// Inserts; a key that is there already is an error and nothing changes.
    TValue& Add(const TKey& key, TValue value) {
        if (Has(key)) {
            throw DuplicateKeyError("An item with the same key has already been added.", "key");
        }
        return Insert(key, std::move(value));
    }

    /// Inserts or replaces.
    TValue& Set(const TKey& key, TValue value) {
        if (TValue* old = Find(key)) {
            ++_version;
            *old = std::move(value);
            return *old;
        }
        return Insert(key, std::move(value));
    }

    /// The value under the key, made with its default when it is new.
    TValue& GetOrAdd(const TKey& key) {
        TValue* value = Find(key);
        return value ? *value : Insert(key, TValue());
    }

    bool Remove(const TKey& key) { return Take(key).has_value(); }

    /// Removes the key and hands its value out.
    std::optional<TValue> Take(const TKey& key) {
        if (_count == 0) {
            return {};
        }
        for (uint32_t* link = &Bucket(THash{}(key)); *link != None; link = &_slots[*link].next) {
            const uint32_t index = *link;
            Slot& slot = _slots[index];
            if (slot.pair->first == key) {
                std::optional<TValue> value = std::move(slot.pair->second);
                *link = slot.next;
                slot.pair.reset();
                slot.next = std::exchange(_firstFree, index);
                --_count;
                ++_version;
                return value;
            }
        }
        return {};
    }

    void Clear() {
        if (_slots.empty()) {
            return;
        }
        _buckets.clear();
        // The values go last: their destructors may look here.
        const std::vector<Slot> old = std::exchange(_slots, {});
        _firstFree = None;
        _count = 0;
        ++_version;
    }

private:
    static constexpr uint32_t None = UINT32_MAX;

    struct Slot {
        std::optional<Pair> pair;
        uint32_t next = None; // in its bucket, or in the list of free slots
    };

    uint32_t& Bucket(size_t hash) {
        // The multiplication spreads keys that differ in few bits; the count of buckets is a power of two.
        return _buckets[(hash * 0x9E3779B97F4A7C15u >> 32) & (_buckets.size() - 1)];
    }

    uint32_t FindSlot(const TKey& key) const {
        if (_count == 0) {
            return None;
        }
        uint32_t slot = const_cast<Dictionary*>(this)->Bucket(THash{}(key));
        while (slot != None && !(_slots[slot].pair->first == key)) {
            slot = _slots[slot].next;
        }
        return slot;
    }

    TValue& Insert(const TKey& key, TValue value) {
        if (_firstFree == None && _slots.size() >= _buckets.size()) {
            Grow();
        }
        uint32_t index = _firstFree;
        if (index == None) {
            index = static_cast<uint32_t>(_slots.size());
            _slots.emplace_back();
        } else {
            _firstFree = _slots[index].next;
        }
        Slot& slot = _slots[index];
        slot.pair.emplace(key, std::move(value));
        slot.next = std::exchange(Bucket(THash{}(key)), index);
        ++_count;
        ++_version;
        return slot.pair->second;
    }

    /// Called with every slot in use.
    void Grow() {
        _buckets.assign(_buckets.empty() ? 8 : _buckets.size() * 2, None);
        _slots.reserve(_buckets.size());
        for (uint32_t i = 0; i < _slots.size(); ++i) {
            _slots[i].next = std::exchange(Bucket(THash{}(_slots[i].pair->first)), i);
        }
    }

    std::vector<Slot> _slots;
    std::vector<uint32_t> _buckets;
    uint32_t _firstFree = None;
    size_t _count = 0;
    uint32_t _version = 0;
};

} // namespace core
