#pragma once

#include "core/random/RandomProvider.h"
#include "match/TestProject.h"
#include "match/host/PlainMatch.h"
#include "physics/PhysTransform.h"
#include "players/bodies/Body.h"
#include "players/character/Character.h"
#include "players/signals/PlayerSignalBus.h"

#include <gtest/gtest.h>

namespace match {

/// Plays the sample match without a window.
struct MatchHost : TestProject {
    /// `addParts` binds what the test brings to the match.
    explicit MatchHost(const PlainMatchSettings& settings, int32_t seed = 1,
                       const std::function<void(core::Container&)>& addParts = {})
        : match(Seeded(seed), settings, addParts) {
        Play(0.05f); // until everybody is there
    }

    template <class F>
    void Play(float seconds, F watch) {
        constexpr float frame = 1.0f / 60;
        for (float passed = 0; passed < seconds; passed += frame) {
            Advance(frame);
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

    core::Container& Seeded(int32_t seed) {
        core::SeedProcess(seed);
        return container;
    }

    PlainMatch match;
};

} // namespace match
