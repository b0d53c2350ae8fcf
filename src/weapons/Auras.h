#pragma once

#include "inventory/Items.h"
#include "players/auras/Auras.h"

#include <memory>
#include <vector>

namespace weapons {

/// Converts weapon attachments into buffs for the player who holds the weapon.
class IWeaponAttachmentsBuffsBuilder {
public:
    virtual ~IWeaponAttachmentsBuffsBuilder() = default;
    /// Returns the buffs in the order of the attachments and their parameters. Some parameters have no buff.
    virtual std::vector<std::shared_ptr<players::IBuff>>
    GetBuffs(const std::vector<const inventory::AttachmentItem*>& attachments) const = 0;
    /// Returns a character with default stats and the buffs of these attachments.
    virtual players::BuffedCharacter
    GetBuffedCharacter(const std::vector<const inventory::AttachmentItem*>& attachments) const = 0;
};

} // namespace weapons
