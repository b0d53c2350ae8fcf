/*
 * Turns movement and combat signals into positioned sounds. Steps and landings have no signal
 * here, so Update derives them by comparing each player's place with that of the frame before. The
 * handlers pick a sound name and a reach, and all of them end in Play, which chooses a variant and
 * hands it to the speakers.
 */
#include "sandbox/Noises.h"

#include "core/text/EnumName.h"
#include "physics/queries/LayerMasks.h"
#include "players/movement/PlayerRigidbody.h"

namespace sandbox {

namespace {

constexpr float StepReach = 18; // metres
constexpr float HitReach = 25;
constexpr float ShotReach = 70;

} // namespace

void Noises::Update(float deltaTime) {
    constexpr float StepMetres = 2;
    constexpr float Leap = 1;           // metres that nobody goes in one frame
    constexpr float FallSeconds = 0.3f; // shorter ones are stairs
    for (auto [player, body] : _entities.All<players::PlayerRigidbody>()) {
        const core::Vector3 place = _places.Of(player);
        Walk* known = _walks.Find(player);
        // A player seen for the first time starts at the present place, so the first distance is
        // zero and makes no step.
        Walk& walk = known ? *known : _walks.Add(player, {place});
        const float way = place.distance(std::exchange(walk.place, place));
        // A jump of a metre or more in one frame, such as being put somewhere else, is left out,
        // or it would count towards a step.
        walk.metres += way < Leap ? way : 0;
        if (!body.IsGrounded) {
            walk.airSeconds += deltaTime;
            // Metres gathered in the air are kept, but no step sounds until the body is grounded
            // again.
            continue;
        }
        // Air time is reset on every grounded frame, so several short drops, as on stairs, don't
        // add up to a landing.
        const bool lands = std::exchange(walk.airSeconds, 0) > FallSeconds;
        if (lands || walk.metres > StepMetres) {
            walk.metres = 0;
            PlayOf(player, lands ? "Land" : IsOnMetal(place) ? "StepMetal" : "StepStone", StepReach);
        }
    }
}

bool Noises::IsOnMetal(const core::Vector3& feet) const {
    physics::RaycastHitResult ground;
    // The ray starts half a metre above the feet, so that it doesn't begin inside the ground, and
    // reaches half a metre below them.
    return _physics.Raycast(feet + core::Vector3(0, 0.5f, 0), {0, -1, 0}, ground, 1, physics::LayerMasks::Map()) &&
           ground.collider->Tag == "Bridge";
}

void Noises::OnWeaponAttack(const weapons::WeaponAttackSignal& signal) {
    using enum inventory::EWeaponType;
    const bool isBlow = signal.IsMeleeAttack || signal.WeaponType == Melee || signal.WeaponType == Fists;
    // Fists are asked for first because they count as a blow too. A melee attack with a firearm
    // sounds like a blade; otherwise the enumerator's name is the clip's name.
    const std::string name = signal.WeaponType == Fists ? "Fists"
                             : isBlow                   ? "Blade"
                                                        : core::EnumName(signal.WeaponType);
    PlayOf(signal.PlayerId, name, isBlow ? StepReach : ShotReach);
}

void Noises::OnWeaponReloading(const weapons::WeaponReloadingSignal& signal) {
    PlayOf(signal.PlayerId, "Reload", StepReach);
}

void Noises::OnProcessContacts(const std::vector<weapons::BulletContactData>& contacts) {
    // There must be at least one contact, as front() on an empty vector is undefined.
    const weapons::BulletContactData& first = contacts.front(); // a shotgun's other pellets are heard with it
    Play(first.DamageablePlayerId.IsNull() ? "HitStone" : "HitBody", first.Point, HitReach);
}

void Noises::OnExplosion(const weapons::ExplosionSignal& signal) {
    Play("Explosion", signal.Position, ShotReach);
}

void Noises::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    PlayOf(signal.Player.EntityId, "Death", HitReach);
}

void Noises::PlayOf(core::EntityId player, std::string_view name, float farthest) {
    const core::Vector3 chest(0, 1.2f, 0);
    // One's own sounds are placed at the camera, so their loudness doesn't change with the
    // distance between camera and body.
    const bool isOwn = player == _viewpoint.player;
    Play(name, isOwn ? _viewpoint.camera->Position() : core::Vector3(_places.Of(player) + chest), farthest);
}

void Noises::Play(std::string_view name, const core::Vector3& place, float farthest) {
    constexpr int Variants = 3;
    // The counter goes up after use, so successive sounds end in 1, 2, 3 and then 1 again.
    const std::string variant = std::string(name) + std::to_string(1 + _played++ % Variants);
    // The near distance follows the reach: 1.5 for a step's 18 metres, about 5.8 for a shot's 70.
    _host.Speakers().Play(platform::Clip::Find(variant),
                          {.place = place, .nearest = farthest / 12, .farthest = farthest});
}

} // namespace sandbox
