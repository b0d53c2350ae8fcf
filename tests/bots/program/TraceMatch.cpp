/*
 * Reduces the state of a match to running sums, so that builds which simulate the same frames
 * print the same text. The arguments become a match plan, which is then played frame by frame,
 * with the state added to the sums after each frame. The sums are not reset between seconds, so
 * the first line that differs shows in which second two runs parted. The order of the values
 * counts, so reordering what is added changes the output even if the match stays the same.
 */
#include "bots/HeadlessMatch.h"
#include "core/config/ConsoleConfigReader.h"
#include "core/config/DataFolder.h"
#include "core/random/RandomProvider.h"
#include "game/scenes/SceneInfo.h"
#include "match/GameModeHelper.h"
#include "match/modes/PlayersScores.h"
#include "physics/PhysEngine.h"
#include "physics/PhysTransform.h"
#include "physics/StateHash.h"
#include "players/character/Character.h"
#include "weapons/Arms.h"
#include "weapons/Weapons.h"

#include <bit>
#include <cstdio>
#include <cstdlib>

// Plays one match between bots. Once per second of the match, prints hashes of each player, the score and the physics
// world, which cover all frames so far. tools/same-matches compares these lines with those of another build.

namespace {

// Mixes each value in by xor and then multiplies modulo 2^64, so adding 1 and then 2 gives another
// result than 2 and then 1.
class Sum {
public:
    void Add(uint64_t value) { _hash = (_hash ^ value) * 0x100000001B3; }
    // The cast extends the sign, so -1 is added as 64 set bits.
    void Add(int32_t value) { Add(static_cast<uint64_t>(value)); }
    // Uses the bits of the number, so even the smallest rounding difference shows, and 0 differs
    // from -0. The widening also selects the overload: a bare `uint32_t` would be ambiguous.
    void Add(float value) { Add(uint64_t{std::bit_cast<uint32_t>(value)}); }
    uint64_t Value() const { return _hash; }

private:
    uint64_t _hash = 0xCBF29CE484222325;
};

players::MatchInfo Plan(game::EGameMode mode, int32_t seed) {
    using game::SceneInfoDatabaseAssets;
    const core::ConsoleConfigReader records(core::DataPath("Configs"));
    const auto assets = records.GetData<SceneInfoDatabaseAssets>();
    const auto& scenes = std::ranges::find(assets.GameModeInfo, mode, &game::GameModeInfo::GameMode)->Scenes;
    // The seed also picks the scene: with 3 scenes, seed 7 gives the one at index 1. The cast
    // comes before the remainder so that a negative seed can't give a negative index.
    players::MatchInfo match =
        match::GameModeHelper::GetFirstMatch(mode, scenes[static_cast<size_t>(seed) % scenes.size()]);
    match.RandomSeed = seed;
    return match;
}

// A component that the entity lacks adds nothing, so this works for players at any stage of the
// match.
void AddPlayer(Sum& sum, const core::EntitiesContext& entities, core::EntityId id) {
    if (const auto character = entities.TryGet<players::Character>(id)) {
        sum.Add(character->Health);
        sum.Add(character->Armor);
    }
    if (const auto body = entities.TryGet<physics::PhysTransform>(id)) {
        for (int axis = 0; axis < 3; ++axis) {
            sum.Add(body->Position()[axis]);
        }
    }
    if (const auto arms = entities.TryGet<weapons::ArmsContext>(id)) {
        sum.Add(static_cast<int32_t>(arms->CurrentState));
        if (const auto& weapon = arms->Weapon->WeaponInstance) {
            sum.Add(weapon->TargetInstanceId.Id);
            sum.Add(weapon->MagazineAmount);
            sum.Add(weapon->MagazineStorage);
        }
    }
}

void Play(const players::MatchInfo& info) {
    constexpr int MaxSeconds = 900;
    // Seeding comes before the match is built, so that random numbers drawn during its setup
    // repeat as well.
    core::SeedProcess(info.RandomSeed);
    bots::HeadlessMatch match(info);
    core::Container& container = match.Container();
    const auto& entities = container.Get<core::EntitiesContext>();
    const auto& profiles = container.Get<players::IProfileDatabase>();
    const auto& scores = container.Get<match::IPlayersScoreController>();
    const auto& world = container.Get<physics::PhysEngine>().World();
    core::Dictionary<core::EntityId, Sum> players;
    Sum score;
    Sum physics;
    // The end of the match is checked between seconds only, so the second in which it ends is
    // still played and printed in full.
    for (int second = 1; second <= MaxSeconds && !match.IsOver(); ++second) {
        for (int frame = 0; frame < match.FramesPerSecond; ++frame) {
            match.Frame();
            for (auto&& [id, profile] : profiles.All()) {
                AddPlayer(players.GetOrAdd(id), entities, id);
            }
            for (const auto& [id, points] : scores.GetAllScores()) {
                score.Add(points);
            }
            physics.Add(physics::StateHash(world));
        }
        const auto print = [&](const std::string& subject, const Sum& sum) {
            std::printf("%s seed %d, second %d, %s: %016lx\n", core::EnumName(info.GameMode).c_str(), info.RandomSeed,
                        second, subject.c_str(), sum.Value());
        };
        for (auto&& [id, profile] : profiles.All()) {
            print(profile.Nickname, players.GetOrAdd(id));
        }
        print("score", score);
        print("world", physics);
    }
}

} // namespace

int main(int count, char** texts) {
    // The count includes the program's own name. A wrong count and an unknown mode both lead to
    // the usage text and code 2, while a failure in the match gives 1.
    const auto mode = count == 3 ? core::EnumFromName<game::EGameMode>(texts[1]) : std::nullopt;
    if (!mode) {
        std::fputs("trace-match MODE SEED\n", stderr);
        return 2;
    }
    try {
        Play(Plan(*mode, std::atoi(texts[2])));
    } catch (const std::exception& error) {
        std::fprintf(stderr, "trace-match: %s\n", error.what());
        return 1;
    }
    return 0;
}
