#include "app/HeadlessGame.h"

#include "core/collections/Dictionary.h"
#include "core/installers/MediatorsInstaller.h"
#include "core/runtime/Scheduler.h"
#include "core/text/Format.h"
#include "core/time/TimestampProvider.h"

#include <cmath>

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

/// The program's time and what waits for it.
class TimeInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override {
        Container().Bind<core::HostClock>();
        Container().Bind<core::Scheduler>();
        Container().Bind<core::TimestampProvider>();
    }
};

class SceneInstaller final : public core::PlainInstaller {
public:
    void InstallBindings() override {
        core::RawInstaller::Install<core::MediatorsInstaller>(Container());
        Container().Bind<StepRecorder>();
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

std::string RunHeadless(float seconds) {
    RunReport report;
    std::string text;
    {
        core::Container project;
        core::RawInstaller::Install<TimeInstaller>(project);
        project.Build();

        core::Container scene(&project);
        scene.BindInstance(report);
        core::RawInstaller::Install<SceneInstaller>(scene);
        scene.Build();

        text += ClassesIn<core::IUpdatable>("updated each frame", scene);

        auto& clock = scene.Get<core::HostClock>();
        auto& scheduler = scene.Get<core::Scheduler>();
        auto& events = scene.Get<core::IEngineEventMediator>();
        const float frameTime = clock.fixedTimeStep;
        const double frames = std::round(seconds / frameTime);
        for (int64_t frame = 0; frame < frames; ++frame) {
            clock.Advance(frameTime);
            scheduler.Advance(frameTime);
            events.Update(frameTime);
            events.LateUpdate(frameTime);
        }
        events.OnApplicationQuit();
    }
    return text + report.Text();
}

} // namespace app
