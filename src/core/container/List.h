#pragma once

#include <cstddef>
#include <vector>

namespace core {

namespace detail {
struct ListAccess;
}

/// All objects bound under an interface, in binding order. Iterates over references.
template <class T>
class List {
public:
    class Iterator {
    public:
        explicit Iterator(void* const* item) : _item(item) {}
        T& operator*() const { return *static_cast<T*>(*_item); }
        T* operator->() const { return static_cast<T*>(*_item); }
        Iterator& operator++() {
            ++_item;
            return *this;
        }
        bool operator==(const Iterator&) const = default;

    private:
        void* const* _item;
    };

    List() = default;
    explicit List(const std::vector<T*>& items) : _items(items.begin(), items.end()) {}

    Iterator begin() const { return Iterator(_items.data()); }
    Iterator end() const { return Iterator(_items.data() + _items.size()); }
    size_t Count() const { return _items.size(); }
    bool IsEmpty() const { return _items.empty(); }
    T& operator[](size_t index) const { return *static_cast<T*>(_items.at(index)); }

private:
    friend struct detail::ListAccess;

    // Each is a T*, stored untyped so that the lists of a thousand interfaces share the same machine code.
    std::vector<void*> _items;
};

/// Like List, but only with objects from the consumer's own container, not from its parents.
template <class T>
class LocalList : public List<T> {
public:
    using List<T>::List;
};

} // namespace core
