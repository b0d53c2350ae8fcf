#pragma once

#include "platform/drawing/Atmosphere.h"

#include <string>
#include <vector>

namespace battle {

/// A lighting preset for maps.
struct ViewFilterData {
    int PresetIndex = 0; // position in the list of presets
    std::string PresetName;
    std::string IconPath; // name of an interface icon
    platform::Atmosphere::Fog FogMode = platform::Atmosphere::Fog::Exponential;
    float FogStartDistance = 0; // metres
    float FogEndDistance = 400;
    platform::Color FogColor;
    platform::Color LightColor; // of the sun
    platform::Color SkyboxColor;

    const std::string& RowId() const { return PresetName; }
    std::string Fault() const {
        return FogStartDistance >= 0 && FogEndDistance > FogStartDistance
                   ? ""
                   : "FogEndDistance: expected more than FogStartDistance";
    }
    platform::Atmosphere Atmosphere() const {
        return {FogMode, FogStartDistance, FogEndDistance, FogColor, LightColor, SkyboxColor};
    }
};
BOOST_DESCRIBE_STRUCT(ViewFilterData, (),
                      (PresetIndex, PresetName, IconPath, FogMode, FogStartDistance, FogEndDistance, FogColor,
                       LightColor, SkyboxColor))

/// The lighting presets. They are edited by hand in `data/Configs/Scenery/`, where each map names the preset it uses.
struct ViewFilterDatabase {
    static constexpr const char* ConfigName = "ViewFilters";
    static constexpr const char* ConfigKindFolder = "Scenery";

    std::vector<ViewFilterData> ViewFiltersData;

    /// Returns a preset by name. Throws if there is none.
    const ViewFilterData& GetFilterData(const std::string& name) const;
};
BOOST_DESCRIBE_STRUCT(ViewFilterDatabase, (), (ViewFiltersData))

} // namespace battle
