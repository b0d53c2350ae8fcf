/*
 * Runs an online match in which a crowd moved by the server and one predicted client run back and
 * forth through a doorway, and measures the client on its own frames. Doorway places the players
 * on both sides and then hooks the crowd's movement into the steps of the connection, while the
 * test hooks its measurements into the client's frames. Targets come from the positions at the
 * server, even for the client's player. Each kind of connection gets a new match, its results are
 * printed, and two of them have limits.
 */
#include "bots/AiController.h"
#include "core/math/Angles.h"
#include "net/session/Online.h"
#include "net/session/PredictedPlayer.h"

#include <gtest/gtest.h>

// Measures how smoothly a predicted player moves while ten players push through the same door.

namespace net {

namespace {

/// Ten players in a doorway who all want to get to the other side. One of them plays over a network, and the server
/// controls the others.
class Doorway {
public:
    static constexpr float Frame = match::StandaloneMatch::FrameSeconds;

    explicit Doorway(const LinkFaults& faults) : _online(1, 1000, faults, false, game::EScene::DeathmatchGF01) {
        _guest.isPredicted = true;
        // The client must have reached the running match before its player's id is read and anyone
        // is moved.
        EXPECT_TRUE(_online.Until([&] { return _guest.Is(EGameplayState::GameProcess); }));
        self = _guest.Self();
        server::OnlineMatch& server = *_online.Server();
        // The bots' own control is switched off, because MoveOthers gives them their inputs.
        server.Get<bots::IAiController>().SetLocalIsEnabled(false);
        float side = -1;
        core::Vector3 position = Door + core::Vector3(-1.1f, 0, 0);
        for (const core::EntityId player : server.Players()) {
            // Players are placed in pairs that face each other across the door. Ten players stand
            // at -1.1, -0.55, 0, 0.55 and 1.1 beside its middle, since x only moves on after every
            // second one. The outer pairs stand farther back: 2 + 0.4 * 1.1 = 2.44 from the door,
            // against 2 for the middle pair.
            position.setZ(Door.z() + side * (2 + 0.4f * std::abs(position.x() - Door.x())));
            server.Get<players::IPlayersSpawner>().PlacePlayerToPosition(player, position,
                                                                         core::Quaternion::getIdentity());
            sides[player.Value] = side;
            side = -side;
            position += core::Vector3(side < 0 ? 0.55f : 0, 0, 0);
        }
        // The crowd stands still for this time, because MoveOthers is only hooked in afterwards.
        // The client can settle at its new place before anything is measured.
        Play(1.5f);
        _online.onStep = [this] { MoveOthers(); };
    }

    void Play(float seconds) {
        const uint64_t end = _guest.match->clock.FrameCount() + static_cast<uint64_t>(seconds / Frame);
        uint64_t last = _guest.match->clock.FrameCount();
        while (_guest.match->clock.FrameCount() < end) {
            _online.Run();
            // A run of the connection needn't advance the client, so onFrame is called only when
            // the frame count has changed.
            if (const uint64_t now = _guest.match->clock.FrameCount(); now != last) {
                last = now;
                onFrame();
            }
            std::this_thread::sleep_for(std::chrono::microseconds(300));
        }
    }
    core::Vector3 Here() { return _guest.Place(); }
    core::Vector3 There() {
        return _online.Server()->Get<core::EntitiesContext>().Get<physics::PhysTransform>(self)->Position();
    }
    /// Makes the player run to the other side of the door, and jump now and then.
    void Run() {
        auto& entities = _guest.match->Get<core::EntitiesContext>();
        const core::Vector2 turn = TurnTo(Here(), Target(self), entities.Get<players::Body>(self)->Look);
        auto& inputs = _guest.match->Get<players::IPlayerInputHandler>();
        inputs.SetLookInput(self, turn, Frame);
        inputs.SetMoveInput(self, {0, 1}, Frame);
        if (++_frames % 40 == 0) {
            inputs.SetInputCommand(self, players::EInputCommand::Jump);
        }
    }
    float Error() { return _guest.match->Get<PredictedPlayer>().Error(); }

    core::EntityId self;
    std::function<void()> onFrame = [] {};

private:
    static inline const core::Vector3 Door{1.8f, 0.1f, -16};

