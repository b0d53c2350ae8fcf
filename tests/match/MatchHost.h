#pragma once

#include "core/random/RandomProvider.h"
#include "match/host/StandaloneMatch.h"
#include "physics/PhysTransform.h"
#include "players/bodies/Body.h"
#include "players/character/Character.h"
#include "players/signals/PlayerSignalBus.h"

#include <gtest/gtest.h>

namespace match {

/// The sample match, which is the same each time.
struct MatchHost : StandaloneMatch {
    /// `addParts` binds what the test brings to the match.
    explicit MatchHost(const StandaloneMatchSettings& settings = {}, int32_t seed = 1, const AddParts& addParts = {})
        : StandaloneMatch((core::SeedProcess(seed), DefaultMatch()), settings, addParts) {
        Play(0.05f); // until everybody is there
    }

    /// A component of the player who joined at that place.
    template <class T>
    T& Of(size_t index) {
        return *Get<core::EntitiesContext>().Get<T>(Players()[index]);
    }
};

} // namespace match
