/*
 * Translates between the names, indices and mask bits of layers. `Initialize` turns the configured
 * list into a table with one dictionary per direction, and the name lookups throw until that has
 * happened. `GetMask` builds on `NameToLayer`, while `Contains` works on bits alone and needs no
 * table.
 */
#include "core/math/LayerMaskApi.h"

#include "core/Errors.h"
#include "core/config/IConfigReader.h"
#include "core/logging/Logger.h"

namespace core {

LayerMasksSettings LayerMasksSettings::Of(std::initializer_list<LayerMaskData> named) {
    LayerMasksSettings settings;
    for (int32_t index = 0; index < 32; ++index) {
        settings._layers.push_back({index, {}});
    }
    for (const LayerMaskData& layer : named) {
        // Each layer's position equals its index here. An index outside 0 to 31 makes `at` throw,
        // and for a repeated index the last name wins.
        settings._layers.at(static_cast<size_t>(layer.index)).name = layer.name;
    }
    return settings;
}

// Compares each layer with the ones before it and describes the first repeat; an empty text means
// there is none. Blank names may repeat, since many layers can be unnamed.
std::string LayerMasksSettings::Fault() const {
    for (size_t i = 0; i < _layers.size(); ++i) {
        const LayerMaskData& layer = _layers[i];
        const auto isSame = [&](const LayerMaskData& other) {
            return other.index == layer.index || (other.name == layer.name && !detail::TrimBlanks(layer.name).empty());
        };
        if (std::find_if(_layers.begin(), _layers.begin() + static_cast<ptrdiff_t>(i), isSame) !=
            _layers.begin() + static_cast<ptrdiff_t>(i)) {
            return Format("_layers[{0}]: the layer {1} is listed twice", i, layer);
        }
    }
    return "";
}

namespace LayerMaskApi {

static constexpr int32_t SupportedLayers = 15;

namespace {

struct Table {
    Dictionary<std::string, int32_t> byName;
    Dictionary<int32_t, std::string> byIndex;
};

} // namespace

static std::unique_ptr<const Table> current;

static const Table& Current() {
    if (!current) {
        throw InvalidOperationError("The layer table has not been read yet.");
    }
    return *current;
}

void Initialize(const IConfigReader& reader) {
    const auto settings = reader.GetData<LayerMasksSettings>();
    auto table = std::make_unique<Table>();
    for (const LayerMaskData& layer : settings._layers) {
        // Unnamed layers stay out of both dictionaries, so looking one up by index throws as well.
        if (detail::TrimBlanks(layer.name).empty()) {
            continue;
        }
        table->byName.Add(layer.name, layer.index);
        table->byIndex.Add(layer.index, layer.name);
    }
    // Replaced only once the new table is complete, so that an exception above leaves the old one
    // in place. References from `LayerToName` belong to the old table and must not be kept beyond
    // this point.
    current = std::move(table);
}

int32_t NameToLayer(std::string_view name) {
    if (const int32_t* index = Current().byName.Find(std::string(name))) {
        return *index;
    }
    throw KeyNotFoundError("There is no layer '" + std::string(name) + "'.");
}

const std::string& LayerToName(int32_t index) {
    if (const std::string* name = Current().byIndex.Find(index)) {
        return *name;
    }
    throw KeyNotFoundError("There is no layer " + std::to_string(index) + ".");
}

static int32_t BitOf(int32_t layer) {
    // The mask keeps the shift within 0 to 31, and the unsigned 1 lets layer 31 use the top bit.
    return static_cast<int32_t>(1u << (layer & 31));
}

int32_t GetMask(std::initializer_list<std::string_view> layerNames) {
    int32_t mask = 0;
    for (const std::string_view name : layerNames) {
        const int32_t layer = NameToLayer(name);
        if (layer >= SupportedLayers) {
            // Only logs: the layer still gets its bit below. The text repeats the limit from
            // `SupportedLayers`, so change both together.
            Logger::LogError("Layer {0} with {1} index. Only 0-14 layers supported for Bullet !", name, layer);
        }
        mask |= BitOf(layer);
    }
    return mask;
}

bool Contains(int32_t layer, int32_t mask) {
    // Compares with 0 instead of testing for a positive number, because the bit of layer 31 makes
    // the result negative.
    return (mask & BitOf(layer)) != 0;
}

} // namespace LayerMaskApi
} // namespace core
