/*
 * Turns the signals of a running match into counters with readable names. The constructor
 * subscribes the handlers; Hear passes a signal to its naming function and raises the counter
 * under the text it returns, while an empty text leaves the counters alone. Some naming functions
 * also fill the other public fields as they run. The handlers capture this, so the object must
 * stay at its address while it listens.
 */
#pragma once

#include "inventory/ActiveAbilities.h"
#include "inventory/Loot.h"
#include "players/signals/PlayerSignalBus.h"
#include "players/signals/PlayerSignals.h"
#include "weapons/Consumables.h"
#include "weapons/Explosions.h"
#include "weapons/WeaponSignals.h"

/// Counts the events that a match raises for its display.
class Witness final {
public:
    explicit Witness(core::Container& match) {
        auto& bus = match.Get<players::IPlayerBusSubscriber>();
        using namespace players;
        Hear<PlayerEnableSignal>(bus, [](const auto&) { return "return"; });
        // The detail goes to the list, while the counter has one key for all deaths, so
        // counts["death"] matches the length of the list.
        Hear<PlayerDeadSignal>(bus, [this](const PlayerDeadSignal& signal) {
            deaths.push_back(core::Format("{0} by {1} with {2}{3}", signal.Player.EntityId, signal.Killer.EntityId,
                                          signal.Damage.DamageItemId.TargetItemId,
                                          signal.Damage.IsQuickAttack ? ", melee" : ""));
            return "death";
        });
        Hear<PlayerDamageSignal>(
            bus, [](const PlayerDamageSignal& signal) { return signal.IsArmorDamage ? "hit on armour" : "wound"; });
        Hear<PlayerArmorDestroyedSignal>(bus, [](const auto&) { return "end of armour"; });
        Hear<AuraStateChangeSignal>(bus, [](const AuraStateChangeSignal& signal) {
            return "aura " + signal.AuraId.ToText() + (signal.IsActive ? " on" : " off");
        });
        Hear<PlayerJetpackStateChangeSignal>(bus, [](const PlayerJetpackStateChangeSignal& signal) {
            return signal.State ? "flight" : "end of flight";
        });
        using namespace weapons;
        Hear<WeaponChangedSignal>(bus, [](const auto&) { return "weapon in hand"; });
        Hear<WeaponAimingSignal>(
            bus, [](const WeaponAimingSignal& signal) { return signal.IsAiming ? "aiming" : "end of aiming"; });
        // This total covers all weapons, while the text splits the counters by weapon and by melee
        // or shot.
        Hear<WeaponAttackSignal>(bus, [this](const WeaponAttackSignal& signal) {
            ++attacks;
            return (signal.IsMeleeAttack ? "melee attack with " : "shot with ") + signal.WeaponId.TargetItemId.ToText();
        });
        Hear<WeaponReloadingSignal>(bus, [](const auto&) { return "reload"; });
        // Only the Action state gets a name, so the other states of the same use add nothing.
        Hear<ConsumableStateChangedSignal>(bus, [](const ConsumableStateChangedSignal& signal) {
            return signal.ConsumableState == EConsumableState::Action ? "use of " + signal.ConsumableId.ToText() : "";
        });
        Hear<inventory::AbilityStateChangedSignal>(bus, [](const inventory::AbilityStateChangedSignal& signal) {
            const bool isUsed = signal.State == inventory::EAbilityState::Active &&
                                // Movement abilities aren't counted, because they show in the movement itself.
                                signal.AbilityType == inventory::EAbilityType::Active;
            return isUsed ? "use of " + signal.AbilityId.ToText() : "";
        });
        Hear<inventory::ItemLootPickUpSignal>(bus, [](const auto&) { return "loot taken"; });
        Hear<inventory::ItemLootSpawnedSignal>(bus, [](const auto&) { return "loot there"; });
        // Bullet hits have a publisher of their own instead of a bus signal, so they bypass Hear.
        match.Get<IBulletHitPublisher>().OnBulletHit.Subscribe(_end, [this] { ++counts["bullet hit"]; });
        Hear<ExplosionSignal>(match.Get<IExplosionBusSubscriber>(), [](const auto&) { return "explosion"; });
    }

    std::map<std::string, int> counts;
    int attacks = 0;
    std::vector<std::string> deaths; // victim, killer and weapon

private:
    template <class TSignal, class TBus, class F>
    void Hear(TBus& bus, F name) {
        // The handler outlives this call, so it keeps its own copy of the naming function.
        bus.template Subscribe<TSignal>(_end, [name, this](const TSignal& signal) {
            if (const std::string text = name(signal); !text.empty()) {
                ++counts[text];
            }
        });
    }

    // Declared last, so it is destroyed before the counters that the handlers write to.
    core::Lifetime _end;
};
