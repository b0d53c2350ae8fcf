/*
 * Defines the modes, their variants, the maps and the ways to run a match, as enums that other
 * code passes around. Each enum is also described to Boost, which makes its names available at run
 * time. An enumerator has to be added both to the enum and to the description, or code that goes
 * through the description won't find it.
 */
#pragma once

#include <boost/describe.hpp>

namespace game {

// The order matters: values up to Camp stand for any mode, and those after it for specific ones.
// Counting goes on from Camp, so Menu2D is 1 and SoloDeathmatch is 7. Inserting a mode in the
// middle renumbers those behind it.
enum class EGameMode {
    Unknown = -100,
    Initialization = -1,
    Camp = 0,
    Menu2D,
    BattleRoyale,
    Gunfight,
    Deathmatch,
    Domination,
    Tutorial,
    SoloDeathmatch
};
BOOST_DESCRIBE_ENUM(EGameMode, Unknown, Initialization, Camp, Menu2D, BattleRoyale, Gunfight, Deathmatch, Domination,
                    Tutorial, SoloDeathmatch)

/// Whether the value means "any mode" in quests, instead of a specific one.
constexpr bool IsAnyMode(EGameMode mode) {
    // Compares numbers: true for Unknown (-100), Initialization (-1) and Camp (0), false from
    // Menu2D (1) on. A new specific mode therefore needs a value above 0.
    return mode <= EGameMode::Camp;
}

/// Whether everyone fights alone, without teams.
constexpr bool IsFreeForAll(EGameMode mode) {
    // A new mode counts as one with teams until it is added here.
    return mode == EGameMode::SoloDeathmatch || mode == EGameMode::BattleRoyale;
}

// The variants of a mode lie close together, e.g. 110 to 120 for Gunfight, with gaps for more.
// These ranges are unrelated to the values of EGameMode, where Gunfight is 3, so one can't be cast
// to the other.
enum class EGameSubMode {
    DeathmatchCore = 10,
    DeathmatchBlitz = 15,
    DeathmatchChaos = 20,
    GunfightCore = 110,
    GunfightKillZone = 115,
    GunfightHill = 120,
    DominationCore = 210,
    DominationBlitz = 215,
    SoloDeathmatchCore = 310,
    SoloDeathmatchBlitz = 315,
    BattleRoyaleCore = 410
};
BOOST_DESCRIBE_ENUM(EGameSubMode, DeathmatchCore, DeathmatchBlitz, DeathmatchChaos, GunfightCore, GunfightKillZone,
                    GunfightHill, DominationCore, DominationBlitz, SoloDeathmatchCore, SoloDeathmatchBlitz,
                    BattleRoyaleCore)

/// The maps and menu scenes.
enum class EScene {
    // Also serves as AnyMap below, so where a random map can be requested, this value can't mean
    // the camp itself.
    Camp = 0,
    BattleRoyale = 1,
    GunfightDay = 3,
    GunfightNight = 4,
    DeathmatchDay = 5,
    DeathmatchNight = 6,
    DeathmatchTestField = 7,
    Elevation = 8,
    Deathmatch02 = 9,
    Menu2D = 10,
    GF01 = 11,
    Domination01 = 12,
    TutorialChallenge = 13,
    Tutorial01 = 14,
    DominationTestField = 15,
    DominationTDM02 = 16,
    DominationGF01 = 17,
    DominationGF02 = 18,
    // From here on the values jump. The number doesn't tell the mode: maps for Deathmatch are
    // found at 5, 50, 503 and 604.
    DeathmatchGF01 = 50,
    GF02 = 101,
    Deathmatch03 = 503,
    DeathmatchGF02 = 604,
    SoloDeathmatchDay = 700,
    SoloDeathmatchNight = 701,
    SoloDeathmatch02 = 703,
    SoloDeathmatch03 = 704,
    SoloDeathmatchGF01 = 705,
    SoloDeathmatchGF02 = 706
};
BOOST_DESCRIBE_ENUM(EScene, Camp, BattleRoyale, GunfightDay, GunfightNight, DeathmatchDay, DeathmatchNight,
                    DeathmatchTestField, Elevation, Deathmatch02, Menu2D, GF01, Domination01, TutorialChallenge,
                    Tutorial01, DominationTestField, DominationTDM02, DominationGF01, DominationGF02, DeathmatchGF01,
                    GF02, Deathmatch03, DeathmatchGF02, SoloDeathmatchDay, SoloDeathmatchNight, SoloDeathmatch02,
                    SoloDeathmatch03, SoloDeathmatchGF01, SoloDeathmatchGF02)

/// Used instead of a map to request a random one for the mode.
inline constexpr EScene AnyMap = EScene::Camp;

/// What runs the match: this device, a recording or a game server.
enum class EGameplayType { Local, Replay, Network };
BOOST_DESCRIBE_ENUM(EGameplayType, Local, Replay, Network)

} // namespace game
