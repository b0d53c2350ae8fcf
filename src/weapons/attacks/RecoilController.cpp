/*
 * Turns shots fired while aiming into movement of the shooter's view. OnWeaponAttack only adds to
 * the impulse stored in the player's Recoil; Update later shrinks that impulse and applies it to
 * the Look of the player's Body. The shot counter in Recoil strengthens the later shots of a
 * series, until the timer that each such shot restarts runs out.
 */
#include "weapons/attacks/RecoilController.h"

#include "core/math/Angles.h"
#include "players/bodies/Body.h"
#include "players/character/Character.h"
#include "weapons/Weapons.h"

namespace weapons {

void RecoilController::OnWeaponAttack(const WeaponAttackSignal& signal) {
    const Weapon& weapon = *_entities.Get<Weapon>(signal.PlayerId);
    if (!weapon.WasAiming) {
        return;
    }
    const inventory::WeaponInstance& gun = *weapon.WeaponInstance;
    Recoil& recoil = *_entities.Get<Recoil>(signal.PlayerId);
    const auto randomAngle = static_cast<float>(
        ShotRandom(_entities, signal.PlayerId, _random).Next(-gun.RandomRecoilAngle, gun.RandomRecoilAngle));
    const float angle = (gun.RecoilAngle + randomAngle) / core::DegreesPerRadian;
    // The counter is read before it is raised, so the first shot of a series gets no extra power.
    // With RecoilPower 1 and RecoilCoefficient 0.2, the third shot has 1 + 0.2 * 2 = 1.4.
    const float power = (gun.RecoilPower + gun.RecoilCoefficient * static_cast<float>(recoil.ShotCounter)) *
                        players::GetCharacter(_entities, signal.PlayerId).CurrentModel.Recoil;
    const core::Vector2 impulse =
        recoil.CurrentImpulse + core::Vector2{-core::trig::Cos(angle), core::trig::Sin(angle)} * power;
    const float length = impulse.Length();
    recoil.CurrentImpulse = length > _settings.MaxMagnitude ? impulse * (_settings.MaxMagnitude / length) : impulse;
    recoil.ShotCounter = std::min(recoil.ShotCounter + 1, _settings.RecoilTurnMaxNumber);
    recoil.ShotTimer = _settings.ShotsTurnTimer;
}

void RecoilController::Update(float deltaTime) {
    constexpr float MinLength = 0.01f;
    for (auto [id, recoil] : _entities.All<Recoil>()) {
        const core::Vector2 impulse = recoil.CurrentImpulse;
        if (const float length = impulse.Length(); length > MinLength) {
            // Takes off the same length per second whatever the size: length 2, return power 10
            // and 0.02 s give a factor of 0.9, so 1.8 is left.
            const core::Vector2 left = impulse * std::max(1 - _settings.RecoilReturnPower * deltaTime / length, 0.0f);
            recoil.CurrentImpulse = {std::max(left.x, 0.0f), std::max(left.y, 0.0f)};
            core::Vector2& look = _entities.Get<players::Body>(id)->Look;
            // Adds only the change since the impulse applied last, which keeps the player's own
            // turning.
            look = look + recoil.CurrentImpulse - recoil.PrevImpulse;
            recoil.PrevImpulse = recoil.CurrentImpulse;
        }
        recoil.ShotTimer -= deltaTime;
        if (recoil.ShotTimer <= 0) {
            recoil.ShotCounter = 0;
        }
    }
}

} // namespace weapons
