#pragma once

#include "core/config/IConfigReader.h"
#include "core/container/Implements.h"

#include <filesystem>
#include <optional>
#include <vector>

namespace core {

/// Reads records from a folder with one subfolder per category and one file per record. Loads everything at once, so it
/// never sees later changes to the folder, and no record name can reach files outside it. If a file can't be read,
/// requests for its record throw an error.
class ConsoleConfigReader final : public Implements<IConfigReader> {
public:
    explicit ConsoleConfigReader(const std::filesystem::path& configsPath);
    /// Whether a file can be a record. Backup copies, e.g. X.json~ or X.bak, can't.
    static bool IsRecord(const std::filesystem::path& file);

    std::span<const uint8_t> GetRawData(std::string_view name, std::string_view category = {}) const override;
    std::vector<std::string> Names(std::string_view category = {}) const override;
    /// Replaces a record in memory. Its file stays as it is.
    void Replace(std::string_view name, std::string_view category, std::string_view text);

private:
    using Category = Dictionary<std::string, std::optional<std::vector<uint8_t>>>; // nullopt: the file is unreadable

    static Category ReadCategory(const std::filesystem::path& folder);
    /// Returns null if the category doesn't exist.
    const Category* Find(std::string_view category) const;

    Dictionary<std::string, Category> _configsMap;
};

} // namespace core
