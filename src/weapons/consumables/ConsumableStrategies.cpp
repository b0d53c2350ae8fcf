#include "weapons/consumables/ConsumableStrategies.h"

#include "physics/PhysTransform.h"
#include "players/movement/PlayerRigidbody.h"

namespace weapons {

using inventory::EConsumableParameter;

void BatteryConsumableStrategy::OnPreAction(core::EntityId playerId) {
    if (_view) {
        _view->OnPreAction(playerId);
    }
}

void BatteryConsumableStrategy::OnAction(core::EntityId playerId) {
    if (_view) {
        _view->OnAction(playerId);
    }
}

void BatteryConsumableStrategy::OnPostAction(core::EntityId playerId) {
    if (_view) {
        _view->OnPostAction(playerId);
    }
    // The server sends the armour of replicated players. Setting it here as well could undo a hit received since.
    if (_network.IsSimulationEnabled(playerId)) {
        _characters.SetArmor(playerId, players::GetCharacter(_entities, playerId).CurrentModel.ArmorMaximum);
    }
}

void BatteryConsumableStrategy::OnCancel(core::EntityId playerId) {
    if (_view) {
        _view->OnCancel(playerId);
    }
}

GrenadeConsumableStrategy::GrenadeConsumableStrategy(const core::EntitiesContext& entities,
                                                     const inventory::IConsumableItemsDatabase& items,
                                                     const WeaponsSettings& settings, IGrenadeSpawner& spawner,
                                                     IGrenadeController& grenades, IExplosionsController& explosions,
                                                     match::ISoundControllerProxy* sounds)
    : _entities(entities),
      _items(items),
      _settings(settings),
      _spawner(spawner),
      _grenades(grenades),
      _explosions(explosions),
      _sounds(sounds) {
    grenades.OnGrenadeBlow.Subscribe(
        _subscription, [this](core::EntityId grenadeId, const core::Vector3& normal) { OnBlow(grenadeId, normal); });
}

void GrenadeConsumableStrategy::OnPreAction(core::EntityId playerId) {
    if (_sounds) {
        _sounds->Play(game::SoundId("GrenadeActivationSound"),
                      _entities.Get<physics::PhysTransform>(playerId)->Position());
    }
}

void GrenadeConsumableStrategy::OnAction(core::EntityId playerId) {
    const auto physicsTemplate =
        _items.Get(ConsumableId()).GetParamValue<std::string>(EConsumableParameter::GrenadeTemplate);
    const core::EntityId grenade = _spawner.Spawn(playerId, physicsTemplate, _settings.LifeTime);
    _grenades.PickUpInHand(grenade);
    _grenades.Throw(grenade,
                    _entities.Get<players::PlayerRigidbody>(playerId)->Velocity * _settings.VelocityMultiplier);
}

void GrenadeConsumableStrategy::OnBlow(core::EntityId grenadeId, const core::Vector3& normal) {
    const auto explosive =
        _items.Get(ConsumableId()).GetParamValue<std::string>(EConsumableParameter::GrenadeExplosiveId);
    _explosions.MakeExplosion(_entities.Get<Grenade>(grenadeId)->OwnerId,
                              _entities.Get<physics::PhysTransform>(grenadeId)->Position(), normal, {},
                              inventory::ItemId(explosive), nullptr);
    _spawner.Despawn(grenadeId);
}

} // namespace weapons
