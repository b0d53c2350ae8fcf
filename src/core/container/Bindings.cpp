/*
 * Keeps the bindings of one container and decides which of them answers a request for a type. Each
 * binding sits in the slot of every key it is bound under, while its home container owns it; slots
 * can also hold entries whose bindings belong to a parent. Lookups walk from a container towards
 * its outermost parent. Handing out an object or a list is recorded, and later changes that would
 * contradict what a consumer already holds throw an error. A decorator has to go through Decorate
 * before Add, which relies on the links set there.
 */
#include "core/container/Bindings.h"

#include "core/Errors.h"

#include <algorithm>

namespace core::detail {

static bool Is(const ClassInfo& type, TypeKey key) {
    const std::vector<InterfacePointer> pointers = InterfacePointersOf(type);
    return std::ranges::find(pointers, key, &InterfacePointer::key) != pointers.end();
}

static TypeKey KeyOfHolder(const ClassInfo* consumer) {
    return consumer ? consumer->key : nullptr;
}

static std::string NameOfHolder(TypeKey holder) {
    return holder ? TypeName(holder) : "a caller outside the container";
}

std::vector<InterfacePointer> InterfacePointersOf(const ClassInfo& type, void* object) {
    std::vector<InterfacePointer> pointers;
    type.addBases(object, pointers);
    return pointers;
}

// The first pointer for a key wins, so a base reached along two inheritance paths is entered once.
void AddInterfacePointer(std::vector<InterfacePointer>& pointers, TypeKey key, void* object) {
    if (std::ranges::find(pointers, key, &InterfacePointer::key) == pointers.end()) {
        pointers.push_back({key, object});
    }
}

// ---- A single binding

Binding::Binding(const ClassInfo& type) : type(&type), pointers(InterfacePointersOf(type)) {
    for (InterfacePointer& pointer : pointers) {
        pointer.isBound = true;
    }
    // The first pointer is bound only if it is the sole one or the type is abstract. A concrete
    // type with three pointers is therefore bound under the last two. The list must not be empty.
    pointers[0].isBound = pointers.size() == 1 || type.isAbstract;
}

void Binding::Place(void* made) {
    object = made;
    // Pointers are matched by index, so the type must report its bases in the same order for every
    // object. Only the addresses are copied, which keeps the isBound flags as they were
    // configured.
    const std::vector<InterfacePointer> found = InterfacePointersOf(*type, made);
    for (size_t i = 0; i < pointers.size(); ++i) {
        pointers[i].object = found[i].object;
    }
}

void Binding::Destroy() {
    // The pointer is cleared before the object is destroyed, so a repeated or nested call does
    // nothing. An object that isn't owned is merely forgotten.
    if (void* owned = std::exchange(object, nullptr); owned && isOwned) {
        type->destroy(owned);
    }
}

bool Binding::IsBound() const {
    return std::ranges::any_of(pointers, &InterfacePointer::isBound);
}

Entry Binding::Under(TypeKey key) {
    for (size_t i = 0; i < pointers.size(); ++i) {
        if (pointers[i].key == key) {
            return {this, i};
        }
    }
    return {};
}

Binding* NewBinding(const ClassInfo& type, Maker maker, TypeKey onlyUnder) {
    auto* binding = new Binding(type);
    binding->maker = maker;
    // A given key replaces the default choice of interfaces. If the type doesn't have that key,
    // the binding ends up bound under nothing.
    if (onlyUnder) {
        for (InterfacePointer& pointer : binding->pointers) {
            pointer.isBound = pointer.key == onlyUnder;
        }
    }
    return binding;
}

Binding* NewFromFactory(const ClassInfo& type, CustomMaker maker, bool isOwned) {
    auto* binding = new Binding(type);
    binding->customMaker = std::move(maker);
    binding->isOwned = isOwned;
    return binding;
}

Binding* NewInstance(const ClassInfo& type, void* object, bool isOwned) {
    if (!object) {
        throw ArgumentError("Cannot bind a null instance", "instance");
    }
    auto* binding = new Binding(type);
    binding->isOwned = isOwned;
    binding->Place(object);
    return binding;
}

// ---- Adding and removing

Bindings::Bindings(Container& container, Bindings* parent) : _container(container), _parent(parent) {
    if (parent) {
        // The parent needs to know its children because a list handed out by a child can also
        // contain the parent's bindings.
        parent->_children.push_back(this);
        Inherit(*parent);
    }
}

void Bindings::DetachFromParent() {
    if (Bindings* parent = std::exchange(_parent, nullptr)) {
        std::erase(parent->_children, this);
    }
}

/// Adds inherited bindings of all parents. The most distant parent comes first, so that the nearest one wins.
void Bindings::Inherit(const Bindings& from) {
    if (from._parent) {
        Inherit(*from._parent);
    }
    // This copies entries, not bindings: they point into the parent's own list, and bindings added
    // to the parent later are not copied.
    for (const auto& binding : from._all) {
        for (size_t i = 0; binding->isInherited && i < binding->pointers.size(); ++i) {
            if (binding->pointers[i].isBound) {
                _slots[binding->pointers[i].key].entries.push_back({binding.get(), i});
            }
        }
    }
}

Binding& Bindings::Add(std::unique_ptr<Binding> added) {
    Binding& binding = *added;
    // All checks run before anything is stored, so a rejected binding leaves the slots unchanged.
    if (binding.isTransient && (binding.isEager || binding.object)) {
        throw InvalidOperationError(TypeName(binding.type->key) + " can't be both transient and eager");
    }
    for (const InterfacePointer& pointer : binding.pointers) {
        if (pointer.isBound) {
            CheckOpen(pointer.key, "bind", binding.type->key);
        }
    }

    binding.home = this;
    _all.push_back(std::move(added));
    for (size_t i = 0; i < binding.pointers.size(); ++i) {
        if (!binding.pointers[i].isBound) {
            continue;
        }
        std::vector<Entry>& entries = _slots[binding.pointers[i].key].entries;
        // A decorator takes the position of what it decorates: with A and B in the slot, D around
        // A gives D, B. If the inner entry isn't in this slot, for example because it belongs to a
        // parent, the decorator is appended instead.
        const auto inner = std::ranges::find(entries, binding.inner);
        if (binding.pointers[i].key == binding.decorated && inner != entries.end()) {
            *inner = {&binding, i};
        } else {
            entries.push_back({&binding, i});
        }
    }
    return binding;
}

void Bindings::Decorate(Binding& decorator, const ClassInfo& inner) {
    // Searching without a consumer means that a binding restricted to certain consumers can't be
    // decorated.
    const Entry decorated = Find(inner.key, nullptr);
    if (!decorated.binding) {
        throw InvalidOperationError("Nothing is bound under " + TypeName(inner.key) + " that " +
                                    TypeName(decorator.type->key) + " could decorate");
    }
    // A consumer that already holds the inner object would go on using it undecorated.
    CheckUnused(*decorated.binding, "decorate");
    decorator.decorated = inner.key;
    decorator.inner = decorated;
    // The inner object stays bound under the interfaces that the decorated interface extends.
    for (InterfacePointer& pointer : decorator.pointers) {
        if (pointer.key != inner.key && Is(inner, pointer.key)) {
            pointer.isBound = false;
        }
    }
}

void Bindings::Remove(TypeKey key) {
    const auto matches = [&](TypeKey under, const Entry& entry) {
        // The key may be an interface, which removes everything bound under it, or the type of a
        // binding, which removes that binding from all its slots.
        return under == key || entry.binding->type->key == key;
    };
    // The first pass only checks and the second only changes, so an error never leaves the key
    // half removed.
    for (const auto& [under, slot] : _slots) {
        for (const Entry& entry : slot.entries) {
            if (matches(under, entry)) {
                CheckOpen(under, "unbind", key);
                CheckUnused(*entry.binding, "unbind");
            }
        }
    }
    for (auto& [under, slot] : _slots) {
        // Going backwards keeps the remaining indexes valid after an erase.
        for (size_t i = slot.entries.size(); i-- > 0;) {
            const Entry entry = slot.entries[i];
            if (!matches(under, entry)) {
                continue;
            }
            slot.entries.erase(slot.entries.begin() + static_cast<std::ptrdiff_t>(i));
            // An inherited binding is shared with its home container, so only the local entry goes
            // and the flag stays. The binding itself remains in its home's list either way.
            if (entry.binding->home == this) {
                entry.binding->pointers[entry.pointer].isBound = false;
            }
        }
    }
}

void Bindings::RemoveAll() {
    // Clearing the flags as well as the slots keeps containers created later from inheriting these
    // bindings. The records of handed-out lists disappear together with the slots.
    for (const auto& binding : _all) {
        for (InterfacePointer& pointer : binding->pointers) {
            pointer.isBound = false;
        }
    }
    _slots.clear();
}

// ---- Finding

bool Bindings::IsVisibleTo(const ClassInfo* consumer, const Binding& binding) {
    // A restricted binding also serves types derived from its consumer, but never a request
    // without a consumer.
    return !binding.consumer || (consumer && Is(*consumer, binding.consumer));
}

Entry Bindings::Find(TypeKey key, const ClassInfo* consumer) const {
    // The nearest container with a visible entry wins. A slot whose entries are all hidden from
    // this consumer doesn't stop the search.
    for (const Bindings* at = this; at; at = at->_parent) {
        const auto slot = at->_slots.find(key);
        if (slot == at->_slots.end()) {
            continue;
        }
        Entry found;
        for (const Entry& entry : slot->second.entries) {
            // Later entries replace earlier ones, except that a general binding never replaces a
            // restricted one. With general A, restricted B and general C in this order, a matching
            // consumer gets B and everyone else gets C.
            if (IsVisibleTo(consumer, *entry.binding) &&
                (!found.binding || entry.binding->consumer || !found.binding->consumer)) {
                found = entry;
            }
        }
        if (found.binding) {
            return found;
        }
    }
    return {};
}

std::vector<Entry> Bindings::Collect(TypeKey key, bool onlyOwn) const {
    std::vector<Entry> entries;
    if (_parent && !onlyOwn) {
        entries = _parent->Collect(key, false);
    }
    const auto slot = _slots.find(key);
    if (slot == _slots.end()) {
        return entries;
    }
    for (const Entry& entry : slot->second.entries) {
        if (onlyOwn && entry.binding->home != this) {
            continue;
        }
        auto existing = std::ranges::find(entries, entry);
        // Follows the chain of decorators down to an entry that the parent contributed, and
        // replaces it in place. If the parent lists A and B, and this container wraps A in D and D
        // in E, the result is E, B. An inherited entry is found directly, so it isn't listed
        // twice.
        for (const Binding* outer = entry.binding; existing == entries.end() && outer && outer->decorated == key;
             outer = outer->inner.binding) {
            existing = std::ranges::find(entries, outer->inner);
        }
        if (existing != entries.end()) {
            *existing = entry;
        } else {
            entries.push_back(entry);
        }
    }
    return entries;
}

// ---- Tracking consumers

void Bindings::RecordHolder(Binding& binding, const ClassInfo* consumer) {
    // Every container between the request and the binding's home notes the loan, so each can later
    // tell whether the object was handed out through it. The first holder is kept, for use in
    // error messages.
    for (Bindings* at = this; at && at != binding.home; at = at->_parent) {
        at->_borrowed.try_emplace(&binding, KeyOfHolder(consumer));
    }
    if (!binding.holder) {
        binding.holder = KeyOfHolder(consumer);
    }
}

void* Bindings::FindList(TypeKey key, const ClassInfo* consumer, bool isOwn) const {
    if (const auto slot = _slots.find(key); slot != _slots.end()) {
        for (const InjectedList& handed : slot->second.lists) {
            // A list is reused only for the same consumer, unless it was recorded as being for
            // all. Own and complete lists are kept apart because their contents differ.
            if (handed.isOwn == isOwn && (handed.isForAll || handed.holder == KeyOfHolder(consumer))) {
                return handed.list;
            }
        }
    }
    return nullptr;
}

void Bindings::RecordList(TypeKey key, const ClassInfo* consumer, bool isOwn, bool isForAll, void* list) {
    _slots[key].lists.push_back({KeyOfHolder(consumer), isOwn, isForAll, list});
}

const Bindings::InjectedList* Bindings::FindClosingList(TypeKey key, bool countOwnLists) const {
    if (const auto slot = _slots.find(key); slot != _slots.end()) {
        for (const InjectedList& list : slot->second.lists) {
            if (countOwnLists || !list.isOwn) {
                return &list;
            }
        }
    }
    for (const Bindings* child : _children) {
        // Own lists of children are skipped, because they contain no bindings from this container
        // and can't become outdated by a change here.
        if (const InjectedList* list = child->FindClosingList(key, false)) {
            return list;
        }
    }
    return nullptr;
}

void Bindings::CheckOpen(TypeKey key, const char* change, TypeKey what) const {
    if (const InjectedList* closed = FindClosingList(key)) {
        throw InvalidOperationError(std::string("Too late to ") + change + " " + TypeName(what) + " under " +
                                    TypeName(key) + ": the list was already handed to " + NameOfHolder(closed->holder));
    }
}

void Bindings::CheckUnused(const Binding& binding, const char* change) const {
    // An empty optional means that nobody holds the object, while a null key inside it stands for
    // a caller outside the container.
    std::optional<TypeKey> holder = binding.holder;
    // For a binding from another container, only loans through this one count. A parent's object
    // that was used elsewhere can therefore still be decorated here.
    if (binding.home != this) {
        const auto borrowed = _borrowed.find(&binding);
        holder = borrowed == _borrowed.end() ? std::nullopt : std::optional(borrowed->second);
    }
    if (holder) {
        throw InvalidOperationError(std::string("Too late to ") + change + " " + TypeName(binding.type->key) +
                                    ": it was already handed to " + NameOfHolder(*holder));
    }
}

} // namespace core::detail
