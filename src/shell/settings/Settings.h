#pragma once

#include "core/runtime/Event.h"
#include "inventory/ItemKinds.h"
#include "weapons/FireModes.h"

#include <boost/describe.hpp>

#include <string>

// The player's settings on this device, and the player's profile.

namespace shell {

enum class EFireButtonsKind { Left, Right, Both };
BOOST_DESCRIBE_ENUM(EFireButtonsKind, Left, Right, Both)
enum class EQuickMeleeAttackKind { Auto, Manual };
BOOST_DESCRIBE_ENUM(EQuickMeleeAttackKind, Auto, Manual)
enum class EMovementStickVisibilityKind { Always, Never, WhenInUse };
BOOST_DESCRIBE_ENUM(EMovementStickVisibilityKind, Always, Never, WhenInUse)

/// Multipliers for how far the view turns, one for each way of aiming.
struct SensitivitySettingsData {
    float HipsSensitivity = 1;
    float AimingSensitivity = 1;
    float SniperAimingSensitivity = 1;

    bool operator==(const SensitivitySettingsData&) const = default;
};
BOOST_DESCRIBE_STRUCT(SensitivitySettingsData, (), (HipsSensitivity, AimingSensitivity, SniperAimingSensitivity))

/// An event inside a record that can be copied. Copies don't get its listeners.
template <class T>
class ChangeEvent : public core::Event<T> {
public:
    ChangeEvent() = default;
    ChangeEvent(const ChangeEvent&) {}
    ChangeEvent& operator=(const ChangeEvent&) { return *this; }
};

class ControlsSettingsData {
public:
    EFireButtonsKind FireButtonsKind() const { return _fireButtonKind; }
    void SetFireButtonsKind(EFireButtonsKind kind) { Set(_fireButtonKind, kind, FireButtonsKindChanged); }
    weapons::EWeaponFireMode ShootingKind() const { return _shootingKind; }
    void SetShootingKind(weapons::EWeaponFireMode mode) { Set(_shootingKind, mode, WeaponFireModeChanged); }
    bool AimingAssist() const { return _aimingAssist; }
    void SetAimingAssist(bool isOn) { Set(_aimingAssist, isOn, AimingAssistChanged); }

    ChangeEvent<EFireButtonsKind> FireButtonsKindChanged;
    ChangeEvent<weapons::EWeaponFireMode> WeaponFireModeChanged;
    ChangeEvent<bool> AimingAssistChanged;

    // With a mouse, MouseShootingKind replaces ShootingKind. With keys or a gamepad, KeysQuickMeleeAttackKind replaces
    // QuickMeleeAttackKind.
    weapons::EWeaponFireMode MouseShootingKind = weapons::EWeaponFireMode::Manual;
    EQuickMeleeAttackKind KeysQuickMeleeAttackKind = EQuickMeleeAttackKind::Manual;

    EQuickMeleeAttackKind QuickMeleeAttackKind = EQuickMeleeAttackKind::Auto;
    EMovementStickVisibilityKind MovementStickVisibilityKind = EMovementStickVisibilityKind::Always;
    float MovementStickSize = 50;

private:
    template <class T>
    static void Set(T& field, T value, core::Event<T>& changed) {
        if (std::exchange(field, value) != value) {
            changed(value);
        }
    }

    EFireButtonsKind _fireButtonKind = EFireButtonsKind::Right;
    weapons::EWeaponFireMode _shootingKind = weapons::EWeaponFireMode::Auto;
    bool _aimingAssist = true;

    BOOST_DESCRIBE_CLASS(ControlsSettingsData, (),
                         (MouseShootingKind, KeysQuickMeleeAttackKind, QuickMeleeAttackKind,
                          MovementStickVisibilityKind, MovementStickSize),
                         (), (_fireButtonKind, _shootingKind, _aimingAssist))
};

struct GameSettingsData {
    static constexpr const char* StoreKey = "GameSettingsData2";

    int CountShowCustomVideo = 0;
    bool TeammateOutlines = false;
    int QualitySettings = 0; // quality level, see platform::Graphics
    bool MotionBlur = false;
    bool StepsMoveView = true;
    int FpsRate = 30;      // frames per second
    float RenderScale = 1; // resolution of the 3D scene, relative to the screen; lower values are faster
    bool FullScreen = false;
    std::string SystemLanguage;
    bool Notifications = true;
    bool ShowCharacterIndicatorsTeammates = true;
    bool ShowCharacterIndicatorsEnemies = true;
    ControlsSettingsData ControlsSettings;
    SensitivitySettingsData SensitivitySettings{1, 0.45f, 0.16f};
};
BOOST_DESCRIBE_STRUCT(GameSettingsData, (),
                      (CountShowCustomVideo, TeammateOutlines, QualitySettings, MotionBlur, StepsMoveView, FpsRate,
                       RenderScale, FullScreen, SystemLanguage, Notifications, ShowCharacterIndicatorsTeammates,
                       ShowCharacterIndicatorsEnemies, ControlsSettings, SensitivitySettings))

class IGameSettingsProvider {
public:
    virtual ~IGameSettingsProvider() = default;
    /// Returns the settings, a single record for the whole program. Code that reads it every frame sees changes at
    /// once. Code that changes graphics settings must also update platform::Host::Graphics.
    virtual GameSettingsData& Data() = 0;
    /// Stores the settings for the next start.
    virtual void Save() = 0;
};

class ICameraSettings {
public:
    virtual ~ICameraSettings() = default;
    /// Returns the id of the camera used when a match starts.
    virtual std::string DefaultCamera() const = 0;
    virtual void SetDefaultCamera(const std::string& id) = 0;
};

struct PlayerProfileData {
    static constexpr const char* StoreKey = "PlayerProfileController.Data";

    std::string PlayerNickname;
    std::string SkinName;
    inventory::ERarity SkinRarity = inventory::ERarity::Common;
};
BOOST_DESCRIBE_STRUCT(PlayerProfileData, (), (PlayerNickname, SkinName, SkinRarity))

/// The profile of the player on this device. Changes are saved at once.
class ILocalPlayerProfileStorage {
public:
    virtual ~ILocalPlayerProfileStorage() = default;
    virtual const std::string& PlayerNickname() const = 0;
    virtual void SetPlayerNickname(const std::string& nickname) = 0;
    virtual const std::string& SkinName() const = 0;
    virtual void SetSkinName(const std::string& name) = 0;
    virtual inventory::ERarity SkinRarity() const = 0;
    virtual void SetSkinRarity(inventory::ERarity rarity) = 0;
    /// Whether the player has the nickname reserved for testers.
    virtual bool PlayerIsTester() const = 0;

    /// Raised when the skin changes. The argument is the new skin's name.
    core::Event<const std::string&> OnChangeSkin;
};

} // namespace shell
