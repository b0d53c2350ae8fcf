#pragma once

#include "core/Errors.h"
#include "core/collections/Dictionary.h"
#include "core/random/RandomProvider.h"

#include <algorithm>
#include <iterator>
#include <span>
#include <utility>
#include <vector>

namespace core {

/// The value under the key, or the given one; the dictionary does not change.
template <class TKey, class TValue, class THash>
TValue GetValueOrDefault(const Dictionary<TKey, TValue, THash>& dictionary, const TKey& key, TValue def = {}) {
    const TValue* value = dictionary.Find(key);
    return value ? *value : def;
}

/// Runs of so many elements each, of which the last holds what remains.
template <class T>
std::vector<std::vector<T>> ChunkBy(const std::vector<T>& list, size_t chunkSize) {
    std::vector<std::vector<T>> chunks;
    for (size_t i = 0; i < list.size(); i += chunkSize) {
        chunks.emplace_back(list.begin() + i, list.begin() + std::min(i + chunkSize, list.size()));
    }
    return chunks;
}

/// All of them if there are fewer.
template <class T>
std::vector<T> TakeLast(const std::vector<T>& list, size_t count) {
    return {list.end() - static_cast<ptrdiff_t>(std::min(count, list.size())), list.end()};
}

/// Swaps each element in turn with one drawn from the whole list. All participants of a match get the same order from
/// the same numbers, so the draws (one an element, always over the whole range) are fixed.
template <class List>
void Shuffle(List& list, IRandomProvider& random) {
    const auto count = static_cast<int32_t>(std::size(list));
    for (int32_t i = 0; i < count; ++i) {
        using std::swap;
        swap(list[i], list[random.Next(0, count)]);
    }
}

/// A shuffled copy.
template <class List>
List Shuffled(List list, IRandomProvider& random) {
    Shuffle(list, random);
    return list;
}

/// Gives any element; an empty list is an error. Without a provider the process's random numbers decide, which is not
/// for what happens in a match.
template <class List>
auto& RandomElem(List& list, IRandomProvider& random = GlobalRandom()) {
    if (std::empty(list)) {
        throw ArgumentOutOfRangeError("An empty list has no element to pick.", "list");
    }
    return list[random.Next(static_cast<int32_t>(std::size(list)))];
}

} // namespace core
