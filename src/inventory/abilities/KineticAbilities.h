#pragma once

#include "core/time/TimestampProvider.h"
#include "inventory/AbilityControllers.h"
#include "inventory/abilities/ShieldAbility.h"
#include "players/movement/CharacterContext.h"
#include "players/signals/PlayerSignalBus.h"

namespace inventory {

/// A movement ability that a player can turn on and off. It only becomes active or inactive in the next movement
/// update, when the character's movement state changes.
class IKineticAbility {
public:
    virtual ~IKineticAbility() = default;
    virtual bool IsActive() const = 0;
    /// Whether the ability is active or about to be, so that it can be deactivated.
    virtual bool IsInUse() const = 0;
    virtual void Activate() = 0;
    virtual void Deactivate() = 0;
    virtual void Update(float deltaTime) = 0;
};

/// Component: a player's kinetic ability; null if the player has none.
struct KineticAbilityComponent {
    std::shared_ptr<IKineticAbility> Ability;
};

class AKineticAbility : public core::Implements<IKineticAbility> {
public:
    bool IsActive() const override { return _context.CurrentState == _state; }

protected:
    AKineticAbility(core::EntityId owner, AbilityId id, players::ECharacterState state, core::EntitiesContext& entities,
                    players::IPlayerBus& bus)
        : _owner(owner),
          _context(*entities.Get<players::CharacterContext>(owner)),
          _id(std::move(id)),
          _state(state),
          _bus(bus) {}

    /// Sends the command to the character and notifies listeners. Call this last, because a listener may select another
    /// ability.
    void Switch(players::ECharacterCommand command, EAbilityState state);

    const core::EntityId _owner;
    players::CharacterContext& _context;
    const AbilityId _id;

private:
    const players::ECharacterState _state;
    players::IPlayerBus& _bus;
};

class JetpackKineticAbility final : public core::Extends<AKineticAbility> {
public:
    JetpackKineticAbility(core::EntityId owner, const AbilityItem& row, core::EntitiesContext& entities,
                          players::IPlayerBus& bus, players::ICharacterController& characterController);

    bool IsInUse() const override { return IsActive() || _context.Command == players::ECharacterCommand::StartJetpack; }
    /// Starts flying if there is enough stamina for at least a second.
    void Activate() override;
    void Deactivate() override;
    /// Uses stamina while the player flies, and ends the flight when there is none left.
    void Update(float deltaTime) override;

private:
    players::ICharacterController& _characterController;
    float _staminaCost; // per second
};

class SprintKineticAbility final : public core::Extends<AKineticAbility> {
public:
    SprintKineticAbility(core::EntityId owner, const AbilityItem& row, core::EntitiesContext& entities,
                         players::IPlayerBus& bus, players::ICharacterController& characterController,
                         const players::CharacterInputSettings& settings, const core::ITimeStampProvider& clock,
                         const ShieldAbilityHelper& shields);

    bool IsInUse() const override { return _speedBuff != nullptr; }
    void Activate() override;
    void Deactivate() override;
    /// Ends the sprint if the hands are busy, and removes the speed bonus once the sprint has ended.
    void Update(float deltaTime) override;
    bool CanUse() const;

private:
    bool AreHandsBusy() const;
    void RemoveBuff() { _characterController.RemoveBuff(_owner, std::exchange(_speedBuff, nullptr)); }

    core::EntitiesContext& _entities;
    players::ICharacterController& _characterController;
    const players::CharacterInputSettings& _settings;
    const core::ITimeStampProvider& _clock;
    const ShieldAbilityHelper& _shields;
    float _speed;                               // factor for the player's speed during a sprint
    std::shared_ptr<players::IBuff> _speedBuff; // set from the request to sprint until the end of the sprint
    float _lastBusyTime = 0;                    // match time in seconds
};

class KineticAbilitiesFactory {
public:
    KineticAbilitiesFactory(core::EntitiesContext& entities, const IAbilityItemsDatabase& items,
                            players::IPlayerBus& bus, players::ICharacterController& characterController,
                            const players::CharacterInputSettings& settings, const core::ITimeStampProvider& clock,
                            const ShieldAbilityHelper& shields)
        : _entities(entities),
          _items(items),
          _bus(bus),
          _characterController(characterController),
          _settings(settings),
          _clock(clock),
          _shields(shields) {}

    /// Creates a kinetic ability. Logs a warning and returns null if the ability is disabled or of another kind.
    std::shared_ptr<IKineticAbility> CreateAbility(core::EntityId owner, const AbilityId& id) const;

private:
    core::EntitiesContext& _entities;
    const IAbilityItemsDatabase& _items;
    players::IPlayerBus& _bus;
    players::ICharacterController& _characterController;
    const players::CharacterInputSettings& _settings;
    const core::ITimeStampProvider& _clock;
    const ShieldAbilityHelper& _shields;
};

class KineticAbilitiesController final : public core::Implements<IKineticAbilitiesController, core::IUpdatable> {
public:
    KineticAbilitiesController(core::EntitiesContext& entities, const KineticAbilitiesFactory& factory)
        : _entities(entities), _factory(factory) {}

    void SelectAbility(core::EntityId playerId, const AbilityId& id) override;
    void ActivateAbility(core::EntityId playerId) override;
    void DeactivateAbility(core::EntityId playerId) override;
    bool IsAbilityActive(core::EntityId playerId) const override;
    bool CanSprint(core::EntityId playerId) const override;
    bool IsAbilitySelected(core::EntityId playerId) const override { return Find(playerId) != nullptr; }

    void Update(float deltaTime) override;

private:
    /// Returns the player's ability or null. Shared, because the ability may be replaced while it is in use.
    std::shared_ptr<IKineticAbility> Find(core::EntityId playerId) const;

    core::EntitiesContext& _entities;
    const KineticAbilitiesFactory& _factory;
};

} // namespace inventory
