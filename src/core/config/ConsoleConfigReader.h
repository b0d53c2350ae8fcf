#pragma once

#include "core/config/IConfigReader.h"
#include "core/container/Implements.h"

#include <filesystem>
#include <vector>

namespace core {

/// Reads a folder whose sub-folders are the categories and their files the records. Everything is loaded at once, so
/// later changes of the folder are not seen, and no name can lead out of it.
class ConsoleConfigReader final : public Implements<IConfigReader> {
public:
    explicit ConsoleConfigReader(const std::filesystem::path& configsPath);

    std::span<const uint8_t> GetRawData(std::string_view name, std::string_view category = {}) const override;
    std::vector<std::string> Names(std::string_view category = {}) const override;

private:
    using Category = Dictionary<std::string, std::vector<uint8_t>>;

    static Category ReadCategory(const std::filesystem::path& folder);
    /// Null when there is none.
    const Category* Find(std::string_view category) const;

    Dictionary<std::string, Category> _configsMap;
};

} // namespace core
