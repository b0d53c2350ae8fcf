#pragma once

#include "inventory/Items.h"
#include "players/auras/Auras.h"

#include <memory>
#include <vector>

namespace weapons {

/// What attachments do to who holds their weapon.
class IWeaponAttachmentsBuffsBuilder {
public:
    virtual ~IWeaponAttachmentsBuffsBuilder() = default;
    /// The buffs in the order of the attachments and of their parameters. Some parameters have no buff.
    virtual std::vector<std::shared_ptr<players::IBuff>>
    GetBuffs(const std::vector<const inventory::AttachmentItem*>& attachments) const = 0;
    /// A character with the default stats and these attachments.
    virtual players::BuffedCharacter
    GetBuffedCharacter(const std::vector<const inventory::AttachmentItem*>& attachments) const = 0;
};

} // namespace weapons
