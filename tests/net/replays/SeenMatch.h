/*
 * Takes a snapshot of a running match that can be compared with the snapshot of its replay and
 * printed when they differ. The constructor reads everything from the match's container at once: a
 * hash of the physics world, the score text, the time left, and an entry for each entity that has
 * arms. The values are copies, so a snapshot outlives its match. Equality has no tolerances, and
 * the stream operator writes the same values that are compared.
 */
#pragma once

#include "core/container/Container.h"
#include "match/MatchStatus.h"
#include "match/modes/PlayersScores.h"
#include "physics/PhysEngine.h"
#include "physics/PhysTransform.h"
#include "physics/StateHash.h"
#include "players/bodies/Body.h"
#include "players/character/Character.h"
#include "weapons/Arms.h"
#include "weapons/Weapons.h"

#include <ostream>

namespace net {

struct SeenPlayer {
    core::EntityId id;
    core::Vector3 position;
    core::Vector2 look;
    float health = 0;
    float armour = 0;
    float charge = 0; // charge of the ability
    float stamina = 0;
    weapons::EArmsState hands = weapons::EArmsState::None;
    int32_t weapon = 0;
    int32_t rounds = 0;
    float accuracy = 0; // largest error of the next shot in degrees
    match::PlayerStatus status;

    // Equality goes through this tuple, so a new field that isn't added here is silently ignored.
    // The stream operator lists the fields separately and needs the new one too.
    auto All() const {
        return std::tuple(id.Value, position.x(), position.y(), position.z(), look.x, look.y, health, armour, charge,
                          stamina, hands, weapon, rounds, accuracy, status.Score, status.Kills, status.Assists,
                          status.Deaths);
    }
    bool operator==(const SeenPlayer& other) const { return All() == other.All(); }
};

/// The visible state of a match at one moment, compared exactly.
struct SeenMatch {
    explicit SeenMatch(core::Container& match)
        : world(physics::StateHash(match.Get<physics::PhysEngine>().World())),
          score(match.Get<match::IPlayersScoreController>().ToText()),
          secondsLeft(match.Get<match::MatchStatus>().SecondsLeft) {
        auto& entities = match.Get<core::EntitiesContext>();
        for (auto&& [id, arms] : entities.All<weapons::ArmsContext>()) {
            // There may be no weapon instance. Weapon and rounds are then 0, and the player still
            // gets an entry, so the number of players stays comparable.
            const auto& held = arms.Weapon->WeaponInstance;
            players.push_back({.id = id,
                               .position = entities.Get<physics::PhysTransform>(id)->Position(),
                               .look = arms.Body->Look,
                               .health = arms.Character->Health,
                               .armour = arms.Character->Armor,
                               .charge = arms.Character->AbilityCharge,
                               .stamina = arms.Character->Stamina,
                               .hands = arms.CurrentState,
                               .weapon = held ? held->TargetInstanceId.Id : 0,
                               .rounds = held ? held->MagazineAmount : 0,
                               .accuracy = arms.Weapon->Accuracy.Accuracy,
                               .status = match.Get<match::MatchStatus>().Of(id)});
        }
    }

    // The players are compared index by index, so two matches are only equal if they also list
    // their entities in the same order.
    bool operator==(const SeenMatch&) const = default;

    uint64_t world;
    std::string score;
    float secondsLeft;
    std::vector<SeenPlayer> players;
};

// GoogleTest finds this operator through the namespace of SeenMatch and uses it to show both sides
// of a failed comparison. Without it, the message would contain raw bytes.
inline std::ostream& operator<<(std::ostream& text, const SeenMatch& match) {
    text << core::Format("world {0}, score {1}, {2} s left", match.world, match.score, match.secondsLeft);
    for (const SeenPlayer& player : match.players) {
        text << core::Format("\nplayer {0} at {1} {2} {3}, looks {4} {5}", player.id, player.position.x(),
                             player.position.y(), player.position.z(), player.look.x, player.look.y)
             << core::Format(", health {0}, armour {1}, charge {2}, stamina {3}, {4} {5} {6} +-{7}", player.health,
                             player.armour, player.charge, player.stamina, player.hands, player.weapon, player.rounds,
                             player.accuracy)
             << core::Format(", score {0}, {1} kills, {2} assists, {3} deaths", player.status.Score,
                             player.status.Kills, player.status.Assists, player.status.Deaths);
    }
    return text;
}

} // namespace net
