#pragma once

#include "inventory/Abilities.h"
#include "inventory/ItemTables.h"
#include "meta/rewards/AccumulativeReward.h"
#include "platform/animation/Treasure.h"
#include "platform/drawing/flat/Sprite.h"
#include "shell/resources/WeaponAppearance.h"
#include "shell/windows/CanvasProvider.h"

namespace menu {

/// Pictures of weapons, attachments, other items, soldiers and chests for cards. Each one is rendered in the frames
/// after it is first requested, and again when the graphics quality changes. Until then the picture is empty.
class ItemThumbnails final {
public:
    static constexpr platform::Vector2 Size{210, 114}; // pixels
    static constexpr platform::Vector2 PortraitSize{220, 220};

    ItemThumbnails(platform::Host& host, shell::CanvasProvider& canvas,
                   const shell::IWeaponAttachmentsViewApplicator& attachmentViews);

    /// Returns a picture of a weapon. Attachment types missing from `fitted` show their default.
    platform::Sprite GetWeapon(const inventory::ItemId& weapon,
                               const std::vector<inventory::AttachmentId>& fitted = {});
    /// Returns a picture of armour or a consumable.
    platform::Sprite GetItem(const inventory::ItemId& item);
    platform::Sprite GetChest(meta::ELootBoxType type);
    platform::Sprite GetTreasure(platform::Treasure kind);
    /// Returns a picture of a soldier's head in the given outfit.
    platform::Sprite GetHead(const std::string& skin);
    /// Returns a picture of a soldier using an ability.
    platform::Sprite GetAbility(const inventory::AbilityId& ability);
    /// Returns a picture of a skin on its weapon, or of any other attachment alone. Returns nullopt if the attachment
    /// has no visible model.
    std::optional<platform::Sprite> GetAttachment(const inventory::AttachmentItem& item);

private:
    class ThumbnailRenderer;

    // Yaw of the object, in degrees
    static constexpr float FromTheSide = 110;
    static constexpr float FromTheFront = 160;

    platform::Sprite Render(const std::string& name, const std::function<void(platform::SceneObject&)>& build,
                            float yaw = FromTheSide, bool isPortrait = false);

    const shell::IWeaponAttachmentsViewApplicator& _attachmentViews;
    ThumbnailRenderer& _renderer; // owned by the canvas
};

} // namespace menu
