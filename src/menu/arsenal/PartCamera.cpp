/*
 * Looks up the close-up settings for a type of attachment and combines them with the adjustments
 * for the item's model and weapon.
 */
#include "menu/arsenal/PartCamera.h"

namespace menu {

const AttachmentCameraSetting* WeaponCameraBoxConfig::Find(inventory::EAttachmentType type) const {
    const auto found = std::ranges::find(AttachmentsCameraSettings, type, &AttachmentCameraSetting::AttachmentType);
    return found == AttachmentsCameraSettings.end() ? nullptr : &*found;
}

// The shifts add up: base, type, model and weapon.
platform::Stage::Look WeaponCameraBoxConfig::LookAt(const inventory::AttachmentItem& item,
                                                    const AttachmentCameraSetting& setting) const {
    platform::Stage::Look look{setting.Yaw, setting.Width, setting.Shift + BaseShift};
    const auto byTemplate = std::ranges::find(SpecialSettings, item.Template, &TemplateSpecialSetting::TemplateName);
    if (byTemplate != SpecialSettings.end()) {
        look.shift += byTemplate->Shift;
    }
    const auto byWeapon = std::ranges::find(WeaponSettings, item.AttachesTo, &WeaponSpecialSetting::WeaponId);
    if (byWeapon != WeaponSettings.end()) {
        look.shift += byWeapon->Shift;
        // A type width of 0 means the whole weapon and stays 0. Otherwise the weapon's own width,
        // if set, replaces it: 0.4 becomes 0.6 for a weapon with 0.6.
        look.width = byWeapon->Width > 0 && look.width > 0 ? byWeapon->Width : look.width;
    }
    return look;
}

} // namespace menu
