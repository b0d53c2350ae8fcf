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

/// The configuration files of the game by their path below its folder, which is `data/Configs`.
using Files = std::map<std::string, std::vector<uint8_t>>;

struct GeneratedRecord {
    core::ConfigSerializeData Data;
    const core::TypeInfo& Type;
};

/// What the tables of the source say, and these maps.
std::vector<GeneratedRecord> MakeRecords(const std::vector<Map>& maps = Maps());
/// All files. Of what is stored, the walls of maps count that are kept by hand.
Files MakeFiles(const Files& stored);

/// Whether a file begins with a note, as {"//": "longer matches for the fair", ...}: then it was changed by hand, and
/// stays so.
bool IsEditedByHand(const std::vector<uint8_t>& file);

/// Makes the folder hold these files, and no others beside them in its subfolders, but for those that are kept by hand.
/// Returns the paths that changed. What stood there before goes to `replaced`, if that has a name.
std::vector<std::string> WriteFiles(const Files& files, const std::filesystem::path& folder,
                                    const std::filesystem::path& replaced = {});
/// What lies in the folder.
Files ReadFiles(const std::filesystem::path& folder);

} // namespace content
