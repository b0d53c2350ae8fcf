/*
 * Creates, hands out and tears down the objects of a tree of containers. Requests arrive at
 * Require, FindOrNull, CreateNew or ListOf, which look up a binding through State and reuse its
 * object or run its maker. A maker asks for its own dependencies through the same functions, so
 * creation is recursive, and a stack of frames shared by the whole tree tells which class is
 * asking. ABinder keeps one unfinished binding in State until its statement ends. Destroy first
 * destroys the sub-containers, then runs the teardown steps, and finally deletes the objects,
 * newest first.
 */
#include "core/container/Container.h"

#include "core/Errors.h"
#include "core/container/Bindings.h"
#include "core/logging/Logger.h"
#include "core/mediation/Lifecycle.h"

#include <algorithm>
#include <exception>
#include <unordered_set>

namespace core {

using detail::Binding;
using detail::Bindings;
using detail::ClassInfo;
using detail::Entry;
using detail::InterfacePointer;

namespace {

/// A class that is being created right now. The outermost one comes first in Frames.
struct Frame {
    const ClassInfo* type;
    Binding* binding; // null if the class has no binding
};
using Frames = std::vector<Frame>;

/// An existing object and the interfaces for its teardown.
struct CreatedObject {
    // The object must already be placed in the binding. As() returns null for an interface that
    // isn't bound, so an object bound without IDisposable is never disposed here, even if its
    // class implements it.
    explicit CreatedObject(Binding& binding)
        : binding(&binding), disposable(binding.As<IDisposable>()), lateDisposable(binding.As<ILateDisposable>()) {}

    Binding* binding;
    IDisposable* disposable;
    ILateDisposable* lateDisposable;
};

} // namespace

struct Container::State {
    Bindings bindings;
    std::shared_ptr<Frames> frames; // shared by the whole tree: a parent may create objects on behalf of a child

    std::unique_ptr<Binding> pending; // still being configured by its Binder
    // A dependency is recorded while its consumer is still being made. If A takes B, the order is
    // B, A, so walking backwards reaches A while B still exists.
    std::vector<CreatedObject> made;  // in order of creation
    // Stay alive until State itself goes, so a consumer's reference to its list remains valid
    // while Destroy deletes the consumers.
    std::vector<std::unique_ptr<void, void (*)(void*)>> lists;
    // Hold addresses, not bindings: an object that is bound twice still gets each step once.
    std::unordered_set<void*> initialized, disposed, lateDisposed;
    bool isBuilt = false;

    State(Container& self, State* parent)
        : bindings(self, parent ? &parent->bindings : nullptr),
          frames(parent ? parent->frames : std::make_shared<Frames>()) {}

    // ---- Errors

    std::string Chain() const {
        // With A creating B, this gives "A -> B -> ", and the caller appends the key that failed.
        // Empty for a request from outside.
        std::string chain;
        for (const Frame& frame : *frames) {
            chain += TypeName(frame.type->key) + " -> ";
        }
        return chain;
    }
    [[noreturn]] void FailUnbound(TypeKey key) const {
        throw InvalidOperationError("Nothing is bound under " + TypeName(key) + ": " + Chain() + TypeName(key));
    }
    [[noreturn]] void FailTransient(TypeKey key) const {
        throw InvalidOperationError(TypeName(key) + " is transient, so its consumer must take it as std::unique_ptr: " +
                                    Chain() + TypeName(key));
    }

    // ---- Creating objects

    /// While this exists, `type` counts as the consumer of every requested dependency.
    class ConstructionScope {
    public:
        ConstructionScope(State& state, const ClassInfo& type, Binding* binding) : _frames(*state.frames) {
            // Transient objects may contain others of their own class, like nested panels, but not endlessly.
            constexpr std::ptrdiff_t MaxNesting = 50;
            // A shared binding that is already in the frames needs its own object to finish, so
            // its first repeat fails. Other classes are counted by type: 50 nested frames are
            // allowed and the next one throws.
            const bool isShared = binding && !binding->isTransient;
            if (isShared ? std::ranges::find(_frames, binding, &Frame::binding) != _frames.end()
                         : std::ranges::count(_frames, &type, &Frame::type) >= MaxNesting) {
                throw InvalidOperationError("Circular dependency: " + state.Chain() + TypeName(type.key));
            }
            // Must stay last: if the constructor throws, the destructor doesn't run and nothing
            // would pop this frame.
            _frames.push_back({&type, binding});
        }
        ConstructionScope(const ConstructionScope&) = delete;
        ~ConstructionScope() { _frames.pop_back(); }

    private:
        Frames& _frames;
    };

