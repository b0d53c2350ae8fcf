#pragma once

#include "core/runtime/Lifetime.h"
#include "platform/scene/Handle.h"

#include <concepts>
#include <cstdint>
#include <string>
#include <utility>

namespace platform {

class DebugLines;
class DrawList;
class SceneObject;

/// One aspect of a scene object, e.g. its mesh or its behaviour. Override the hooks you need; hooks that are not
/// overridden cost nothing per frame. An error thrown by a hook is logged, and doesn't affect other hooks.
class Component : public HandleTarget {
public:
    virtual ~Component() = default;

    /// Called once: when the component is added to an active object, or when its object becomes active for the first
    /// time. In the second case, components that were added after this one may already exist.
    virtual void OnCreated() {}
    /// Called once, after the first OnEnabled and before the first recurring hook, e.g. OnUpdate or OnDraw.
    virtual void OnStarted() {}
    /// Called whenever the component begins to run, i.e. when it is enabled and its object is active.
    virtual void OnEnabled() {}
    virtual void OnDisabled() {}
    /// Called at the end of the frame in which the component or its object was destroyed, if OnCreated was ever called.
    virtual void OnDestroyed() {}

    virtual void OnFixedUpdate(float /*fixedSeconds*/) {}
    virtual void OnUpdate(float /*deltaSeconds*/) {}
    /// Called between all updates and the first late update, so that late updates see figures in their current poses.
    /// While the game's clock is paused, `deltaSeconds` is 0 here and in late updates.
    virtual void OnAnimate(float /*deltaSeconds*/) {}
    virtual void OnLateUpdate(float /*deltaSeconds*/) {}
    virtual void OnDraw(DrawList& /*list*/) {}
    /// Called only while debug shapes are shown.
    virtual void OnDrawDebug(DebugLines& /*lines*/) {}
    virtual void OnApplicationPause(bool /*isPaused*/) {}
    virtual void OnApplicationQuit() {}

    SceneObject& Object() const { return *_object; }

    bool IsEnabled() const { return _isEnabled; }
    void SetEnabled(bool isEnabled);
    /// Whether the component is enabled and its object is active.
    bool IsRunning() const { return _isRunning; }

    /// Ends when the object becomes inactive or is destroyed. Routines, delayed calls and subscriptions that are bound
    /// to it then stop.
    core::Lifetime& ActiveLifetime();

    /// Destroys the component at the end of the frame.
    void Destroy();

private:
    friend class SceneObject;
    friend class SceneTree;

    /// Assigns all components that are constructed during its lifetime to an object.
    class OwnerScope {
    public:
        explicit OwnerScope(SceneObject& object) : _previousOwner(std::exchange(_currentOwner, &object)) {}
        ~OwnerScope() { _currentOwner = _previousOwner; }

    private:
        SceneObject* _previousOwner;
    };
    static inline thread_local SceneObject* _currentOwner = nullptr;

    std::string Describe(const char* hook) const;
    void CreateOnce();
    void RefreshRunning();

    SceneObject* _object = _currentOwner;
    bool _isEnabled = true;
    bool _isRunning = false;
    bool _isCreated = false;
    bool _isStarted = false;
    bool _isDestroyed = false;
};

enum class Hook : uint8_t {
    FixedUpdate,
    Update,
    Animate,
    LateUpdate,
    Draw,
    DrawDebug,
    ApplicationPause,
    ApplicationQuit,
    Count
};

namespace detail {

/// Returns the hooks that T overrides, as bits. A private override can't be named here, and counts as overridden.
template <class T>
constexpr uint32_t HooksOf() {
    uint32_t hooks = 0;
    const auto add = [&](Hook hook, bool isInherited) { hooks |= isInherited ? 0u : 1u << static_cast<int>(hook); };
    using Timed = void (Component::*)(float);
    add(
        Hook::FixedUpdate, requires { requires std::same_as<decltype(&T::OnFixedUpdate), Timed>; });
    add(
        Hook::Update, requires { requires std::same_as<decltype(&T::OnUpdate), Timed>; });
    add(
        Hook::Animate, requires { requires std::same_as<decltype(&T::OnAnimate), Timed>; });
    add(
        Hook::LateUpdate, requires { requires std::same_as<decltype(&T::OnLateUpdate), Timed>; });
    add(
        Hook::Draw, requires { requires std::same_as<decltype(&T::OnDraw), void (Component::*)(DrawList&)>; });
    add(
        Hook::DrawDebug,
        requires { requires std::same_as<decltype(&T::OnDrawDebug), void (Component::*)(DebugLines&)>; });
    add(
        Hook::ApplicationPause,
        requires { requires std::same_as<decltype(&T::OnApplicationPause), void (Component::*)(bool)>; });
    add(
        Hook::ApplicationQuit,
        requires { requires std::same_as<decltype(&T::OnApplicationQuit), void (Component::*)()>; });
    return hooks;
}

} // namespace detail

} // namespace platform
