/*
 * Fills two containers: one for the whole project, with the viewpoint, effects and aiming
 * settings, and one for each match, with input, shots, cameras and screens. What the project binds
 * is used by the match's parts, as MakeScreens shows when it asks the match for the Viewpoint. The
 * screens are made by a function because they are one object with several components, each with
 * its own needs.
 */
#include "sandbox/SandboxInstallers.h"

#include "core/math/QuaternionUtility.h"
#include "platform/drawing/Views.h"
#include "sandbox/Goals.h"
#include "sandbox/Hud.h"
#include "sandbox/LootBoxes.h"
#include "sandbox/MatchScreens.h"
#include "sandbox/Person.h"
#include "sandbox/Seen.h"
#include "sandbox/Shots.h"
#include "sandbox/Tools.h"
#include "sandbox/Views.h"
#include "weapons/WeaponsSettings.h"

namespace sandbox {

namespace {

/// What is read on the screen during one match.
std::unique_ptr<MatchScreens> MakeScreens(core::Container& match) {
    // All of these are taken from the match's container, so they must be bound before the screens
    // are made.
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
    // Read-outs are a choice of the Settings, carried here by the Viewpoint.
    if (match.Get<Viewpoint>().showsReadOuts) {
        screens->Object().Add<PhysicsReadOuts>(host, match.Get<physics::PhysEngine>(), match.Get<btIDebugDraw>());
    }
    return screens;
}

} // namespace

void ProjectPartsInstaller::InstallBindings() {
    auto& host = Container().Get<platform::Host>();
    const auto& settings = Container().Get<Settings>();
    Container().BindInstance(std::make_unique<Viewpoint>(
        Viewpoint{.number = settings.player, .view = settings.view, .showsReadOuts = settings.showsReadOuts}));
    platform::SceneObject& effects = host.Tree().Add("Effects");
    // The effects are bound once for the project, while scenes change with matches, so their
    // object has to stay.
    host.Tree().KeepAcrossScenes(effects);
    Container().BindInstance(effects.Add<platform::Effects>());
    if (!settings.helpsToAim) {
        auto& help = Container().Get<weapons::WeaponsSettings>();
        help.AimingAssist = help.BulletMagnetism = false;
        // No finite time on a target reaches infinity, so the capture never completes by waiting.
        help.TargetCaptureTime = std::numeric_limits<float>::infinity();
    }
}

void MatchPartsInstaller::InstallBindings() {
    core::Container& match = Container();
    match.Bind<Person>();
    // AndSelf lets MakeScreens ask for Shots by its own type and not just by its interfaces.
    match.Bind<Shots>().AndSelf();
    match.Bind<Glows>();
    match.Bind<LootBoxes>();
    match
        .BindMade<battle::SceneCameraController>([](core::Container& c) {
            // Made by hand because the id of the free camera is a plain value that goes in beside
            // the main camera.
            return std::make_unique<battle::SceneCameraController>(Views::FreeCameraId, c.Get<battle::MainCamera>());
        })
        .AndSelf();
    match.Bind<Views>();
    match.BindMade<MatchScreens>(MakeScreens);
    match.Bind<FirstSight>();
    match.Bind<NextMatch>();
}

} // namespace sandbox
