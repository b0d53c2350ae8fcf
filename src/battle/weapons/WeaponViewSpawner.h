/*
 * Declares the classes that connect weapon signals to visible models. The handler at the end turns
 * signals into calls to the weapon spawner, which stores its models in the player's BodyView and
 * then has the visibility helper choose between first and third person. The view provider reads
 * the same handles to find the weapon that is on display. All of them look up a player's state by
 * id at each call and hold no state per player themselves.
 */
#pragma once

#include "battle/abilities/HuntAbility.h"
#include "battle/effects/BulletEffectTables.h"
#include "battle/players/BodyTemplates.h"
#include "battle/players/TeamStyles.h"
#include "battle/sounds/BattleSounds.h"
#include "battle/weapons/WeaponModels.h"
#include "core/engine/IPool.h"
#include "core/entities/EntitiesContext.h"
#include "inventory/Loot.h"
#include "players/AnimatorViews.h"
#include "players/signals/PlayerListeners.h"
#include "shell/resources/InfoTables.h"
#include "shell/resources/WeaponAppearance.h"
#include "weapons/WeaponSignals.h"
#include "weapons/Weapons.h"

namespace battle {

/// Shows the weapons that players hold: in the hands of their bodies, and for the local player also in the first-person
/// arms.
class WeaponViewSpawner final : public core::Implements<IWeaponViewSpawner> {
public:
    // Keeps references to everything passed in, so all of it must outlive the spawner. The same
    // holds for the other classes here.
    WeaponViewSpawner(core::EntitiesContext& entities, const WeaponTemplates& templates,
                      const shell::IWeaponInfoDatabase& weapons, core::IPool& pool,
                      const shell::IWeaponAttachmentsViewApplicator& attachments, const BulletEffectsSelector& effects,
                      IPlayerViewsVisibilityHelper& visibility, IHuntAbilityOutlineController& hunt)
        : _entities(entities),
          _templates(templates),
          _weapons(weapons),
          _pool(pool),
          _attachments(attachments),
          _effects(effects),
          _visibility(visibility),
          _hunt(hunt) {}

    void SpawnWeapon(core::EntityId playerId) override;
    void DespawnWeapon(core::EntityId playerId) override;

private:
    // Takes a model from the pool and fits its attachments and muzzle flash. The pool gets it back
    // in DespawnWeapon. The weapon must have an instance.
    platform::SceneObject& Spawn(const weapons::Weapon& weapon, weapons::EArmsType armsType);
    // Needs the arms in `view.HandsObject`, with their IK component, which SpawnHands adds.
    void PutIntoArms(BodyView& view, players::AnimatorViewsCollection& animators, const weapons::Weapon& weapon);
    // Needs the body's attach points and its third-person IK, both used without a test for null.
    void PutIntoBody(BodyView& view, players::AnimatorViewsCollection& animators, const weapons::Weapon& weapon);

    core::EntitiesContext& _entities;
    // Used only for weapons that the info table doesn't know.
    const WeaponTemplates& _templates;
    const shell::IWeaponInfoDatabase& _weapons;
    core::IPool& _pool;
    const shell::IWeaponAttachmentsViewApplicator& _attachments;
    const BulletEffectsSelector& _effects;
    IPlayerViewsVisibilityHelper& _visibility;
    IHuntAbilityOutlineController& _hunt;
};

// Dresses the local player's arms in the skin of the profile and the player's colour, and hands
// their attach point to the sway.
class WeaponHandsViewSpawner final : public core::Implements<IWeaponHandsViewSpawner> {
public:
    WeaponHandsViewSpawner(core::EntitiesContext& entities, const BodyTemplates& templates, core::IPool& pool,
                           const ITeamColorStyleProvider& styles, ISpringRotation& sway,
                           const ILocalPlayerProvider& localPlayer, shell::ISoundController& sounds,
                           const BattleSounds& soundSettings)
        : _entities(entities),
          _templates(templates),
          _pool(pool),
          _styles(styles),
          _sway(sway),
          _localPlayer(localPlayer),
          _sounds(sounds),
          _soundSettings(soundSettings) {}

    void SpawnHands(core::EntityId playerId) override;
    // Returns the arms to the pool. A weapon held in them has its own handle and needs its own
    // DespawnWeapon.
    void DespawnHands(core::EntityId playerId) override;

private:
    core::EntitiesContext& _entities;
    const BodyTemplates& _templates;
    core::IPool& _pool;
    const ITeamColorStyleProvider& _styles;
    // Follows the attach point of the latest arms, set anew at each spawn.
    ISpringRotation& _sway;
    const ILocalPlayerProvider& _localPlayer;
    shell::ISoundController& _sounds;
    const BattleSounds& _soundSettings;
};

// Switches existing views on and off without spawning any. It acts only on what is there at the
// time, so it must be called again after a new weapon is spawned.
class PlayerViewsVisibilityHelper final : public core::Implements<IPlayerViewsVisibilityHelper> {
public:
    explicit PlayerViewsVisibilityHelper(core::EntitiesContext& entities) : _entities(entities) {}

    void UpdateVisibility(core::EntityId playerId, weapons::EArmsType armsType) override;

private:
    core::EntitiesContext& _entities;
};

// Prefers the active first-person weapon over the one on the body, so that flashes and cases start
// at the model the player sees.
class WeaponViewProvider final : public core::Implements<IWeaponViewProvider> {
public:
    explicit WeaponViewProvider(const IBodyViewDatabase& views) : _views(views) {}

    IWeaponView* GetWeaponView(core::EntityId playerId) const override;

private:
    const IBodyViewDatabase& _views;
};

/// Shows weapons when players draw them. Hides them when players put them away, or die and drop them.
class WeaponsAndConsumablesChangedHandler final
    : public core::Implements<weapons::IWeaponChangedListener, weapons::IWeaponSheathedListener,
                              players::IPlayerDeadListener, inventory::IItemLootSpawnedListener> {
public:
    WeaponsAndConsumablesChangedHandler(core::EntitiesContext& entities, IWeaponViewSpawner& spawner)
        : _entities(entities), _spawner(spawner) {}

    void OnWeaponChanged(const weapons::WeaponChangedSignal& signal) override {
        // Must come before the spawn, which overwrites the handles in BodyView: models still held
        // there would never get back to the pool.
        _spawner.DespawnWeapon(signal.PlayerId);
        // For a throwing weapon, the old model is removed and no new one takes its place.
        if (!signal.IsThrowingWeapon()) {
            _spawner.SpawnWeapon(signal.PlayerId);
        }
    }
    void OnWeaponSheathed(const weapons::WeaponSheathedSignal& signal) override {
        _spawner.DespawnWeapon(signal.PlayerId);
    }
    // The signals for a death and for the dropped weapon can come in either order. In replicated matches, the weapon
    // comes first.
    void OnPlayerDead(const players::PlayerDeadSignal& signal) override { HideDroppedWeapon(signal.Player.EntityId); }
    void OnItemLootSpawned(const inventory::ItemLootSpawnedSignal& signal) override;

private:
    // Despawns the weapon only once the player is dead and matching loot exists. Whichever signal
    // comes first finds one condition unmet and does nothing; the second one completes the pair.
    void HideDroppedWeapon(core::EntityId player);

    core::EntitiesContext& _entities;
    IWeaponViewSpawner& _spawner;
};

} // namespace battle
