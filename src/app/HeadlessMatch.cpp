#include "app/HeadlessMatch.h"

#include "bots/BotsInstaller.h"
#include "core/config/ConsoleConfigReader.h"
#include "core/config/DataFolder.h"
#include "core/random/RandomProvider.h"
#include "core/runtime/Scheduler.h"
#include "match/ProjectInstaller.h"
#include "match/states/GameplayStates.h"
#include "physics/UpdateProvider.h"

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

HeadlessMatch::HeadlessMatch(core::EGameMode mode, int32_t seed) {
    core::SeedProcess(seed);
    core::RawInstaller::Install<HostInstaller>(_project);
    core::RawInstaller::Install<match::RawContainerProjectInstaller>(_project);
    core::RawInstaller::Install<bots::RawBotsDataInstaller>(_project);
    _project.Build();
    _project.Get<core::IGameModeSwitcher>().SwitchForLocalRandomScene(mode);
    _match.emplace(_project, match::SampleMatchSettings(),
                   [](core::Container& container) { core::RawInstaller::Install<bots::RawBotsInstaller>(container); });
}

void HeadlessMatch::Frame() {
    constexpr float frameTime = 1.0f / FramesPerSecond;
    Clock().Advance(frameTime);
    _project.Get<core::Scheduler>().Advance(frameTime);
    _project.Get<physics::UpdateProvider>().Advance();
    _match->Update(frameTime);
}

bool HeadlessMatch::IsOver() {
    return Container().Get<match::IGameplayFsm>().CurrentState() == match::EGameplayState::GameOver;
}

} // namespace app