    /// Creates an object, using the container that has its binding.
    static void* Make(Binding& binding) {
        // Dependencies are looked up from the binding's home, not from the container that asked,
        // so a parent's shared object doesn't pick up bindings of one child.
        Container& home = binding.home->Owner();
        const ConstructionScope making(*home._state, *binding.type, &binding);
        void* object = binding.maker ? binding.maker(home) : binding.customMaker(home);
        if (!object) {
            throw InvalidOperationError("The factory of " + TypeName(binding.type->key) + " returned null");
        }
        // Deletes the object if a hook throws. An object the container doesn't own is released
        // first, so a failing hook leaves it alone.
        std::unique_ptr<void, void (*)(void*)> owner(object, binding.type->destroy);
        if (!binding.isOwned) {
            owner.release();
        }
        for (const auto& hook : binding.hooks) {
            hook(object);
        }
        owner.release();
        return object;
    }

    // The caller owns the result: it isn't added to `made`, so the container won't dispose or
    // delete it. The search result isn't checked, so `as` must be the class or one of its listed
    // interfaces.
    static void* NewObject(Binding& binding, TypeKey as) {
        const std::vector<InterfacePointer> pointers = detail::InterfacePointersOf(*binding.type, Make(binding));
        return std::ranges::find(pointers, as, &InterfacePointer::key)->object;
    }

    /// Returns the shared object of a binding, and creates it if necessary.
    void* Object(const Entry& entry) {
        Binding& binding = *entry.binding;
        if (!binding.object) {
            // The object stays null until Make returns, so a circular request runs into
            // ConstructionScope's check instead of receiving a half-built object.
            binding.Place(Make(binding));
            binding.home->Owner()._state->made.emplace_back(binding);
        }
        // Recorded in the asking container, which may be a child of the home. Make has popped its
        // frame by now, so Consumer() is the class that asked.
        bindings.RecordHolder(binding, Consumer());
        return binding.pointers[entry.pointer].object;
    }

    // ---- Finding bindings

    const ClassInfo* Consumer() const { return frames->empty() ? nullptr : frames->back().type; }

    /// Returns the binding that provides `key` to the class being created. A decorator gets the object it decorates.
    Entry FindFor(TypeKey key) const {
        // Only the innermost frame counts, and only for the decorated key. The decorator's other
        // dependencies use the normal search.
        const Binding* requester = frames->empty() ? nullptr : frames->back().binding;
        return requester && requester->decorated == key ? requester->inner : bindings.Find(key, Consumer());
    }

    // ---- Lifecycle

    /// Adds the pending binding. Called at the end of its statement, or when the same statement starts another binding.
    void AddPending() {
        if (!pending) {
            return;
        }
        // Empties `pending` before Add runs, so a binding that Add rejects is dropped and not
        // tried again by the next call.
        Binding& binding = bindings.Add(std::exchange(pending, nullptr));
        // A binding that arrives with its object skips the creation branch in Object, so it is
        // recorded for teardown here.
        if (binding.object) {
            made.emplace_back(binding);
        }
        if (binding.isEager && isBuilt) {
            Object({&binding});
        }
    }

    /// Creates the shared objects that this container itself binds under a key, including any that are bound during
    /// this call. Leaves out bindings for a specific consumer.
    void CreateOwn(TypeKey key) {
        // Creating an object may bind more under this key and reallocate the entries. Hence the
        // index, the fresh size and the copied entry.
        for (size_t i = 0; i < bindings.Under(key).size(); ++i) {
            const Entry entry = bindings.Under(key)[i];
            if (entry.binding->home == &bindings && !entry.binding->isTransient && !entry.binding->consumer) {
                Object(entry);
            }
        }
    }

