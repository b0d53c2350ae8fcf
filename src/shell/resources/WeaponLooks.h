#pragma once

#include "core/container/Implements.h"
#include "inventory/ItemTables.h"
#include "platform/scene/SceneObject.h"

// How weapons look, in matches and in the menu alike.

namespace shell {

/// Lets the laser of a weapon that is only looked at shine, if it has one.
void ShowLaserLine(platform::SceneObject& weapon);

class IWeaponAttachmentsViewApplicator {
public:
    virtual ~IWeaponAttachmentsViewApplicator() = default;
    /// Shows parts on a weapon's model, wherever it is, and the usual ones in all other places.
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
