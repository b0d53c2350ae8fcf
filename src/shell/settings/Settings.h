#pragma once

#include <boost/describe.hpp>

#include <string>

// What the player sets on this device. IGameSettingsProvider, ICameraSettings and ILocalPlayerProfileStorage keep it.

namespace shell {

enum class EFireButtonsKind { Left, Right, Both };
BOOST_DESCRIBE_ENUM(EFireButtonsKind, Left, Right, Both)
enum class EQuickMeleeAttackKind { Auto, Manual };
BOOST_DESCRIBE_ENUM(EQuickMeleeAttackKind, Auto, Manual)
enum class EMovementStickVisibilityKind { Always, Never, WhenInUse };
BOOST_DESCRIBE_ENUM(EMovementStickVisibilityKind, Always, Never, WhenInUse)

/// Degrees of look for each degree of what the device reports, by how one aims.
struct SensitivitySettingsData {
    float HipsSensitivity = 1;
    float AimingSensitivity = 1;
    float SniperAimingSensitivity = 1;

    bool operator==(const SensitivitySettingsData&) const = default;
};
BOOST_DESCRIBE_STRUCT(SensitivitySettingsData, (), (HipsSensitivity, AimingSensitivity, SniperAimingSensitivity))

class ICameraSettings {
public:
    virtual ~ICameraSettings() = default;
    /// The id of the camera that a match begins with.
    virtual std::string DefaultCamera() const = 0;
    virtual void SetDefaultCamera(const std::string& id) = 0;
};

} // namespace shell
