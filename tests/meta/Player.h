#pragma once

#include "core/mediation/InitializeMediator.h"
#include "core/random/RandomProvider.h"
#include "core/time/DateTime.h"
#include "match/host/StandaloneProject.h"
#include "meta/MetaInstaller.h"
#include "reports/AnalyticsController.h"
#include "reports/ReportCapture.h"
#include "storage/DataServices.h"
#include "storage/StatisticsManager.h"

#include <gtest/gtest.h>

namespace meta {

/// The stored data that the program finds when it next starts.
using StoredValues = storage::StoredSettings::Values;

/// Returns the stored data with the value of one key replaced.
inline StoredValues With(const StoredValues& kept, const std::string& key, const std::string& text) {
    core::Scheduler scheduler;
    storage::StoredSettings settings;
    for (const auto& [name, value] : kept) {
        settings.Set(name, value);
    }
    storage::SecuredDataService store(settings, scheduler);
    store.SetString(key, text);
    store.Save();
    scheduler.Advance(1);
    return settings.All();
}

/// The player's device, whose storage outlives the program.
struct Device {
    storage::StoredSettings settings;
};

/// The player's program, without windows or matches.
struct Player : Device, match::StandaloneProject {
    /// Saving stops after `frames` frames in which data was changed, as if the device had lost power.
    explicit Player(const StoredValues& kept = {}, int frames = 1'000'000) : _framesLeft(frames) {
        for (const auto& [name, value] : kept) {
            settings.Set(name, value);
        }
        _stored = settings.All();
        container.BindInstance(settings);
        BindServices(container);
        container.Bind<core::InitializeMediator>().Eager();
        core::RawInstaller::Install<MetaInstaller>(container);
        Get<core::IDateTimeProvider>().SetServerDate(std::chrono::sys_days(std::chrono::year(2026) / 12 / 24));
        core::SeedProcess(1);
        container.Build();
        EndFrame();
    }

    /// Binds the services of other modules that `meta` needs, except the stored settings.
    static void BindServices(core::Container& project) {
        project.Bind<storage::SecuredDataService>();
        project.Bind<storage::StatisticsManager>();
        project.Bind<core::ServerDateTimeProvider>();
        project.Bind<ReportCapture>().AndSelf();
        project.Bind<reports::AnalyticsController>();
    }

    template <class T>
    T& Get() {
        return container.Get<T>();
    }
    void EndFrame() {
        Advance(1.0f / 60);
        if (core::ToJson(settings.All()) != core::ToJson(_stored) && _framesLeft > 0) {
            _stored = settings.All();
            --_framesLeft;
        }
    }
    void Pass(std::chrono::seconds time) { clock.AdvancePaused(static_cast<double>(time.count())); }

    const StoredValues& Disk() const { return _stored; }

private:
    StoredValues _stored;
    int _framesLeft;
};

} // namespace meta
