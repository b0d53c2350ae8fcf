/*
 * Compares the fields, enumerators and keys of the stored records with a list kept in a text file,
 * so that a change to the stored structure fails a test. Shape walks the described types
 * recursively and turns what it finds into lines of text, beginning at the six types that the test
 * names. KeysInSource collects the keys a second time by searching the source code, which reveals
 * a record that the walk doesn't reach.
 */
#include "core/config/DataFolder.h"
#include "menu/badges/NotificationSystem.h"
#include "meta/FirstStart.h"
#include "meta/results/MatchEarnings.h"
#include "net/session/ReconnectTicket.h"
#include "shell/saves/PlayerData.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <set>

namespace app {

namespace {

template <class T>
struct Kind {};

/// The structure of all data that is stored for players.
struct Shape {
    std::set<std::string> lines; // "PlayerLevelModel.Level: number", "ERarity.Common = 1"
    std::set<std::string> keys;  // keys of the stored records

    template <class T>
    void Add(std::string place, Kind<T>) {
        using namespace boost::describe;
        if constexpr (std::is_enum_v<T>) {
            const std::string type(core::ShortTypeName<T>());
            lines.insert(place + ": " + type);
            boost::mp11::mp_for_each<describe_enumerators<T>>([&](auto word) {
                lines.insert(core::Format("{0}.{1} = {2}", type, word.name, static_cast<int64_t>(word.value)));
            });
        } else if constexpr (std::is_arithmetic_v<T>) {
            lines.insert(place + (std::is_same_v<T, bool> ? ": flag" : ": number"));
        } else if constexpr (std::is_same_v<T, std::string>) {
            lines.insert(place + ": text");
        } else {
            // A nested record becomes one line in its parent and then starts over at its own key.
            // With the place "A.B" and the key "C", this adds "A.B: C" and continues with lines
            // such as "C.Level: number", so a record with several parents is listed once.
            if constexpr (requires { T::StoreKey; }) {
                if (!place.empty()) {
                    lines.insert(place + ": " + T::StoreKey);
                }
                place = T::StoreKey;
                keys.insert(place);
            }
            // Private and inherited fields count too. The recursion ends at enums, numbers and
            // text, so other types must be described for Boost and must not contain themselves.
            boost::mp11::mp_for_each<describe_members<T, mod_any_access | mod_inherited>>([&](auto field) {
                using Field = std::remove_cvref_t<decltype(std::declval<T&>().*field.pointer)>;
                Add(place + "." + field.name, Kind<Field>());
            });
        }
    }
    template <class T>
    void Add(const std::string& place, Kind<std::optional<T>>) {
        Add(place, Kind<T>());
    }
    template <class T>
    void Add(const std::string& place, Kind<std::vector<T>>) {
        // The brackets distinguish a list from a single value: a vector of numbers at "A.B" gives
        // "A.B[]: number".
        Add(place + "[]", Kind<T>());
    }
    template <class K, class V, class H>
    void Add(const std::string& place, Kind<core::Dictionary<K, V, H>>) {
        Add(place + "{}", Kind<V>());
    }
};

std::set<std::string> KeysInSource() {
    std::set<std::string> keys;
    // The raw string needs the delimiter x, because the pattern itself contains a parenthesis
    // followed by a quotation mark.
    const std::regex expression(R"x(StoreKey = "([^"]+)")x");
    for (const auto& file : std::filesystem::recursive_directory_iterator(core::DataPath("../src"))) {
        if (file.path().extension() == ".h" || file.path().extension() == ".cpp") {
            std::ifstream stream(file.path());
            const std::string code{std::istreambuf_iterator<char>(stream), {}};
            keys.insert(std::sregex_token_iterator(code.begin(), code.end(), expression, 1),
                        std::sregex_token_iterator());
        }
    }
    return keys;
}

} // namespace

// Renaming a field would silently delete what players have stored in it.
TEST(StoredRecords, KeepAllFields) {
    Shape shape;
    shape.Add("SavedGame", Kind<shell::PlayerData>());
    shape.Add("", Kind<meta::InventoryData>());
    shape.Add("", Kind<meta::LegacyPlayerProgressData>());
    shape.Add("", Kind<meta::UnpaidEarnings>());
    shape.Add("", Kind<menu::NotificationsCache::Cache>());
    shape.Add("", Kind<net::ReconnectTicket>());
    EXPECT_EQ(shape.keys, KeysInSource()) << "a record is missing from shell/saves/PlayerData.h";

    std::ifstream file(core::DataPath("../tests/app/StoredRecords.txt"));
    std::set<std::string> known;
    for (std::string line; std::getline(file, line);) {
        known.insert(line);
        EXPECT_TRUE(shape.lines.contains(line))
            << line
            << "\nis gone, and with it what players had stored there. Add new fields and values, but keep the old.";
    }
    // If the list can't be opened, known stays empty and each line is reported here as new.
    for (const std::string& line : shape.lines) {
        EXPECT_TRUE(known.contains(line)) << line << "\nis new: add this line to tests/app/StoredRecords.txt.";
    }
}

} // namespace app
