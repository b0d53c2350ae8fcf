/*
 * Subscribes one callback each to scene loading, unloading and active scene changes, and passes
 * every event straight on to the listeners in the matching list. All three subscriptions are made
 * with _events, so ending that one lifetime covers them together.
 */
#include "core/engine/SceneEvents.h"

namespace core {

EngineSceneEventMediator::EngineSceneEventMediator(platform::SceneTree& tree,
                                                   const List<IEngineSceneLoadedListener>& loaded,
                                                   const List<IEngineSceneUnloadedListener>& unloaded,
                                                   const List<IEngineActiveSceneChangedListener>& activeSceneChanged) {
    // Each callback has its own copy of the list, because a listener may end the container while it is being called.
    tree.OnSceneLoaded.Subscribe(_events, [loaded](platform::Scene& scene, platform::LoadSceneMode mode) {
        // The copied list holds pointers, not the listeners themselves, so a listener must still
        // exist when its turn comes. An empty list makes the callback do nothing.
        for (IEngineSceneLoadedListener& listener : loaded) {
            listener.OnSceneLoaded(scene, mode);
        }
    });
    tree.OnSceneUnloaded.Subscribe(_events, [unloaded](platform::Scene& scene) {
        for (IEngineSceneUnloadedListener& listener : unloaded) {
            listener.OnSceneUnloaded(scene);
        }
    });
    tree.OnActiveSceneChanged.Subscribe(_events, [activeSceneChanged](platform::Scene& from, platform::Scene& to) {
        for (IEngineActiveSceneChangedListener& listener : activeSceneChanged) {
            listener.OnActiveSceneChanged(from, to);
        }
    });
}

} // namespace core
