/*
 * Registers abilities with the container in two separate steps: first the fillers for the players'
 * ability components, then the systems, helpers and controllers that make up the logic.
 */
#include "inventory/AbilitiesInstaller.h"

#include "inventory/abilities/ActiveAbilitiesController.h"
#include "inventory/abilities/ActiveAbilityKinds.h"
#include "inventory/abilities/ActiveChargeCollector.h"
#include "inventory/abilities/KineticAbilities.h"
#include "inventory/abilities/PassiveAbilitiesController.h"
#include "players/auras/PerkAuras.h"
#include "players/registry/PlayerFillers.h"
#include "players/registry/PlayerInfo.h"

namespace inventory {

void RawAbilityComponentsInstaller::InstallBindings() {
    // Each component type has a filler type of its own, so a further component needs its own line
    // here.
    Container().Bind<players::PlayerComponentFiller<KineticAbilityComponent>>();
    Container().Bind<players::PlayerComponentFiller<PassiveAbilityComponent>>();
}

void RawAbilitiesInstaller::InstallBindings() {
    core::Container& container = Container();
    container.Bind<HuntAbilitySystem>();
    container.Bind<ShieldAbilitySystem>();
    container.Bind<DischargeAbilitySystem>();
    container.Bind<BerserkAbilitySystem>();
    container.Bind<GrenadeAbilitySystem>();
    container.Bind<ShieldAbilityHelper>();
    container.Bind<ShieldAimingHandler>();
    container.Bind<ActiveAbilitiesController>();
    // Checked once, while the bindings are installed. Code that also runs where the players aren't
    // simulated can't count on the collector being bound.
    if (players::IsSimulated(container)) {
        container.Bind<ActiveChargeCollector>();
    }
    container.Bind<KineticAbilitiesFactory>();
    // Updated after CharacterFsmManager, which executes the commands that this controller gives to characters.
    container.Bind<KineticAbilitiesController>();
    // The only binding here marked Transient; without the mark it would get the same default
    // lifetime as the others.
    container.Bind<players::BlasterAbilityLogicController>().Transient();
    container.Bind<players::SharpshooterAuraOnAimingApplicator>();
    container.Bind<PassiveAbilitiesController>();
}

} // namespace inventory
