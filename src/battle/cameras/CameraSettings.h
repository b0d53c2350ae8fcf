#pragma once

#include "battle/cameras/Cameras.h"
#include "core/config/JsonRange.h"
#include "inventory/ItemIds.h"
#include "platform/rig/Rig.h"

#include <optional>

// Settings of the match cameras. Designers edit the records in `data/Configs/Cameras/`.

namespace battle {

/// A camera's field of view, and its position relative to the player it follows.
struct CameraLens {
    static constexpr core::JsonRange Ranges[] = {{"FieldOfView", 1, 179}};

    CameraId Id;
    float FieldOfView = 60; // vertical, in degrees
    core::Vector3 Arm;      // metres from the eyes, in view space

    const CameraId& RowId() const { return Id; }
};
BOOST_DESCRIBE_STRUCT(CameraLens, (), (Id, FieldOfView, Arm))

struct CameraLenses {
    static constexpr const char* ConfigName = "Lenses";
    static constexpr const char* ConfigKindFolder = "Cameras";

    std::vector<CameraLens> Lenses;

    /// Returns the camera's lens, or a default one if it has none.
    CameraLens Of(const CameraId& id) const;
};
BOOST_DESCRIBE_STRUCT(CameraLenses, (), (Lenses))

/// The blend from one camera to another; either can be "Any".
struct CustomBlend {
    std::string _from;
    std::string _to;
    platform::CameraBlendDefinition _blend;

    std::string RowId() const { return _from + " to " + _to; }
};
BOOST_DESCRIBE_STRUCT(CustomBlend, (), (_from, _to, _blend))

struct CameraBlendConfig {
    static constexpr const char* ConfigName = "Blends";
    static constexpr const char* ConfigKindFolder = "Cameras";
    static constexpr const char* BlendFromAnyCameraLabel = "Any";

    std::vector<CustomBlend> _customBlends;

    /// Finds the blend for exactly these two cameras, then from "Any" to `to`, then from `from` to "Any". Returns null
    /// if there is none.
    const platform::CameraBlendDefinition* GetBlendDefinition(const CameraId& from, const CameraId& to) const;
};
BOOST_DESCRIBE_STRUCT(CameraBlendConfig, (), (_customBlends))

struct AimCameraSettings {
    inventory::AttachmentId AimModuleId;
    core::Vector3 AimOffset; // metres from the eyes, in view space
};
BOOST_DESCRIBE_STRUCT(AimCameraSettings, (), (AimModuleId, AimOffset))

struct AimCameraConfig {
    static constexpr const char* ConfigName = "Scopes";
    static constexpr const char* ConfigKindFolder = "Cameras";

    std::vector<AimCameraSettings> _cameraSettings;

    std::optional<core::Vector3> GetAimOffset(const inventory::AttachmentId& scope) const;
};
BOOST_DESCRIBE_STRUCT(AimCameraConfig, (), (_cameraSettings))

/// The screen flash at the local player's death.
struct FlashAnimationSettings {
    static constexpr double MinValue = 0;

    float ColorTime = 0.35f; // seconds at full strength, together with WaitTime
    float WaitTime = 0.15f;
    float FadeTime = 0.55f;

    float MainTime() const { return ColorTime + WaitTime; }
};
BOOST_DESCRIBE_STRUCT(FlashAnimationSettings, (), (ColorTime, WaitTime, FadeTime))

/// The view after the local player's death. Times are in seconds; a positive pitch looks up.
struct DeathCameraSettings {
    static constexpr const char* ConfigName = "DeathCameraSettings";
    static constexpr core::JsonRange Ranges[] = {{"_playerBodyTime", 0}, {"_curtainMoveTime", 0}};

    FlashAnimationSettings _flashAnimationSettings;
    float _playerBodyTime = 0.5f;
    float _curtainMoveTime = 0.3f;
    float DeathCameraPitch = -30;
    float KillerCameraPitch = -15;

    /// Seconds from the death until the camera turns to the killer.
    float SwitchCameraToKillerTime() const { return _flashAnimationSettings.MainTime() + _playerBodyTime; }
};
BOOST_DESCRIBE_STRUCT(DeathCameraSettings, (),
                      (_flashAnimationSettings, _playerBodyTime, _curtainMoveTime, DeathCameraPitch, KillerCameraPitch))

} // namespace battle
