#pragma once

#include "core/time/TimestampProvider.h"
#include "inventory/AbilityControllers.h"
#include "inventory/abilities/ShieldAbility.h"
#include "players/movement/CharacterContext.h"
#include "players/signals/PlayerSignalBus.h"

namespace inventory {

/// A way to move that one player can switch on and off. It is on while the character moves in that way, so it takes
/// until the character's next step.
class IKineticAbility {
public:
    virtual ~IKineticAbility() = default;
    virtual bool IsActive() const = 0;
    /// Active, or about to be: there is something to deactivate.
    virtual bool IsInUse() const = 0;
    virtual void Activate() = 0;
    virtual void Deactivate() = 0;
    virtual void Update(float deltaTime) = 0;
};

/// Component: a player's kinetic ability; null without one.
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

    /// Has the character switch, and tells it. Who hears of it may choose another ability, so it comes last.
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
    /// Starts the flight, but not for who is out of breath: what is left must last for a while.
    void Activate() override;
    void Deactivate() override;
    /// A flight costs stamina, and ends with it.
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
    /// Busy hands end the sprint.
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
    float _speed;                               // a factor
    std::shared_ptr<players::IBuff> _speedBuff; // from the wish to sprint to the end of the sprint
    float _lastBusyTime = 0;                    // of the match clock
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

    /// Makes a kinetic ability; null, with a log line, for what is none or switched off.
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
    /// Held by the caller: it may be replaced while it is used.
    std::shared_ptr<IKineticAbility> Find(core::EntityId playerId) const;

    core::EntitiesContext& _entities;
    const KineticAbilitiesFactory& _factory;
};

} // namespace inventory
