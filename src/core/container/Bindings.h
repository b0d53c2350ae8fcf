#pragma once

#include "core/container/Container.h"

#include <optional>
#include <unordered_map>

// Who is bound where, and who has it. Makes nothing: that is the container's.

namespace core::detail {

class Bindings;

/// A binding as seen under one key.
struct Entry {
    Binding* binding = nullptr;
    size_t pointer = 0;

    bool operator==(const Entry&) const = default;
};

struct Binding {
    explicit Binding(const ClassInfo& type);
    Binding(const Binding&) = delete;
    ~Binding() { Destroy(); }

    /// The object is there now.
    void Place(void* made);
    void Destroy();

    bool IsBound() const;
    /// Null when the class has no such interface.
    Entry Under(TypeKey key);
    /// The object as an interface that it is bound under, or null.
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
    std::vector<InterfacePointer> pointers; // the first is the object itself
    void* object = nullptr;
    Bindings* home = nullptr;
    std::optional<TypeKey> holder; // the first who got the object; null for a caller outside the container

    TypeKey consumer = nullptr;
    TypeKey decorated = nullptr;
    Entry inner; // what it decorates

    bool isOwned = true;
    bool isEager = false;
    bool isTransient = false;
    bool isInherited = false;
};

/// The object under its class and interfaces, itself first; a null object gives the keys alone.
std::vector<InterfacePointer> InterfacePointersOf(const ClassInfo& type, void* object = nullptr);

/// The bindings of one container.
class Bindings {
public:
    Bindings(Container& container, Bindings* parent);
    Bindings(const Bindings&) = delete;

    Container& Owner() const { return _container; }
    const std::vector<Bindings*>& Children() const { return _children; }
    /// The parent ends, or this.
    void LeaveParent();

    Binding& Add(std::unique_ptr<Binding> added);
    /// What is bound under the key so far will be the new binding's inner object.
    void Decorate(Binding& decorator, const ClassInfo& inner);
    /// Removes all that a class is bound under, or all that is bound under an interface.
    void Remove(TypeKey key);
    void RemoveAll();

    /// All bindings in the order in which they were made; also those that were removed.
    const std::vector<std::unique_ptr<Binding>>& All() const { return _all; }
    /// What is bound here under a key, also by parents that chose so.
    const std::vector<Entry>& Under(TypeKey key) { return _slots[key].entries; }

    static bool IsSeenBy(const ClassInfo* consumer, const Binding& binding);
    /// The nearest container answers: with the latest binding for this consumer, or else with the latest for all.
    Entry Find(TypeKey key, const ClassInfo* consumer) const;
    /// All that is bound under a key, the parents' first; a decorator stands where the decorated stood.
    std::vector<Entry> Collect(TypeKey key, bool onlyOwn) const;

    /// Notes that the binding can't be replaced here from now on: the consumer (null outside the container) has its
    /// object.
    void NoteHolder(Binding& binding, const ClassInfo* consumer);
    /// The list that this consumer has or shares, or null.
    void* FindList(TypeKey key, const ClassInfo* consumer, bool isOwn) const;
    /// Closes the key: what the list would miss can't be bound any more.
    void NoteList(TypeKey key, const ClassInfo* consumer, bool isOwn, bool isForAll, void* list);

private:
    /// A list as a consumer got it. Lists differ between consumers only where something is bound for one of them.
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
    const InjectedList* ClosedBy(TypeKey key, bool countOwnLists = true) const;
    void CheckOpen(TypeKey key, const char* change, TypeKey what) const;
    void CheckFree(const Binding& binding, const char* change) const;

    Container& _container;
    Bindings* _parent;
    std::vector<Bindings*> _children;
    std::unordered_map<TypeKey, Slot> _slots;
    std::vector<std::unique_ptr<Binding>> _all;
    std::unordered_map<const Binding*, TypeKey> _borrowed; // the parents' that were asked for here, and who did first
};

} // namespace core::detail
