#include "core/container/Container.h"

#include "core/Errors.h"
#include "core/logging/Logger.h"
#include "core/mediation/Lifecycle.h"

#include <algorithm>
#include <exception>
#include <unordered_map>
#include <unordered_set>

namespace core {

namespace detail {

/// The object under its class and interfaces, itself first; a null object gives the keys alone.
static std::vector<Face> FacesOf(const ClassInfo& type, void* object = nullptr) {
    std::vector<Face> faces;
    type.addFaces(object, faces);
    return faces;
}

/// A binding as seen under one key.
struct Entry {
    Binding* binding = nullptr;
    size_t face = 0;

    bool operator==(const Entry&) const = default;
};

struct Binding {
    const ClassInfo* type;
    Maker maker = nullptr;
    CustomMaker customMaker;
    std::vector<std::function<void(void*)>> hooks;
    std::vector<Face> faces; // the first is the object itself
    void* object = nullptr;
    Container* home = nullptr;

    TypeKey consumer = nullptr;
    TypeKey decorated = nullptr;
    Entry inner; // what it decorates

    bool isOwned = true;
    bool isAtOnce = false;
    bool isEachTime = false;
    bool isInherited = false;
    bool isUnbound = false;

    Binding(const ClassInfo& type) : type(&type), faces(FacesOf(type)) {
        for (Face& face : faces) {
            face.isBound = true;
        }
        faces[0].isBound = faces.size() == 1 || type.isAbstract;
    }
    Binding(const Binding&) = delete;
    ~Binding() { Destroy(); }

    /// The object is there now.
    void Place(void* made) {
        object = made;
        const std::vector<Face> found = FacesOf(*type, made);
        for (size_t i = 0; i < faces.size(); ++i) {
            faces[i].object = found[i].object;
        }
    }

    void Destroy() {
        if (void* owned = std::exchange(object, nullptr); owned && isOwned) {
            type->destroy(owned);
        }
    }

    Entry Under(TypeKey key) {
        for (size_t i = 0; i < faces.size(); ++i) {
            if (faces[i].key == key) {
                return {this, i};
            }
        }
        return {};
    }
};

void AddFace(std::vector<Face>& faces, TypeKey key, void* object) {
    if (std::ranges::find(faces, key, &Face::key) == faces.end()) {
        faces.push_back({key, object});
    }
}

Binding* NewBinding(const ClassInfo& type, Maker maker, TypeKey onlyUnder) {
    auto* binding = new Binding(type);
    binding->maker = maker;
    if (onlyUnder) {
        for (Face& face : binding->faces) {
            face.isBound = face.key == onlyUnder;
        }
    }
    return binding;
}

Binding* NewMade(const ClassInfo& type, CustomMaker maker, bool isOwned) {
    auto* binding = new Binding(type);
    binding->customMaker = std::move(maker);
    binding->isOwned = isOwned;
    return binding;
}

Binding* NewInstance(const ClassInfo& type, void* object, bool isOwned) {
    if (!object) {
        throw ArgumentError("An instance to bind is missing", "instance");
    }
    auto* binding = new Binding(type);
    binding->isOwned = isOwned;
    binding->Place(object);
    return binding;
}

} // namespace detail

using detail::Binding;
using detail::ClassInfo;
using detail::Entry;
using detail::Face;

namespace {

/// What is being made right now, the outermost first.
struct Frame {
    const ClassInfo* type;
    Binding* binding; // null for a class that is made without a binding
};
using Frames = std::vector<Frame>;

/// A list as a consumer got it. Lists differ between consumers only where something is bound for one of them.
struct HandedList {
    TypeKey consumer;
    bool isOwn;
    void* list;
    std::string holder;
};

struct Slot {
    std::vector<Entry> entries;
    std::vector<HandedList> lists;
};

bool Is(const ClassInfo& type, TypeKey key) {
    const std::vector<Face> faces = detail::FacesOf(type);
    return std::ranges::find(faces, key, &Face::key) != faces.end();
}

} // namespace

struct Container::State {
    Container& self;
    State* parent;
    std::shared_ptr<Frames> frames; // one for the whole tree: a parent makes its objects while a child waits
    std::vector<State*> children;

    std::unordered_map<TypeKey, Slot> slots;
    std::vector<std::unique_ptr<Binding>> bindings;
    std::unique_ptr<Binding> pending; // still being described by its Binder
    std::vector<Binding*> made;       // in order of creation
    std::vector<std::unique_ptr<void, void (*)(void*)>> lists;
    std::unordered_set<void*> initialized, disposed, lateDisposed;
    bool isBuilt = false;

