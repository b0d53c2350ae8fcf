#pragma once

#include <boost/describe.hpp>

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

namespace core {

class IConfigReader;

struct LayerMaskData {
    int32_t index = 0;
    std::string name;

    std::string ToText() const { return name + ":" + std::to_string(index); }
};
BOOST_DESCRIBE_STRUCT(LayerMaskData, (), (index, name))

/// The record "LayerMasksSettings".
struct LayerMasksSettings {
    static constexpr const char* ConfigName = "LayerMasksSettings";

    /// All 32 layers in order, of which those have names.
    static LayerMasksSettings Of(std::initializer_list<LayerMaskData> named);

    std::vector<LayerMaskData> _layers;

    std::string Fault() const;
};
BOOST_DESCRIBE_STRUCT(LayerMasksSettings, (), (_layers))

/// The names of the physics layers, one table for the whole process. For the main thread only.
namespace LayerMaskApi {

/// Reads the table; after an error the earlier one stays. Everything else needs it to have run.
void Initialize(const IConfigReader& reader);

/// An unknown name or number is a KeyNotFoundError.
int32_t NameToLayer(std::string_view name);
const std::string& LayerToName(int32_t index);

/// The bits of the layers: GetMask({"Player", "Default"}). Collisions know the layers 0 to 14 only.
int32_t GetMask(std::initializer_list<std::string_view> layerNames);
bool Contains(int32_t layer, int32_t mask);

} // namespace LayerMaskApi
} // namespace core
