#pragma once

#include "core/random/RandomProvider.h"
#include "match/host/StandaloneMatch.h"
#include "physics/PhysTransform.h"
#include "players/bodies/Body.h"
#include "players/character/Character.h"
#include "players/signals/PlayerSignalBus.h"

#include <gtest/gtest.h>

namespace match {

/// A team deathmatch on the Arena map. The random seed is fixed, so that the match is the same each time.
struct MatchHost : StandaloneMatch {
    /// `addBindings` adds the test's bindings to the match.
    explicit MatchHost(const StandaloneMatchSettings& settings = {}, int32_t seed = 1,
                       const AddBindings& addBindings = {})
        : StandaloneMatch((core::SeedProcess(seed), DefaultMatch()), settings, addBindings) {
        Play(0.05f); // until all players have spawned
    }

    /// Returns a component of a player. Players are numbered in the order in which they joined.
    template <class T>
    T& Of(size_t index) {
        return *Get<core::EntitiesContext>().Get<T>(Players()[index]);
    }
};

} // namespace match