    core::Vector3 Target(core::EntityId player) {
        constexpr float Reach = 2.5f;
        const float z =
            _online.Server()->Get<core::EntitiesContext>().Get<physics::PhysTransform>(player)->Position().z();
        float& side = sides[player.Value];
        // A player turns back once it is more than 2.5 past the door, but its target lies at 3.5,
        // so it doesn't stop in front of the target. With side -1 it runs towards z = -12.5;
        // beyond -13.5 the side becomes 1 and the target moves to -19.5.
        if ((z - Door.z()) * -side > Reach) {
            side = -side;
        }
        return Door + core::Vector3(0, 0, -side * (Reach + 1));
    }
    static core::Vector2 TurnTo(const core::Vector3& from, const core::Vector3& to, const core::Vector2& look) {
        constexpr float Degrees = 57.29578f;
        const core::Vector3 offset = to - from;
        // Returns a turn relative to the current look, not a direction. As x is the first argument
        // of atan2, 0 degrees points along z. For a target straight along z, a look of 90 and 10
        // gives -90 and -10, and the second part levels the view.
        return {core::DeltaAngle(look.x, std::atan2(offset.x(), offset.z()) * Degrees), -look.y};
    }
    void MoveOthers() {
        server::OnlineMatch& server = *_online.Server();
        auto& entities = server.Get<core::EntitiesContext>();
        for (const core::EntityId player : server.Players()) {
            // Health is refilled in each step, also for the client's player, so that nobody drops
            // out of the crowd.
            server.Get<players::ICharacterController>().SetHealth(player, 1000);
            if (player != self) {
                auto& body = *entities.Get<players::Body>(player);
                const core::Vector3 position = entities.Get<physics::PhysTransform>(player)->Position();
                body.Look = body.Look + TurnTo(position, Target(player), body.Look);
                server.Get<players::IPlayerInputHandler>().ProcessMoveLookInput(player, {0, 1}, {}, Frame, Frame);
                // The counter is shared by all the others. With nine of them, 397 inputs are 44
                // rounds and one more, so each jump falls to the next player in the list.
                if (++_steps % 397 == 0) {
                    server.Get<players::IPlayerInputHandler>().ProcessInputCommand(player, players::EInputCommand::Jump,
                                                                                   {});
                }
            }
        }
    }

    int _frames = 0;
    int _steps = 0;
    // Must be declared before the guest, which is a reference into it.
    Online _online;
    Guest& _guest = *_online.guests[0];
    std::map<int32_t, float> sides; // side of the door that each player comes from
};

} // namespace

/// Set CROWD_SECONDS=60 to measure each kind of connection for 60 seconds.
TEST(Crowd, PredictedPlayersAreNeitherLiftedNorMovedAbruptly) {
    const char* seconds = std::getenv("CROWD_SECONDS");
    for (const LinkFaults& faults : {LinkFaults{}, LinkFaults{.delaySeconds = 0.025}, LinkFaults{.delaySeconds = 0.05},
                                     LinkFaults{.loss = 0.01, .delaySeconds = 0.05}}) {
        Doorway doorway(faults);
        const float floor = doorway.Here().y();
        float highest = 0;
        float highestThere = 0;
        float farthest = 0; // largest distance moved in one frame, minus the distance that a player can run in a frame
        std::vector<float> errors;
        core::Vector3 last = doorway.Here();
        doorway.onFrame = [&] {
            constexpr float Fastest = 8;
            const core::Vector3 now = doorway.Here();
            highest = std::max(highest, now.y() - floor);
            highestThere = std::max(highestThere, doorway.There().y() - floor);
            // The distance covered at a speed of 8 is subtracted, so ordinary running stays at or
            // below zero and only sudden shifts remain.
            farthest = std::max(farthest, now.distance(last) - Fastest * Doorway::Frame);
            last = now;
            errors.push_back(doorway.Error());
            // Inputs are given after measuring, so they only affect later frames.
            doorway.Run();
        };
        doorway.Play(seconds ? std::stof(seconds) : 5);
        // Sorting lets the shares be read by index: of 300 errors, entry 150 is the middle one,
        // and 285 errors come before entry 285.
        std::ranges::sort(errors);
        // The delay is printed for both directions together, so 0.025 seconds appear as 50 ms.
        std::printf(
            "%3.0f ms, %.0f %% lost: climbs %.2f m (%.2f at the server), is put back by %.2f m at once; from the "
            "server's place: half up to %.2f m, 95 of 100 up to %.2f, the most %.2f\n",
            faults.delaySeconds * 2000, faults.loss * 100, highest, highestThere, farthest, errors[errors.size() / 2],
            errors[errors.size() * 95 / 100], errors.back());
        EXPECT_LT(highest, 1.2f) << "higher than a jump";
        EXPECT_LT(farthest, 0.5f);
    }
}

} // namespace net
