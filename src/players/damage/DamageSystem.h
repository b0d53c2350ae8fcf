#pragma once

#include "core/mediation/Lifecycle.h"
#include "core/mediation/Updatables.h"
#include "core/runtime/Lifetime.h"
#include "core/time/TimestampProvider.h"
#include "players/damage/DamageServices.h"
#include "players/signals/PlayerSignalBus.h"

namespace players {

/// Decides which players can damage each other, and queues the damage.
class DamageController final : public core::Implements<IDamageController> {
public:
    explicit DamageController(ICharacterDatabase& characters) : _characters(characters) {}

    bool CanAddDamage(core::EntityId dealerId, core::EntityId targetId, EDamageFilter damageFilter) const override;
    void AddDamage(core::EntityId targetId, const DamageEntry& damage) override;

private:
    ICharacterDatabase& _characters;
};

/// Converts bullet and melee hits into damage.
class HitBulletHandler final : public core::Implements<core::IDisposable> {
public:
    HitBulletHandler(ICharacterDatabase& characters, IDamageEvaluator& damageEvaluator,
                     weapons::IBulletHitPublisher& bulletHitPublisher, IDamageController& damageController);

    void Dispose() override { _subscription.End(); }

private:
    void OnBulletHit(const weapons::BulletHitData& hit);

    ICharacterDatabase& _characters;
    IDamageEvaluator& _damageEvaluator;
    IDamageController& _damageController;
    core::Lifetime _subscription;
};

/// Applies the damage queued on each character once per frame: armour first, then health. In replicated matches it
/// isn't updated, and only forwards damage reported by the server.
class DamageSystem final : public core::Implements<IDamageSystem, core::IUpdatable> {
public:
    DamageSystem(ICharacterDatabase& characters, const core::ITimeProvider& clock, IPlayerBus& bus,
                 ICharacterController& characterController)
        : _characters(characters), _clock(clock), _bus(bus), _characterController(characterController) {}

    void Update(float deltaTime) override;
    void Damage_Network(core::EntityId targetId, core::EntityId dealerId, inventory::EDamageType damageType,
                        physics::EBodyLimb limb, float amount, bool isQuickAttack,
                        const inventory::ItemInstanceId& item) override;

private:
    void Apply(core::EntityId id, const Character& character, const std::vector<DamageEntry>& damages);
    /// Reduces the armour and returns the remaining damage.
    float AbsorbWithArmor(core::EntityId id, float& armor, const DamageEntry& damage);
    void Record(core::EntityId id, const DamageEntry& damage, bool isArmorDamage);

    ICharacterDatabase& _characters;
    const core::ITimeProvider& _clock;
    IPlayerBus& _bus;
    ICharacterController& _characterController;
};

} // namespace players
