#pragma once

#include "inventory/AbilityControllers.h"
#include "weapons/Explosions.h"
#include "weapons/Gunman.h"

namespace inventory {

using Parameters = std::vector<std::pair<players::ECharacterParameter, float>>;

/// A gunman with abilities defined by the test.
struct AbilityTestBench : weapons::Gunman {
    using Gunman::Gunman;

    /// Defines an ability with one level and selects it. Then respawns the player with two weapons and enough charge to
    /// use the ability.
    void Choose(const char* id, const AbilityItem& use, const Parameters& parameters = {}) {
        Put(Container().Get<SharedData>().AbilityItemProvider.Items.emplace_back(use), id, parameters);
        Choose({AbilityId(id), 1});
    }
    void Choose(const AbilityData& ability) {
        Active().SelectAbility(Id, ability);
        Enable(Id);
        Give(ItemsConst::Fx200);
        Give(ItemsConst::Spearhead);
        Wait(2);
        Dealer().AbilityCharge = 100;
    }
    void ChooseKinetic(const char* id, const Parameters& parameters = {}) {
        Put(Container().Get<SharedData>().AbilityItemProvider.Items.emplace_back(), id, parameters);
        Kinetic().SelectAbility(Id, AbilityId(id));
    }
    void GivePerk(const char* id, const Parameters& parameters) {
        Put(Container().Get<SharedData>().PassiveAbilityItemProvider.Items.emplace_back(), id, parameters);
        Container().Get<IPassiveAbilitiesController>().AddAbility(Id, {AbilityId(id), 1});
        Settle();
    }

    /// Uses the ability, and waits until its buffs have been applied.
    void Use() {
        Press(players::EInputCommand::UseActiveAbility);
        Settle();
    }
    /// Causes an explosion far from all players, and returns a damage entry that names it as the cause.
    players::DamageEntry Explode(int32_t id) {
        auto explosive = std::make_shared<ExplosiveInstance>();
        explosive->TargetInstanceId = {id, ItemsConst::GrenadeExplosive};
        explosive->Radius = 0.1f;
        Container().Get<weapons::IExplosionsController>().MakeExplosion(Id, {50, 0, 0}, {}, {}, explosive);
        return {.Dealer = Id,
                .DamageItemId = explosive->TargetInstanceId,
                .DamageType = EDamageType::Explosive,
                .Amount = 1};
    }
    /// Reports the target's death from this damage.
    void FireKill(const players::DamageEntry& by) {
        auto& players = Container().Get<players::IPlayersDatabase>();
        Bus().Fire(players::PlayerDeadSignal{*players.Get(TargetId), *players.Get(Id), by});
    }
    /// Applies pending auras and buffs, by running frames in which no time passes.
    void Settle() {
        for (int i = 0; i < 4; ++i) {
            Frame();
        }
    }

    using Gunman::Put;
    EAbilityState State() { return Active().GetAbilityState(Id); }
    IActiveAbilitiesController& Active() { return Container().Get<IActiveAbilitiesController>(); }
    IKineticAbilitiesController& Kinetic() { return Container().Get<IKineticAbilitiesController>(); }
    const players::CharacterModel& Model() { return Dealer().CurrentModel; }

private:
    static void Put(ABaseAbilityItem& row, const char* id, const Parameters& parameters) {
        row.AbilityId = AbilityId(id);
        row.Level = 1;
        for (const auto& [parameter, value] : parameters) {
            row.Parameters.push_back(parameter);
            row.ParameterValues.push_back(value);
        }
    }
};

} // namespace inventory
