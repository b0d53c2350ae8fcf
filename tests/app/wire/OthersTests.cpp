#include "app/wire/ConnectedGame.h"
#include "battle/players/BodyView.h"
#include "bots/AiController.h"
#include "players/signals/PlayerSignalBus.h"

#include <gtest/gtest.h>

namespace app {

namespace {

/// The others in an online match, who keep dying, respawning high up in the air and falling. Remembers where the server
/// has moved them, and compares it with the picture.
class FallingOthers final : public ConnectedGame {
public:
    FallingOthers() : ConnectedGame({.loss = 0.02, .delaySeconds = 0.05, .jitterSeconds = 0.015}, true, 1 / 30.0) {
        Server().Get<bots::IAiController>().SetLocalIsEnabled(false);
        Server().Get<players::IPlayerBusSubscriber>().Subscribe<players::PlayerRespawnSignal>(
            _subscription, [this](const players::PlayerRespawnSignal& signal) { Lift(signal.PlayerId); });
        Client().Get<players::IPlayerBusSubscriber>().Subscribe<players::PlayerRespawnSignal>(
            _subscription,
            [this](const players::PlayerRespawnSignal& signal) { ++_lives[signal.PlayerId.Value].shown; });
        onStep = [this] { StepOthers(); };
        onFrame = [this] { CompareOthers(); };
    }

    int respawns = 0;
    float farthest = 0; // metres between a displayed body and the nearest place where the player has been in this life
    float highestRise = 0; // metres by which a falling body has risen in the picture

private:
    struct Lives {
        int lived = 0;                     // respawns on the server
        int shown = 0;                     // respawns in the picture, which come later
        std::vector<core::Vector3> places; // on the server, since the last respawn there
        float lowest = 0;                  // height of the displayed body since then
    };

    void Lift(core::EntityId player) {
        constexpr float Height = 15;
        const core::Vector3 place = There<physics::PhysTransform>(player).Position() + core::Vector3(0, Height, 0);
        Server().Get<players::IPlayersSpawner>().PlacePlayerToPosition(player, place, core::Quaternion::getIdentity());
        Lives& lives = _lives[player.Value];
        ++lives.lived;
        lives.places.clear();
        lives.lowest = place.y();
        ++respawns;
    }

    void StepOthers() {
        constexpr size_t StepsPerLife = 120; // enough to land
        constexpr float RespawnSeconds = 0.3f;
        for (const core::EntityId player : Server().Players()) {
            auto& character = There<players::Character>(player);
            character.RespawnDelay = std::min(character.RespawnDelay, RespawnSeconds);
            auto& places = _lives[player.Value].places;
            places.push_back(There<physics::PhysTransform>(player).Position());
            if (player != self && players::IsAlive(character) && places.size() > StepsPerLife) {
                Server().Get<players::ICharacterController>().SetHealth(player, 0);
            }
        }
    }

    void CompareOthers() {
        for (const core::EntityId player : Server().Players()) {
            Lives& lives = _lives[player.Value];
            const bool isSameLife = lives.shown > 0 && lives.shown == lives.lived && !lives.places.empty();
            if (!isSameLife || players::IsDead(Here<players::Character>(player))) {
                continue;
            }
            const core::Vector3 shown = Here<battle::BodyView>(player).BodyObject->Position();
            const auto distance = [&](const core::Vector3& place) { return place.distance(shown); };
            farthest = std::max(farthest, distance(*std::ranges::min_element(lives.places, {}, distance)));
            lives.lowest = std::min(lives.lowest, shown.y());
            highestRise = std::max(highestRise, shown.y() - lives.lowest);
        }
    }

    std::map<int32_t, Lives> _lives;
    core::Lifetime _subscription;
};

} // namespace

TEST(Wire, OthersAppearOnlyWhereTheyHaveBeenSinceTheirRespawn) {
    FallingOthers match;
    match.Play(12);
    std::printf("%d respawns: up to %.2f m from the way on the server; rose by up to %.2f m while falling\n",
                match.respawns, match.farthest, match.highestRise);
    EXPECT_GT(match.respawns, 10);
    EXPECT_LT(match.farthest, 0.5f);
    EXPECT_LT(match.highestRise, 0.3f);
}

} // namespace app
