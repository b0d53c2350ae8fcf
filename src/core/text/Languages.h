#pragma once

#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace core {

/// The game's text in every language, and the current language. Each language has a file in data/Languages with lines
/// like "key = text"; the file is named after the language. Write "\n" for a line break, and start comments with "#".
class Languages {
public:
    static constexpr const char* English = "English";
    /// A test language: the English text in brackets, and a third longer. Reveals text that isn't translatable yet, and
    /// controls that are too small for longer text.
    static constexpr const char* MadeUp = "MadeUp";

    /// The instance that the whole game uses. Main thread only.
    static Languages& Shared();

    explicit Languages(const std::filesystem::path& folder);

    /// Returns the languages that players can choose.
    std::vector<std::string> Names() const;
    const std::string& Current() const { return _current->first; }
    /// Changes the language; falls back to English if it is unknown.
    void SetLanguage(const std::string& language);
    /// A number that changes whenever the language is set, so that callers can detect the change.
    int Version() const { return _version; }

    /// Whether the current language or English has text for this key.
    bool Has(std::string_view key) const;
    /// Returns the text for the key in the current language, or in English if it isn't translated. If English lacks it
    /// too, logs an error and returns the key.
    std::string_view Find(std::string_view key) const;
    std::vector<std::string> KeysOf(const std::string& language) const;
    /// Returns a message for each key that is missing from the language or from English, or whose placeholders differ
    /// from the English ones.
    std::vector<std::string> FindMistakes(const std::string& language) const;

private:
    using Table = std::map<std::string, std::string, std::less<>>;

    static Table Read(const std::filesystem::path& file);

    std::map<std::string, Table> _tables;
    std::map<std::string, Table>::const_iterator _current;
    int _version = 0;
    mutable std::set<std::string, std::less<>> _missed; // logged keys, so that each is logged only once
};

} // namespace core
