#pragma once

#include "core/Errors.h"

#include <cstddef>
#include <vector>

namespace core {

/// Everything that is bound under an interface, in binding order. Walks as references.
template <class T>
class List {
public:
    class Iterator {
    public:
        explicit Iterator(T* const* item) : _item(item) {}
        T& operator*() const { return **_item; }
        T* operator->() const { return *_item; }
        Iterator& operator++() {
            ++_item;
            return *this;
        }
        bool operator==(const Iterator&) const = default;

    private:
        T* const* _item;
    };

    List() = default;
    explicit List(std::vector<T*> items) : _items(std::move(items)) {}

    Iterator begin() const { return Iterator(_items.data()); }
    Iterator end() const { return Iterator(_items.data() + _items.size()); }
    size_t Count() const { return _items.size(); }
    bool IsEmpty() const { return _items.empty(); }
    T& operator[](size_t index) const { return *_items.at(index); }

private:
    std::vector<T*> _items;
};

} // namespace core
