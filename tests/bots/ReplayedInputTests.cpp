/*
 * Checks that a match can be repeated from its input alone. Recorder gathers the moves and
 * commands of a first match frame by frame, and Player feeds them to a second match made from the
 * same info and seed, with the first one's players marked as remote. The two advance in lockstep:
 * the first plays a frame, its newest record goes to the second, the second plays that frame, and
 * the texts from Describe must be equal.
 */
#include "bots/HeadlessMatch.h"
#include "match/GameModeHelper.h"
#include "physics/PhysEngine.h"
#include "physics/StateHash.h"
#include "players/input/PlayerInput.h"
#include "players/registry/PlayerServices.h"
#include "weapons/Arms.h"
#include "weapons/Weapons.h"

#include <gtest/gtest.h>

namespace bots {

using core::EntityId;
using players::IPlayerInputHandler;

namespace {

/// All that entered a match by its door in one frame.
struct FrameInput {
    std::vector<std::pair<EntityId, players::UnprocessedPlayerInput>> moves;
    std::vector<std::pair<EntityId, players::UnprocessedPlayerInputRudp>> commands;
};

class Recorder final : public core::Implements<core::IUpdatable> {
public:
    Recorder(core::EntitiesContext& entities, IPlayerInputHandler& input) : _entities(entities) {
        // Commands arrive as events, so they wait in _frame until the next Update closes it.
        input.InputCommand.Subscribe(_listening,
                                     [this](EntityId player, const players::UnprocessedPlayerInputRudp& command) {
                                         _frame.commands.emplace_back(player, command);
                                     });
    }
    void Update(float) override {
        // Moves are read from the components instead. Empty ones are left out, and Player then
        // makes no call for those players.
        for (auto&& [id, input] : _entities.All<players::UnprocessedPlayerInput>()) {
            if (!players::InputIsEmpty(input)) {
                _frame.moves.emplace_back(id, input);
            }
        }
        // The exchange hands over the collected frame and leaves an empty one, so nothing is
        // recorded twice.
        frames.push_back(std::exchange(_frame, {}));
    }

    std::vector<FrameInput> frames;

private:
    core::EntitiesContext& _entities;
    FrameInput _frame;
    // The handler captures this and writes to _frame. Members are destroyed in reverse order, so
    // the lifetime, declared last, goes first.
    core::Lifetime _listening;
};

class Player final : public core::Implements<core::IEarlyUpdatable> {
public:
    explicit Player(IPlayerInputHandler& input) : _input(input) {}

    void EarlyUpdate(float deltaTime) override {
        for (const auto& [id, move] : frame.moves) {
            // Two times go in: that of the current frame and the one recorded with the move.
            _input.ProcessMoveLookInput(id, move.MoveInput, move.LookInput, deltaTime, move.DeltaTime);
        }
        for (const auto& [id, command] : frame.commands) {
            _input.ProcessInputCommand(id, command.InputCommand, command.InputCommandArg);
        }
    }

    FrameInput frame;

private:
    IPlayerInputHandler& _input;
};

/// What there is to see of a match, by its players.
std::string Describe(HeadlessMatch& match) {
    auto& entities = match.Container().Get<core::EntitiesContext>();
    // The text also depends on the order in which entities are listed, so both matches must list
    // them alike.
    std::string text =
        core::Format("world {0}\n", physics::StateHash(match.Container().Get<physics::PhysEngine>().World()));
    for (auto&& [id, arms] : entities.All<weapons::ArmsContext>()) {
        const auto& held = arms.Weapon->WeaponInstance;
        text += core::Format("player {0}: health {1}, armour {2}, charge {3}, hands {4} {5} {6}\n", id,
                             arms.Character->Health, arms.Character->Armor, arms.Character->AbilityCharge,
                             arms.CurrentState, held ? held->TargetInstanceId.Id : 0, held ? held->MagazineAmount : 0);
    }
    return text;
}

/// As a recording has them.
std::vector<players::PlayerInfo> PlayersOf(HeadlessMatch& match) {
    std::vector<players::PlayerInfo> players;
    // Taken by value, so that the change of Type does not reach the match's own database.
    for (players::PlayerInfo player : match.Container().Get<players::IPlayersInfoDatabase>().Values()) {
        player.Type = players::EPlayerType::Remote;
        players.push_back(std::move(player));
    }
    return players;
}

struct Place {
    game::EGameMode mode;
    game::EScene scene;
};
class ReplayedInput : public testing::TestWithParam<Place> {};

} // namespace

TEST_P(ReplayedInput, GivesTheSameMatchInEveryFrame) {
    constexpr int Seconds = 60;
    for (const int32_t seed : {3, 8}) {
        players::MatchInfo info = match::GameModeHelper::GetFirstMatch(GetParam().mode, GetParam().scene);
        info.RandomSeed = seed;
        HeadlessMatch first(info, {}, [](core::Container& container) { container.Bind<Recorder>().AndSelf(); });
        const auto& recorder = first.Container().Get<Recorder>();

        // The players can be copied only once the first match exists. The seed in info stays as it
        // was for the first.
        info.Players = PlayersOf(first);
        info.GameplayType = game::EGameplayType::Replay;
        HeadlessMatch second(info, {}, [](core::Container& container) { container.Bind<Player>().AndSelf(); });
        for (int frame = 1; frame < Seconds * HeadlessMatch::FramesPerSecond; ++frame) {
            first.Frame();
            // This has to happen between the two Frame calls: the record is complete only after
            // the first match's frame, and Player reads it in the early update of the second.
            second.Container().Get<Player>().frame = recorder.frames.back();
            second.Frame();
            ASSERT_EQ(Describe(first), Describe(second)) << "seed " << seed << ", frame " << frame;
        }
    }
}

using game::EGameMode;
// The mode alone names each test, and names must be unique within a suite, so a second scene for
// the same mode would need a different naming.
INSTANTIATE_TEST_SUITE_P(Modes, ReplayedInput,
                         testing::Values(Place{EGameMode::Deathmatch, game::EScene::DeathmatchDay},
                                         Place{EGameMode::SoloDeathmatch, game::EScene::SoloDeathmatchDay},
                                         Place{EGameMode::Domination, game::EScene::Domination01},
                                         Place{EGameMode::Gunfight, game::EScene::GunfightDay}),
                         [](const auto& test) { return core::EnumName(test.param.mode); });

} // namespace bots
