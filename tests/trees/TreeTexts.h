#pragma once

#include "core/Errors.h"
#include "core/config/IConfigReader.h"

#include <map>

namespace trees {

/// Tree files with contents defined by a test.
struct TreeTexts : core::IConfigReader {
    std::span<const uint8_t> GetRawData(std::string_view name, std::string_view) const override {
        const auto file = files.find(std::string(name));
        if (file == files.end()) {
            throw core::KeyNotFoundError("no such file");
        }
        const std::string& text = file->second;
        return {reinterpret_cast<const uint8_t*>(text.data()), text.size()};
    }

    std::vector<std::string> Names(std::string_view) const override { return {}; }

    std::map<std::string, std::string> files;
};

} // namespace trees
