#pragma once

#include "core/collections/Dictionary.h"
#include "core/container/Implements.h"
#include "core/container/List.h"
#include "core/entities/EntityIdDatabase.h"
#include "core/mediation/Lifecycle.h"
#include "core/mediation/Updatables.h"
#include "core/runtime/Event.h"
#include "core/text/Format.h"

#include <concepts>

// A state machine over an enum. All entities share the state objects, so these must not store anything; per-entity data
// belongs in the entity's context.

namespace core {

template <class TContext, class T>
concept FsmContext = requires(TContext& context, const TContext& constant) {
    { context.PreviousState } -> std::same_as<T&>;
    { context.CurrentState } -> std::same_as<T&>;
    { context.NeedToReset } -> std::same_as<bool&>; // requests a reset during the next update
    { constant.IsActive() } -> std::same_as<bool>;  // inactive contexts aren't updated
};

template <class T, class TContext>
class IFsmState {
public:
    virtual ~IFsmState() = default;
    virtual T Id() const = 0;
    virtual void Enter(TContext& context) = 0;
    virtual void Exit(TContext& context) = 0;
    /// Returns the id of the next state, or its own id to stay.
    virtual T Update(TContext& context, float deltaTime) = 0;
};

template <class T, class TState, class TContext>
class IFsm {
public:
    virtual ~IFsm() = default;
    virtual void Initialize(TContext& context, T initialState) = 0;
    virtual void Switch(TContext& context, T nextState) = 0;
    virtual void Update(TContext& context, float deltaTime) = 0;
    /// Throws if there is no state with this id.
    virtual TState& Find(T target) = 0;
};

template <class T, class TState, FsmContext<T> TContext>
class AFsm : public Implements<IFsm<T, TState, TContext>, ILateDisposable> {
public:
    /// If two states have the same id, the later one wins.
    explicit AFsm(const List<TState>& states) {
        for (TState& state : states) {
            _states.Set(state.Id(), &state);
        }
    }

    /// Raised when a state's Update has led to another state, but not after Initialize, Switch or a reset.
    Event<TContext&>& OnStateChanged() { return _onStateChanged; }

    void Initialize(TContext& context, T initialState) override {
        context.CurrentState = initialState;
        Find(initialState).Enter(context);
    }

    void Switch(TContext& context, T nextState) override {
        TState& next = Find(nextState); // look it up first: if it doesn't exist, nothing must change
        Leave(context, nextState);
        next.Enter(context);
    }

    void Update(TContext& context, float deltaTime) override {
        if (!context.IsActive()) {
            return;
        }
        if (context.NeedToReset) {
            if (context.CurrentState != ResetState()) {
                Leave(context, ResetState());
                context.NeedToReset = false;
            }
            return;
        }
        TState& state = Find(context.CurrentState);
        const T next = state.Update(context, deltaTime);
        if (next == state.Id() || !CanContinue(context)) {
            return;
        }
        Leave(context, next);
        if (CanContinue(context)) {
            Find(next).Enter(context);
            _onStateChanged(context);
        }
    }

    TState& Find(T target) override {
        if (TState* const* state = _states.Find(target)) {
            return **state;
        }
        throw KeyNotFoundError(Format("State {0} is not found.", target));
    }

    void LateDispose() override { _states.Clear(); }

protected:
    /// Returns the state that a reset leads to. Its Enter isn't called.
    virtual T ResetState() const { return T(); }

private:
    /// Whether the update can continue. A state may have ended the state machine or deactivated the entity.
    bool CanContinue(const TContext& context) const { return context.IsActive() && !_states.IsEmpty(); }

    void Leave(TContext& context, T nextState) {
        Find(context.CurrentState).Exit(context);
        context.PreviousState = context.CurrentState;
        context.CurrentState = nextState;
    }

    Dictionary<T, TState*> _states;
    Event<TContext&> _onStateChanged;
};

/// Updates the state machine for every context, once per frame. States may add and remove entities while it runs.
template <class T, class TState, FsmContext<T> TContext>
class AFsmManager : public Implements<IUpdatable> {
public:
    AFsmManager(IFsm<T, TState, TContext>& fsm, const IEntityIdDatabase<TContext>& contexts)
        : _fsm(fsm), _contexts(contexts) {}

    void Update(float deltaTime) override {
        _ids.clear();
        for (auto&& [id, context] : _contexts.All()) {
            _ids.push_back(id);
        }
        for (const EntityId id : _ids) {
            const std::shared_ptr<TContext> context = _contexts.GetShared(id);
            if (!context) {
                continue;
            }
            if (IsNotInitialized(*context)) {
                _fsm.Initialize(*context, FirstStateId());
            }
            _fsm.Update(*context, deltaTime);
        }
    }

protected:
    virtual T FirstStateId() const = 0;
    virtual bool IsNotInitialized(const TContext& context) const { return context.CurrentState == T(); }

private:
    IFsm<T, TState, TContext>& _fsm;
    const IEntityIdDatabase<TContext>& _contexts;
    std::vector<EntityId> _ids; // a member only to reuse its memory
};

} // namespace core
