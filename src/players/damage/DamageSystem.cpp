/*
 * Carries damage from a hit to the target's armour and health. HitBulletHandler has bullet hits
 * evaluated and queues them through DamageController. DamageSystem::Update empties the queues,
 * lets armour absorb what it can, takes the rest from health and announces each recorded entry.
 * Damage_Network skips the queue and changes only armour. Signals run listeners that may remove
 * players, so characters are looked up again by id after a signal.
 */
#include "players/damage/DamageSystem.h"

#include "core/math/FloatExtension.h"

namespace players {

using core::FloatExtension::IsZero;

bool DamageController::CanAddDamage(core::EntityId dealerId, core::EntityId targetId,
                                    EDamageFilter damageFilter) const {
    if (damageFilter == EDamageFilter::None || !_characters.Has(targetId)) {
        return false;
    }
    // Damage without a dealer passes any filter except None.
    if (dealerId.IsNull()) {
        return true;
    }
    // Tested before friendship, so hits on oneself depend on the Self flag alone. A filter of Self
    // | Enemies allows them but refuses hits on friends.
    if (dealerId == targetId) {
        return Has(damageFilter, EDamageFilter::Self);
    }
    return Has(damageFilter,
               IsFriend(_characters, dealerId, targetId) ? EDamageFilter::Friends : EDamageFilter::Enemies);
}

void DamageController::AddDamage(core::EntityId targetId, const DamageEntry& damage) {
    // Entries of 0, such as hits out of range, never reach the queue or the history.
    if (damage.Amount > 0) {
        if (const auto target = _characters.Get(targetId)) {
            target->DamageReceived.push_back(damage);
        }
    }
}

HitBulletHandler::HitBulletHandler(ICharacterDatabase& characters, IDamageEvaluator& damageEvaluator,
                                   weapons::IBulletHitPublisher& bulletHitPublisher,
                                   IDamageController& damageController)
    : _characters(characters), _damageEvaluator(damageEvaluator), _damageController(damageController) {
    bulletHitPublisher.OnBulletHit.Subscribe(_subscription, core::Method<&HitBulletHandler::OnBulletHit>(this));
}

void HitBulletHandler::OnBulletHit(const weapons::BulletHitData& hit) {
    if (!_damageController.CanAddDamage(hit.DealerId, hit.TargetId, EDamageFilter::Enemies)) {
        return;
    }
    const auto dealer = _characters.Get(hit.DealerId);
    const auto target = _characters.Get(hit.TargetId);
    // CanAddDamage accepts a null dealer, but a bullet's evaluation needs both characters.
    if (dealer && target) {
        _damageController.AddDamage(hit.TargetId, _damageEvaluator.Evaluate(*dealer, *target, *hit.Weapon, hit));
    }
}

void DamageSystem::Update(float) {
    // The ids are collected first because listeners called from Apply may remove players, which
    // must not happen while iterating over the characters.
    std::vector<core::EntityId> hit;
    for (auto [id, character] : _characters.All()) {
        // After a respawn, damage waits until the character's buffs are applied, because some of them protect the
        // character.
        if (!character.DamageReceived.empty() && !character.IsModelReset) {
            hit.push_back(id);
        }
    }
    for (const core::EntityId id : hit) {
        Character* character = _characters.TryGet(id); // null if a listener has removed the player
        if (!character) {
            continue;
        }
        // Damage that listeners add to the queue waits for the next update.
        const std::vector<DamageEntry> damages = std::exchange(character->DamageReceived, {});
        // The queue is already empty at this point, so damage to invulnerable or dead characters
        // is discarded instead of being kept for later.
        if (!IsInvulnerable(*character) && IsAlive(*character)) {
            Apply(id, *character, damages);
        }
    }
}

void DamageSystem::Apply(core::EntityId id, const Character& character, const std::vector<DamageEntry>& damages) {
    const CharacterModel& model = character.CurrentModel;
    const float minimum = model.HealthMinimum;
    // Decided once from the health before the first entry, so the protection covers all damage of
    // this update.
    const bool isProtected =
        model.DeadlyAttackProtection > 0 && GetHealthPercent(character) > model.DeadlyAttackProtection;
    // Health and armour are tracked in local copies and written back after the loop. Listeners
    // called in between still see the old values on the character.
    float health = character.Health;
    float armor = character.Armor;

    for (const DamageEntry& damage : damages) {
        // With 30 armour and 100 health, a hit of 50 uses up the armour and takes the remaining 20
        // from health.
        const float amount = AbsorbWithArmor(id, armor, damage);
        if (amount <= 0) {
            Record(id, damage, true);
            continue;
        }
        // Health can't drop below the minimum. If it is already lower, the loss is 0 and the hit
        // is still recorded.
        float loss = std::min(amount, std::max(health - minimum, 0.0f));
        if (isProtected && IsZero(health - loss)) {
            core::Logger::LogWarning("DeadlyAttackProtection HAS SAVED YOU!");
            // Leaves one point: at 40 health a hit of 60 loses 39 instead of 40. A further deadly
            // hit in the same update then loses 0.
            loss -= 1;
        }
        health -= loss;
        Record(id, damage, false);
        if (IsZero(health)) {
            // Entries after the deadly one are dropped without being recorded.
            break;
        }
    }

    if (!_characters.Has(id)) {
        return; // a listener has removed the player
    }
    _characterController.SetHealth(id, health);
    _characterController.SetArmor(id, armor);
}

float DamageSystem::AbsorbWithArmor(core::EntityId id, float& armor, const DamageEntry& damage) {
    // The maximum yields exactly 0 once the armour is used up, so the comparison below is
    // reliable. Armour that was already 0 fires no second signal.
    const float previous = std::exchange(armor, std::max(armor - damage.Amount, 0.0f));
    if (previous > 0 && armor == 0) {
        _bus.Fire(PlayerArmorDestroyedSignal{.ArmorOwnerId = id, .Dealer = damage.Dealer});
    }
    return std::max(damage.Amount - previous, 0.0f);
}

void DamageSystem::Record(core::EntityId id, const DamageEntry& damage, bool isArmorDamage) {
    if (Character* character = _characters.TryGet(id)) {
        // Stored before the signal, so listeners find the entry in the history. It holds the full
        // amount, including what armour absorbed.
        character->DamageApplied.push_back(damage);
        _bus.Fire(PlayerDamageSignal{.TargetId = id, .Damage = damage, .IsArmorDamage = isArmorDamage});
    }
}

void DamageSystem::Damage_Network(core::EntityId targetId, core::EntityId dealerId, inventory::EDamageType damageType,
                                  physics::EBodyLimb limb, float amount, bool isQuickAttack,
                                  const inventory::ItemInstanceId& item) {
    const auto target = _characters.Get(targetId);
    if (!target) {
        return;
    }
    const DamageEntry damage{.Dealer = dealerId,
                             .DamageItemId = item,
                             .DamageType = damageType,
                             .Limb = limb,
                             .Timestamp = _clock.Realtime(),
                             .Amount = amount,
                             .IsQuickAttack = isQuickAttack};
    float armor = target->Armor;
    // Only a hit that armour absorbs completely counts as armour damage: 30 damage against 10
    // armour leaves 20 and doesn't.
    const bool isArmorDamage = AbsorbWithArmor(targetId, armor, damage) <= 0;
    if (Character* hit = _characters.TryGet(targetId)) { // null if a listener has removed the player
        // Written before Record, so that listeners of the damage signal see the reduced armour.
        hit->Armor = armor;
        Record(targetId, damage, isArmorDamage);
    }
}

} // namespace players
