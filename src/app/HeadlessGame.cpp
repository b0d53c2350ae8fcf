#include "app/HeadlessGame.h"

#include "app/ArenaTrial.h"
#include "core/collections/Dictionary.h"
#include "core/config/ConsoleConfigReader.h"
#include "core/installers/MediatorsInstaller.h"
#include "core/runtime/Scheduler.h"
#include "core/text/Format.h"
#include "core/time/TimestampProvider.h"
#include "physics/PhysEngine.h"
#include "physics/PhysInstaller.h"
#include "physics/StateHash.h"
#include "physics/UpdateProvider.h"

#include <cmath>
#include <fmt/format.h>

namespace app {

namespace {

/// How often each step of the game came, in the order of their first times.
class RunReport {
public:
    void Count(const std::string& step) {
        if (int* count = _counts.Find(step)) {
            ++*count;
        } else {
            _counts.Add(step, 1);
        }
    }

    std::string Text() const {
        std::string text;
        for (const auto& [step, count] : _counts) {
            text += core::Format("{0} x{1}\n", step, count);
        }
        return text;
    }

private:
    core::Dictionary<std::string, int> _counts;
};

/// Stands in every list that the game walks, and notes each call.
class StepRecorder final
    : public core::Implements<core::IInitializable, core::IEarlyUpdatable, core::IUpdatable, core::IFixedUpdatable,
                              core::ILateUpdatable, core::IApplicationQuitListener, core::IDisposable,
                              core::ILateDisposable> {
public:
    explicit StepRecorder(RunReport& report) : _report(report) {}

    void Initialize() override { _report.Count("initialize"); }
    void FixedUpdate(float) override { _report.Count("fixed update"); }
    void EarlyUpdate(float) override { _report.Count("early update"); }
    void Update(float) override { _report.Count("update"); }
    void LateUpdate(float) override { _report.Count("late update"); }
    void OnApplicationQuit() override { _report.Count("quit"); }
    void Dispose() override { _report.Count("dispose"); }
    void LateDispose() override { _report.Count("late dispose"); }

private:
    RunReport& _report;
};

/// The program's time and what waits for it, and the designers' records.
class ProjectInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override {
        Container().Bind<core::HostClock>();
        Container().Bind<core::Scheduler>();
        Container().Bind<core::TimestampProvider>();
        Container().Bind<physics::UpdateProvider>().AndSelf();
        Container().BindInstance(std::make_unique<core::ConsoleConfigReader>(FRACAS_DATA "/Configs"));
    }
};

class SceneInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override {
        Container().Bind<core::IdGenerator>();
        Container().Bind<core::RandomProvider>();
        Container().Bind<core::GameSceneConfigDataContext>();
        core::RawInstaller::Install<physics::RawPhysInitializationInstaller>(Container());
        core::RawInstaller::Install<core::MediatorsInstaller>(Container());
        Container().Bind<StepRecorder>();
        Container().Bind<ArenaTrial>().AndSelf();
    }
};

template <class I>
std::string ClassesIn(const char* list, const core::Container& container) {
    std::string text;
    for (const core::TypeKey type : container.ClassesUnder<I>()) {
        text += (text.empty() ? "" : ", ") + core::TypeName(type);
    }
    return core::Format("{0}: {1}\n", list, text);
}

} // namespace

std::string RunHeadless(float seconds, int32_t seed) {
    core::SeedProcess(seed);
    RunReport report;
    std::string text;
    uint64_t state = 0;
    {
        core::Container project;
        core::RawInstaller::Install<ProjectInstaller>(project);
        project.Build();

        core::Container scene(&project);
        scene.BindInstance(report);
        core::RawInstaller::Install<SceneInstaller>(scene);
        scene.Build();

        text += ClassesIn<core::IUpdatable>("updated each frame", scene);

        auto& clock = scene.Get<core::HostClock>();
        auto& driver = scene.Get<physics::UpdateProvider>();
        auto& trial = scene.Get<ArenaTrial>();
        auto& scheduler = scene.Get<core::Scheduler>();
        auto& events = scene.Get<core::IEngineEventMediator>();
        constexpr int framesPerSecond = 60;
        constexpr float frameTime = 1.0f / framesPerSecond;
        const double frames = std::round(seconds / frameTime);
        for (int64_t frame = 1; frame <= frames; ++frame) {
            clock.Advance(frameTime);
            driver.Advance();
            scheduler.Advance(frameTime);
            events.Update(frameTime);
            events.LateUpdate(frameTime);
            if (frame % framesPerSecond == 0) {
                text += core::Format("{0} s: {1}\n", frame / framesPerSecond, trial.Report());
            }
        }
        events.OnApplicationQuit();
        state = physics::StateHash(scene.Get<physics::PhysEngine>().World());
    }
    return text + report.Text() + fmt::format("state {:016x}\n", state);
}

} // namespace app
