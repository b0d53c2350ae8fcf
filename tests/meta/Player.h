#pragma once

#include "core/mediation/InitializeMediator.h"
#include "core/random/RandomProvider.h"
#include "core/time/DateTime.h"
#include "match/TestProject.h"
#include "meta/MetaInstaller.h"
#include "storage/Analytics.h"
#include "storage/DataServices.h"
#include "storage/Statistics.h"

#include <gtest/gtest.h>

namespace meta {

/// A store that keeps everything once a frame, as long as it can.
class FrameStore final : public core::Extends<storage::MemoryDataService> {
public:
    using Kept = core::Dictionary<std::string, std::string>;

    explicit FrameStore(const Kept& kept = {}, int frames = 1'000'000) : _kept(kept), _framesLeft(frames) {
        _values = kept;
    }

    void Save() override { _isChanged = true; }
    void EndFrame() {
        if (_isChanged && _framesLeft > 0) {
            _kept = _values;
            --_framesLeft;
        }
        _isChanged = false;
    }
    /// What the next start finds.
    const Kept& Disk() const { return _kept; }

private:
    Kept _kept;
    int _framesLeft;
    bool _isChanged = false;
};

/// Has played so many matches.
struct Rounds final : core::Implements<storage::IStatistics> {
    storage::StatisticsEntry GetGlobalEntry(const std::string&) const override { return {.Total = played}; }
    double played = 1;
};

/// The program of somebody who plays, without its windows and matches.
struct Player : match::TestProject {
    explicit Player(const FrameStore::Kept& kept = {}, int frames = 1'000'000) : store(kept, frames) {
        container.BindInstance(store);
        container.BindInstance(rounds);
        container.Bind<core::ServerDateTimeProvider>();
        container.Bind<storage::LogAnalytics>();
        container.Bind<core::InitializeMediator>().AtOnce();
        core::RawInstaller::Install<MetaInstaller>(container);
        Get<core::IDateTimeProvider>().SetServerDate(std::chrono::sys_days(std::chrono::year(2026) / 12 / 24));
        core::SeedProcess(1);
        container.Build();
        EndFrame();
    }

    template <class T>
    T& Get() {
        return container.Get<T>();
    }
    void EndFrame() {
        Advance(1.0f / 60);
        store.EndFrame();
    }
    void Pass(std::chrono::seconds time) { clock.AdvancePaused(static_cast<double>(time.count())); }

    FrameStore store;
    Rounds rounds;
};

} // namespace meta
