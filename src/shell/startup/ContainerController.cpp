/*
 * Creates and ends the project's container and the scene's. Creation keeps one order: bind the
 * basic services, raise the event so that listeners add theirs, then build.
 */
#include "shell/startup/ContainerController.h"

#include "core/ids/IdGenerator.h"
#include "core/installers/Installers.h"
#include "game/scenes/GameSceneConfigData.h"
#include "match/ProjectInstaller.h"
#include "physics/PhysInstaller.h"

namespace shell {

void ContainerController::CreateGlobal(core::IConfigReader& reader) {
    _globalContainer.BindInstance(reader).InSubContainers();
    _globalContainer.BindInstance(*this);
    core::RawInstaller::Install<match::RawContainerProjectInstaller>(_globalContainer);
    OnGlobalLoaded();
    _globalContainer.Build();
}

void ContainerController::CreateScene() {
    SceneClear();
    _firstScene = std::make_unique<core::Container>(&_globalContainer);
    _sceneContainer = _firstScene.get();
    _sceneContainer->Bind<core::IdGenerator>();
    _sceneContainer->Bind<game::GameSceneConfigDataContext>();
    core::RawInstaller::Install<physics::RawPhysInitializationInstaller>(*_sceneContainer);
    OnSceneLoaded();
    _sceneContainer->Build();
}

void ContainerController::OnSceneLoadedNotify(core::Container& container) {
    // Only the first scene's container is owned here. The caller must keep this one alive until
    // SceneClear has ended it.
    _firstScene.reset();
    _sceneContainer = &container;
    OnSceneLoaded();
}

void ContainerController::SceneClear() {
    // The pointer is cleared first, so SceneContainer() already returns null while the container
    // ends.
    if (auto* scene = std::exchange(_sceneContainer, nullptr)) {
        scene->End();
    }
    _firstScene.reset();
}

void ContainerController::Dispose() {
    if (_sceneContainer) {
        _sceneContainer->Dispose();
        _sceneContainer->LateDispose();
    }
}

void ContainerController::Clear() {
    // The scene goes first, because its container can be a child of the project's.
    SceneClear();
    _globalContainer.End();
}

} // namespace shell
