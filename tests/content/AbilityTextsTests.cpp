/*
 * Measures abilities in a simulated match, both to check the numbers in the menu and to find
 * parameters that an ability uses without listing them. A bench gives a player one ability at one
 * level, and a table links each term of the menu to a function that measures it on that bench. The
 * first test compares every shown number with its measurement. The second runs all the functions
 * as a fingerprint of the ability, before and after its data is extended. Measuring changes
 * health, weapons and timers, so every measurement needs an owner of its own.
 */
#include "content/Abilities.h"
#include "core/math/Angles.h"
#include "inventory/AbilityTestBench.h"
#include "menu/loadout/AbilityUpgrades.h"
#include "players/damage/DamageServices.h"

#include <map>

// Compares what the menu says about each ability with its effect in a match.

namespace content {

namespace {

using inventory::ABaseAbilityItem;
using inventory::AbilityData;
using players::CharacterModel;
using players::ECharacterParameter;
using enum inventory::EDamageType;

/// A player with an ability as the game sells it. If the ability is an active one, the player has just used it.
struct AbilityOwner : inventory::AbilityTestBench {
    explicit AbilityOwner(const inventory::SharedData& data, const AbilityData& ability = {}) {
        constexpr float WindUp = 0.625f; // seconds
        // The data must be in place before the ability is added or used, since the tests pass in
        // rows that they have altered.
        Container().Get<inventory::SharedData>() = data;
        if (inventory::IsPassive(ability.AbilityId)) {
            Container().Get<inventory::IPassiveAbilitiesController>().AddAbility(Id, ability);
        } else if (!ability.AbilityId.IsNull()) {
            Choose(ability);
            Use();
            Wait(WindUp);
        }
        if (ability.AbilityId.ToText() == "Passive.Aerodynamics") {
            // The ability's description promises protection in flight.
            Kinetic().SelectAbility(Id, inventory::ItemsConst::JetpackAbility);
            Press(players::EInputCommand::KineticAbilityActivate);
        }
        Settle();
    }

