#include "players/PlayersInstaller.h"

#include "core/time/NetworkHelper.h"
#include "inventory/PassiveAbilities.h"
#include "players/auras/AuraApplicator.h"
#include "players/auras/CharacterAuras.h"
#include "players/auras/CharacterObservers.h"
#include "players/character/CharacterController.h"
#include "players/damage/DamageCalculator.h"
#include "players/damage/DamageSystem.h"
#include "players/registry/PlayerFillers.h"
#include "players/signals/PlayerSignalHandlers.h"
#include "weapons/ArmsContextDeathHandler.h"

namespace players {

// The order is behaviour: it is the order of every list of fillers, listeners and updatables.
void RawPlayersInstaller::InstallBindings() {
    core::Container& container = Container();
    const auto& network = container.Get<core::INetworkHelper>();

    container.Bind<PlayerSignalBus>().AtOnce();
    container.Bind<PlayerAddedSignalHandler>().OnlySelf().AtOnce();
    container.Bind<PlayerRemovedSignalHandler>().OnlySelf().AtOnce();
    container.Bind<PlayerEnableSignalHandler>().OnlySelf().AtOnce();
    container.Bind<PlayerDisableSignalHandler>().OnlySelf().AtOnce();
    container.Bind<SkinChangedSignalHandler>().OnlySelf().AtOnce();

    container.Bind<PlayerFillerManager>().AndSelf(); // first of the listeners: components before everything else

    container.Bind<core::AEntityIdDatabase<Character>>();
    container.Bind<core::AEntityIdDatabase<weapons::ArmsContext>>();
    container.Bind<CharacterController>();
    container.Bind<PlayerCharacterFiller>();

    container.Bind<weapons::IBulletHitPublisher>(); // until bullets fly, whoever deals a hit raises it
    if (network.IsMasterLogic()) {
        container.Bind<HitBulletHandler>();
    }
    container.Bind<DamageEvaluator>();
    container.Bind<BaseDamageCalculator>();
    container.Bind<BonusDamageCalculator>();
    container.Bind<DamageController>();
    container.Bind<DamageSystem>();
    container.Bind<BackstabChecker>();
    container.Bind<PlayerDeathSystem>(); // a lethal hit kills in the frame in which it is applied
    container.Bind<PlayerArmorDestroyedSignalHandler>();
    container.Bind<PlayerDamageSignalHandler>();
    container.Bind<PlayerDeadSignalHandler>();
    container.Bind<PlayerRespawnSignalHandler>();
    container.Bind<weapons::ArmsContextDeathHandler>();

    container.Bind<RegenerationModelBuilder>();
    container.Bind<CharacterAurasObserver>(); // before the buffs, so that its changes count in the same frame
    container.Bind<CharacterBuffsObserver>();
    if (!network.IsNetworkGame()) {
        container.Bind<PlayerAuraFiller>();
    }
    container.Bind<AuraApplicator>();
    container.Bind<GodModeAura>().AndSelf().EachTime();
    container.Bind<InvisibleForBotsAura>().AndSelf().EachTime();
    container.Bind<StaminaRegenerationAura>().AndSelf().EachTime();
    container.Bind<HealthRegenerationAura>().AndSelf().EachTime();
    container.Bind<DeathInsuranceAura>().AndSelf().EachTime();
    container.Bind<BerserkAura>().AndSelf().EachTime();
    container.Bind<InvulnerabilityOnSpawnAura>().AndSelf().EachTime();
    container.Bind<RecuperationAura>().AndSelf().EachTime();
    container.Bind<inventory::PassiveAbilitiesController>();
}

} // namespace players
