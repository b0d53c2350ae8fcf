#pragma once

#include "core/random/RandomProvider.h"
#include "inventory/AbilityControllers.h"
#include "inventory/Loot.h"
#include "match/MatchStatus.h"
#include "match/Timers.h"
#include "net/sync/Conversions.h"
#include "net/sync/ReplicatedArms.h"
#include "net/sync/ReplicatedInventory.h"
#include "players/damage/DamageServices.h"
#include "players/registry/PlayerServices.h"
#include "players/respawn/Respawn.h"
#include "players/signals/PlayerSignalBus.h"

namespace net {

/// Applies received records to one kind of entity.
template <class TRecord>
class IEntityStateApplicator {
public:
    virtual ~IEntityStateApplicator() = default;
    virtual void Create(core::EntityId id, const TRecord& record) = 0;
    virtual void Destroy(core::EntityId id) = 0;
    /// Applies a record. The first state contains everything, and later ones only the movement of players.
    virtual void Update(core::EntityId id, const TRecord& record, bool isFirst) = 0;
};

/// Applies the states of players, and the updates to their components that arrive between two world states.
class IPlayerStateApplicator : public core::Implements<IEntityStateApplicator<PlayerStateDto>> {
public:
    /// Adds a player to the match. May replace another player, whose id and body the new player takes over.
    virtual void Enter(const players::PlayerInfo& player) = 0;
    virtual void UpdateComponent(core::EntityId playerId, const match::CommandData& command) = 0;
    virtual void UpdateComponent(core::EntityId playerId, const CharacterDtoS2C& record) = 0;
    virtual void UpdateComponent(core::EntityId playerId, const WeaponDtoS2C& record) = 0;
    virtual void UpdateComponent(core::EntityId playerId, const InventoryDtoS2C& record) = 0;
    virtual void UpdateComponent(core::EntityId playerId, const ActiveAbilityDtoS2C& record) = 0;
    virtual void UpdateComponent(core::EntityId playerId, const ArmsContextDtoS2C& record) = 0;
};

class PlayerStateApplicator final : public core::Implements<IPlayerStateApplicator> {
public:
    PlayerStateApplicator(core::EntitiesContext& entities, players::IPlayersInfoDatabase& infos,
                          players::IPlayerFactory& players, players::IPlayersManager& manager,
                          players::IPlayerRespawner& respawner, players::IDamageSystem& damage,
                          inventory::IActiveAbilitiesController& abilities,
                          inventory::IItemLootPickUpController& lootPickUp, const core::IRandomProvider& random,
                          players::IPlayerBus& bus, ReplicatedInventory& inventory, ReplicatedArms& arms)
        : _entities(entities),
          _infos(infos),
          _players(players),
          _manager(manager),
          _respawner(respawner),
          _damage(damage),
          _abilities(abilities),
          _lootPickUp(lootPickUp),
          _random(random),
          _bus(bus),
          _inventory(inventory),
          _arms(arms) {}

    void Enter(const players::PlayerInfo& player) override;
    void Create(core::EntityId id, const PlayerStateDto& record) override;
    void Destroy(core::EntityId id) override {
        _arms.Forget(id);
        _players.Destroy(id);
    }
    void Update(core::EntityId id, const PlayerStateDto& record, bool isFirst) override;

    void UpdateComponent(core::EntityId playerId, const match::CommandData& command) override;
    void UpdateComponent(core::EntityId playerId, const CharacterDtoS2C& record) override;
    void UpdateComponent(core::EntityId playerId, const WeaponDtoS2C& record) override {
        _arms.Apply(playerId, record);
    }
    void UpdateComponent(core::EntityId playerId, const InventoryDtoS2C& record) override {
        _inventory.Apply(playerId, record);
    }
    void UpdateComponent(core::EntityId playerId, const ActiveAbilityDtoS2C& record) override;
    void UpdateComponent(core::EntityId playerId, const ArmsContextDtoS2C& record) override {
        _arms.Apply(playerId, record);
    }

private:
    void TakeOver(core::EntityId body, players::Profile& profile, const players::PlayerInfo& newcomer);
    void Apply(core::EntityId playerId, const PlayerTransformDto& record);
    void Apply(core::EntityId playerId, const CharacterDtoS2C& record);
    void Apply(core::EntityId playerId, const SharedDebugInfoDto& record);
    void Apply(core::EntityId playerId, const BodyDto& record);
    void Apply(core::EntityId playerId, const PlayerRigidbodyDto& record);

    core::EntitiesContext& _entities;
    players::IPlayersInfoDatabase& _infos;
    players::IPlayerFactory& _players;
    players::IPlayersManager& _manager;
    players::IPlayerRespawner& _respawner;
    players::IDamageSystem& _damage;
    inventory::IActiveAbilitiesController& _abilities;
    inventory::IItemLootPickUpController& _lootPickUp;
    const core::IRandomProvider& _random;
    players::IPlayerBus& _bus;
    ReplicatedInventory& _inventory;
    ReplicatedArms& _arms;
};

class ItemLootStateApplicator final : public core::Implements<IEntityStateApplicator<LootStateDtoS2C>> {
public:
    ItemLootStateApplicator(inventory::IItemLootSpawner& loot, const inventory::IItemIdConverter& items,
                            const inventory::IAttachmentIdConverter& attachments)
        : _loot(loot), _items(items), _attachments(attachments) {}

    /// Throws if a weapon has no position or ammunition.
    void Create(core::EntityId id, const LootStateDtoS2C& record) override;
    void Destroy(core::EntityId id) override { _loot.Destroy(id); }
    /// Does nothing, because loot doesn't change.
    void Update(core::EntityId, const LootStateDtoS2C&, bool) override {}

private:
    inventory::IItemLootSpawner& _loot;
    const inventory::IItemIdConverter& _items;
    const inventory::IAttachmentIdConverter& _attachments;
};

class MatchStateApplicator final : public core::Implements<IEntityStateApplicator<MatchStateDtoS2C>, core::IUpdatable> {
public:
    MatchStateApplicator(core::EntitiesContext& entities, match::IGameplayFsm& fsm, match::ITimer& timer,
                         match::MatchStatus& matchStatus)
        : _entities(entities), _fsm(fsm), _timer(timer), _matchStatus(matchStatus) {}

    void Create(core::EntityId id, const MatchStateDtoS2C& record) override;
    void Destroy(core::EntityId id) override { _entities.RemoveAll(id); }
    /// Updates the match status. When the server reports the end of the match, or the second phase that some modes
    /// have, switches to it here as well. Only corrects the timer if it differs noticeably from the server's.
    void Update(core::EntityId id, const MatchStateDtoS2C& record, bool isFirst) override;
    /// Keeps the clock of the match status running between records, which servers only send once a second.
    void Update(float deltaTime) override;

private:
    void SetTimer(float seconds);

    core::EntitiesContext& _entities;
    match::IGameplayFsm& _fsm;
    match::ITimer& _timer;
    match::MatchStatus& _matchStatus;
    float _receivedSeconds = 0;
};

} // namespace net
