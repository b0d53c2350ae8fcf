#pragma once

#include "core/collections/Dictionary.h"
#include "core/container/Implements.h"
#include "core/text/Format.h"

#include <cstdint>
#include <vector>

namespace core {

/// Converts ids to the numbers that represent them in network messages, and back.
template <class T>
class IIndexedDatabase {
public:
    virtual ~IIndexedDatabase() = default;
    virtual const T& GetByIndex(int32_t index) const = 0;
    virtual int32_t GetIndex(const T& id) const = 0;
};

/// Numbers the ids of a table in the order they are added.
template <class T>
class IDatabaseIndexer : public Implements<IIndexedDatabase<T>> {
public:
    virtual void Add(const T& id) = 0;
    virtual const std::vector<T>& All() const = 0;
};

/// All devices in a match must fill this from the same data in the same order, so that their numbers agree.
template <class T>
class ADatabaseIndexer final : public Implements<IDatabaseIndexer<T>> {
public:
    /// Network messages store the numbers in 16 bits.
    static constexpr size_t MaxIds = 65536;

    /// An id that is added again gets a new number; its old number remains valid.
    void Add(const T& id) override {
        if (_list.size() == MaxIds) {
            throw InvalidOperationError(Format("Cannot add the id {1}: a table holds at most {0} ids.", MaxIds, id));
        }
        _indices.Set(id, static_cast<int32_t>(_list.size()));
        _list.push_back(id);
    }

    const T& GetByIndex(int32_t index) const override {
        if (index < 0 || static_cast<size_t>(index) >= _list.size()) {
            throw ArgumentOutOfRangeError(
                Format("There is no id with the index {0}; the table has {1} ids.", index, _list.size()), "index");
        }
        return _list[index];
    }
    int32_t GetIndex(const T& id) const override { return _indices.At(id); }
    const std::vector<T>& All() const override { return _list; }

private:
    std::vector<T> _list;
    Dictionary<T, int32_t> _indices;
};

} // namespace core
