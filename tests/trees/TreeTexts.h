#pragma once

#include "core/config/IConfigReader.h"

#include <map>

namespace trees {

/// Trees that a test writes itself.
struct TreeTexts : core::IConfigReader {
    std::span<const uint8_t> GetRawData(std::string_view name, std::string_view) const override {
        const std::string& text = files.at(std::string(name));
        return {reinterpret_cast<const uint8_t*>(text.data()), text.size()};
    }

    std::map<std::string, std::string> files;
};

} // namespace trees
