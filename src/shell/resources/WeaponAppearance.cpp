/*
 * Adjusts the look of a weapon model that already exists. ShowLaserLine keeps one beam object in
 * step with the laser part, and ApplyAttachments resets each attachment type to its default before
 * it shows the requested items from the item table.
 */
#include "shell/resources/WeaponAppearance.h"

#include "core/text/EnumName.h"
#include "platform/animation/Soldier.h"
#include "platform/drawing/Views.h"

namespace shell {

using inventory::EAttachmentType;

void ShowLaserLine(platform::SceneObject& weapon) {
    constexpr float Length = 0.7f; // metres
    constexpr float Width = 0.007f;
    constexpr const char* Name = "LaserLine";
    const platform::SceneObject* laser = platform::FindWeaponPart(weapon, "Laser");
    platform::SceneObject* line = weapon.FindInChildren(Name);
    // The line is found by name on later calls, so it is created once and then only moved, shown
    // or hidden.
    if (laser && !line) {
        line = &weapon.AddChild(Name);
        line->SetLayer(laser->FindInChildren<platform::MeshView>()->Object().Layer());
        line->SetLocalScale({Width, Width, Length});
        line->Add<platform::MeshView>(platform::Meshes::Box(),
                                      platform::Material{{1, 0.12f, 0.08f, 0.6f}, platform::Pattern::Plain, 1});
    }
    if (line) {
        line->SetActive(laser != nullptr);
    }
    if (laser) {
        // Moves the line forward by half its length, so that it extends ahead of the laser. The
        // line is a child of the weapon and grows with it: the offset is 0.35 at scale 1 and 0.7
        // at scale 2.
        line->SetPosition(laser->Position() + laser->Forward() * (Length / 2 * weapon.Scale().z()));
        line->SetRotation(laser->Rotation());
    }
}

/// Shows an attachment on the model. An empty `look` selects the default one. Returns false if the model doesn't have
/// this look.
static bool Show(const platform::SceneObject& weapon, EAttachmentType type, const std::string& look) {
    return type == EAttachmentType::Skin ? platform::PaintWeapon(weapon, look)
                                         : platform::FitWeapon(weapon, core::EnumName(type), look);
}

void WeaponAttachmentsViewApplicator::ApplyAttachments(const platform::SceneObject& weapon,
                                                       const std::vector<inventory::AttachmentId>& attachments) const {
    // Defaults come first, because the loop below must be able to replace them. The results are
    // ignored, so a model without a default look for some type logs no error.
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<EAttachmentType>>(
        [&](auto type) { Show(weapon, type.value, {}); });
    for (const inventory::AttachmentId& id : attachments) {
        // An id that isn't in the table is skipped without a message.
        const inventory::AttachmentItem* item = _items.TryGet(id);
        if (item && !Show(weapon, item->Type, item->Template)) {
            core::Logger::LogError("'{0}' has no '{1}' to show as its {2}", weapon.Name(), item->Template, item->Type);
        }
    }
}

} // namespace shell
