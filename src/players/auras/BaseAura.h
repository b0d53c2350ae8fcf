#pragma once

#include "players/auras/Buffs.h"
#include "players/character/Character.h"
#include "players/signals/PlayerSignalBus.h"

namespace players {

/// What all auras share. They are unique and survive the death of their character unless they say otherwise.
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
    /// Tells that the aura's effect is off, also when there is no buff.
    void RemoveBuff(const std::shared_ptr<IBuff>& buff) override;
    virtual std::string ToText() const { return static_cast<const core::TextId<AuraId>&>(_id).ToText(); }

protected:
    ABaseAura(std::string id, IPlayerBus& bus, ICharacterController& characterController)
        : _bus(bus), _characterController(characterController), _id(std::move(id)) {}

    void AddBuff(const std::shared_ptr<IBuff>& buff);
    /// Removes what the pointer holds, if anything, and puts the new buff in its place.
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
    players::Character* _character = nullptr; // which owns this aura
};

/// An aura whose numbers stand in a row of the passive abilities.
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

/// Switches a timed buff on when health falls to a level; again only after it has risen above.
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
    float _lowHealthLevel; // a fraction
    ICharacterController& _characterController;
    bool _buffApplied = false;
};

} // namespace players
