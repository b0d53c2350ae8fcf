/*
 * Declares two auras that carry a weapon's effects, the builder that makes buffs from attachments,
 * and the listener that swaps the auras. The auras keep the buffs they have added, since the
 * weapon may already be another one when they are removed. The applicator knows them only by type
 * and leaves their creation to IAuraApplicator.
 */
#pragma once

#include "inventory/ItemTables.h"
#include "players/auras/BaseAura.h"
#include "players/auras/IAuraApplicator.h"
#include "weapons/Auras.h"
#include "weapons/WeaponSignals.h"
#include "weapons/Weapons.h"

// The effects of a weapon on the player who holds it.

namespace weapons {

// Holds no state, so one builder can serve any number of auras.
class WeaponAttachmentsBuffsBuilder final : public core::Implements<IWeaponAttachmentsBuffsBuilder> {
public:
    // One attachment can give several buffs, one for each supported parameter. The result never
    // contains null, and it is empty if there are no attachments.
    std::vector<std::shared_ptr<players::IBuff>>
    GetBuffs(const std::vector<const inventory::AttachmentItem*>& attachments) const override;
    players::BuffedCharacter
    GetBuffedCharacter(const std::vector<const inventory::AttachmentItem*>& attachments) const override;
};

/// Applies the weapon's speed multiplier to the player. Heavy weapons slow players down.
class WeaponSpeedAura final : public core::Extends<players::ABaseAura> {
public:
    WeaponSpeedAura(players::IPlayerBus& bus, players::ICharacterController& characterController,
                    const IWeaponDatabase& weapons)
        : Extends("WeaponSpeed", bus, characterController), _weapons(weapons) {}

    void OnAdd() override;
    void OnRemove() override { RemoveBuff(_buff); }

private:
    const IWeaponDatabase& _weapons;
    // Shared with the base class through AddBuff, and kept here so that OnRemove passes the same
    // object.
    std::shared_ptr<players::IBuff> _buff;
};

// Gives the player the buffs of all attachments on the held weapon. They are worked out once in
// OnAdd, so a later change of attachments has no effect until the aura is applied again.
class WeaponAttachmentsAura final : public core::Extends<players::ABaseAura> {
public:
    WeaponAttachmentsAura(players::IPlayerBus& bus, players::ICharacterController& characterController,
                          const IWeaponDatabase& weapons, const inventory::IAttachmentItemDatabase& attachments,
                          const IWeaponAttachmentsBuffsBuilder& buffs)
        : Extends("WeaponAttachments", bus, characterController),
          _weapons(weapons),
          _attachments(attachments),
          _builder(buffs) {}

    void OnAdd() override;
    void OnRemove() override;

private:
    const IWeaponDatabase& _weapons;
    const inventory::IAttachmentItemDatabase& _attachments;
    const IWeaponAttachmentsBuffsBuilder& _builder;
    // The buffs added by OnAdd; empty for fists, for no weapon and after OnRemove.
    std::vector<std::shared_ptr<players::IBuff>> _buffs;
};

/// Replaces the effects of a player's previous weapon with those of the new one.
class WeaponAuraApplicator final : public core::Implements<IWeaponChangedListener> {
public:
    explicit WeaponAuraApplicator(players::IAuraApplicator& auras) : _auras(auras) {}

    void OnWeaponChanged(const WeaponChangedSignal& signal) override;

private:
    players::IAuraApplicator& _auras;
};

} // namespace weapons