    State(Container& self, State* parent)
        : self(self), parent(parent), frames(parent ? parent->frames : std::make_shared<Frames>()) {}

    // ---- Errors

    std::string Chain() const {
        std::string chain;
        for (const Frame& frame : *frames) {
            chain += TypeName(frame.type->key) + " -> ";
        }
        return chain;
    }
    [[noreturn]] void FailUnbound(TypeKey key) const {
        throw InvalidOperationError("Nothing is bound under " + TypeName(key) + ": " + Chain() + TypeName(key));
    }
    [[noreturn]] void FailEachTime(TypeKey key) const {
        throw InvalidOperationError(
            TypeName(key) + " is made new each time, so its consumer owns it: take it as std::unique_ptr: " + Chain() +
            TypeName(key));
    }

    // ---- Binding

    const HandedList* ClosedBy(TypeKey key, bool countOwnLists = true) const {
        if (const auto slot = slots.find(key); slot != slots.end()) {
            for (const HandedList& list : slot->second.lists) {
                if (countOwnLists || !list.isOwn) {
                    return &list;
                }
            }
        }
        for (const State* child : children) {
            if (const HandedList* list = child->ClosedBy(key, false)) {
                return list;
            }
        }
        return nullptr;
    }

    void CheckOpen(TypeKey key, const std::string& change) const {
        if (const HandedList* closed = ClosedBy(key)) {
            throw InvalidOperationError("Too late to " + change + " under " + TypeName(key) +
                                        ": the list was already handed to " + closed->holder);
        }
    }

    /// A binding stands when its statement ends, or when the next one begins in the same statement.
    void AddPending() {
        if (pending) {
            Add(std::exchange(pending, nullptr));
        }
    }

    void Add(std::unique_ptr<Binding> added) {
        Binding& binding = *added;
        if (binding.isEachTime && (binding.isAtOnce || binding.object)) {
            throw InvalidOperationError(TypeName(binding.type->key) + " can't be new each time and made at once");
        }
        for (const Face& face : binding.faces) {
            if (face.isBound) {
                CheckOpen(face.key, "bind " + TypeName(binding.type->key));
            }
        }

        binding.home = &self;
        bindings.push_back(std::move(added));
        for (size_t i = 0; i < binding.faces.size(); ++i) {
            if (!binding.faces[i].isBound) {
                continue;
            }
            std::vector<Entry>& entries = slots[binding.faces[i].key].entries;
            const auto inner = std::ranges::find(entries, binding.inner);
            if (binding.faces[i].key == binding.decorated && inner != entries.end()) {
                *inner = {&binding, i};
            } else {
                entries.push_back({&binding, i});
            }
        }
        if (binding.object) {
            made.push_back(&binding);
        }
        if (binding.isAtOnce && isBuilt) {
            Object(binding);
        }
    }

    /// Repeats the parents' chosen bindings here; the farthest first, so that the nearest is the latest.
    void Inherit(const State& from) {
        if (from.parent) {
            Inherit(*from.parent);
        }
        for (const auto& binding : from.bindings) {
            for (size_t i = 0; binding->isInherited && i < binding->faces.size(); ++i) {
                if (binding->faces[i].isBound) {
                    slots[binding->faces[i].key].entries.push_back({binding.get(), i});
                }
            }
        }
    }

    void Remove(TypeKey key) {
        const auto isMeant = [&](TypeKey under, const Entry& entry) {
            return under == key || entry.binding->type->key == key;
        };
        for (const auto& [under, slot] : slots) {
            for (const Entry& entry : slot.entries) {
                if (isMeant(under, entry)) {
                    CheckOpen(under, "unbind " + TypeName(key));
                }
            }
        }
        for (auto& [under, slot] : slots) {
            for (size_t i = slot.entries.size(); i-- > 0;) {
                const Entry entry = slot.entries[i];
                if (!isMeant(under, entry)) {
                    continue;
                }
                slot.entries.erase(slot.entries.begin() + static_cast<std::ptrdiff_t>(i));
                if (entry.binding->home == &self) {
                    entry.binding->faces[entry.face].isBound = false;
                    entry.binding->isUnbound = std::ranges::none_of(entry.binding->faces, &Face::isBound);
                }
            }
        }
    }

    // ---- Finding

    const ClassInfo* Consumer() const { return frames->empty() ? nullptr : frames->back().type; }

    static bool IsSeenBy(const ClassInfo* consumer, const Binding& binding) {
        return !binding.consumer || (consumer && Is(*consumer, binding.consumer));
    }

