#include "battle/cameras/CameraSettings.h"
#include "battle/input/ControlsSettings.h"
#include "battle/map/ViewFilters.h"
#include "battle/players/HealthLevels.h"
#include "core/config/Json.h"
#include "match/GameSettings.h"
#include "match/MatchRules.h"
#include "physics/binding/PhysViewSync.h"

#include <gtest/gtest.h>

namespace battle {

/// Returns the error message for a file with this content.
template <class T>
static std::string FaultOf(std::string_view text) {
    try {
        core::FromJson<T>(text, "File");
    } catch (const core::Error& error) {
        return error.what();
    }
    return "";
}

TEST(InvalidSettings, AreReportedWithTheNameOfTheField) {
    using ViewSync = physics::PhysViewSync::Settings;
    const std::pair<std::string, const char*> faults[] = {
        {FaultOf<ViewSync>(R"({"LerpPower": 1.5})"), "LerpPower"}, // bodies would drift away from their positions
        {FaultOf<ViewFilterData>(R"({"FogEndDistance": 0})"), "FogEndDistance"}, // fog would hide everything
        // The world would be upside down.
        {FaultOf<CameraLenses>(R"({"Lenses": [{"FieldOfView": -1}]})"), "FieldOfView"},
        {FaultOf<DeathCameraSettings>(R"({"_playerBodyTime": -2})"), "_playerBodyTime"},
        {FaultOf<LocalPlayerHealthLevelSettings>(R"({"CriticalHealthPercent": 60})"), "CriticalHealthPercent"},
        {FaultOf<PlayerControlsSettings>(R"({"AimingSensitivity": {"x": 0, "y": 5}})"), "AimingSensitivity"},
        {FaultOf<ViewFilterData>(R"({"FogColor": {"r": 1.2}})"), "FogColor"},
        {FaultOf<match::TutorialSettings>(R"({"CommonSettings": {"PlayersTeamSettings": {"TeamSize": -1}}})"),
         "TeamSize"},
        // Without this field, a match would have no other players.
        {FaultOf<match::GameSettings>("{}"), "_gameModesConfig"},
    };
    for (const auto& [fault, field] : faults) {
        EXPECT_NE(fault.find(field), std::string::npos) << field << ": " << fault;
    }
}

} // namespace battle
