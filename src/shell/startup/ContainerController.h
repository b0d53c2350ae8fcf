#pragma once

#include "core/config/IConfigReader.h"
#include "core/container/Container.h"
#include "core/runtime/Event.h"

#include <memory>

namespace shell {

/// Holds the project's container, which lives as long as the program, and below it that of the present scene. Who
/// fills them is told by events.
class ContainerController {
public:
    core::Event<> OnGlobalLoaded;
    core::Event<> OnSceneLoaded;

    /// Composes the project's container, once.
    void CreateGlobal(core::IConfigReader& reader);
    /// A container for the scene that the program starts with.
    void CreateScene();
    /// Lets the loaded scene fill a container that was made elsewhere. Who made it builds it.
    void OnSceneLoadedNotify(core::Container& container);

    /// Ends the scene's container.
    void SceneClear();
    /// Silences the scene's objects; they can still be found.
    void Dispose();
    /// Ends both.
    void Clear();

    core::Container& GlobalContainer() { return _globalContainer; }
    /// Null between two scenes.
    core::Container* SceneContainer() const { return _sceneContainer; }

private:
    core::Container _globalContainer;
    std::unique_ptr<core::Container> _firstScene;
    core::Container* _sceneContainer = nullptr;
};

} // namespace shell