    /// The nearest container answers: with the latest binding for this consumer, or else with the latest for all.
    Entry FindEntry(TypeKey key, const ClassInfo* consumer) const {
        for (const State* state = this; state; state = state->parent) {
            const auto slot = state->slots.find(key);
            if (slot == state->slots.end()) {
                continue;
            }
            Entry found;
            for (const Entry& entry : slot->second.entries) {
                if (IsSeenBy(consumer, *entry.binding) &&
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

    /// What the class that is being made right now gets; a decorator gets what it decorates.
    Entry FindFor(TypeKey key) const {
        const Binding* asking = frames->empty() ? nullptr : frames->back().binding;
        return asking && asking->decorated == key ? asking->inner : FindEntry(key, Consumer());
    }

    /// All that is bound under a key, the parents' first; a decorator stands where the decorated stood.
    std::vector<Entry> Collect(TypeKey key, bool onlyOwn) const {
        std::vector<Entry> entries;
        if (parent && !onlyOwn) {
            entries = parent->Collect(key, false);
        }
        const auto slot = slots.find(key);
        if (slot == slots.end()) {
            return entries;
        }
        for (const Entry& entry : slot->second.entries) {
            if (onlyOwn && entry.binding->home != &self) {
                continue;
            }
            auto place = std::ranges::find(entries, entry);
            for (const Binding* outer = entry.binding; place == entries.end() && outer && outer->decorated == key;
                 outer = outer->inner.binding) {
                place = std::ranges::find(entries, outer->inner);
            }
            if (place != entries.end()) {
                *place = entry;
            } else {
                entries.push_back(entry);
            }
        }
        return entries;
    }

    // ---- Making

    /// While it lives, what is asked for is asked for by this class.
    class Making {
    public:
        Making(State& state, const ClassInfo& type, Binding* binding) : _frames(*state.frames) {
            const bool isCycle =
                binding ? std::ranges::find(_frames, binding, &Frame::binding) != _frames.end()
                        : std::ranges::any_of(_frames, [&](const Frame& f) { return !f.binding && f.type == &type; });
            if (isCycle) {
                throw InvalidOperationError("Classes need each other to be made: " + state.Chain() +
                                            TypeName(type.key));
            }
            _frames.push_back({&type, binding});
        }
        Making(const Making&) = delete;
        ~Making() { _frames.pop_back(); }

    private:
        Frames& _frames;
    };

    /// Makes an object in the container where it is bound.
    static void* Make(Binding& binding) {
        const Making making(*binding.home->_state, *binding.type, &binding);
        void* object = binding.maker ? binding.maker(*binding.home) : binding.customMaker(*binding.home);
        if (!object) {
            throw InvalidOperationError("The function that makes " + TypeName(binding.type->key) + " returned nothing");
        }
        return object;
    }

    static void CallHooks(const Binding& binding, void* object) {
        for (const auto& hook : binding.hooks) {
            hook(object);
        }
    }

    static void* Object(Binding& binding) {
        if (!binding.object) {
            void* object = Make(binding);
            binding.Place(object);
            binding.home->_state->made.push_back(&binding);
            CallHooks(binding, object);
        }
        return binding.object;
    }
    static void* Object(const Entry& entry) {
        Object(*entry.binding);
        return entry.binding->faces[entry.face].object;
    }

    static void* NewObject(Binding& binding, TypeKey as) {
        void* object = Make(binding);
        std::unique_ptr<void, void (*)(void*)> owner(object, binding.type->destroy);
        CallHooks(binding, object);
        const std::vector<Face> faces = detail::FacesOf(*binding.type, object);
        owner.release();
        return std::ranges::find(faces, as, &Face::key)->object;
    }

    // ---- Steps

    /// Makes what this container binds under a key, including what is bound meanwhile.
    void MakeOwn(TypeKey key) {
        for (size_t i = 0; i < slots[key].entries.size(); ++i) {
            const Entry entry = slots[key].entries[i];
            if (entry.binding->home == &self && !entry.binding->isEachTime && !entry.binding->consumer) {
                Object(entry);
            }
        }
    }

    /// Calls a step of the teardown on each object that it has not reached, the last made first. One that fails does
    /// not keep the others from it.
    template <class I>
    void TearDown(std::unordered_set<void*>& done, void (I::*step)()) {
        std::exception_ptr firstError;
        for (bool isDone = false; !isDone;) {
            isDone = true; // unless somebody's last act made another one
            for (size_t i = made.size(); i-- > 0;) {
                const Entry entry = made[i]->Under(KeyOf<I>());
                if (!entry.binding || !entry.binding->faces[entry.face].isBound) {
                    continue;
                }
                void* object = entry.binding->faces[entry.face].object;
                if (!done.insert(object).second) {
                    continue;
                }
                isDone = false;
                try {
                    (static_cast<I*>(object)->*step)();
                } catch (...) {
                    firstError = firstError ? firstError : std::current_exception();
                }
            }
        }
        if (firstError) {
            std::rethrow_exception(firstError);
        }
    }
};

// ---- What is asked for

namespace detail {

void* FindOrNull(Container& container, TypeKey key) {
    if (key == KeyOf<Container>()) {
        return &container;
    }
    const Container::State& state = *container._state;
    const Entry entry = state.FindFor(key);
    if (!entry.binding) {
        return nullptr;
    }
    if (entry.binding->isEachTime) {
        state.FailEachTime(key);
    }
    return Container::State::Object(entry);
}

void* Require(Container& container, TypeKey key) {
    void* object = FindOrNull(container, key);
    if (!object) {
        container._state->FailUnbound(key);
    }
    return object;
}

void* CreateNew(Container& container, TypeKey key) {
    const Container::State& state = *container._state;
    const Entry entry = state.FindFor(key);
    if (!entry.binding) {
        state.FailUnbound(key);
    }
    if (!entry.binding->isEachTime) {
        throw InvalidOperationError(
            TypeName(key) + " is one object for all, which nobody else can own: " + state.Chain() + TypeName(key));
    }
    return Container::State::NewObject(*entry.binding, key);
}

void* ListOf(Container& container, TypeKey key, const ListKind& kind) {
    Container::State& state = *container._state;
    const ClassInfo* consumer = state.Consumer();
    std::vector<Entry> entries = state.Collect(key, kind.isOwn);
    const bool isForAll = std::ranges::none_of(entries, [](const Entry& entry) { return entry.binding->consumer; });
    const TypeKey listConsumer = isForAll || !consumer ? nullptr : consumer->key;

    for (const HandedList& handed : state.slots[key].lists) {
        if (handed.isOwn == kind.isOwn && handed.consumer == listConsumer) {
            return handed.list;
        }
    }

    std::vector<void*> items;
    for (const Entry& entry : entries) {
        if (entry.binding->isEachTime || !Container::State::IsSeenBy(consumer, *entry.binding)) {
            continue;
        }
        void* item = Container::State::Object(entry);
        if (std::ranges::find(items, item) == items.end()) {
            items.push_back(item);
        }
    }
    if (state.Collect(key, kind.isOwn) != entries) {
        throw InvalidOperationError("Something was bound under " + TypeName(key) +
                                    " while its list was being made: " + state.Chain() + TypeName(key));
    }

    void* list = kind.make(std::move(items));
    state.lists.emplace_back(list, kind.destroy);
    state.slots[key].lists.push_back(
        {listConsumer, kind.isOwn, list, consumer ? TypeName(consumer->key) : "a caller outside the container"});
    return list;
}

// ---- Binder

ABinder::ABinder(Container& container, Binding* binding)
    : _container(container), _binding(binding), _exceptions(std::uncaught_exceptions()) {
    std::unique_ptr<Binding> pending(binding);
    container._state->AddPending();
    container._state->pending = std::move(pending);
}

ABinder::~ABinder() noexcept(false) {
    if (_container._state->pending.get() != _binding) {
        return;
    }
    if (std::uncaught_exceptions() == _exceptions) {
        _container._state->AddPending();
    } else {
        _container._state->pending.reset();
    }
}

void ABinder::BindOnly(std::initializer_list<TypeKey> keys) {
    for (Face& face : _binding->faces) {
        face.isBound = std::ranges::find(keys, face.key) != keys.end();
    }
    for (const TypeKey key : keys) {
        if (!_binding->Under(key).binding) {
            throw ArgumentError(TypeName(_binding->type->key) + " does not list " + TypeName(key) +
                                " in its base clause");
        }
    }
}
void ABinder::BindSelf() {
    _binding->faces[0].isBound = true;
}
void ABinder::SetAtOnce() {
    _binding->isAtOnce = true;
}
void ABinder::SetEachTime() {
    _binding->isEachTime = true;
}
void ABinder::SetConsumer(TypeKey consumer) {
    _binding->consumer = consumer;
}
void ABinder::SetInherited() {
    _binding->isInherited = true;
}
void ABinder::AddHook(std::function<void(void*)> hook) {
    _binding->hooks.push_back(std::move(hook));
}

} // namespace detail

// ---- Container

Container::Container(Container* parent)
    : _state(std::make_unique<State>(*this, parent ? parent->_state.get() : nullptr)) {
    if (parent) {
        parent->_state->children.push_back(_state.get());
        _state->Inherit(*parent->_state);
    }
}

Container::~Container() {
    Destroy();
}

void Container::Destroy() {
    while (!_state->children.empty()) {
        _state->children.back()->self.Destroy(); // its objects need ours
    }
    End();
    while (!_state->made.empty()) {
        Binding* last = _state->made.back();
        _state->made.pop_back();
        last->Destroy();
    }
    if (State* parent = std::exchange(_state->parent, nullptr)) {
        std::erase(parent->children, _state.get());
    }
}

Binding* Container::NewDecorator(const ClassInfo& type, detail::Maker maker, const ClassInfo& inner) {
    const Entry decorated = _state->FindEntry(inner.key, nullptr);
    if (!decorated.binding) {
        throw InvalidOperationError("Nothing is bound under " + TypeName(inner.key) + " that " + TypeName(type.key) +
                                    " could decorate");
    }
    Binding* binding = detail::NewBinding(type, maker);
    binding->decorated = inner.key;
    binding->inner = decorated;
    // The inner object keeps its place under what the decorated interface extends.
    const std::vector<Face> extended = detail::FacesOf(inner);
    for (Face& face : binding->faces) {
        if (face.key != inner.key && std::ranges::find(extended, face.key, &Face::key) != extended.end()) {
            face.isBound = false;
        }
    }
    return binding;
}

void Container::Unbind(TypeKey key) {
    _state->Remove(key);
}

std::vector<TypeKey> Container::ClassesUnder(TypeKey key) const {
    std::vector<TypeKey> classes;
    for (const Entry& entry : _state->Collect(key, false)) {
        if (!entry.binding->isEachTime) {
            classes.push_back(entry.binding->type->key);
        }
    }
    return classes;
}

void* Container::Create(TypeKey type, TypeKey interface) {
    const Entry entry = _state->FindFor(type);
    if (entry.binding && !entry.binding->Under(interface).binding) {
        throw InvalidOperationError(TypeName(type) + " is no " + TypeName(interface));
    }
    if (!entry.binding || !entry.binding->isEachTime) {
        return detail::CreateNew(*this, type);
    }
    return State::NewObject(*entry.binding, interface);
}

void* Container::CreateAs(TypeKey key, const ClassInfo& type, detail::Maker maker) {
    const Entry entry = _state->FindFor(key);
    if (entry.binding && entry.binding->isEachTime) {
        return State::NewObject(*entry.binding, key);
    }
    const State::Making making(*_state, type, nullptr);
    return maker(*this);
}

void Container::Build() {
    for (size_t i = 0; i < _state->bindings.size(); ++i) {
        Binding& binding = *_state->bindings[i];
        if (binding.isAtOnce && !binding.isUnbound) {
            State::Object(binding);
        }
    }
    _state->isBuilt = true;
    _state->MakeOwn(KeyOf<IDisposable>());
    _state->MakeOwn(KeyOf<ILateDisposable>());
    _state->MakeOwn(KeyOf<IContainerInitializable>());
    for (size_t i = 0; i < _state->slots[KeyOf<IContainerInitializable>()].entries.size(); ++i) {
        const Entry entry = _state->slots[KeyOf<IContainerInitializable>()].entries[i];
        if (entry.binding->home != this || !entry.binding->object) {
            continue;
        }
        void* object = entry.binding->faces[entry.face].object;
        if (_state->initialized.insert(object).second) {
            static_cast<IContainerInitializable*>(object)->InitializeContainer();
        }
    }
}

void Container::Dispose() {
    _state->TearDown(_state->disposed, &IDisposable::Dispose);
}
void Container::LateDispose() {
    _state->TearDown(_state->lateDisposed, &ILateDisposable::LateDispose);
}

void Container::UnbindAll() {
    for (const auto& binding : _state->bindings) {
        binding->isUnbound = true;
        for (Face& face : binding->faces) {
            face.isBound = false;
        }
    }
    _state->slots.clear();
}

void Container::End() {
    for (const auto step : {&Container::Dispose, &Container::LateDispose}) {
        try {
            (this->*step)();
        } catch (const std::exception& error) {
            Logger::LogException(error);
        }
    }
    UnbindAll();
}

} // namespace core
