/*
 * Sets up the containers when the component is created and ends them when it is destroyed.
 * OnCreated calls the controller, whose events lead back here: OnGlobalLoaded binds the host's
 * services and runs the project's installers, and OnSceneChanged lets the active scene add its
 * own.
 */
#include "shell/startup/ContainerInitializer.h"

#include "core/logging/Logger.h"
#include "physics/binding/EngineUpdateProvider.h"

namespace shell {

void ContainerInitializer::OnCreated() {
    Object().Tree().KeepAcrossScenes(Object());
    _controller.emplace();
    // Subscribe before creating anything: CreateGlobal and CreateScene raise these events during
    // the call.
    _controller->OnGlobalLoaded.Subscribe(core::Method<&ContainerInitializer::OnGlobalLoaded>(this));
    _controller->OnSceneLoaded.Subscribe(core::Method<&ContainerInitializer::OnSceneChanged>(this));
    try {
        _controller->CreateGlobal(_reader);
        _controller->CreateScene();
    } catch (...) {
        // Keep the error for Failure(). Without the controller, Controller() returns null and
        // OnDestroyed has nothing to end.
        _failure = std::current_exception();
        _controller.reset();
        _host.Quit();
    }
}

void ContainerInitializer::OnGlobalLoaded() {
    core::Container& project = _controller->GlobalContainer();
    auto& driver = _host.Tree().Add(physics::EngineUpdateProvider::ObjectName);
    project.BindInstance(driver.Add<physics::EngineUpdateProvider>(_host.Clock())).InSubContainers();
    project.BindInstance(_host);
    project.BindInstance(_host.Clock());
    project.BindInstance(_host.Scheduler());
    project.BindInstance(_host.Tree());
    project.BindInstance(_host.Lines());
    for (const InstallFunctions* installers : {&_dataAssetInstallers, &_behaviourInstallers}) {
        for (const InstallFunction& install : *installers) {
            install(project);
        }
    }
}

void ContainerInitializer::OnSceneChanged() {
    const platform::Scene& scene = Object().Tree().ActiveScene();
    // Only the first root object with a context counts; contexts on later roots are ignored.
    for (const auto& root : scene.Roots()) {
        if (const auto* context = root->Find<ContainerSceneContext>()) {
            return context->Install(*_controller->SceneContainer());
        }
    }
    // This isn't fatal: the scene's container goes on without the scene's own services.
    core::Logger::LogError("No scene context found at scene: {0}", scene.Name());
}

void ContainerInitializer::OnDestroyed() {
    if (_controller) {
        _controller->OnGlobalLoaded.Clear();
        _controller->OnSceneLoaded.Clear();
        _controller->Clear();
        _controller.reset(); // before the objects that its services refer to are destroyed
    }
}

} // namespace shell
