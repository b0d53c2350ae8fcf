#pragma once

#include "core/container/Implements.h"
#include "inventory/ItemTables.h"
#include "platform/scene/SceneObject.h"

// The appearance of weapons, in matches and in the menu.

namespace shell {

/// Adds a short laser beam to a displayed weapon, or hides it if the weapon has no laser.
void ShowLaserLine(platform::SceneObject& weapon);

class IWeaponAttachmentsViewApplicator {
public:
    virtual ~IWeaponAttachmentsViewApplicator() = default;
    /// Shows these attachments on a weapon model, and the default ones in all other slots.
    virtual void ApplyAttachments(const platform::SceneObject& weapon,
                                  const std::vector<inventory::AttachmentId>& attachments) const = 0;
};

class WeaponAttachmentsViewApplicator final : public core::Implements<IWeaponAttachmentsViewApplicator> {
public:
    explicit WeaponAttachmentsViewApplicator(const inventory::IAttachmentItemDatabase& items) : _items(items) {}

    void ApplyAttachments(const platform::SceneObject& weapon,
                          const std::vector<inventory::AttachmentId>& attachments) const override;

private:
    const inventory::IAttachmentItemDatabase& _items;
};

} // namespace shell
