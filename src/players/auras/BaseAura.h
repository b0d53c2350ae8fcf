#pragma once

#include "players/auras/Buffs.h"
#include "players/character/Character.h"
#include "players/signals/PlayerSignalBus.h"

namespace players {

/// Base class of all auras. By default, an aura is unique and survives its character's death.
class ABaseAura : public core::Implements<IAura> {
public:
    const AuraId& Id() const override { return _id; }
    const AuraCore& Core() const override { return _core; }
    bool IsUnique() const override { return true; }
    bool IsPersistent() const override { return true; }
    void OnAdd() override {}
    void OnRefresh(float) override {}
    void OnRemove() override {}
    void OnInitialize(const AuraCore& core, Character& character) override;
    void Clear() override {}
    void CheckTimedBuff(float deltaTime, const std::shared_ptr<ATimedBuff>& buff) override;
    /// Removes a buff and reports the aura's effect as inactive, even if `buff` is null.
    void RemoveBuff(const std::shared_ptr<IBuff>& buff) override;
    virtual std::string ToText() const { return static_cast<const core::TextId<AuraId>&>(_id).ToText(); }

protected:
    ABaseAura(std::string id, IPlayerBus& bus, ICharacterController& characterController)
        : _bus(bus), _characterController(characterController), _id(std::move(id)) {}

    void AddBuff(const std::shared_ptr<IBuff>& buff);
    /// Removes the held buff, if any, and adds the new one in its place.
    template <class T>
    void ReplaceBuff(std::shared_ptr<T>& held, std::shared_ptr<T> buff) {
        if (held) {
            RemoveBuff(held);
        }
        held = std::move(buff);
        AddBuff(held);
    }

    core::EntityId Target() const { return _core.Target; }
    players::Character& Character() const { return *_character; }

    IPlayerBus& _bus;
    ICharacterController& _characterController;

private:
    void NotifyState(bool isActive);

    AuraId _id;
    AuraCore _core;
    players::Character* _character = nullptr; // the character that owns this aura
};

/// An aura with parameters from the passive abilities table.
class ABasePassiveAbilityAura : public core::Extends<ABaseAura, IPassiveAbilityAura> {
public:
    using ABaseAura::OnInitialize;
    void OnInitialize(const AuraCore& core, players::Character& character,
                      const inventory::PassiveAbilityItem& abilityItem) override;
    std::string ToText() const override;

protected:
    using Extends::Extends;

    inventory::PassiveAbilityItem _abilityItem;
};

/// Starts a timed buff when health falls to a threshold. It can only start again once it has timed out and health has
/// risen above the threshold.
class TimedBuffController {
public:
    TimedBuffController(const Character& character, IAura& aura, std::shared_ptr<ATimedBuff> buff, float lowHealthLevel,
                        ICharacterController& characterController)
        : _character(character),
          _aura(aura),
          _buff(std::move(buff)),
          _lowHealthLevel(lowHealthLevel),
          _characterController(characterController) {}

    void OnRefresh(float deltaTime);
    void OnRemove() { _aura.RemoveBuff(_buff); }

private:
    const Character& _character;
    IAura& _aura;
    std::shared_ptr<ATimedBuff> _buff;
    float _lowHealthLevel; // fraction of the maximum health
    ICharacterController& _characterController;
    bool _buffApplied = false;
};

} // namespace players
