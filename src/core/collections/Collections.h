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

/// Returns the value for the key, or `def` if the key is missing. Never adds the key.
template <class TKey, class TValue, class THash>
TValue GetValueOrDefault(const Dictionary<TKey, TValue, THash>& dictionary, const TKey& key, TValue def = {}) {
    const TValue* value = dictionary.Find(key);
    return value ? *value : def;
}

/// Splits the list into chunks of `chunkSize` elements. The last chunk may be shorter.
template <class T>
std::vector<std::vector<T>> ChunkBy(const std::vector<T>& list, size_t chunkSize) {
    std::vector<std::vector<T>> chunks;
    for (size_t i = 0; i < list.size(); i += chunkSize) {
        chunks.emplace_back(list.begin() + i, list.begin() + std::min(i + chunkSize, list.size()));
    }
    return chunks;
}

/// Returns the last `count` elements, or the whole list if it is shorter.
template <class T>
std::vector<T> TakeLast(const std::vector<T>& list, size_t count) {
    return {list.end() - static_cast<ptrdiff_t>(std::min(count, list.size())), list.end()};
}

/// Swaps each element in turn with a random element of the whole list. Every device in a match must get the same order
/// from the same seed, so always draw one number per element, from the whole range.
template <class List>
void Shuffle(List& list, IRandomProvider& random) {
    const auto count = static_cast<int32_t>(std::size(list));
    for (int32_t i = 0; i < count; ++i) {
        using std::swap;
        swap(list[i], list[random.Next(0, count)]);
    }
}

/// Returns a shuffled copy.
template <class List>
List Shuffled(List list, IRandomProvider& random) {
    Shuffle(list, random);
    return list;
}

/// Returns a random element; throws if the list is empty. The default generator gives different numbers on each device
/// in a match, so pass another one for anything that affects the match.
template <class List>
auto& RandomElem(List& list, IRandomProvider& random = GlobalRandom()) {
    if (std::empty(list)) {
        throw ArgumentOutOfRangeError("Cannot pick an element from an empty list.", "list");
    }
    return list[random.Next(static_cast<int32_t>(std::size(list)))];
}

} // namespace core
