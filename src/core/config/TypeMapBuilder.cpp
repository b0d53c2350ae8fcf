/*
 * Walks type descriptions depth-first to list what a record's fields reach, and caches each list
 * under the description's address. Fields and container items take turns calling each other, and
 * containers themselves are never listed, only their items.
 */
#include "core/config/TypeMapBuilder.h"

#include <algorithm>

namespace core {

namespace {

struct TypeSearch {
    std::vector<const TypeInfo*> found;
    std::vector<const TypeInfo*> open; // types whose fields are being searched

    void Add(const TypeInfo& type) {
        if (!type.IsPrimitive) {
            found.push_back(&type);
        }
    }
    void AddTypesOf(const TypeInfo& type) {
        // Only types on the current path count, so a type reached through two separate fields is
        // listed twice.
        if (std::ranges::count(open, &type) > 0) {
            return; // the type contains itself
        }
        open.push_back(&type);
        for (const TypeInfo::Field& field : type.Fields) {
            if (field.Type().ItemTypes.empty()) {
                // Nested types come before the field's own type here, whereas an item type
                // precedes what it contains.
                AddTypesOf(field.Type());
                Add(field.Type());
            } else {
                AddItemTypesOf(field.Type());
            }
        }
        open.pop_back();
    }
    void AddItemTypesOf(const TypeInfo& type) {
        for (const TypeLink itemType : type.ItemTypes) {
            if (itemType().ItemTypes.empty()) {
                Add(itemType());
                AddTypesOf(itemType());
            } else {
                AddItemTypesOf(itemType()); // a list of lists
            }
        }
    }
};

} // namespace

const std::vector<const TypeInfo*>& TypeMapBuilder::GetTypes(const TypeInfo& type) {
    // Map nodes don't move, so references returned earlier stay valid as the cache grows.
    const auto [place, isNew] = _cache.try_emplace(&type);
    if (isNew) {
        TypeSearch search;
        search.AddTypesOf(type);
        place->second = std::move(search.found);
    }
    return place->second;
}

} // namespace core
