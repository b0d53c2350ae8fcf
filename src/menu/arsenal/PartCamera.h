#pragma once

#include "core/runtime/Tween.h"
#include "inventory/Items.h"
#include "platform/ui/widgets/Stage.h"

// The places from where one looks at the parts of a weapon: data/Configs/Cameras/WeaponParts.json, written by hand.
// Metres, degrees and seconds.

namespace menu {

struct AttachmentCameraSetting {
    inventory::EAttachmentType AttachmentType = inventory::EAttachmentType::Skin;
    float Yaw = 150;     // that the weapon is turned; at 90 it looks to the right
    float Width = 0;     // of what is seen; 0 for the whole weapon
    core::Vector3 Shift; // of the middle, from the part's own
    core::Ease Ease = core::Ease::InOutSine;
    float Duration = 0.3f;
};
BOOST_DESCRIBE_STRUCT(AttachmentCameraSetting, (), (AttachmentType, Yaw, Width, Shift, Ease, Duration))

/// The setting for parts that look alike, wherever they are fitted.
struct TemplateSpecialSetting {
    std::string TemplateName;
    core::Vector3 Shift;
};
BOOST_DESCRIBE_STRUCT(TemplateSpecialSetting, (), (TemplateName, Shift))

/// The setting for one weapon.
struct WeaponSpecialSetting {
    inventory::ItemId WeaponId;
    core::Vector3 Shift;
    float Width = 0; // 0 leaves that of the kind
};
BOOST_DESCRIBE_STRUCT(WeaponSpecialSetting, (), (WeaponId, Shift, Width))

struct WeaponCameraBoxConfig {
    static constexpr const char* ConfigName = "WeaponParts";
    static constexpr const char* ConfigKindFolder = "Cameras";

    core::Vector3 BaseShift;
    std::vector<AttachmentCameraSetting> AttachmentsCameraSettings;
    std::vector<TemplateSpecialSetting> SpecialSettings;
    std::vector<WeaponSpecialSetting> WeaponSettings;

    /// The setting for a kind of part; null for one that nobody looks at.
    const AttachmentCameraSetting* Find(inventory::EAttachmentType type) const;
    platform::Stage::Look LookAt(const inventory::AttachmentItem& item, const AttachmentCameraSetting& setting) const;
};
BOOST_DESCRIBE_STRUCT(WeaponCameraBoxConfig, (),
                      (BaseShift, AttachmentsCameraSettings, SpecialSettings, WeaponSettings))

} // namespace menu