    // Settles afterwards, so that the stats are read only once the effects of the new health have
    // had time to apply.
    void LeaveHealth(float percent) {
        Controller().SetHealth(Id, percent);
        Settle();
    }
    /// Returns how much of its damage a shot would deal to the player `at`, in percent. The shot comes from a direction
    /// that is `degrees` away from where this player looks.
    float Shoot(int32_t from, int32_t at, inventory::EDamageType type, float metres = 20, float degrees = 0) {
        constexpr float Damage = 100000; // large enough to make rounding irrelevant
        const auto gun = weapons::SlowGun();
        gun->DamageType = type;
        gun->Damage = Damage;
        // At 0 degrees the shot comes from +z of the target, and at 90 degrees from +x.
        const float yaw = degrees / core::DegreesPerRadian;
        const core::Vector3 chest = Entities().Get<physics::PhysTransform>(at)->Position();
        const weapons::BulletHitData hit{.DealerId = from,
                                         .TargetId = at,
                                         .Weapon = gun,
                                         .Origin = chest + metres * core::Vector3(std::sin(yaw), 0, std::cos(yaw)),
                                         .ContactPoint = chest};
        // The range grows with the distance, so the target stands at half of the range whether it
        // is 4 or 60 metres away.
        gun->Distance = 2 * metres;
        return Container().Get<players::IDamageEvaluator>().Evaluate(Of(from), Of(at), *gun, hit).Amount / Damage * 100;
    }
    // A shot that deals 120 percent of its damage gives 20. The same scale holds for damage taken,
    // where protection makes the result negative: 80 percent gives -20.
    float Dealt(inventory::EDamageType type, float metres = 20) { return Shoot(Id, TargetId, type, metres) - 100; }
    float Taken(inventory::EDamageType type, float metres = 20) { return Shoot(TargetId, Id, type, metres) - 100; }
    // Counts whole steps until the protection has run out, so the result is exact to one `Step`.
    float SafeSecondsOnReturn() {
        Enable(Id);
        Settle();
        float seconds = 0;
        for (; Model().Invulnerability > 0; seconds += Step) {
            Frame(Step);
        }
        return seconds;
    }
};

/// Returns the percentage change in a stat.
template <auto Stat>
float Change(AbilityOwner& owner) {
    // A stat of 1.2 over a base of 1 gives 20. The base is the divisor, so this suits only stats
    // whose base isn't 0.
    return (owner.Model().*Stat / owner.Dealer().BaseModel.*Stat - 1) * 100;
}
// Takes the smallest change, because a bonus to damage in general must hold for each of the three
// types. If one of them gained 20 and the others nothing, the result would be 0.
float Damage(AbilityOwner& owner) {
    return std::min({owner.Dealt(Ballistic), owner.Dealt(Contact), owner.Dealt(Explosive)});
}
// Takes the weaker protection of the two: changes of -20 and -10 in the damage taken give 10.
float Protection(AbilityOwner& owner) {
    return -std::max(owner.Taken(Ballistic), owner.Taken(Contact));
}
/// Hurts the player badly, then returns the result of `Meaning`.
template <auto Meaning>
float WhenBadlyHurt(AbilityOwner& owner) {
    owner.LeaveHealth(20);
    return Meaning(owner);
}

// Compares with the speed just before the injury and not with the base, so a bonus that already
// applied in full health cancels out.
float SpeedAddedWhenBadlyHurt(AbilityOwner& owner) {
    const float before = owner.Model().MovementSpeed;
    owner.LeaveHealth(20);
    return (owner.Model().MovementSpeed / before - 1) * 100;
}
// Both kills carry the same explosion, which makes them a double kill. Health is set to 10 between
// them, so the result holds only what the second kill restores.
float HealthForDoubleKill(AbilityOwner& owner) {
    const players::DamageEntry explosion = owner.Explode(5000);
    owner.FireKill(explosion);
    owner.LeaveHealth(10);
    owner.FireKill(explosion);
    return owner.Dealer().Health - 10;
}
// Uses an active ability to have a cooldown to measure, then reports one explosion that hits two
// enemies. `hunt` refers to the live component, so its timer can be read before and after: a drop
// from 40 to 38 with a cooldown of 40 gives -5.
float WaitPerDoubleHit(AbilityOwner& owner) {
    owner.Choose({inventory::AbilityId("Hunt"), 1});
    owner.Use();
    owner.Active().CooldownAbility(owner.Id);
    const auto& hunt = *owner.Entities().Get<inventory::ActiveAbility>(owner.Id);
    const float before = hunt.StateTimer;
    const players::DamageEntry explosion = owner.Explode(5001);
    for (const int32_t enemy : {7, 8}) {
        owner.Bus().Fire(players::PlayerDamageSignal{.TargetId = enemy, .Damage = explosion});
    }
    return (hunt.StateTimer - before) / hunt.CooldownTime * 100;
}
// Fires 720 shots from all around, from -179.75 to 179.75 degrees, each in the middle of a slice
// of half a degree. Every shot that deals less than its full damage adds its slice, so 240
// weakened shots make 120 degrees. The step of 0.5 is exact in binary, so the angle doesn't drift.
float ShieldWidth(AbilityOwner& owner) {
    constexpr float Part = 0.5f;
    float width = 0;
    for (float degrees = Part / 2 - 180; degrees < 180; degrees += Part) {
        width += owner.Shoot(owner.TargetId, owner.Id, Ballistic, 20, degrees) < 100 ? Part : 0;
    }
    return width;
}

/// What each term in the menu means in a match, in percent, seconds, degrees or points of health.
const std::map<std::string_view, float (*)(AbilityOwner&)> Meanings{
    {"MovementSpeedMult", Change<&CharacterModel::MovementSpeed>},
    {"LowHealthMovementSpeedMult", SpeedAddedWhenBadlyHurt},
    {"Berserk.MovementSpeedMult", WhenBadlyHurt<Change<&CharacterModel::MovementSpeed>>},
    {"MeleeMovementSpeedMult",
     [](AbilityOwner& owner) {
         // Empties both slots and lets two seconds pass, so that the speed is read after the
         // change of weapon.
         owner.DropWeapon(0);
         owner.DropWeapon(1);
         owner.Wait(2);
         return Change<&CharacterModel::MovementSpeed>(owner);
     }},

    {"DamageMult", Damage},
    {"Passive.Blaster.DamageMult", [](AbilityOwner& owner) { return owner.Dealt(Explosive); }},
    {"Passive.Rage.DamageMult",
     [](AbilityOwner& owner) {
         // Almost no health, but not 0: an effect that grows with lost health is close to its full
         // size, and the player is still alive.
         owner.LeaveHealth(0.01f);
         return Damage(owner);
     }},
    {"Passive.Sharpshooter.DamageMult", // change per metre of distance
     [](AbilityOwner& owner) { return (owner.Dealt(Ballistic, 60) - owner.Dealt(Ballistic, 10)) / 50; }},
    {"ContextDamageMult", [](AbilityOwner& owner) { return owner.Dealt(Contact); }},
    {"Power",
     [](AbilityOwner& owner) {
         owner.Controller().SetHealth(owner.TargetId, 100000);
         return owner.Shoot(owner.Id, owner.TargetId, NonBlocking);
     }},

    {"ResistanceMult", Protection},
    {"Berserk.ResistanceMult", WhenBadlyHurt<Protection>},
    {"ExplosionResistanceMult", [](AbilityOwner& owner) { return -owner.Taken(Explosive); }},
    {"ContactResistanceMult", [](AbilityOwner& owner) { return -owner.Taken(Contact); }},
    {"IncomingDamageMult", [](AbilityOwner& owner) { return owner.Taken(Ballistic, 4) - owner.Taken(Ballistic); }},
    {"Passive.Rage.IncomingDamageMult", WhenBadlyHurt<[](AbilityOwner& owner) { return owner.Taken(Ballistic); }>},
    {"Angle", ShieldWidth},

    {"RecoilMult", Change<&CharacterModel::Recoil>},
    {"ReloadSpeedMult", Change<&CharacterModel::ReloadSpeed>},
    {"Berserk.ReloadSpeedMult", WhenBadlyHurt<Change<&CharacterModel::ReloadSpeed>>},
    {"WeaponDistanceMult", Change<&CharacterModel::WeaponDistanceMultiplier>},
    {"RangedPauseAfterFireMult", Change<&CharacterModel::RangedPauseAfterFireMultiplier>},
    {"MeleePauseAfterFireMult", Change<&CharacterModel::MeleePauseAfterFireMultiplier>},
    {"StepsVolumeMult", Change<&CharacterModel::StepsVolume>},
    {"StepsDistanceMult", Change<&CharacterModel::StepsDistanceMultiplier>},
    {"MeleeAttackSoundVolumeMult", Change<&CharacterModel::MeleeAttackVolume>},

    {"DropMult", Change<&CharacterModel::DropMultiplier>},
    {"ChargePerKillMult", Change<&CharacterModel::ChargePerKill>},
    {"ChargePerRespawnMult", Change<&CharacterModel::ChargePerRespawn>},
    {"ChargePerSecondMult", Change<&CharacterModel::ChargePerSecond>},
    {"EfficiencyMult", Change<&CharacterModel::AbilityEfficiency>},
    {"AbilityCooldownMult", WaitPerDoubleHit},

    {"HealEfficiencyMult", Change<&CharacterModel::HealthRestoreMultiplier>},
    {"HealthRegain", HealthForDoubleKill},
    {"Health",
     [](AbilityOwner& owner) {
         owner.Enable(owner.Id);
         owner.Settle();
         return owner.Dealer().Health - owner.Dealer().BaseModel.HealthMaximum;
     }},
    {"InvulnerabilityTime",
     [](AbilityOwner& owner) {
         // Subtracts the time that a player without an ability gets on a bench of their own, so 5
         // seconds against 3 would give 2.
         return owner.SafeSecondsOnReturn() - AbilityOwner(SharedData()).SafeSecondsOnReturn();
     }},
};

/// Calls the function for each ability that players can get, at each of its levels.
template <class F>
void ForEachSoldRow(inventory::SharedData& data, F call) {
    // Active and passive abilities have lists of different types, hence the generic parameter.
    // Rows are passed by reference and in their stored order: one test alters them in place and
    // relies on level 1 coming before the higher levels.
    const auto callAll = [&](auto& rows) {
        for (ABaseAbilityItem& row : rows) {
            if (row.ChoiceChance > 0) {
                // Adds the row to every failure reported inside `call`, whose own messages don't
                // name it.
                SCOPED_TRACE(row.RowId());
                call(row);
            }
        }
    };
    callAll(data.AbilityItemProvider.Items);
    callAll(data.PassiveAbilityItemProvider.Items);
}

/// Returns all effects of an ability in a match, whether the menu mentions them or not.
std::vector<float> Everything(const inventory::SharedData& data, const ABaseAbilityItem& row) {
    using Stats = boost::describe::describe_members<players::CharacterStats<float>, boost::describe::mod_any_access>;
    std::vector<float> all;
    for (const auto& [words, meaning] : Meanings) {
        // A new owner for each meaning, because the previous one may be hurt, disarmed or on
        // cooldown by now.
        AbilityOwner owner(data, {row.AbilityId, row.Level});
        // Elements in braces are evaluated from left to right, so the energy shot is measured
        // before `meaning` changes the player. The stats below are read after it and so also show
        // how they react to the change.
        all.insert(all.end(), {owner.Taken(Energy), meaning(owner)});
        boost::mp11::mp_for_each<Stats>([&](auto stat) {
            // Skips stats that aren't numbers, which the list couldn't hold.
            if constexpr (std::is_convertible_v<decltype(owner.Model().*stat.pointer), float>) {
                all.push_back(owner.Model().*stat.pointer);
            }
        });
    }
    return all;
}

} // namespace

TEST(AbilityTexts, AgreeWithTheEffectsInAMatch) {
    inventory::SharedData data = SharedData();
    ForEachSoldRow(data, [&](const ABaseAbilityItem& row) {
        for (const menu::AbilityChange& shown : menu::GetChanges(row, nullptr)) {
            // Cuts off the prefix, so "Effects/DamageMult" is looked up as "DamageMult".
            const std::string_view words = shown.name.Key().substr(std::string_view("Effects/").size());
            const auto meaning = Meanings.find(words);
            // A failure leaves only the lambda, so the other changes of this row are skipped while
            // later rows are still checked.
            ASSERT_NE(meaning, Meanings.end()) << words << " is missing from Meanings";
            AbilityOwner owner(data, {row.AbilityId, row.Level});
            std::string number = shown.now; // "+ 20.0%"
            // `std::stof` stops at the percent sign by itself but can't read past a space after
            // the plus, so "+ 20.0%" has to become "+20.0%" to give 20.
            std::erase(number, ' ');
            // A number shown with one decimal can be off by 0.05, as when 12.34 is shown as 12.3.
            // The rest of the tolerance is for errors in the measurement.
            EXPECT_NEAR(std::stof(number), meaning->second(owner), 0.06f) << words;
        }
    });
}

// An ability may only use parameters that its data lists. Any others would count as 0, which would harm players who pay
// for the ability.
TEST(Abilities, UseOnlyParametersThatAreListed) {
    inventory::SharedData data = SharedData();
    std::vector<ECharacterParameter> atFirst;
    ForEachSoldRow(data, [&](ABaseAbilityItem& row) {
        // Higher levels must list the same parameters as level 1, so it is enough to measure level
        // 1. This needs the levels of an ability to stand together, lowest first.
        if (row.Level > 1) {
            EXPECT_EQ(row.Parameters, atFirst);
            return;
        }
        atFirst = row.Parameters;
        // Must be measured before the row is extended below, since `row` is part of `data`.
        const std::vector<float> usual = Everything(data, row);
        boost::mp11::mp_for_each<boost::describe::describe_enumerators<ECharacterParameter>>([&](auto parameter) {
            // Has no effect on parameters that are already listed, because the first value counts.
            row.Parameters.push_back(parameter.value);
            // Values are matched to parameters by position, so both lists must grow together. The
            // value isn't 0, so a parameter that is used without being listed would now change
            // some result.
            row.ParameterValues.push_back(1.5f);
        });
        // Compares floats exactly, which works because the same steps on an equal bench give the
        // same bits.
        EXPECT_EQ(Everything(data, row), usual);
    });
}

} // namespace content
