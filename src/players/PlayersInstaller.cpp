/*
 * Registers the services for a match's players in one container, from input, registry and spawning
 * through bodies, movement and weapons to damage, death, auras and abilities. Since fillers,
 * listeners and updatables run in binding order, the sequence of these calls is also the schedule
 * of a spawn and of a frame, and moving a line can change behaviour while everything still
 * compiles. The isSimulated flag selects the bindings that differ between hosts that simulate the
 * match and hosts that follow a server. Nested installers add their bindings at the point where
 * they are called.
 */
#include "players/PlayersInstaller.h"

#include "inventory/AbilitiesInstaller.h"
#include "inventory/items/SpawnInventory.h"
#include "inventory/loadouts/LoadoutApplicator.h"
#include "players/AnimatorViews.h"
#include "players/auras/AuraApplicator.h"
#include "players/auras/CharacterAuras.h"
#include "players/auras/CharacterObservers.h"
#include "players/auras/PassiveAuras.h"
#include "players/bodies/HitBoxes.h"
#include "players/bodies/PlayerCollisions.h"
#include "players/character/CharacterController.h"
#include "players/damage/DamageCalculator.h"
#include "players/damage/DamageSystem.h"
#include "players/damage/PlayerDeathSystem.h"
#include "players/input/PlayerInputHandler.h"
#include "players/movement/CharacterContextLifecycle.h"
#include "players/movement/CharacterFsm.h"
#include "players/movement/InferredMovement.h"
#include "players/movement/PlayerBodies.h"
#include "players/movement/PlayerRigidbodyController.h"
#include "players/movement/PlayerRigidbodySystem.h"
#include "players/registry/PlayerFillers.h"
#include "players/registry/PlayersInfoDatabase.h"
#include "players/registry/PlayersManager.h"
#include "players/registry/PlayersSpawner.h"
#include "players/signals/PlayerSignalHandlers.h"
#include "weapons/ArmsInstaller.h"

