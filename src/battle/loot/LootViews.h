/*
 * Declares the visible and audible side of loot: one class registers the models, one shows them
 * while the loot exists, and one plays sounds on pick-up. The two listeners are driven by
 * inventory signals and hold references to the services they use, so those services must outlive
 * them.
 */
#pragma once

#include "battle/players/PlayerPositions.h"
#include "battle/sounds/GamePlaySounds.h"
#include "core/engine/SceneObjectParentStorage.h"
#include "inventory/Loot.h"
#include "platform/host/Host.h"
#include "shell/resources/InfoTables.h"
#include "shell/resources/WeaponAppearance.h"

namespace battle {

/// Registers the models of all loot except weapons.
class LootTemplates {
public:
    // Does all its work here and keeps nothing, so the object isn't needed once it has been
    // constructed.
    LootTemplates(platform::Host& host, const shell::IItemInfoDatabase& items);
};

/// Shows the loot on the map. All models are children of one scene object.
class LootViews final
    : public core::Implements<inventory::IItemLootSpawnedListener, inventory::IItemLootDestroyingListener> {
public:
    static constexpr const char* ItemLootsParentName = "ItemLootsParent";

    LootViews(const core::EntitiesContext& entities, core::IPool& pool, core::SceneObjectParentStorage& parents,
              const shell::IWeaponInfoDatabase& weapons, const shell::IItemInfoDatabase& items,
              const shell::IWeaponAttachmentsViewApplicator& attachments);

    void OnItemLootSpawned(const inventory::ItemLootSpawnedSignal& signal) override;
    void OnItemLootDestroying(const inventory::ItemLootDestroyingSignal& signal) override;

private:
    const core::EntitiesContext& _entities;
    core::IPool& _pool;
    core::SceneObjectParentStorage& _parents;
    const shell::IWeaponInfoDatabase& _weapons;
    const shell::IItemInfoDatabase& _items;
    const shell::IWeaponAttachmentsViewApplicator& _attachments;
    // Models that are currently shown, by loot id. Loot for which no template name was found has
    // no entry. The handles are needed to return the objects to the pool.
    core::Dictionary<core::EntityId, platform::Handle<platform::SceneObject>> _models;
};

/// Plays the pick-up sounds of weapons and consumables.
class PlayerItemPickHandler final : public core::Implements<inventory::IItemLootPickUpSignalListener> {
public:
    PlayerItemPickHandler(IGamePlaySoundController& sounds, const IPlayerPositionHelper& positions)
        : _sounds(sounds), _positions(positions) {}

    void OnItemLootPickUp(const inventory::ItemLootPickUpSignal& signal) override;

private:
    IGamePlaySoundController& _sounds;
    const IPlayerPositionHelper& _positions;
};

} // namespace battle
