#pragma once

#include "core/random/RandomProvider.h"
#include "game/scenes/GameSceneConfigData.h"

#include <utility>
#include <vector>

namespace inventory {

/// A list whose items are used in turn, starting again after the last one.
template <class T>
class PointsCollection {
public:
    PointsCollection(core::IRandomProvider& random, std::vector<T> items)
        : _items(std::move(items)), _random(&random) {}

    size_t Count() const { return _items.size(); }
    const std::vector<T>& Items() const { return _items; }

    /// Replaces the items, and starts again with the first.
    void Set(std::vector<T> items) {
        _items = std::move(items);
        _index = 0;
    }

    void Add(T item) { _items.push_back(std::move(item)); }

    /// Returns the next item, starting again with the first after the last. The list must not be empty.
    const T& GetNextAround() { return _items.at(_index++ % _items.size()); }
    /// Returns a random item. The list must not be empty.
    const T& GetRandom() const { return _items.at(RandomIndex()); }

    /// Swaps each item with a random one, and starts again with the first.
    void Shuffle() {
        for (T& item : _items) {
            std::swap(item, _items[RandomIndex()]);
        }
        _index = 0;
    }

private:
    size_t RandomIndex() const { return static_cast<size_t>(_random->Next(INT32_MAX)) % _items.size(); }

    std::vector<T> _items;
    size_t _index = 0;
    core::IRandomProvider* _random;
};

using SpawnPointCollection = PointsCollection<game::SpawnPointInfo>;

} // namespace inventory
