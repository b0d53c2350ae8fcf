/*
 * Builds a whole match that can be seen and played: light and camera first, then the project's
 * container, then the match with its bots and views, and last the map. The constructor's
 * initializers carry most of this order, because each stage needs the one before. The viewpoint
 * holds the camera, the project is given the viewpoint, and the match is given the project. The
 * map comes at the end, as its data is asked of the match's container.
 */
#include "sandbox/ShownMatch.h"

#include "bots/BotsInstaller.h"
#include "core/engine/EngineMediatorsInstaller.h"
#include "core/math/QuaternionUtility.h"
#include "debugging/DebugInstaller.h"
#include "match/ProjectInstaller.h"
#include "physics/binding/DebugDrawEngine.h"
#include "physics/binding/EngineUpdateProvider.h"
#include "physics/scene/PhysSceneHelper.h"
#include "platform/audio/SoundSource.h"
#include "platform/drawing/Views.h"
#include "sandbox/Eyes.h"
#include "sandbox/Figures.h"
#include "sandbox/Goals.h"
#include "sandbox/Hud.h"
#include "sandbox/LootBoxes.h"
#include "sandbox/Map.h"
#include "sandbox/MatchScreens.h"
#include "sandbox/Noises.h"
#include "sandbox/Person.h"
#include "sandbox/Shots.h"
#include "sandbox/Tools.h"
#include "weapons/WeaponsSettings.h"

namespace sandbox {

namespace {

constexpr const char* MapName = "Arena";

// Fills and builds the given container and returns the same one, so that the constructor can do
// all this within the initializer of the match.
core::Container& InstallProject(core::Container& project, platform::Host& host, core::ConsoleConfigReader& reader,
                                Viewpoint& viewpoint, core::EGameMode mode, bool helpsToAim) {
    auto& driver = host.Tree().Add(physics::EngineUpdateProvider::ObjectName);
    project.BindInstance(driver.Add<physics::EngineUpdateProvider>(host.Clock()));
    // The host and its parts are bound one by one, so that a class can ask for the clock or the
    // lines without knowing the host.
    project.BindInstance(host);
    project.BindInstance(host.Clock());
    project.BindInstance(host.Scheduler());
    project.BindInstance(host.Tree());
    project.BindInstance(host.Lines());
    project.BindInstance(reader);
    project.BindInstance(viewpoint);
    project.BindInstance(host.Tree().Add("Effects").Add<platform::Effects>());
    project.Bind<physics::DebugDrawEngine>();
    core::RawInstaller::Install<match::RawContainerProjectInstaller>(project);
    core::RawInstaller::Install<bots::RawBotsDataInstaller>(project);
    // All project bindings come before this line, and all that is asked of the container comes
    // after it.
    project.Build();
    if (!helpsToAim) {
        auto& settings = project.Get<weapons::WeaponsSettings>();
        settings.AimingAssist = settings.BulletMagnetism = false;
        // Aiming at someone for any finite time falls short of infinity, so waiting alone never
        // completes a capture.
        settings.TargetCaptureTime = std::numeric_limits<float>::infinity();
    }
    // The mode is chosen before the match exists, since the constructor passes this project on to
    // it.
    project.Get<core::IGameModeSwitcher>().SwitchForLocalRandomScene(mode);
    return project;
}

/// What is read on the screen during one match.
std::unique_ptr<MatchScreens> MakeScreens(core::Container& match) {
    // Everything is taken from the match's container, including what the project bound, such as
    // the host and the viewpoint.
    auto& host = match.Get<platform::Host>();
    auto& entities = match.Get<core::EntitiesContext>();
    auto screens = std::make_unique<MatchScreens>(host.Tree(), match.Get<Viewpoint>());
    screens->Object().Add<Hud>(host, match.Get<Viewpoint>(), entities, match.Get<players::IPlayerBusSubscriber>(),
                               match.Get<Shots>(), match.Get<weapons::ITargetCaptureController>());
    screens->Object().Add<Board>(match.Get<match::ITimer>(), match.Get<match::ScoreLine>(), entities,
                                 match.Get<match::IDominationSettings>(), match.Get<match::ICommonSettingsHelper>(),
                                 match.Get<match::IGameplayFsm>(), match.Get<match::IGameOverController>(),
                                 match.Get<players::IProfileDatabase>());
    screens->Object().Add<Goals>(host, entities, match.Find<match::IGunfightFlagController>(),
                                 match.Find<match::IFlagCapturingController>());
    return screens;
}

// Runs as a callback of the match with its container, and adds what a match without a picture
// could do without, along with the bots.
void AddBotsAndViews(core::Container& match, bool isDebug) {
    core::RawInstaller::Install<bots::RawBotsInstaller>(match);
    match.Bind<Places>().AndSelf();
    match.Bind<Person>();
    // AndSelf is needed here, as MakeScreens asks for Shots by its class.
    match.Bind<Shots>().AndSelf();
    match.Bind<Figures>();
    match.Bind<LootBoxes>();
    match.Bind<Noises>();
    match.Bind<Eyes>();
    match.BindMade<MatchScreens>(MakeScreens);
    match.Bind<NextMatch>();
    if (isDebug) {
        core::RawInstaller::Install<debugging::RawDebugInstaller>(match);
    }
    core::RawInstaller::Install<core::EngineMediatorsInstaller>(match);
}

// The objects belong to the host's tree. The reference to the camera is returned so that the
// viewpoint can hold it.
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
    // The ears sit on the camera's object, so sound is heard from where the picture is taken.
    camera.Add<platform::Ears>(host.Speakers());
    return camera;
}

void ShowMap(platform::Host& host, core::Container& match) {
    const auto map = match.Get<physics::PhysSceneHelper>().TryPreloadSceneData(MapName);
    if (!map) {
        // Without stored data there is nothing to build from. The error leaves the constructor, so
        // no half-made ShownMatch remains.
        throw core::Error(std::string("The map ") + MapName + " has no stored physics scene");
    }
    BuildMap(host.Tree().ActiveScene(), *map);
    BuildPoints(host.Tree().ActiveScene(), *match.Get<core::IGameSceneConfigDataContext>().GetContextConfigData());
}

} // namespace

ShownMatch::ShownMatch(platform::Host& host, const std::filesystem::path& configs, EView view, int player,
                       core::EGameMode mode, bool helpsToAim, bool isDebug)
    : _reader(configs),
      _viewpoint{.camera = AddLightAndCamera(host), .number = player, .view = view},
      _match(InstallProject(_project, host, _reader, _viewpoint, mode, helpsToAim), {.HasLocalPlayer = true},
             [isDebug](core::Container& container) { AddBotsAndViews(container, isDebug); }) {
    ShowMap(host, Container());
}

} // namespace sandbox
