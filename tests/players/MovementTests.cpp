#include "players/MovementMatch.h"
#include "weapons/Weapons.h"

namespace players {

using enum ECharacterState;

namespace {

constexpr core::Vector2 Still{};
constexpr core::Vector2 Ahead{0, 1};
constexpr core::Vector2 Back{0, -1};

struct Leg {
    const char* what;
    float seconds;
    core::Vector2 stick;
    core::Vector3 end;
    ECharacterState state;
    std::function<void(MovementMatch&)> begin = [](MovementMatch&) {};
};

void Jump(MovementMatch& match) {
    match.Command(EInputCommand::Jump);
}
void Start(MovementMatch& match, const char* ability) {
    match.Get<inventory::IKineticAbilitiesController>().SelectAbility(match.id, inventory::AbilityId(ability));
    match.Command(EInputCommand::KineticAbilityActivate);
}
void StartSprint(MovementMatch& match) {
    Start(match, "Sprint");
}
void StartJetpack(MovementMatch& match) {
    Start(match, "Jetpack");
}

} // namespace

class MovementAtFrameRate : public testing::TestWithParam<int> {
    const testing::ScopedTrace _map{__FILE__, __LINE__,
                                    "The routes are on Alpha's side of data/Configs/Walls/Arena.json"};
};
INSTANTIATE_TEST_SUITE_P(FramesPerSecond, MovementAtFrameRate, testing::Values(30, 60, 144));

TEST_P(MovementAtFrameRate, FollowsTheSameRouteAcrossTheArenaMap) {
    const std::vector<Leg> legs = {
        {"walk", 0.5f, Ahead, {-16, 0, -22.5f}, OnGround},
        {"climb the ramp", 1.5f, Ahead, {-16, 3, -11.5f}, OnGround},
        {"cross the gallery", 2.5f, Ahead, {-16, 3, 8.2f}, OnGround},
        {"take the stairs down", 2, Ahead, {-16, 0, 23.2f}, OnGround},
        {"stand", 1, Still, {-16, 0, 24.4f}, OnGround},
        {"turn right",
         0.3f,
         Still,
         {-16, 0, 24.4f},
         OnGround,
         [](MovementMatch& match) {
             match.Input().SetLookInput(match.id, {90, 0}, match.frame);
         }},
        {"walk", 0.5f, Ahead, {-13.7f, 0, 24.6f}, OnGround},
        {"jump", 0.3f, Ahead, {-11.2f, 0.8f, 24.6f}, Jumping, Jump},
        {"land", 0.4f, Ahead, {-8, 0, 24.6f}, OnGround},
        {"sprint", 0.4f, Ahead, {-3.5f, 0, 24.6f}, Sprint, StartSprint},
        {"stop", 1, Still, {-1.7f, 0, 24.6f}, OnGround},
        {"fly", 1, Still, {-1.7f, 4.8f, 24.6f}, JetpackFlying, StartJetpack},
        {"die in the air", 0.2f, Still, {-1.7f, 5.5f, 24.6f}, Falling, [](MovementMatch& match) { match.Die(); }},
        {"keep falling, whatever is pressed", 1.5f, Ahead, {-1.7f, 0, 24.6f}, Falling, Jump},
        {"respawn",
         0.5f,
         Still,
         {-16, 0, -25},
         OnGround,
         [](MovementMatch& match) {
             EXPECT_FALSE(match.Context().PlayerRigidbody->RigidBody->Enabled());
             match.Enable();
             match.Place({-16, 0, -25}, 0);
         }},
        {"walk again", 0.5f, Ahead, {-16, 0, -22.5f}, OnGround},
    };
    MovementMatch match(GetParam());
    match.Place({-16, 0, -25}, 0);
    for (const Leg& leg : legs) {
        leg.begin(match);
        match.Play(leg.seconds, leg.stick);
        EXPECT_TRUE(physics::IsNear(match.Position(), leg.end, 1)) << leg.what;
        EXPECT_NEAR(match.Position().y(), leg.end.y(), 0.2f) << leg.what;
        EXPECT_EQ(match.State(), leg.state) << leg.what;
    }
}

TEST_P(MovementAtFrameRate, SlowsOnlyBotsIfTheStickIsHalfPushed) {
    MovementMatch match(GetParam());
    const auto speedBy = [&](EPlayerType type, core::Vector2 stick) {
        match.Context().Player->Type = type;
        match.Place({-16, 0, -25}, 0);
        match.Play(0.5f, stick);
        return match.Speed();
    };
    const float speed = speedBy(EPlayerType::Bot, Ahead);
    EXPECT_NEAR(speedBy(EPlayerType::Bot, Ahead * 0.5f), speed * 0.5f, 0.1f);
    EXPECT_NEAR(speedBy(EPlayerType::Local, Ahead * 0.5f), speed, 0.1f);
}

TEST_P(MovementAtFrameRate, GoesSmoothlyOverRampsAndStairs) {
    struct Route {
        const char* what;
        core::Vector3 from;
        float yaw;
        float seconds;
        float height;
    };
    MovementMatch match(GetParam());
    for (const Route& route :
         {Route{"ramp up", {-16, 0, -21}, 0, 1.5f, 3}, Route{"ramp down", {-16, 3, -11}, 180, 1.5f, 0},
          Route{"stairs up", {-16, 0, 21}, 180, 1.8f, 3}, Route{"stairs down", {-16, 3, 11}, 0, 1.8f, 0},
          Route{"perch stairs up", {-22.5f, 3, -6}, 180, 1.3f, 5}, Route{"pit stairs up", {6, -1.2f, -3}, 180, 1, 0}}) {
        match.Place(route.from, route.yaw);
        match.Play(0.4f, Ahead);
        float slowest = 100;
        float maxStep = 0; // largest change in height within a frame
        float height = match.Position().y();
        match.Play(route.seconds - 0.4f, Ahead, [&] {
            slowest = std::min(slowest, match.Speed());
            maxStep = std::max(maxStep, std::abs(match.Position().y() - height));
            height = match.Position().y();
        });
        EXPECT_GT(slowest, 5) << route.what;
        EXPECT_LT(maxStep, 0.21f) << route.what;
        EXPECT_NEAR(height, route.height, 0.2f) << route.what;
    }
}

TEST_P(MovementAtFrameRate, BringsThePlayersFeetDownToTheGround) {
    MovementMatch match(GetParam());
    for (const float height : {0.05f, 0.1f, 0.15f, 0.19f, 0.21f, 0.5f}) {
        match.Place({-16, height, -25}, 0);
        EXPECT_NEAR(match.Position().y(), 0, 0.02f) << "from a height of " << height;
    }
    match.Place({-16, 0, -21}, 0);
    match.Play(1.7f, Ahead);
    EXPECT_NEAR(match.Position().y(), 3, 0.02f) << "shortly after the top of a ramp";

    match.Place({0.5f, 0, -26}, 0);
    float highest = 0;
    match.Play(1.7f, Ahead, [&] { highest = std::max(highest, match.Position().y()); });
    EXPECT_LT(highest, 0.005f) << "over the seams of the floor";

    match.Place({-16, 0, -25}, 0);
    StartJetpack(match);
    match.Play(0.05f);
    match.Command(EInputCommand::KineticAbilityDeactivate);
    match.Play(0.5f);
    EXPECT_NEAR(match.Position().y(), 0, 0.02f) << "after a very short jetpack flight";

    match.Get<IPlayersSpawner>().PlacePlayerToPosition(match.id, {-16, 0.15f, -25}, core::Quaternion(0, 0, 0, 1));
    match.Play(0.03f);
    match.Die();
    match.Play(0.5f);
    EXPECT_NEAR(match.Position().y(), 0, 0.02f) << "dead players also come down to the ground";
}

TEST_P(MovementAtFrameRate, AllowsJumpsWheneverThePlayerIsOnTheGround) {
    struct Route {
        const char* what;
        core::Vector3 from;
        float yaw;
    };
    MovementMatch match(GetParam());
    for (const Route& route : {Route{"ramp down", {-16, 3, -11}, 180}, Route{"stairs up", {-16, 0, 21}, 180},
                               Route{"stairs down", {-16, 3, 11}, 0}, Route{"off the bridge", {-12.5f, 3, 0}, 0},
                               Route{"off the perch", {-21, 5, -16.5f}, 180}}) {
        for (float seconds = 0.25f; seconds < 0.6f; seconds += match.frame) {
            match.Place(route.from, route.yaw);
            match.Play(seconds, Ahead);
            Jump(match);
            match.Play(match.frame, Ahead);
            const bool isOnGround = match.Context().PlayerRigidbody->IsGrounded;
            float fastest = 0;
            match.Play(0.1f, Ahead,
                       [&] { fastest = std::max(fastest, match.Context().PlayerRigidbody->Velocity.y()); });
            EXPECT_EQ(fastest > 4, isOnGround) << route.what << " after " << seconds;
            EXPECT_EQ(match.State() == Jumping, isOnGround) << route.what << " after " << seconds;
        }
    }
}

TEST_P(MovementAtFrameRate, JumpsEvenIfASprintEndsInTheSameFrame) {
    MovementMatch match(GetParam());
    for (float seconds = 0.1f; seconds < 0.4f; seconds += match.frame) {
        match.Place({-15, 0, -30}, 0); // two metres from a wall
        match.Play(0.3f, Ahead);
        StartSprint(match);
        match.Play(seconds, Ahead);
        Jump(match);
        float fastest = 0;
        match.Play(0.1f, Ahead, [&] { fastest = std::max(fastest, match.Context().PlayerRigidbody->Velocity.y()); });
        EXPECT_GT(fastest, 4) << "after " << seconds;
    }
}

TEST_P(MovementAtFrameRate, StartsASprintOnlyOnce) {
    MovementMatch match(GetParam());
    auto& abilities = match.Get<inventory::IKineticAbilitiesController>();
    abilities.SelectAbility(match.id, inventory::AbilityId("Sprint"));
    for (const float yaw : {0.0f, -52.0f, -54.0f}) { // straight ahead, and along the western wall
        match.Place({-23.45f, 0, -35}, yaw);
        int starts = 0;
        for (float seconds = 0; seconds < 1; seconds += match.frame) {
            const ECharacterState previous = match.State();
            if (previous == OnGround && abilities.CanSprint(match.id)) {
                match.Command(EInputCommand::KineticAbilityActivate);
            }
            match.Play(match.frame, Ahead);
            starts += match.State() == Sprint && previous != Sprint;
        }
        EXPECT_LE(starts, 1) << yaw;
    }
}

TEST_P(MovementAtFrameRate, BringsPlayersBackDownAfterAHopAtALowWall) {
    MovementMatch match(GetParam());
    constexpr float RimHeight = 1;
    constexpr float Lowest = RimHeight - 0.13f; // of players who stand on the rim's edge
    for (const float z : {-9.2f, -8.82f}) {     // in front of the pit's rim
        for (const float yaw : {0.0f, 30.0f}) {
            for (int tries = 1; tries <= 12; ++tries) {
                const float seconds = 0.04f * static_cast<float>(tries);
                match.Place({-1, 0, z}, yaw);
                Jump(match);
                match.Play(seconds, Ahead);
                match.Play(1);
                const float height = match.Position().y();
                EXPECT_TRUE(height < 0.02f || height > Lowest)
                    << height << " m, from " << z << " at " << yaw << " degrees, moving for " << seconds;
            }
        }
    }
}

TEST(Movement, TurnsRunningBotsAroundEquallyFastAtAnyFrameRate) {
    std::vector<float> positions;
    for (const int framesPerSecond : {60, 240, 10}) {
        MovementMatch match(framesPerSecond);
        match.Context().Player->Type = EPlayerType::Bot; // bots' bodies turn gradually
        match.Place({-16, 0, -35}, 0);
        match.Play(1, Ahead);
        const float turn = match.Position().z();
        match.Input().SetLookInput(match.id, {180, 0}, match.frame);
        match.Play(0.5f, Ahead);
        positions.push_back(match.Position().z() - turn);
        EXPECT_NEAR(positions.back(), positions.front(), 0.35f + 9 * match.frame)
            << framesPerSecond << " frames per second";
    }
}

TEST(Movement, TurnsPeopleInTheSameFrameAsTheirInput) {
    for (const int framesPerSecond : {30, 144}) {
        MovementMatch match(framesPerSecond);
        match.Place({-16, 0, -35}, 0);
        match.Input().SetLookInput(match.id, {70, 0}, match.frame);
        match.Play(match.frame);
        EXPECT_NEAR(match.Context().Transform->RotationEuler().y(), 70, 0.01f) << framesPerSecond;
    }
}

TEST(Movement, KeepsTheViewDirectionExactAfterManyFullTurns) {
    MovementMatch match;
    match.Place({-16, 0, -25}, 0);
    for (const float turn : {3600.0f + 90, -7200.0f - 180}) {
        match.Input().SetLookInput(match.id, {turn, 0}, match.frame);
        match.Play(0.1f);
    }
    EXPECT_NEAR(match.Context().Body->Look.x, 270, 0.01f);
}

TEST(Movement, SpeedDependsOnTheStickDirection) {
    struct Push {
        core::Vector2 stick;
        core::Vector3 impulse; // x points right, z forwards
    };
    MovementMatch match;
    match.Place({-16, 0, -25}, 0);
    const CharacterModel& model = match.Context().Character->CurrentModel;
    ASSERT_EQ(model.MovementSpeed, 70);
    ASSERT_EQ(model.BackMovementSpeed, 50);
    ASSERT_EQ(model.AsideMovementSpeed, 55);
    for (const Push& push : {Push{{0.09f, -0.09f}, {0, 0, 0}},          // the stick's dead zone
                             Push{{0.02f, 0.3f}, {0, 0, 70}},           // a partly pushed stick counts as fully pushed
                             Push{{0.1f, -1}, {0, 0, -50}},             // almost straight back: no sideways speed
                             Push{{-1, 0.1f}, {-55, 0, 0}},             // almost sideways: no forward speed
                             Push{{0.5f, 0.5f}, {49.497f, 0, 49.497f}}, // diagonally to the right, at full speed
                             Push{{0.866f, 0.5f}, {47.631f, 0, 35}}, // further to the right: x uses the sideways speed
                             Push{{0.6f, -0.8f}, {33, 0, -40}}}) {
        match.Context().Input->MoveInput = push.stick;
        const auto impulse = match.Get<ICharacterContextHelper>().GetCurrentMoveImpulse(match.Context());
        EXPECT_TRUE(physics::IsNear(impulse, push.impulse, 0.05f)) << push.stick.x << ", " << push.stick.y;
    }
}

TEST(Movement, OnlyLetsPlayersExceedTheAirSpeedIfTheyRunFaster) {
    constexpr float MaxAirSpeed = 10;
    MovementMatch match;
    match.Settings()._playerRigidbodySettings.MaxPlaneSpeed = 11;
    const auto jumpAhead = [&] { // returns the highest speed
        match.Place({-22, 0, -31.5f}, 90);
        match.Play(0.7f, Ahead);
        float fastest = match.Speed();
        for (int jump = 0; jump < 3; ++jump) {
            Jump(match);
            match.Play(0.8f, Ahead, [&] { fastest = std::max(fastest, match.Speed()); });
        }
        return fastest;
    };
    EXPECT_FLOAT_EQ(jumpAhead(), MaxAirSpeed) << "jumps make players faster, but only up to a point";
    match.Context().Character->CurrentModel.MovementSpeed = 95; // with an ability
    EXPECT_GT(jumpAhead(), 10.5f);
    match.Context().Character->CurrentModel.MovementSpeed = 120;
    EXPECT_FLOAT_EQ(jumpAhead(), 11);
}

TEST(Movement, StopsAtWallsWithoutStickingToThem) {
    MovementMatch match;
    match.Place({-15, 0, -28.5f}, 0);
    match.Play(0.5f, Ahead);
    EXPECT_NEAR(match.Position().z(), -27.8f, 0.05f);

    Jump(match);
    float highest = 0;
    match.Play(1, Ahead, [&] { highest = std::max(highest, match.Position().y()); });
    EXPECT_NEAR(highest, 0.8f, 0.1f);
    EXPECT_NEAR(match.Position().y(), 0, 0.2f);

    match.Play(0.5f, Back);
    EXPECT_LT(match.Position().z(), -29);
}

TEST(Movement, KeepsStandingPlayersInPlaceOnSlopes) {
    MovementMatch match;
    match.Place({-16, 1.6f, -16}, 0);
    match.Play(1);
    const core::Vector3 position = match.Position();
    EXPECT_GT(position.y(), 1);
    match.Play(3);
    EXPECT_TRUE(physics::IsNear(match.Position(), position, 0.001f));
}

TEST(Movement, LetsPlayersStandOnTheEdgeOfAGalleryAndStepOffIt) {
    MovementMatch match;
    for (const float x : {-13.9f, -13.75f}) { // the heels are still on the gallery, which ends at -14
        match.Place({x, 3, -6.75f}, 90);
        const core::Vector3 position = match.Position();
        EXPECT_NEAR(position.y(), 3, 0.1f) << x;
        match.Play(2);
        EXPECT_TRUE(physics::IsNear(match.Position(), position, 0.01f)) << x;
        match.Play(1, Ahead);
        EXPECT_LT(match.Position().y(), 1) << x;
    }
    match.Place({-13.55f, 3, -6.75f}, 90); // beyond the edge
    match.Play(1);
    EXPECT_NEAR(match.Position().y(), 0, 0.02f);
}

TEST(Movement, EndsAFlightEvenIfThePlayerAimsAtTheSameMoment) {
    MovementMatch match;
    match.Place({-16, 0, -25}, 0);
    StartJetpack(match);
    match.Play(0.3f);
    ASSERT_EQ(match.State(), ECharacterState::JetpackFlying);
    match.Command(EInputCommand::KineticAbilityDeactivate);
    match.Command(EInputCommand::Aim);
    match.Play(0.1f);
    EXPECT_NE(match.State(), ECharacterState::JetpackFlying);
}

TEST(Movement, ContinuesAfterARespawnBeforeTheBodyHasLanded) {
    MovementMatch match;
    match.Place({-16, 0, -25}, 0);
    StartJetpack(match);
    match.Play(1);
    match.Die();
    match.Play(0.1f);
    match.Enable(); // respawns before the body has landed
    match.Play(2);
    EXPECT_TRUE(match.Context().PlayerRigidbody->RigidBody->Enabled());
    match.Play(0.5f, Ahead);
    EXPECT_GT(match.Position().z(), -23);
}

TEST(Movement, PutsPlayersAshoreWhenTheyFallIntoWater) {
    MovementMatch match;
    for (const core::Vector3& water : {core::Vector3(9, -1.6f, -20), core::Vector3(0, -2, 0)}) {
        match.Place(water, 90);
        match.Play(2);
        EXPECT_EQ(match.State(), OnGround);
        EXPECT_GT(match.Position().y(), -1.5f);
        EXPECT_LT(match.Position().distance(water), 14);
        EXPECT_NEAR(match.Context().Body->Look.x, 90, 0.001f);
    }
}

TEST(Movement, BringsPlayersBackInsideIfTheyFallOutOfAnIndoorMap) {
    MovementMatch match(60, {}, game::EScene::DeathmatchGF01);
    for (const core::Vector3& below :
         {core::Vector3(5, -51, 3), core::Vector3(-17, -60, 20), core::Vector3(0, -51, 0)}) {
        match.Place(below, 0);
        match.Play(2);
        EXPECT_EQ(match.State(), OnGround);
        EXPECT_GT(match.Position().y(), -0.1f);
        EXPECT_LT(match.Position().y(), 4.5f);
        EXPECT_LT(std::abs(match.Position().x()), 18);
        EXPECT_LT(std::abs(match.Position().z()), 24);
    }
}

TEST(Movement, TurnsALongFallIntoAGlideIfThePlayerPushesForwards) {
    MovementMatch match;
    match.Settings()._gliding.Enabled = true;
    match.Settings()._gliding.HeightToGlide = 6;
    match.Settings()._gliding.FallingSpeed = 2;
    match.Settings()._gliding.FallingVerticalLookRatio = core::CustomCurve::EaseInOut(0, 0, 1, 1);
    match.Settings()._gliding.PreventFallingRatio = 0;
    match.Settings()._gliding.GlideSpeed = 10;
    match.Settings()._gliding.GlideAcceleration = 5;
    match.Settings()._playerRigidbodySettings.Gravity = 1;
    match.Place({-8, 14, -34}, 0);
    match.Play(0.5f, Ahead);
    EXPECT_EQ(match.State(), Falling);
    match.Play(0.5f, Ahead);
    ASSERT_EQ(match.State(), Gliding);

    const core::Vector3 start = match.Position();
    match.Play(1, Ahead);
    // The forward speed is GlideSpeed + GlideAcceleration: the latter is a constant extra speed, despite its name.
    EXPECT_TRUE(physics::IsNear(match.Position() - start, {0, -1, 15}, 0.1f));
    const auto fires = [&] {
        match.Command(EInputCommand::FirePress);
        match.Play(match.frame, Ahead);
        return match.Get<weapons::IWeaponDatabase>().Get(match.id)->FireModeModel.FireCommandPrev;
    };
    EXPECT_FALSE(fires()) << "gliding players can't fire";
    EXPECT_EQ(match.State(), Gliding);
    match.Place({-8, 3, -30}, 0);
    match.Play(2);
    EXPECT_EQ(match.State(), OnGround);
    EXPECT_TRUE(fires());
}

} // namespace players
