#pragma once

#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace core {

/// What the game can say, in each of its languages, and which of them it speaks. A language is a file of lines
/// "key = text" in data/Languages, and is called as the file; "\n" begins a new line, "#" a line that is left out.
class Languages {
public:
    static constexpr const char* English = "English";
    /// The language for testers: English texts, a third longer and in brackets. Shows what is no key yet, and what has
    /// no room.
    static constexpr const char* MadeUp = "MadeUp";

    /// The languages that all words go by. For the main thread.
    static Languages& Shared();

    explicit Languages(const std::filesystem::path& folder);

    /// The languages that players are offered.
    std::vector<std::string> Names() const;
    const std::string& Current() const { return _current->first; }
    /// Speaks a language, or English where it is unknown.
    void SetLanguage(const std::string& language);
    /// The version is another number after each change of the language.
    int Version() const { return _version; }

    /// Whether there is a text of that key at all.
    bool Has(std::string_view key) const;
    /// What the language lacks is said in English; what English lacks too, by its key.
    std::string_view Find(std::string_view key) const;
    std::vector<std::string> KeysOf(const std::string& language) const;
    /// What a language lacks beside English, has too much or inserts otherwise, a line each.
    std::vector<std::string> FindMistakes(const std::string& language) const;

private:
    using Table = std::map<std::string, std::string, std::less<>>;

    static Table Read(const std::filesystem::path& file);

    std::map<std::string, Table> _tables;
    std::map<std::string, Table>::const_iterator _current;
    int _version = 0;
    mutable std::set<std::string, std::less<>> _missed; // each is logged once
};

} // namespace core
