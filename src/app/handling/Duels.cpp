/*
 * Lets two simulated people at keyboards fight a series of duels in an online match, one with a
 * short ping and one with a long ping, and prints how many each has won. The server acts as the
 * judge: it places the players, restores their health and reports the damage that decides a duel.
 * One match serves for the whole series, so held keys, frame callbacks and damage totals are
 * cleared between duels.
 */
#include "app/handling/KeyboardPlayer.h"
#include "app/handling/Trials.h"
#include "app/wire/ConnectedGame.h"
#include "bots/AiController.h"
#include "core/math/QuaternionUtility.h"
#include "core/random/Random.h"
#include "match/DebugCommandHandler.h"
#include "physics/PhysTransform.h"
#include "players/signals/PlayerSignalBus.h"

#include <cstdio>

namespace app {

void PrintDuels(int32_t count) {
    constexpr double Pings[] = {0.02, 0.15}; // seconds
    constexpr float Health = 100;            // whoever deals this much damage first wins
    constexpr double Patience = 12;          // seconds
    OnlineMatchup match(game::EGameMode::SoloDeathmatch,
                        {{.delaySeconds = Pings[0] / 2}, {.delaySeconds = Pings[1] / 2}}, true, 1.003 / 60);
    core::Container& judge = match.Server().Container();
    judge.Get<bots::IAiController>().SetLocalIsEnabled(false);
    match::DebugCommandHandler(judge).Do(match::SetTimerStateCommand{false});
    const auto place = [&](core::EntityId player, const core::Vector3& position, float yaw) {
        judge.Get<players::IPlayersSpawner>().PlacePlayerToPosition(
            player, position, core::QuaternionUtility::RotationAxisDeg({0, 1, 0}, yaw));
    };
    core::Vector3 corner(-20, 0.1f, 31);
    for (const core::EntityId other : match.Server().Players()) {
        place(other, corner += core::Vector3(4, 0, 0), 0);
    }
    match.onStep = [&] {
        for (const core::EntityId player : match.Server().Players()) {
            judge.Get<players::ICharacterController>().SetHealth(player, 1000);
        }
        for (const auto& player : match.players) {
            match.Refill(*player);
        }
    };
    float dealt[2] = {};
    core::Lifetime lifetime;
    judge.Get<players::IPlayerBusSubscriber>().Subscribe<players::PlayerDamageSignal>(
        lifetime, [&](const players::PlayerDamageSignal& signal) {
            // A player's total stops growing once the other one has reached 100, so at most one of
            // them wins. At 100 to 90, a late hit of 20 is not added to the 90.
            for (size_t i = 0; i < 2; ++i) {
                if (signal.Damage.Dealer == match.players[i]->self && dealt[1 - i] < Health) {
                    dealt[i] += signal.Damage.Amount;
                }
            }
        });
    core::Random random(1);
    int wins[2] = {};
    for (int32_t duel = 0; duel < count; ++duel) {
        // Player 0 stands on the left in duel 0 and on the right in duel 1, so that a better side
        // of the place does not favour one ping.
        const bool isSwapped = duel % 2 == 1;
        const float distance = 6 + 18 * static_cast<float>(random.NextDouble());
        for (size_t i = 0; i < 2; ++i) {
            const bool isLeft = (i == 0) != isSwapped;
            place(match.players[i]->self, {isLeft ? -distance / 2 : distance / 2, 0.1f, -31.5f}, isLeft ? 90 : -90);
            std::ranges::fill(dealt, 0.0f);
        }
        std::vector<std::unique_ptr<KeyboardPlayer>> people;
        for (const auto& player : match.players) {
            people.push_back(
                std::make_unique<KeyboardPlayer>(player->game, random.Next(1'000'000), player->frameSeconds));
            // The callback refers to a person on the heap, who stays in place when the vector
            // grows. It must be replaced before `people` is destroyed at the end of this pass.
            player->onFrame = [&person = *people.back()] { person.Play(); };
        }
        match.Until([&] { return std::max(dealt[0], dealt[1]) >= Health; }, Patience);
        for (const auto& player : match.players) {
            player->game.Host().Input().ReleaseAll();
            player->onFrame = [] {};
        }
        // If the patience runs out, both totals are below 100 and nobody wins, so the wins can add
        // up to less than `count`.
        for (size_t i = 0; i < 2; ++i) {
            wins[i] += dealt[i] >= Health;
        }
        match.Play(0.5);
    }
    std::printf("duels at %.0f and %.0f ms: %d and %d won\n", Pings[0] * 1000, Pings[1] * 1000, wins[0], wins[1]);
}

} // namespace app
