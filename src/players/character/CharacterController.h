/*
 * Declares the class that changes characters and the one that creates and removes them. The
 * controller holds no character data: its methods look the character up by player ID and modify
 * the component in place. The filler only handles the component's lifetime, and the enable signal
 * handled by the controller is what brings the character to life.
 */
#pragma once

#include "inventory/Armor.h"
#include "match/RemoteEventsSender.h"
#include "players/character/Character.h"
#include "players/registry/PlayerServices.h"
#include "players/signals/PlayerListeners.h"

namespace players {

/// Changes characters' health and other current values, and initialises characters on spawn.
class CharacterController final : public core::Implements<ICharacterController, IPlayerEnableListener> {
public:
    // The arguments are kept as references and a pointer, not copied, so they must outlive the
    // controller. `remoteEventsSender` may be null.
    CharacterController(core::EntitiesContext& entities, const ICharacterModelDatabase& models,
                        inventory::IArmorApplicator& armorApplicator, match::IRemoteEventsSender* remoteEventsSender)
        : _entities(entities),
          _models(models),
          _armorApplicator(armorApplicator),
          _remoteEventsSender(remoteEventsSender) {}

    void OnPlayerEnable(const PlayerEnableSignal& signal) override;

    void Init(core::EntityId playerId) override;
    void AddBuff(core::EntityId playerId, std::shared_ptr<IBuff> buff) override;
    void RemoveBuff(core::EntityId playerId, std::shared_ptr<IBuff> buff) override;
    void AddHealth(core::EntityId playerId, float value) override;
    void AddHealthDirect(core::EntityId playerId, float value) override;
    void SetHealth(core::EntityId playerId, float value) override;
    void AddStamina(core::EntityId playerId, float value) override;
    void SetStamina(core::EntityId playerId, float value) override;
    void AddArmor(core::EntityId playerId, float value) override;
    void SetArmor(core::EntityId playerId, float value) override;
    void AddAbilityCharge(core::EntityId playerId, float charge, bool updateNetComponent) override;

private:
    // Throws if the player has no character. HasAura and HasBuff in the base class also use this
    // lookup.
    Character& Get(core::EntityId playerId) const override { return GetCharacter(_entities, playerId); }
    void Add(core::EntityId playerId, float Character::*value, float CharacterModel::*maximum, float amount);
    void Set(core::EntityId playerId, float Character::*value, float amount);
    // Call it after changing the character, since the sender is handed the character as it is at
    // that moment.
    void Announce(core::EntityId playerId, Character& character);

    core::EntitiesContext& _entities;
    const ICharacterModelDatabase& _models;
    inventory::IArmorApplicator& _armorApplicator;
    match::IRemoteEventsSender* _remoteEventsSender;
};

/// Gives every new player a character, which is dead until the player is enabled.
class PlayerCharacterFiller final : public core::Implements<IPlayerFiller> {
public:
    explicit PlayerCharacterFiller(ICharacterDatabase& characters) : _characters(characters) {}

    void OnAdded(const PlayerAddedSignal& signal) override;
    void OnRemoved(const PlayerRemovedSignal& signal) override;

private:
    // Not owned; the database must outlive the filler.
    ICharacterDatabase& _characters;
};

} // namespace players
