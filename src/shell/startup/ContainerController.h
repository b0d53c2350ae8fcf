#pragma once

#include "core/config/IConfigReader.h"
#include "core/container/Container.h"
#include "core/runtime/Event.h"

#include <memory>

namespace shell {

/// Holds the project's container, which lives until the game quits or restarts, and its child, the current scene's
/// container. Listeners to its events fill the containers.
class ContainerController {
public:
    core::Event<> OnGlobalLoaded;
    core::Event<> OnSceneLoaded;

    /// Creates the project's container. Call this only once.
    void CreateGlobal(core::IConfigReader& reader);
    /// Creates a container for the program's first scene.
    void CreateScene();
    /// Uses a container that was created elsewhere for the current scene, and adds the scene's services to it. The
    /// caller must build it afterwards.
    void OnSceneLoadedNotify(core::Container& container);

    /// Ends the scene's container.
    void SceneClear();
    /// Disposes of the scene's services. They can still be looked up.
    void Dispose();
    /// Ends the scene's container and the project's.
    void Clear();

    core::Container& GlobalContainer() { return _globalContainer; }
    /// Returns null between two scenes.
    core::Container* SceneContainer() const { return _sceneContainer; }

private:
    core::Container _globalContainer;
    std::unique_ptr<core::Container> _firstScene;
    core::Container* _sceneContainer = nullptr;
};

} // namespace shell
