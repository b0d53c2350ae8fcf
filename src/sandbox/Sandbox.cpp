#include "sandbox/Sandbox.h"

#include "core/config/ConsoleConfigReader.h"
#include "core/engine/EngineEventMediatorView.h"
#include "core/logging/EngineLogger.h"
#include "core/math/QuaternionUtility.h"
#include "core/random/RandomProvider.h"
#include "match/ProjectInstaller.h"
#include "match/SampleMatch.h"
#include "physics/binding/DebugDrawEngine.h"
#include "physics/binding/EngineUpdateProvider.h"
#include "physics/scene/PhysSceneHelper.h"
#include "platform/drawing/Views.h"
#include "platform/host/Desktop.h"
#include "sandbox/Eyes.h"
#include "sandbox/Figures.h"
#include "sandbox/Hud.h"
#include "sandbox/Map.h"
#include "sandbox/Tools.h"

#include <algorithm>
#include <chrono>

namespace sandbox {

namespace {

constexpr const char* MapName = "Arena";

void InstallProject(core::Container& project, platform::Host& host, core::ConsoleConfigReader& reader,
                    Viewpoint& viewpoint) {
    auto& driver = host.Tree().Add(physics::EngineUpdateProvider::ObjectName);
    project.BindInstance(driver.Add<physics::EngineUpdateProvider>(host.Clock()));
    project.BindInstance(host);
    project.BindInstance(host.Clock());
    project.BindInstance(host.Scheduler());
    project.BindInstance(host.Tree());
    project.BindInstance(host.Lines());
    project.BindInstance(reader);
    project.BindInstance(viewpoint);
    project.Bind<physics::DebugDrawEngine>();
    core::RawInstaller::Install<match::RawContainerProjectInstaller>(project);
}

void AddViews(core::Container& match) {
    match.BindInstance(std::make_unique<physics::PhysViewSync::Settings>());
    match.Bind<physics::PhysViewSync>().AndSelf().AtOnce();
    match.Bind<Person>();
    match.Bind<Trigger>().AndSelf();
    match.Bind<Figures>();
    match.Bind<Eyes>();
    match.Bind<core::EngineEventMediatorObject>().AtOnce();
}

platform::SceneObject& AddLightAndCamera(platform::Host& host) {
    platform::SceneObject& sun = host.Tree().Add("Sun");
    sun.SetRotation(core::QuaternionUtility::RotationYawPitchRollDeg({42, 40, 0}));
    sun.Add<platform::Sun>().shadowReach = 45;
    platform::SceneObject& camera = host.Tree().Add("Camera");
    camera.SetPositionAndRotation({13.5f, 6.2f, -26.5f},
                                  core::QuaternionUtility::RotationYawPitchRollDeg({15, -30, 0}));
    camera.Add<MouseGrip>(host);
    camera.Add<FreeCamera>(host);
    camera.Add<platform::Camera>();
    return camera;
}

void ShowMap(platform::Host& host, core::Container& match) {
    const auto map = match.Get<physics::PhysSceneHelper>().TryPreloadSceneData(MapName);
    if (!map) {
        throw core::Error(std::string("The map ") + MapName + " has no stored physics scene");
    }
    BuildMap(host.Tree().ActiveScene(), *map);
    BuildPoints(host.Tree().ActiveScene(), *match.Get<core::IGameSceneConfigDataContext>().GetContextConfigData());
}

void AddReadOuts(platform::Host& host, core::Container& match, const Settings& settings) {
    platform::SceneObject& readOuts = host.Tree().Add("ReadOuts");
    readOuts.Add<Hud>(host, match.Get<Viewpoint>(), match.Get<core::EntitiesContext>(),
                      match.Get<players::IPlayerBusSubscriber>(), match.Get<Trigger>());
    if (!settings.isOffscreen || settings.showsPhysics) {
        readOuts.Add<PhysicsReadOuts>(host, match.Get<physics::PhysEngine>().World(), match.Get<btIDebugDraw>());
    }
    host.ShowDebug(settings.showsPhysics);
}

} // namespace

void Run(const Settings& settings) {
    core::LoggerInit::Init();
    core::SeedProcess(settings.seed);
    core::ConsoleConfigReader reader(settings.configs);
    platform::Host host;
    platform::Desktop desktop(host, {.isOffscreen = settings.isOffscreen});
    Viewpoint viewpoint{.camera = AddLightAndCamera(host), .view = settings.view};
    core::Container project;
    InstallProject(project, host, reader, viewpoint);
    project.Build();

    match::SampleMatch match(project, {.HasLocalPlayer = true}, AddViews);
    const auto last = static_cast<int>(match.Players().size());
    viewpoint.player = match.Players()[static_cast<size_t>(std::clamp(settings.player, 1, last) - 1)];
    ShowMap(host, match.Container());
    AddReadOuts(host, match.Container(), settings);

    if (settings.seconds == 0) {
        host.Input().CaptureMouse(true);
        desktop.Run();
    } else {
        const auto start = std::chrono::steady_clock::now();
        const auto picture = desktop.RunFor(settings.seconds);
        const std::chrono::duration<double> elapsed = std::chrono::steady_clock::now() - start;
        core::Logger::Log("Drew {0:F1} frames per second", host.Clock().FrameCount() / elapsed.count());
        if (!settings.screenshot.empty()) {
            picture.SavePng(settings.screenshot);
        }
    }
    host.Quit();
}

} // namespace sandbox
