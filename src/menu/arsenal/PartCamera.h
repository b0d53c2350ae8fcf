#pragma once

#include "core/runtime/Tween.h"
#include "inventory/Items.h"
#include "platform/ui/widgets/Stage.h"

// The camera settings for close-ups of weapon parts, from data/Configs/Cameras/WeaponParts.json, which is edited by
// hand. Units are metres, degrees and seconds.

namespace menu {

struct AttachmentCameraSetting {
    inventory::EAttachmentType AttachmentType = inventory::EAttachmentType::Skin;
    float Yaw = 150;     // of the weapon; at 90 it points to the right
    float Width = 0;     // of the visible area, in metres; 0 shows the whole weapon
    core::Vector3 Shift; // from the part's centre to the centre of the view
    core::Ease Ease = core::Ease::InOutSine;
    float Duration = 0.3f;
};
BOOST_DESCRIBE_STRUCT(AttachmentCameraSetting, (), (AttachmentType, Yaw, Width, Shift, Ease, Duration))

/// An extra shift of the view for all attachments that share a model.
struct TemplateSpecialSetting {
    std::string TemplateName;
    core::Vector3 Shift;
};
BOOST_DESCRIBE_STRUCT(TemplateSpecialSetting, (), (TemplateName, Shift))

/// Camera adjustments for one weapon.
struct WeaponSpecialSetting {
    inventory::ItemId WeaponId;
    core::Vector3 Shift;
    float Width = 0; // width of the visible area; 0 keeps the width for the attachment type
};
BOOST_DESCRIBE_STRUCT(WeaponSpecialSetting, (), (WeaponId, Shift, Width))

struct WeaponCameraBoxConfig {
    static constexpr const char* ConfigName = "WeaponParts";
    static constexpr const char* ConfigKindFolder = "Cameras";

    core::Vector3 BaseShift;
    std::vector<AttachmentCameraSetting> AttachmentsCameraSettings;
    std::vector<TemplateSpecialSetting> SpecialSettings;
    std::vector<WeaponSpecialSetting> WeaponSettings;

    /// Returns the setting for a type of attachment, or null if it has none.
    const AttachmentCameraSetting* Find(inventory::EAttachmentType type) const;
    platform::Stage::Look LookAt(const inventory::AttachmentItem& item, const AttachmentCameraSetting& setting) const;
};
BOOST_DESCRIBE_STRUCT(WeaponCameraBoxConfig, (),
                      (BaseShift, AttachmentsCameraSettings, SpecialSettings, WeaponSettings))

} // namespace menu
