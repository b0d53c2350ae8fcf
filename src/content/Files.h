#pragma once

#include "content/maps/Maps.h"
#include "core/config/ConfigFileSaver.h"
#include "core/config/TypeMapBuilder.h"

#include <cstdint>
#include <filesystem>
#include <map>
#include <string>
#include <vector>

namespace content {

/// The game's configuration files, by their path below `data/Configs`.
using Files = std::map<std::string, std::vector<uint8_t>>;

struct GeneratedRecord {
    core::ConfigSerializeData Data;
    const core::TypeInfo& Type;
};

/// Returns the records that are defined by the tables in the source code and by these maps.
std::vector<GeneratedRecord> MakeRecords(const std::vector<Map>& maps = Maps());
/// Returns all generated files. `stored` are the existing files, which supply the walls of maps that were edited by
/// hand.
Files MakeFiles(const Files& stored);

/// Whether a file begins with a note, such as {"//": "longer matches for the fair", ...}. Such a file was edited by
/// hand and is never overwritten.
bool IsEditedByHand(const std::vector<uint8_t>& file);

struct WrittenFiles {
    std::vector<std::string> changed; // paths below the folder
    std::filesystem::path copies;     // folder with the previous versions; empty if nothing was copied
};
/// Writes these files into the folder, and removes all other records from the same subfolders, except those edited by
/// hand. Copies the previous versions to a new subfolder of `replaced`, unless that is empty.
WrittenFiles WriteFiles(const Files& files, const std::filesystem::path& folder,
                        const std::filesystem::path& replaced = {});
/// Returns the records in the folder.
Files ReadFiles(const std::filesystem::path& folder);

} // namespace content
