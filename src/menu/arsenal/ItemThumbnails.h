#pragma once

#include "inventory/Abilities.h"
#include "inventory/ItemTables.h"
#include "meta/rewards/AccumulativeReward.h"
#include "platform/animation/Treasure.h"
#include "platform/drawing/flat/Sprite.h"
#include "shell/resources/WeaponLooks.h"
#include "shell/windows/CanvasProvider.h"

namespace menu {

/// Pictures of weapons as they are, and of what can be fitted to them, for cards. A camera takes each once, in the
/// frames after it was asked for; until then it shows nothing.
class ItemThumbnails final {
public:
    static constexpr platform::Vector2 Size{210, 114}; // pixels
    static constexpr platform::Vector2 PortraitSize{220, 220};

    ItemThumbnails(platform::Host& host, shell::CanvasProvider& canvas,
                   const shell::IWeaponAttachmentsViewApplicator& looks);

    /// Each kind of part that isn't named is the usual one.
    platform::Sprite GetWeapon(const inventory::ItemId& weapon,
                               const std::vector<inventory::AttachmentId>& fitted = {});
    /// The picture of what is worn, thrown or used up.
    platform::Sprite GetItem(const inventory::ItemId& item);
    platform::Sprite GetChest(meta::ELootBoxType type);
    platform::Sprite GetTreasure(platform::Treasure kind);
    /// The head of who wears a skin.
    platform::Sprite GetHead(const std::string& skin);
    /// The picture of who uses an ability.
    platform::Sprite GetAbility(const inventory::AbilityId& ability);
    /// A skin on its weapon, any other part alone. Nothing for a part that can't be seen.
    std::optional<platform::Sprite> GetAttachment(const inventory::AttachmentItem& item);

private:
    class ThumbnailRenderer;

    // Degrees that a thing is turned
    static constexpr float FromTheSide = 110;
    static constexpr float FromTheFront = 160;

    platform::Sprite Take(const std::string& name, const std::function<void(platform::SceneObject&)>& build,
                          float yaw = FromTheSide, bool isPortrait = false);

    const shell::IWeaponAttachmentsViewApplicator& _looks;
    ThumbnailRenderer& _renderer; // goes with the canvas
};

} // namespace menu
