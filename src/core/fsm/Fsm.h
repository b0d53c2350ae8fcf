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

// A state machine over an enum. Its states are objects without memory, shared by all entities; what varies per entity
// stands in the entity's context.

namespace core {

template <class TContext, class T>
concept FsmContext = requires(TContext& context, const TContext& constant) {
    { context.PreviousState } -> std::same_as<T&>;
    { context.CurrentState } -> std::same_as<T&>;
    { context.NeedToReset } -> std::same_as<bool&>; // asks for a reset at the next update
    { constant.IsActive() } -> std::same_as<bool>;  // an inactive context rests
};

template <class T, class TContext>
class IFsmState {
public:
    virtual ~IFsmState() = default;
    virtual T Id() const = 0;
    virtual void Enter(TContext& context) = 0;
    virtual void Exit(TContext& context) = 0;
    /// The state to be in next; its own id to stay.
    virtual T Update(TContext& context, float deltaTime) = 0;
};

template <class T, class TState, class TContext>
class IFsm {
public:
    virtual ~IFsm() = default;
    virtual void Initialize(TContext& context, T initialState) = 0;
    virtual void Switch(TContext& context, T nextState) = 0;
    virtual void Update(TContext& context, float deltaTime) = 0;
    /// An id without a state is an error.
    virtual TState& Find(T target) = 0;
};

template <class T, class TState, FsmContext<T> TContext>
class AFsm : public Implements<IFsm<T, TState, TContext>, ILateDisposable> {
public:
    /// Of two states with one id the later counts.
    explicit AFsm(const List<TState>& states) {
        for (TState& state : states) {
            _states.Set(state.Id(), &state);
        }
    }

    /// Called after a switch that a state's update asked for.
    Event<TContext&>& OnStateChanged() { return _onStateChanged; }

    void Initialize(TContext& context, T initialState) override {
        context.CurrentState = initialState;
        Find(initialState).Enter(context);
    }

    void Switch(TContext& context, T nextState) override {
        TState& next = Find(nextState); // first: what there isn't changes nothing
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
        if (next == state.Id() || !CanGoOn(context)) {
            return;
        }
        Leave(context, next);
        if (CanGoOn(context)) {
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
    /// The state where a reset leads; it is not entered there.
    virtual T ResetState() const { return T(); }

private:
    /// What a state does may end the machine, or take its entity away.
    bool CanGoOn(const TContext& context) const { return context.IsActive() && !_states.IsEmpty(); }

    void Leave(TContext& context, T nextState) {
        Find(context.CurrentState).Exit(context);
        context.PreviousState = context.CurrentState;
        context.CurrentState = nextState;
    }

    Dictionary<T, TState*> _states;
    Event<TContext&> _onStateChanged;
};

/// Runs one machine over every context, once per update. What the states do may add entities and remove any.
template <class T, class TState, FsmContext<T> TContext>
class AFsmManager : public Implements<IUpdatable> {
public:
    AFsmManager(IFsm<T, TState, TContext>& fsm, const IEntityIdDatabase<TContext>& contexts)
        : _fsm(fsm), _contexts(contexts) {}

    void Update(float deltaTime) override {
        _present.clear();
        for (auto&& [id, context] : _contexts.All()) {
            _present.push_back(id);
        }
        for (const EntityId id : _present) {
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
    std::vector<EntityId> _present; // kept for its memory
};

} // namespace core
