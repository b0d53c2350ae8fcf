/*
 * Makes a weapon model show exactly the listed attachments that it has parts for, whatever it
 * showed before.
 */
#include "battle/weapons/WeaponAttachments.h"

#include "core/text/EnumName.h"
#include "platform/animation/Soldier.h"

namespace battle {

using inventory::EAttachmentType;

void WeaponAttachmentsViewApplicator::ApplyAttachments(const platform::SceneObject& weapon,
                                                       const std::vector<inventory::AttachmentId>& attachments) const {
    // Empties the slot of each attachment type first, because a reused model can still carry the
    // attachments of its previous owner.
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<EAttachmentType>>(
        [&](auto type) { platform::FitWeapon(weapon, type.name, {}); });
    for (const inventory::AttachmentId& id : attachments) {
        const inventory::AttachmentItem* item = _items.TryGet(id);
        // Unknown ids and skins are passed over silently. Only a part that can't be fitted is
        // logged, and the remaining attachments are still applied.
        if (item && !item->IsSkin() && !platform::FitWeapon(weapon, core::EnumName(item->Type), item->Template)) {
            core::Logger::LogError("'{0}' has no '{1}' to show as its {2}", weapon.Name(), item->Template, item->Type);
        }
    }
}

} // namespace battle
