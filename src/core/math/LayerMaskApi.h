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

/// The names of the physics layers, from the configuration.
struct LayerMasksSettings {
    static constexpr const char* ConfigName = "LayerMasksSettings";

    /// Creates all 32 layers in order, with names for the given ones.
    static LayerMasksSettings Of(std::initializer_list<LayerMaskData> named);

    std::vector<LayerMaskData> _layers;

    std::string Fault() const;
};
BOOST_DESCRIBE_STRUCT(LayerMasksSettings, (), (_layers))

/// The names of the physics layers, shared by the whole process. Main thread only.
namespace LayerMaskApi {

/// Reads the names of the layers. Must be called before any other function here. If it throws, the earlier names stay
/// valid.
void Initialize(const IConfigReader& reader);

/// Both throw a KeyNotFoundError if the layer is unknown.
int32_t NameToLayer(std::string_view name);
const std::string& LayerToName(int32_t index);

/// Returns the bits of the layers: GetMask({"Player", "Default"}). Collisions only support layers 0 to 14.
int32_t GetMask(std::initializer_list<std::string_view> layerNames);
bool Contains(int32_t layer, int32_t mask);

} // namespace LayerMaskApi
} // namespace core
