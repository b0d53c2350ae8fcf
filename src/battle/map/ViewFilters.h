#pragma once

#include "platform/drawing/Atmosphere.h"

#include <string>
#include <vector>

namespace battle {

/// A light in which maps can be seen.
struct ViewFilterData {
    int PresetIndex = 0; // its place among them
    std::string PresetName;
    std::string IconPath; // an icon of the interface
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

/// Written by hand in `data/Configs/Scenery/`, where each map names its own.
struct ViewFilterDatabase {
    static constexpr const char* ConfigName = "ViewFilters";
    static constexpr const char* ConfigKindFolder = "Scenery";

    std::vector<ViewFilterData> ViewFiltersData;

    /// An unknown preset is an error.
    const ViewFilterData& GetFilterData(const std::string& name) const;
};
BOOST_DESCRIBE_STRUCT(ViewFilterDatabase, (), (ViewFiltersData))

} // namespace battle
