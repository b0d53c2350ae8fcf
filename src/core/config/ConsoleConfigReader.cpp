/*
 * Loads a two-level folder tree into memory and serves records from there. The constructor turns
 * each subfolder into a category through ReadCategory, and later lookups go through Find and don't
 * touch the disk. A file that can't be read is stored as nullopt, so its name is still listed and
 * the error appears only when GetRawData asks for it.
 */
#include "core/config/ConsoleConfigReader.h"

#include "core/Errors.h"

#include <algorithm>
#include <fstream>

namespace core {

/// Returns the folder's entries sorted by name. The file system guarantees no order.
static std::vector<std::filesystem::path> EntriesOf(const std::filesystem::path& folder) {
    std::vector<std::filesystem::path> entries;
    for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        entries.push_back(entry.path());
    }
    std::ranges::sort(entries);
    return entries;
}

ConsoleConfigReader::ConsoleConfigReader(const std::filesystem::path& configsPath) {
    if (!std::filesystem::is_directory(configsPath)) {
        throw ArgumentError("There is no configuration folder '" + configsPath.string() + "'", "configsPath");
    }
    for (const std::filesystem::path& folder : EntriesOf(configsPath)) {
        // Files directly in the root folder belong to no category and are skipped.
        if (std::filesystem::is_directory(folder)) {
            _configsMap.Add(folder.filename().string(), ReadCategory(folder));
        }
    }
}

bool ConsoleConfigReader::IsRecord(const std::filesystem::path& file) {
    return std::filesystem::is_regular_file(file) && (file.extension() == ".json" || file.extension() == ".bytes");
}

ConsoleConfigReader::Category ConsoleConfigReader::ReadCategory(const std::filesystem::path& folder) {
    Category category;
    for (const std::filesystem::path& path : EntriesOf(folder)) {
        if (!IsRecord(path)) {
            continue;
        }
        // Records are named by stem, so X.bytes and X.json in one folder clash. The entries are
        // sorted, so the error names X.json.
        if (category.Has(path.stem().string())) {
            throw DuplicateKeyError("Duplicate file name: '" + path.string() + "'", "configsPath");
        }
        std::ifstream file(path, std::ios::binary);
        std::vector<uint8_t> bytes(std::filesystem::file_size(path));
        // False if the file didn't open or gave fewer bytes than its size. An empty file that
        // opens counts as read and yields an empty record.
        const bool isRead(file.read(reinterpret_cast<char*>(bytes.data()), static_cast<std::streamsize>(bytes.size())));
        category.Add(path.stem().string(), isRead ? std::optional(std::move(bytes)) : std::nullopt);
    }
    return category;
}

const ConsoleConfigReader::Category* ConsoleConfigReader::Find(std::string_view category) const {
    return _configsMap.Find(std::string(category.empty() ? DefaultCategory : category));
}

std::vector<std::string> ConsoleConfigReader::Names(std::string_view category) const {
    std::vector<std::string> names;
    if (const Category* records = Find(category)) {
        for (const auto& [name, record] : *records) {
            names.push_back(name);
        }
    }
    return names;
}

std::span<const uint8_t> ConsoleConfigReader::GetRawData(std::string_view name, std::string_view category) const {
    const Category* records = Find(category);
    // Null means that the category or the name is unknown, while a found nullopt means that the
    // file was unreadable. The two cases throw different errors.
    const auto* record = records ? records->Find(std::string(name)) : nullptr;
    if (!record) {
        throw KeyNotFoundError("There is no configuration record '" + RecordPath(name, category) + "'");
    }
    if (!*record) {
        throw Error("Cannot read the configuration record '" + RecordPath(name, category) + "'");
    }
    // The span views the stored bytes without copying them, so it must not outlive the reader.
    return **record;
}

// The category must already exist. A span that GetRawData returned for this record earlier must
// not be used afterwards, because it views the old bytes.
void ConsoleConfigReader::Replace(std::string_view name, std::string_view category, std::string_view text) {
    _configsMap.At(std::string(category)).Set(std::string(name), std::vector<uint8_t>(text.begin(), text.end()));
}

} // namespace core
