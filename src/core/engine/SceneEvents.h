/*
 * Turns the scene tree's events into calls on listeners that a container supplies. A class takes
 * part by being bound under one or more of the three listener interfaces; the mediator receives
 * the resulting lists in its constructor and subscribes there, so it has to be created before the
 * first event that matters.
 */
#pragma once

#include "core/container/Implements.h"
#include "core/container/List.h"
#include "core/mediation/Lifecycle.h"
#include "platform/scene/SceneTree.h"

namespace core {

class IEngineSceneLoadedListener {
public:
    virtual ~IEngineSceneLoadedListener() = default;
    virtual void OnSceneLoaded(platform::Scene& scene, platform::LoadSceneMode mode) = 0;
};

class IEngineSceneUnloadedListener {
public:
    virtual ~IEngineSceneUnloadedListener() = default;
    virtual void OnSceneUnloaded(platform::Scene& scene) = 0;
};

class IEngineActiveSceneChangedListener {
public:
    virtual ~IEngineActiveSceneChangedListener() = default;
    virtual void OnActiveSceneChanged(platform::Scene& from, platform::Scene& to) = 0;
};

/// Notifies the container's listeners when scenes are loaded, unloaded or activated, in binding order. Does so even
/// while updates are suspended.
class EngineSceneEventMediator final : public Implements<IDisposable> {
public:
    EngineSceneEventMediator(platform::SceneTree& tree, const List<IEngineSceneLoadedListener>& loaded,
                             const List<IEngineSceneUnloadedListener>& unloaded,
                             const List<IEngineActiveSceneChangedListener>& activeSceneChanged);

    // Teardown disposes the newest objects first, so this runs while the listeners, which are
    // dependencies of the mediator, are still usable.
    void Dispose() override { _events.End(); }

private:
    Lifetime _events;
};

} // namespace core
