#pragma once

#include "core/config/ConsoleConfigReader.h"
#include "core/random/RandomProvider.h"
#include "match/ProjectInstaller.h"
#include "match/SampleMatch.h"
#include "physics/PhysTransform.h"
#include "physics/UpdateProvider.h"
#include "players/bodies/Body.h"
#include "players/character/Character.h"
#include "players/signals/PlayerSignalBus.h"

#include <gtest/gtest.h>

namespace match {

/// Plays the sample match without a window.
struct MatchHost {
    explicit MatchHost(const SampleMatchSettings& settings, int32_t seed = 1) : match(Install(seed), settings) {}

    template <class F>
    void Play(float seconds, F watch) {
        constexpr float frame = 1.0f / 60;
        for (float passed = 0; passed < seconds; passed += frame) {
            clock.Advance(frame);
            driver.Advance();
            match.Update(frame);
            watch();
        }
    }
    void Play(float seconds) {
        Play(seconds, [] {});
    }

    /// A component of the player who joined at that place.
    template <class T>
    T& Of(size_t index) {
        return *match.Container().Get<core::EntitiesContext>().Get<T>(match.Players()[index]);
    }

    core::Container& Install(int32_t seed) {
        core::SeedProcess(seed);
        project.BindInstance(clock);
        project.BindInstance(driver);
        project.BindInstance(records);
        core::RawInstaller::Install<RawContainerProjectInstaller>(project);
        return project;
    }

    core::HostClock clock;
    physics::UpdateProvider driver{clock};
    core::ConsoleConfigReader records{FRACAS_DATA "/Configs"};
    core::Container project;
    SampleMatch match;
};

} // namespace match