namespace players {

// The order matters: fillers, listeners and updatables run in the order of their bindings.
void RawPlayersInstaller::InstallBindings() {
    core::Container& container = Container();
    // Simulating hosts get starting inventories, bullet hits, a DamageSystem that updates and
    // PlayerAuraFiller. The others get InferredMovement, a DamageSystem that only forwards, and
    // StaminaAuraFiller.
    const bool isSimulated = IsSimulated(container);

    container.Bind<PlayerInputHandler>(); // first updatable: input takes effect in the frame in which it arrives
    container.Bind<PlayersInfoDatabase>();
    container.Bind<PlayerSignalBus>().Eager();
    container.Bind<PlayerAddedSignalHandler>().Eager();
    container.Bind<PlayerRemovedSignalHandler>().Eager();
    container.Bind<PlayerEnableSignalHandler>().Eager();
    container.Bind<PlayerDisableSignalHandler>().Eager();
    container.Bind<SkinChangedSignalHandler>().Eager();

    container.Bind<PlayerFillerManager>().AndSelf(); // first listener: adds the components that later listeners need
    container.Bind<PlayerFactory>();
    container.Bind<PlayersManager>();
    container.Bind<PlayerCollidersController>(); // enables the hit boxes before the character spawns
    container.Bind<PlayersSpawner>();

    container.Bind<PlayerPhysObjectFiller>(); // first filler: creates the body that the others need
    container.Bind<inventory::PlayerInventoryFiller>();
    container.Bind<PlayerComponentFiller<Body>>();
    container.Bind<PlayerComponentFiller<PlayerInput>>();
    container.Bind<PlayerComponentFiller<UnprocessedPlayerInput>>();
    container.Bind<PlayerComponentFiller<UnprocessedPlayerInputRudp>>();
    container.Bind<PlayerComponentFiller<AnimatorViewsCollection>>();
    // Whatever this installer binds takes its place here, after the body and inventory fillers and
    // before the hit colliders.
    core::RawInstaller::Install<inventory::RawAbilityComponentsInstaller>(container);
    container.Bind<BodyHitCollidersFiller>();
    // Follows PlayerInventoryFiller, so that the inventory has been set up before starting items
    // are put into it. Hosts that don't simulate have no such filler and can't make up items of
    // their own here.
    if (isSimulated) {
        container.Bind<inventory::StartingInventoryFiller>();
    }
    container.Bind<core::AEntityIdDatabase<Player>>();
    container.Bind<core::AEntityIdDatabase<Profile>>();

    container.Bind<PlayerRigidbodyFiller>();
    container.Bind<PlayerRigidbodyController>();
    container.Bind<PlayerRigidbodySystem>();
    container.Bind<PlayerRigidbodyListener>();
    container.Bind<core::AEntityIdDatabase<Character>>();
    container.Bind<core::AEntityIdDatabase<CharacterContext>>();
    container.Bind<CharacterContextActivator>().Eager();
    container.Bind<CharacterController>();
    // Simulating hosts have no binding for this class, so a service that uses it must cope with
    // its absence there.
    if (!isSimulated) {
        container.Bind<InferredMovement>();
    }
    container.Bind<CharacterFsmManager>().AndSelf().Eager();
    container.Bind<PlayerCharacterFiller>();
    container.Bind<inventory::ArmorApplicator>();
    container.Bind<PlayerCharacterContextFiller>();
    // The weapons come after the character and context fillers, and before LoadoutApplicator at
    // the end, which relies on them.
    core::RawInstaller::Install<weapons::RawArmsInstaller>(container);
    container.Bind<PlayerCollisionControllersFiller>();
    container.Bind<core::AEntityIdDatabase<PlayerCollisionController>>();

    if (isSimulated) {
        container.Bind<HitBulletHandler>();
    }
    container.Bind<DamageEvaluator>();
    container.Bind<BaseDamageCalculator>();
    container.Bind<BonusDamageCalculator>();
    container.Bind<DamageController>();
    // Both branches bind the same class, so users of IDamageSystem need not know which host they
    // run on. The difference is whether it takes part in updates. Whichever branch runs, it has to
    // stay ahead of PlayerDeathSystem.
    if (isSimulated) {
        container.Bind<DamageSystem>();
    } else {
        container.Bind<DamageSystem>().As<IDamageSystem>(); // not updatable: it only forwards damage from the server
    }
    container.Bind<BackstabChecker>();
    container.Bind<PlayerDeathSystem>(); // after DamageSystem, so that a lethal hit kills in the same frame
    container.Bind<PlayerArmorDestroyedSignalHandler>();
    container.Bind<PlayerDamageSignalHandler>();
    container.Bind<PlayerDeadSignalHandler>();
    container.Bind<PlayerRespawnSignalHandler>();

    container.Bind<RegenerationModelBuilder>();
    // Before the buffs, so that changes by auras take effect in the same frame.
    container.Bind<CharacterAurasObserver>();
    container.Bind<CharacterBuffsObserver>();
    // Each host gets one of these two fillers, never both.
    if (isSimulated) {
        container.Bind<PlayerAuraFiller>();
    } else {
        container.Bind<StaminaAuraFiller>();
    }
    container.Bind<AuraApplicator>();
    // Transient, because an aura is initialised with its own target and applicator; a shared
    // instance would mix up two players. AuraApplicator creates auras through the container, so a
    // new aura class needs a binding as well.
    container.Bind<GodModeAura>().AndSelf().Transient();
    container.Bind<InvisibleForBotsAura>().AndSelf().Transient();
    container.Bind<StaminaRegenerationAura>().AndSelf().Transient();
    container.Bind<HealthRegenerationAura>().AndSelf().Transient();
    container.Bind<DeathInsuranceAura>().AndSelf().Transient();
    container.Bind<BerserkAura>().AndSelf().Transient();
    container.Bind<InvulnerabilityOnSpawnAura>().AndSelf().Transient();
    BindPassiveAuras(container);
    core::RawInstaller::Install<inventory::RawAbilitiesInstaller>(container);
    // After the weapons, because it upgrades those that players spawn with.
    container.Bind<inventory::LoadoutApplicator>();
}

} // namespace players
