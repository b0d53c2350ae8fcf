#include "sandbox/Sandbox.h"

#include "core/config/ConsoleConfigReader.h"
#include "core/engine/EngineMediatorsInstaller.h"
#include "core/logging/EngineLogger.h"
#include "core/math/QuaternionUtility.h"
#include "physics/PhysInstaller.h"
#include "physics/binding/DebugDrawEngine.h"
#include "physics/binding/EngineUpdateProvider.h"
#include "physics/scene/PhysSceneHelper.h"
#include "platform/drawing/Views.h"
#include "platform/host/Desktop.h"
#include "sandbox/Figures.h"
#include "sandbox/Map.h"
#include "sandbox/Tools.h"

#include <chrono>

namespace sandbox {

namespace {

constexpr const char* MapName = "Arena";
constexpr int FigureCount = 20;

/// Joins the map's physics with its view once both are there.
class MapBinder final : public core::Implements<core::IEngineSceneLoadedListener> {
public:
    MapBinder(physics::PhysSceneHelper& scenes, physics::IPhysCreator& creator, physics::PhysViewSync& views,
              core::IGameSceneConfigDataContext& points, Figures& figures)
        : _scenes(scenes), _creator(creator), _views(views), _points(points), _figures(figures) {}

    std::vector<platform::SceneStep> Steps() {
        return {[this](platform::Scene&) {
                    _info = _scenes.TryPreloadSceneData(MapName);
                    if (!_info) {
                        throw core::Error(std::string("The map ") + MapName + " has no stored physics scene");
                    }
                    _transforms = _creator.CreateScene(*_info, {});
                },
                [this](platform::Scene& scene) { _objects = BuildMap(scene, *_info); },
                [this](platform::Scene& scene) { BuildPoints(scene, *_points.GetContextConfigData()); }};
    }

    void OnSceneLoaded(platform::Scene&, platform::LoadSceneMode) override {
        _views.Add(_transforms, _objects, true);
        _figures.Spawn(FigureCount);
    }

private:
    physics::PhysSceneHelper& _scenes;
    physics::IPhysCreator& _creator;
    physics::PhysViewSync& _views;
    core::IGameSceneConfigDataContext& _points;
    Figures& _figures;
    std::optional<physics::PhysSceneInfo> _info;
    std::vector<std::shared_ptr<physics::PhysTransform>> _transforms;
    physics::ViewTransforms _objects;
};

void Install(core::Container& container, platform::Host& host, core::ConsoleConfigReader& reader) {
    auto& driver = host.Tree().Add(physics::EngineUpdateProvider::ObjectName);
    container.BindInstance(driver.Add<physics::EngineUpdateProvider>(host.Clock()));
    container.BindInstance(host.Clock());
    container.BindInstance(host.Scheduler());
    container.BindInstance(host.Tree());
    container.BindInstance(host.Lines());
    container.BindInstance(reader);
    container.Bind<core::TimestampProvider>();
    container.Bind<core::IdGenerator>();
    container.Bind<core::GameSceneConfigDataContext>();
    container.Bind<physics::DebugDrawEngine>();
    core::RawInstaller::Install<physics::RawPhysInitializationInstaller>(container);

    container.BindInstance(std::make_unique<physics::PhysViewSync::Settings>());
    container.Bind<physics::PhysViewSync>().AndSelf().AtOnce();
    container.Bind<Figures>().AndSelf();
    container.Bind<MapBinder>().AndSelf();

    core::RawInstaller::Install<core::EngineMediatorsInstaller>(container);
}

void AddLightAndCamera(platform::Host& host) {
    platform::SceneObject& sun = host.Tree().Add("Sun");
    sun.SetRotation(core::QuaternionUtility::RotationYawPitchRollDeg({42, 40, 0}));
    sun.Add<platform::Sun>().shadowReach = 45;
    platform::SceneObject& camera = host.Tree().Add("Camera");
    camera.SetPosition({13.5f, 6.2f, -26.5f});
    camera.Add<platform::Camera>();
    camera.Add<FreeCamera>(host, -30.0f, 15.0f);
    host.Tree().KeepAcrossScenes(sun);
    host.Tree().KeepAcrossScenes(camera);
}

} // namespace

void Run(const Settings& settings) {
    core::LoggerInit::Init();
    core::ConsoleConfigReader reader(settings.configs);
    platform::Host host;
    platform::Desktop desktop(host, {.isOffscreen = settings.isOffscreen});
    core::Container container;
    Install(container, host, reader);
    container.Build();

    AddLightAndCamera(host);
    host.Tree().RegisterScene(MapName, container.Get<MapBinder>().Steps());
    host.Tree().Load(MapName, platform::LoadSceneMode::Additive);
    if (!settings.isOffscreen || settings.showsPhysics) {
        auto& world = container.Get<physics::PhysEngine>().World();
        host.Tree().Add("ReadOuts").Add<PhysicsReadOuts>(host, world, container.Get<btIDebugDraw>());
    }
    host.ShowDebug(settings.showsPhysics);

    if (settings.seconds == 0) {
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
    container.Dispose();
}

} // namespace sandbox