    /// Calls a teardown step on each object that it hasn't reached yet, newest first. Errors don't stop it; the first
    /// one is rethrown at the end.
    template <class I>
    void TearDown(std::unordered_set<void*>& done, I* CreatedObject::*pointer, void (I::*step)()) {
        std::exception_ptr firstError;
        for (bool isDone = false; !isDone;) {
            isDone = true; // stays true if no object is left; a teardown step may create new ones
            // Suppose A, B and C exist and B's step creates D. The first pass runs C, B, A, the
            // second runs D, and the third finds nothing and ends the loop.
            for (size_t i = made.size(); i-- > 0;) {
                I* object = made[i].*pointer;
                // Marked as done before the step runs, so a step that throws isn't repeated, not
                // even by a later call.
                if (!object || !done.insert(object).second) {
                    continue;
                }
                isDone = false;
                try {
                    (object->*step)();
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

// ---- Resolving dependencies

namespace detail {

void* FindOrNull(Container& container, TypeKey key) {
    // Needs no binding. The class gets the container that is creating it, which Make sets to the
    // binding's home.
    if (key == KeyOf<Container>()) {
        return &container;
    }
    Container::State& state = *container._state;
    const Entry entry = state.FindFor(key);
    if (!entry.binding) {
        return nullptr;
    }
    // A plain pointer or reference carries no ownership, so nobody would delete a transient object
    // handed out this way.
    if (entry.binding->isTransient) {
        state.FailTransient(key);
    }
    return state.Object(entry);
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
    // The consumer's unique_ptr would delete an object that the container still hands out to
    // others.
    if (!entry.binding->isTransient) {
        throw InvalidOperationError(TypeName(key) + " is shared, so a consumer can't take it as std::unique_ptr: " +
                                    state.Chain() + TypeName(key));
    }
    return Container::State::NewObject(*entry.binding, key);
}

void* ListOf(Container& container, TypeKey key, const ListKind& kind) {
    Container::State& state = *container._state;
    const ClassInfo* consumer = state.Consumer();
    if (void* list = state.bindings.FindList(key, consumer, kind.isOwn)) {
        return list;
    }

    const std::vector<Entry> entries = state.bindings.Collect(key, kind.isOwn);
    std::vector<void*> items;
    for (const Entry& entry : entries) {
        // Transient objects are left out because the list holds plain pointers and nobody would
        // delete them.
        if (entry.binding->isTransient || !Bindings::IsVisibleTo(consumer, *entry.binding)) {
            continue;
        }
        void* item = state.Object(entry);
        // Two bindings may lead to the same object. It is listed once, at its first position.
        if (std::ranges::find(items, item) == items.end()) {
            items.push_back(item);
        }
    }
    // Creating the items runs constructors and hooks, which may bind more under this key. The
    // finished list would miss those.
    if (state.bindings.Collect(key, kind.isOwn) != entries) {
        throw InvalidOperationError("A binding was added under " + TypeName(key) +
                                    " while its list was being created: " + state.Chain() + TypeName(key));
    }

    void* list = kind.make(std::move(items));
    state.lists.emplace_back(list, kind.destroy);
    // Checks all entries, including those skipped above. If A is for everyone and B only for X,
    // then X gets A and B but others get only A, so the list can't be shared.
    const bool isForAll = std::ranges::none_of(entries, [](const Entry& entry) { return entry.binding->consumer; });
    state.bindings.RecordList(key, consumer, kind.isOwn, isForAll, list);
    return list;
}

// ---- Binder

ABinder::ABinder(Container& container, Binding* binding)
    : _container(container), _binding(binding), _exceptions(std::uncaught_exceptions()) {
    // Takes ownership at once: AddPending may throw because of the previous binding, and the new
    // one must not leak then.
    std::unique_ptr<Binding> pending(binding);
    container._state->AddPending();
    container._state->pending = std::move(pending);
}

// May throw, because adding the binding can fail on a closed key or while creating an eager
// object.
ABinder::~ABinder() noexcept(false) {
    // A later binder in the same statement has already added this binding and put its own in the
    // slot.
    if (_container._state->pending.get() != _binding) {
        return;
    }
    // Compares counts instead of testing for zero, so that binding also works in code that runs
    // during unwinding: 1 before and 1 now still adds, while 1 before and 2 now means this
    // statement failed.
    if (std::uncaught_exceptions() == _exceptions) {
        _container._state->AddPending();
    } else {
        _container._state->pending.reset();
    }
}

// Replaces the whole selection, including the class itself, so BindSelf only has an effect after
// it.
void ABinder::BindOnly(std::initializer_list<TypeKey> keys) {
    for (InterfacePointer& pointer : _binding->pointers) {
        pointer.isBound = std::ranges::find(keys, pointer.key) != keys.end();
    }
    for (const TypeKey key : keys) {
        if (!_binding->Under(key).binding) {
            throw ArgumentError(TypeName(_binding->type->key) + " does not list " + TypeName(key) +
                                " in its base clause");
        }
    }
}
void ABinder::BindSelf() {
    _binding->pointers[0].isBound = true;
}
void ABinder::SetEager() {
    _binding->isEager = true;
}
void ABinder::SetTransient() {
    _binding->isTransient = true;
}
void ABinder::SetConsumer(TypeKey consumer) {
    _binding->consumer = consumer;
}
void ABinder::SetInherited() {
    _binding->isInherited = true;
}
// Make runs the hooks in the order they were added, before any consumer receives the object.
void ABinder::AddHook(std::function<void(void*)> hook) {
    _binding->hooks.push_back(std::move(hook));
}

} // namespace detail

// ---- Container

Container::Container(Container* parent)
    : _state(std::make_unique<State>(*this, parent ? parent->_state.get() : nullptr)) {}

Container::~Container() {
    Destroy();
}

void Container::Destroy() {
    // Each round ends with the child detaching itself from this container, which is what lets the
    // loop finish. The child's own destructor calls Destroy again later, so every step has to
    // tolerate a repeat.
    while (!_state->bindings.Children().empty()) {
        // Objects in sub-containers use ours, so they must go first.
        _state->bindings.Children().back()->Owner().Destroy();
    }
    // Teardown steps need living objects, so they run before the first deletion.
    End();
    while (!_state->made.empty()) {
        Binding* last = _state->made.back().binding;
        _state->made.pop_back();
        last->Destroy();
    }
    _state->bindings.DetachFromParent();
}

// The caller must take ownership of the returned pointer. Until then the unique_ptr frees the
// decorator if Decorate throws.
Binding* Container::NewDecorator(const ClassInfo& type, detail::Maker maker, const ClassInfo& inner) {
    std::unique_ptr<Binding> decorator(detail::NewBinding(type, maker));
    _state->bindings.Decorate(*decorator, inner);
    return decorator.release();
}

void Container::Unbind(TypeKey key) {
    _state->bindings.Remove(key);
}

// Creates nothing. Includes the parents' bindings, and repeats a class that is bound more than
// once.
std::vector<TypeKey> Container::ClassesUnder(TypeKey key) const {
    std::vector<TypeKey> classes;
    for (const Entry& entry : _state->bindings.Collect(key, false)) {
        if (!entry.binding->isTransient) {
            classes.push_back(entry.binding->type->key);
        }
    }
    return classes;
}

void* Container::Create(TypeKey type, TypeKey interface) {
    const Entry entry = _state->FindFor(type);
    if (entry.binding && !entry.binding->Under(interface).binding) {
        throw InvalidOperationError(TypeName(type) + " does not implement " + TypeName(interface));
    }
    if (!entry.binding || !entry.binding->isTransient) {
        // Always throws here, since the class is unbound or shared. The call is made for its error
        // messages.
        return detail::CreateNew(*this, type);
    }
    return State::NewObject(*entry.binding, interface);
}

// A transient binding under the key takes precedence over the given maker. Otherwise the maker
// runs without a binding: no hooks run, and `type` counts as the consumer of what it requests.
void* Container::CreateAs(TypeKey key, const ClassInfo& type, detail::Maker maker) {
    const Entry entry = _state->FindFor(key);
    if (entry.binding && entry.binding->isTransient) {
        return State::NewObject(*entry.binding, key);
    }
    const State::ConstructionScope making(*_state, type, nullptr);
    return maker(*this);
}

void Container::Build() {
    const auto& all = _state->bindings.All();
    for (size_t i = 0; i < all.size(); ++i) {
        // All() also keeps removed bindings, which must not be created.
        if (all[i]->isEager && all[i]->IsBound()) {
            _state->Object({all[i].get()});
        }
    }
    // Until here the loop above picks up eager bindings that are added meanwhile. From now on
    // AddPending creates them.
    _state->isBuilt = true;
    _state->CreateOwn(KeyOf<IDisposable>());
    _state->CreateOwn(KeyOf<ILateDisposable>());
    // All of these exist before the first InitializeContainer call.
    _state->CreateOwn(KeyOf<IContainerInitializable>());
    for (size_t i = 0; i < _state->bindings.Under(KeyOf<IContainerInitializable>()).size(); ++i) {
        const Entry entry = _state->bindings.Under(KeyOf<IContainerInitializable>())[i];
        // Skips inherited bindings and those without an object, such as transient ones or ones for
        // a specific consumer that hasn't asked yet.
        if (entry.binding->home != &_state->bindings || !entry.binding->object) {
            continue;
        }
        void* object = entry.binding->pointers[entry.pointer].object;
        if (_state->initialized.insert(object).second) {
            static_cast<IContainerInitializable*>(object)->InitializeContainer();
        }
    }
}

void Container::Dispose() {
    _state->TearDown(_state->disposed, &CreatedObject::disposable, &IDisposable::Dispose);
}

void Container::LateDispose() {
    _state->TearDown(_state->lateDisposed, &CreatedObject::lateDisposable, &ILateDisposable::LateDispose);
}

void Container::UnbindAll() {
    _state->bindings.RemoveAll();
}

void Container::End() {
    // Each step has its own try block, so a failing Dispose doesn't prevent LateDispose.
    for (const auto step : {&Container::Dispose, &Container::LateDispose}) {
        try {
            (this->*step)();
        } catch (const std::exception& error) {
            Logger::LogException(error);
        }
    }
    // Comes last because teardown steps may still request objects. The objects themselves live on
    // until Destroy deletes them.
    UnbindAll();
}

} // namespace core
