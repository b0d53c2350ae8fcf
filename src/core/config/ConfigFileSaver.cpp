/*
 * Writes configuration records as JSON files and edits existing ones in place. ChangeConfig parses
 * the file on disk, lets Change copy in the values that differ between two serialized records,
 * prints the result through Write and passes it to SaveConfig. SaveConfig and ChangeConfig both
 * end in SaveAsTextFile, which fills a temporary file first and then renames it. The JSON is held
 * as ordered_json throughout, so members keep the order they have in the file.
 */
#include "core/config/ConfigFileSaver.h"

#include "core/Errors.h"
#include "core/logging/Logger.h"

#include <nlohmann/json.hpp>

#include <fstream>

namespace core {

using nlohmann::ordered_json;

/// Updates only the values that differ between `before` and `after`.
static void Change(ordered_json& text, const ordered_json& before, const ordered_json& after) {
    if (text.is_object() && before.is_object() && after.is_object()) {
        // Only keys of `after` are visited, so a key that is just in the file or in `before` stays
        // in the text.
        for (const auto& [key, value] : after.items()) {
            // A key that `before` lacks counts as null, so a new field with the value 5 differs
            // and is added.
            const ordered_json old = before.value(key, ordered_json());
            if (old != value) {
                Change(text[key], old, value);
            }
        }
    } else if (text.is_array() && text.size() == before.size() && text.size() == after.size()) {
        // With equal lengths, elements are compared one by one: going from [1,2,3] to [1,5,3]
        // touches only index 1. If a length differs, the whole array is replaced below.
        for (size_t index = 0; index < after.size(); ++index) {
            Change(text[index], before[index], after[index]);
        }
    } else if (before != after) {
        text = after;
    }
}

static void Write(JsonWriter& writer, const ordered_json& value) {
    if (value.is_object()) {
        writer.BeginObject();
        for (const auto& [key, member] : value.items()) {
            writer.Key(key);
            Write(writer, member);
        }
        writer.EndObject();
    } else if (value.is_array()) {
        writer.BeginArray();
        std::ranges::for_each(value, [&](const ordered_json& item) { Write(writer, item); });
        writer.EndArray();
    } else if (value.is_string()) {
        // Floats must be tested first, because is_number is also true for them and the integer
        // branch would cut 2.5 to 2.
        writer.Text(value.get<std::string>());
    } else if (value.is_number_float()) {
        writer.Number(value.get<double>());
    } else if (value.is_number()) {
        writer.Signed(value.get<int64_t>());
    } else {
        value.is_null() ? writer.Null() : writer.Bool(value.get<bool>());
    }
}

std::filesystem::path ConfigFileSaver::PathOf(const ConfigSerializeData& data) const {
    return _configSavePath / data.ConfigKindFolder / (data.ConfigName + ".json");
}

void ConfigFileSaver::SaveConfig(const ConfigSerializeData& data) const {
    if (data.Content.empty()) {
        Logger::LogWarning("No config was generated for config:{0}", data.ConfigName);
        return;
    }
    FileSystemUtility::SaveAsTextFile(data.Content, PathOf(data));
}

void ConfigFileSaver::ChangeConfig(const ConfigSerializeData& before, const ConfigSerializeData& after,
                                   std::string_view note, size_t lineDepth) const {
    // The note goes in first so that it stays at the top. If the file has its own "//" member,
    // update overwrites the note with it.
    ordered_json record{{"//", note}};
    std::ifstream file(PathOf(after));
    // The file must exist and hold valid JSON, since parse throws on empty or broken input.
    record.update(ordered_json::parse(file));
    Change(record, ordered_json::parse(before.Content), ordered_json::parse(after.Content));
    JsonWriter writer(true, EJsonStyle::Full, lineDepth);
    Write(writer, record);
    SaveConfig({writer.Take() + "\n", after.ConfigKindFolder, after.ConfigName});
}

void FileSystemUtility::SaveAsTextFile(std::string_view content, const std::filesystem::path& path,
                                       bool createDirIfMissing) {
    const std::filesystem::path folder = path.parent_path();
    // A bare file name such as "X.json" has no parent path and ends here.
    if (folder.empty()) {
        throw ArgumentError("Wrong path " + path.string() + ": directory null");
    }
    if (!std::filesystem::exists(folder)) {
        if (!createDirIfMissing) {
            throw ArgumentError(
                Format("Cannot write to {0}, directory {1} does not exist", path.string(), folder.string()));
        }
        std::filesystem::create_directories(folder);
        Logger::Log("Creating missing directory: {0}", std::filesystem::absolute(folder).string());
    }
    // The temporary file is in the same folder, so the rename doesn't cross file systems. Its
    // extension is .part, which ConsoleConfigReader::IsRecord rejects.
    const std::filesystem::path unfinished = path.string() + ".part";
    std::ofstream file(unfinished, std::ios::binary);
    file.write(content.data(), static_cast<std::streamsize>(content.size()));
    // Closing flushes the buffer, so the check below also catches errors that appear only then,
    // and the rename is not reached.
    file.close();
    if (!file) {
        throw Error("Cannot write to " + path.string());
    }
    std::filesystem::rename(unfinished, path);
    Logger::Log("File save: {0}", path.string());
}

} // namespace core
