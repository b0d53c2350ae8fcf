#pragma once

#include "core/container/Container.h"

#include <optional>
#include <unordered_map>

// Tracks bindings and which classes already use them. Creating the objects is the container's job.

namespace core::detail {

class Bindings;

/// A binding, and the position of one of its keys in `Binding::pointers`.
struct Entry {
    Binding* binding = nullptr;
    size_t pointer = 0;

    bool operator==(const Entry&) const = default;
};

struct Binding {
    explicit Binding(const ClassInfo& type);
    Binding(const Binding&) = delete;
    ~Binding() { Destroy(); }

    /// Stores the new object and its interface pointers.
    void Place(void* made);
    void Destroy();

    bool IsBound() const;
    /// Returns an empty entry if the class doesn't implement the interface.
    Entry Under(TypeKey key);
    /// Returns the object as an interface, or null if it isn't bound under that interface.
    template <class I>
    I* As() {
        const Entry entry = Under(KeyOf<I>());
        return entry.binding && pointers[entry.pointer].isBound ? static_cast<I*>(pointers[entry.pointer].object)
                                                                : nullptr;
    }

    const ClassInfo* type;
    Maker maker = nullptr;
    CustomMaker customMaker;
    std::vector<std::function<void(void*)>> hooks;
    std::vector<InterfacePointer> pointers; // the first one is the class itself
    void* object = nullptr;
    Bindings* home = nullptr;
    // The first class to receive the object: nullopt until then, nullptr for a caller outside the container.
    std::optional<TypeKey> holder;

    TypeKey consumer = nullptr;
    TypeKey decorated = nullptr;
    Entry inner; // the decorated object

    bool isOwned = true;
    bool isEager = false;
    bool isTransient = false;
    bool isInherited = false;
};

/// Returns the object as its class and as each of its interfaces; the class comes first. Pass null to get only the
/// keys.
std::vector<InterfacePointer> InterfacePointersOf(const ClassInfo& type, void* object = nullptr);

/// The bindings of one container.
class Bindings {
public:
    Bindings(Container& container, Bindings* parent);
    Bindings(const Bindings&) = delete;

    Container& Owner() const { return _container; }
    const std::vector<Bindings*>& Children() const { return _children; }
    /// Detaches this from its parent. Must be called before either of them is destroyed.
    void DetachFromParent();

    Binding& Add(std::unique_ptr<Binding> added);
    /// Makes the object currently bound under `inner` the decorator's inner object.
    void Decorate(Binding& decorator, const ClassInfo& inner);
    /// For a class, removes all its bindings. For an interface, removes all bindings under it.
    void Remove(TypeKey key);
    void RemoveAll();

    /// All bindings in the order they were made, including removed ones.
    const std::vector<std::unique_ptr<Binding>>& All() const { return _all; }
    /// This container's bindings under a key, and those that a parent has bound with InSubContainers.
    const std::vector<Entry>& Under(TypeKey key) { return _slots[key].entries; }

    static bool IsVisibleTo(const ClassInfo* consumer, const Binding& binding);
    /// Searches from this container up through its parents. In each, the latest binding for this consumer wins, then
    /// the latest one for all consumers.
    Entry Find(TypeKey key, const ClassInfo* consumer) const;
    /// Returns all bindings under a key, parents first. A decorator takes the position of the object it decorates.
    std::vector<Entry> Collect(TypeKey key, bool onlyOwn) const;

    /// Records that a consumer has received the object (null: a caller outside the container). From then on, this
    /// container can't replace the binding.
    void RecordHolder(Binding& binding, const ClassInfo* consumer);
    /// Returns the list that this consumer has already received, or the one that all consumers share. Returns null if
    /// there is none.
    void* FindList(TypeKey key, const ClassInfo* consumer, bool isOwn) const;
    /// Stores the list, and closes the key: later bindings under it throw, because the list would miss them.
    void RecordList(TypeKey key, const ClassInfo* consumer, bool isOwn, bool isForAll, void* list);

private:
    /// A list that was given to a consumer. Consumers share it, unless a binding under its key is for one class only.
    struct InjectedList {
        TypeKey holder;
        bool isOwn;
        bool isForAll;
        void* list;
    };
    struct Slot {
        std::vector<Entry> entries;
        std::vector<InjectedList> lists;
    };

    void Inherit(const Bindings& from);
    const InjectedList* FindClosingList(TypeKey key, bool countOwnLists = true) const;
    void CheckOpen(TypeKey key, const char* change, TypeKey what) const;
    void CheckUnused(const Binding& binding, const char* change) const;

    Container& _container;
    Bindings* _parent;
    std::vector<Bindings*> _children;
    std::unordered_map<TypeKey, Slot> _slots;
    std::vector<std::unique_ptr<Binding>> _all;
    // Parent bindings used here, each with the first class that used it.
    std::unordered_map<const Binding*, TypeKey> _borrowed;
};

} // namespace core::detail
