/*
 * Sets up a match as a testing ground, and provides the steps that trials are made of: placing,
 * turning, aiming, loading and pressing keys. The match is either local or connected to a server.
 * Input and view belong to the player's own game, while placements, commands and the enemy's
 * movement go to the match that Judge() returns. Frame lets time pass, and many steps need some of
 * it before their effect can be seen.
 */
#include "app/handling/Range.h"

#include "battle/cameras/Cameras.h"
#include "battle/input/Controls.h"
#include "bots/AiController.h"
#include "core/math/Angles.h"
#include "match/DebugCommandHandler.h"
#include "players/signals/PlayerSignalBus.h"
#include "weapons/Aiming.h"
#include "weapons/Arms.h"
#include "weapons/Contacts.h"
#include "weapons/WeaponSignals.h"

#include <cmath>

namespace app {

// Returns the turn that is still needed, not the final direction. With an offset of (1, 0, 1) and
// a look of (30, 10), the target is (45, 0), so the result is (15, -10).
core::Vector2 TurnTo(const core::Vector3& offset, core::Vector2 look) {
    return {core::DeltaAngle(look.x, std::atan2(offset.x(), offset.z()) * core::DegreesPerRadian),
            std::atan2(offset.y(), std::hypot(offset.x(), offset.z())) * core::DegreesPerRadian - look.y};
}

void TurnView(Game& game, core::Vector2 degrees) {
    constexpr float PixelsPerDegree = 1 / 0.09f;
    // A higher sensitivity needs fewer pixels: at 2, a turn of 9 degrees takes 9 / 0.09 / 2 = 50.
    // The vertical sign is flipped in the next line, because mouse positions grow downwards while
    // positive degrees look up.
    const float pixels = PixelsPerDegree / game.Match().Get<battle::IPlayerControlsHelper>().Sensitivity();
    game.Host().Input().MoveMouse({}, {degrees.x * pixels, -degrees.y * pixels});
}

Range::Range(int32_t framesPerSecond, std::optional<double> pingSeconds) : frameSeconds(1.0 / framesPerSecond) {
    if (pingSeconds) {
        // The ping covers both ways, so each gets half: 0.1 s become a delay of 0.05 s.
        _online.emplace(LinkFaults{.delaySeconds = *pingSeconds / 2}, true, frameSeconds);
    } else {
        _local.emplace(
            GameSettings{.mode = game::EGameMode::Deathmatch, .map = "Arena", .language = "English", .seed = 1});
        _local->StartMatch();
    }
    if (_online) {
        // Online, the enemy moves with the steps of the connected game instead of the player's
        // frames, which may have another length.
        _online->onStep = [this] { MoveEnemy(ConnectedGame::StepSeconds); };
    }
    Input().CaptureMouse(true);
    Play(0.1); // until all players have spawned
    self = Get<players::ILocalPlayerProvider>().EntityId();
    Judge().Get<bots::IAiController>().SetLocalIsEnabled(false);
    Do(match::SetTimerStateCommand{false});
    // Protects the player from their own rockets.
    Do(match::ProtectPlayerCommand{.PlayerId = self, .IsInvulnerable = true});
    // The corner moves before each use, so the first character stands at x = -16, the next at -12,
    // and so on. With several opponents, the last one found becomes the enemy.
    core::Vector3 corner(-20, 0.1f, 31);
    for (const auto& [id, character] : Judge().Get<core::EntitiesContext>().All<players::Character>()) {
        Place(id, corner += core::Vector3(4, 0, 0), 0);
        if (!IsFriend(Of<players::Character>(self), character)) {
            enemy = id;
        }
    }
    Get<players::IPlayerBusSubscriber>().Subscribe<weapons::WeaponAttackSignal>(
        _lifetime, [this](const weapons::WeaponAttackSignal& signal) {
            // A shot may fire several bullets, and each can hit, so bullets are counted rather
            // than shots.
            bullets += signal.PlayerId == self && !signal.IsMeleeAttack ? Gun().BulletsInSpread : 0;
        });
    // Hits are taken from the match that decides them, not from what the player's own game shows.
    Judge().Get<weapons::IBulletHitPublisher>().OnBulletHit.Subscribe(
        _lifetime, [this](const weapons::BulletHitData& hit) {
            const bool isHit = hit.DealerId == self && hit.TargetId == enemy;
            hits += isHit;
            heads += isHit && hit.Limb == players::EBodyLimb::Head;
        });
}

// Plays the given match locally as it is. Bots stay active, nothing is counted, and `enemy` stays
// null, so the methods that need an enemy can't be used.
Range::Range(int32_t framesPerSecond, const GameSettings& match) : frameSeconds(1.0 / framesPerSecond) {
    _local.emplace(match);
    _local->StartMatch();
    Input().CaptureMouse(true);
    Play(0.1);
    self = Get<players::ILocalPlayerProvider>().EntityId();
}

void Range::Do(const match::DebugCommand& command) {
    match::DebugCommandHandler(Judge()).Do(command);
}

void Range::Frame() {
    if (!enemy.IsNull()) {
        // Restored in each frame, so that damage doesn't add up and end a trial early.
        Judge().Get<players::ICharacterController>().SetHealth(enemy, 1000);
    }
    if (_online) {
        // The enemy isn't moved here, because onStep does that online.
        return _online->Frame();
    }
    MoveEnemy(frameSeconds);
    _local->Host().Advance(frameSeconds);
    Input().BeginFrame();
}

void Range::Place(core::EntityId player, const core::Vector3& position, float yaw) {
    Judge().Get<players::IPlayersSpawner>().PlacePlayerToPosition(
        player, position, core::QuaternionUtility::RotationAxisDeg({0, 1, 0}, yaw));
    if (player == self) { // online, only the player turns the view
        // Read after the placement, so only the remaining difference is turned. The second part
        // brings the view back to level.
        const core::Vector2 look = Of<players::Body>(self).Look;
        Turn({core::DeltaAngle(look.x, yaw), -look.y});
    }
}

void Range::FaceEnemy(float metres) {
    constexpr float WallYaw = 90; // degrees
    const core::Vector3 stand(-22, 0.1f, -31.7f);
    Place(self, stand, WallYaw);
    Place(enemy, stand + core::Vector3(metres, 0, 0), -WallYaw);
    // Both players must have arrived before aiming, which uses their current positions.
    Play(0.3);
    Aim();
}

void Range::MoveToOpenSpace() {
    Place(self, {22, 0.1f, -30}, 0);
    Play(0.3);
}

void Range::SetEnemyRunning(bool isRunning) {
    _runMiddle.reset();
    if (isRunning) {
        // The enemy runs around the place where they stand now, so they have to be placed first.
        _runMiddle = Judge().Get<core::EntitiesContext>().Get<physics::PhysTransform>(enemy)->Position();
    }
}

void Range::MoveEnemy(double seconds) {
    constexpr float Reach = 2.8f; // metres to either side
    if (!_runMiddle) {
        return;
    }
    const auto& entities = Judge().Get<core::EntitiesContext>();
    const float offset = entities.Get<physics::PhysTransform>(enemy)->Position().z() - _runMiddle->z();
    // Between the limits, the enemy keeps their direction. At 2.9 m they turn to 180 degrees and
    // run back along z, until they are beyond -2.8 m.
    _runYaw = offset > Reach ? 180 : offset < -Reach ? 0 : _runYaw;
    entities.Get<players::Body>(enemy)->Look = {_runYaw, 0};
    const auto step = static_cast<float>(seconds);
    Judge().Get<players::IPlayerInputHandler>().ProcessMoveLookInput(enemy, {0, 1}, {}, step, step);
}

// The key is down for exactly one frame, so this call also lets time pass.
void Range::Press(platform::Key key) {
    Hold(key, true);
    Frame();
    Hold(key, false);
}

core::Vector2 Range::AngleToEnemy() {
    const players::Body& body = Of<players::Body>(self);
    const core::Vector3 chest = Of<physics::PhysTransform>(enemy).Position() + core::Vector3(0, 1.1f, 0);
    // Uses the ray that the weapon aims along, whereas AngleTo starts from the camera and compares
    // with its view.
    return TurnTo(chest - Get<weapons::IPlayerAimingController>().GetCameraLookRay(self, body).Origin, body.Look);
}

core::Vector2 Range::AngleTo(const core::Vector3& point) {
    return TurnTo(point - Get<battle::IMainCameraProvider>().Get().Object().Position(), View());
}

void Range::Aim() {
    // One turn may not be enough, since turning can also move the origin of the ray. Repeating it
    // corrects what is left.
    Play(0.1, [this] { Turn(AngleToEnemy()); });
}

void Range::Draw(const inventory::ItemId& weapon) {
    Do(match::ChangeWeaponCommand{self, weapon});
    // The name is checked too, because the previous weapon may still be ready at first.
    Until([&] { return Of<weapons::Weapon>(self).WeaponId == weapon && IsWeaponReady(); });
}

bool Range::IsWeaponReady() {
    return Of<weapons::ArmsContext>(self).CurrentState == weapons::EArmsState::Armed;
}

void Range::Load(int32_t rounds) {
    // The player's game and the judging match are both set, so that they agree on the rounds left.
    for (core::Container* match : {&Game().Match(), &Judge()}) {
        inventory::WeaponInstance& gun =
            *match->Get<core::EntitiesContext>().Get<weapons::Weapon>(self)->WeaponInstance;
        gun.MagazineAmount = rounds;
        gun.MagazineStorage = 500;
    }
}

core::Vector2 Range::View() {
    const core::Vector3 ahead = Get<battle::IMainCameraProvider>().Get().Object().Forward();
    // Yaw is 0 along z and 90 along x, as in TurnTo. The arcsine relies on a direction of length
    // 1.
    return {std::atan2(ahead.x(), ahead.z()) * core::DegreesPerRadian, std::asin(ahead.y()) * core::DegreesPerRadian};
}

core::Vector2 Range::Speed() {
    // Turns the velocity into the player's own directions: x is sideways and y is forward. A
    // player who faces along x and runs that way at 6 m/s gets (0, 6).
    const core::Vector3 velocity = core::QuaternionUtility::Rotate(
        Of<physics::PhysTransform>(self).Rotation().inverse(), Of<players::PlayerRigidbody>(self).Velocity);
    return {velocity.x(), velocity.z()};
}

} // namespace app
