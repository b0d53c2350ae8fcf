/*
 * Looks up camera settings in lists of designer records by linear search. A missing row is no
 * error: the caller gets a default lens, a null blend or an empty offset.
 */
#include "battle/cameras/CameraSettings.h"

#include <algorithm>

namespace battle {

CameraLens CameraLenses::Of(const CameraId& id) const {
    const auto found = std::ranges::find(Lenses, id, &CameraLens::Id);
    // An unlisted camera gets a lens with its own id and the default field of view, 60 degrees.
    return found == Lenses.end() ? CameraLens{id} : *found;
}

const platform::CameraBlendDefinition* CameraBlendConfig::GetBlendDefinition(const CameraId& from,
                                                                             const CameraId& to) const {
    const platform::CameraBlendDefinition* fromAny = nullptr;
    const platform::CameraBlendDefinition* toAny = nullptr;
    for (const CustomBlend& entry : _customBlends) {
        const bool isFrom = entry._from == from.ToText();
        const bool isTo = entry._to == to.ToText();
        if (isFrom && isTo) {
            // Points into `_customBlends`, so the result is valid only while that list stays
            // unchanged.
            return &entry._blend;
        }
        // Only remembered, because an exact row may still follow. If several rows match the same
        // way, the last one wins.
        if (isTo && entry._from == BlendFromAnyCameraLabel) {
            fromAny = &entry._blend;
        } else if (isFrom && entry._to == BlendFromAnyCameraLabel) {
            toAny = &entry._blend;
        }
    }
    return fromAny ? fromAny : toAny;
}

std::optional<core::Vector3> AimCameraConfig::GetAimOffset(const inventory::AttachmentId& scope) const {
    const auto found = std::ranges::find(_cameraSettings, scope, &AimCameraSettings::AimModuleId);
    return found == _cameraSettings.end() ? std::nullopt : std::optional(found->AimOffset);
}

} // namespace battle
