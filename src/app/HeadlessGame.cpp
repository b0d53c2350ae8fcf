#include "app/HeadlessGame.h"
#include "core/config/DataFolder.h"

#include "app/MatchStory.h"
#include "app/MatchTally.h"
#include "bots/BotsInstaller.h"
#include "core/config/ConsoleConfigReader.h"
#include "core/mediation/EngineEvents.h"
#include "core/random/RandomProvider.h"
#include "core/runtime/Scheduler.h"
#include "match/ProjectInstaller.h"
#include "match/standins/ScriptedHands.h"
#include "match/states/GameplayStates.h"
#include "physics/PhysEngine.h"
#include "physics/StateHash.h"
#include "physics/UpdateProvider.h"

#include <cmath>
#include <fmt/format.h>

namespace app {

namespace {

/// What a host without a window brings to the game.
class HostInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override {
        Container().Bind<core::HostClock>();
        Container().Bind<core::Scheduler>();
        Container().Bind<physics::UpdateProvider>().AndSelf();
        Container().BindInstance(std::make_unique<core::ConsoleConfigReader>(core::DataPath("Configs")));
    }
};

} // namespace

void RunHeadless(const HeadlessSettings& settings, const TellLine& tell) {
    constexpr int framesPerSecond = 60;
    constexpr float frameTime = 1.0f / framesPerSecond;

    core::SeedProcess(settings.seed);
    core::Container project;
    core::RawInstaller::Install<HostInstaller>(project);
    core::RawInstaller::Install<match::RawContainerProjectInstaller>(project);
    core::RawInstaller::Install<bots::RawBotsDataInstaller>(project);
    project.Build();
    auto& clock = project.Get<core::HostClock>();
    auto& scheduler = project.Get<core::Scheduler>();
    auto& driver = project.Get<physics::UpdateProvider>();

    project.Get<core::IGameModeSwitcher>().SwitchForLocalRandomScene(settings.mode);
    match::SampleMatch match(project, {}, [](core::Container& container) {
        core::RawInstaller::Install<bots::RawBotsInstaller>(container);
        container.Bind<match::ScriptedHands>();
    });
    MatchStory story(clock, match, tell);
    MatchTally tally(clock, match);
    const auto& fsm = match.Container().Get<match::IGameplayFsm>();
    const double frames = settings.seconds == 0 ? INFINITY : std::round(settings.seconds / frameTime);
    for (int64_t frame = 1; frame <= frames && fsm.CurrentState() != match::EGameplayState::GameOver; ++frame) {
        clock.Advance(frameTime);
        scheduler.Advance(frameTime);
        driver.Advance();
        match.Update(frameTime);
        if (frame % framesPerSecond == 0) {
            story.Summarize();
            tally.Watch();
        }
    }
    if (settings.tellsTally) {
        tally.Tell(tell);
    }
    match.Container().Get<core::IEngineEventMediator>().OnApplicationQuit();
    tell(fmt::format("result {}\n", match.Container().Get<match::ScoreLine>().ToText()));
    const uint64_t state = physics::StateHash(match.Container().Get<physics::PhysEngine>().World());
    tell(fmt::format("state {:016x}\n", state));
}

} // namespace app
