/*
 * Loads one table of keys and texts per language file and looks texts up in them. The constructor
 * reads the files, derives the MadeUp table from the English one and starts with English. Find
 * tries the current language, English and the built-in number formats in that order, and
 * SetLanguage only moves an iterator to another table. The tables don't change after construction,
 * which keeps that iterator and the views of their texts valid.
 */
#include "core/text/Languages.h"

#include "core/Errors.h"
#include "core/config/DataFolder.h"
#include "core/logging/Logger.h"
#include "core/text/SimilarNames.h"

#include <algorithm>
#include <cctype>
#include <fstream>

namespace core {

namespace {

/// Puts the text in brackets and makes it a third longer. Text without letters stays as it is, and so do placeholders
/// and markup.
std::string PseudoLocalized(const std::string& text) {
    if (std::ranges::none_of(text, [](unsigned char character) { return std::isalpha(character); })) {
        return text; // only symbols or digits
    }
    constexpr std::string_view Padding =
        " lorem ipsum dolor sit amet consectetur adipiscing elit sed do eiusmod tempor";
    // Rounds the third up: "Hello" has 5 bytes, gets (5 + 2) / 3 = 2 more and becomes "[Hello l]".
    // The padding has 77 characters, so texts over 231 bytes are padded by less than a third.
    return "[" + text + std::string(Padding.substr(0, (text.size() + 2) / 3)) + "]";
}

std::string WithLineBreaks(std::string_view text) {
    std::string result;
    for (size_t i = 0; i < text.size(); ++i) {
        const bool isLineBreak = text.substr(i, 2) == "\\n";
        result += isLineBreak ? '\n' : text[i];
        i += isLineBreak;
    }
    return result;
}

/// Returns the placeholders in the text, such as "{seconds}", sorted, because their order differs between languages.
std::multiset<std::string_view> PlaceholdersOf(std::string_view text) {
    // Keeps duplicates, so a placeholder used twice in one language and once in another counts as
    // a difference. The views point into the text passed in.
    std::multiset<std::string_view> placeholders;
    for (size_t open = text.find('{'); open != text.npos; open = text.find('{', open + 1)) {
        if (const size_t close = text.find('}', open); close != text.npos) {
            placeholders.insert(text.substr(open, close + 1 - open));
        }
    }
    return placeholders;
}

} // namespace

Languages& Languages::Shared() {
    static Languages languages(DataPath("Languages"));
    return languages;
}

Languages::Languages(const std::filesystem::path& folder) {
    for (const auto& file : std::filesystem::directory_iterator(folder)) {
        if (file.path().extension() == ".txt") {
            _tables.emplace(file.path().stem(), Read(file));
        }
    }
    // Indexing creates an empty table if a language has no file, so later lookups of English can't
    // fail. Adding a table to the map doesn't move the others, so the reference stays valid.
    Table& madeUp = _tables[MadeUp];
    for (const auto& [key, text] : _tables[English]) {
        // A number format such as "{number}%" contains letters and would get brackets, so these
        // keys keep the English text.
        madeUp.emplace(key, key.starts_with("Numbers/") ? text : PseudoLocalized(text));
    }
    _current = _tables.find(English);
}

Languages::Table Languages::Read(const std::filesystem::path& file) {
    constexpr std::string_view Separator = " = ";
    constexpr std::string_view ByteOrderMark = "\xEF\xBB\xBF";
    Table texts;
    std::ifstream lines(file);
    for (std::string line; std::getline(lines, line);) {
        // The byte order mark and the carriage return must go before the check for blank lines and
        // comments, which would otherwise miss them.
        if (line.starts_with(ByteOrderMark)) {
            line.erase(0, ByteOrderMark.size());
        }
        if (line.ends_with('\r')) { // Windows line end
            line.pop_back();
        }
        if (line.empty() || line.starts_with('#')) {
            continue;
        }
        // Splits at the first separator, so the text may contain " = " itself: "A = B = C" gives
        // the key "A" and the text "B = C".
        const size_t end = line.find(Separator);
        if (end == std::string::npos ||
            !texts.emplace(line.substr(0, end), WithLineBreaks(std::string_view(line).substr(end + Separator.size())))
                 .second) {
            throw FormatError(Format("{0}: line without a text, or with a duplicate key: {1}", file.string(), line));
        }
    }
    return texts;
}

std::vector<std::string> Languages::Names() const {
    std::vector<std::string> names;
    for (const auto& [name, texts] : _tables) {
        if (name != MadeUp) {
            names.push_back(name);
        }
    }
    return names;
}

void Languages::SetLanguage(const std::string& language) {
    const auto known = _tables.find(language);
    _current = known == _tables.end() ? _tables.find(English) : known;
    // Goes up even if the language stays the same.
    ++_version;
}

// Ignores the built-in number formats, so it can return false for a key that Find has a text for.
bool Languages::Has(std::string_view key) const {
    return _current->second.contains(key) || _tables.at(English).contains(key);
}

std::string_view Languages::Find(std::string_view key) const {
    static const Table numberFormats{
        {"Numbers/Point", "."}, {"Numbers/Thousands", ","}, {"Numbers/Percent", "{number}%"}};
    for (const Table* table : {&_current->second, &_tables.at(English), &numberFormats}) {
        if (const auto found = table->find(key); found != table->end()) {
            return found->second;
        }
    }
    if (_missed.emplace(key).second) {
        Logger::LogError("No language has a text for {0}", key);
    }
    // This view points to the caller's own characters, not into a table, so it lasts only as long
    // as they do.
    return key;
}

// Throws std::out_of_range for an unknown language, whereas SetLanguage falls back to English.
std::vector<std::string> Languages::KeysOf(const std::string& language) const {
    std::vector<std::string> keys;
    for (const auto& [key, text] : _tables.at(language)) {
        keys.push_back(key);
    }
    return keys;
}

std::vector<std::string> Languages::FindMistakes(const std::string& language) const {
    std::vector<std::string> mistakes;
    const Table& english = _tables.at(English);
    const Table& texts = _tables.at(language);
    for (const auto& [key, text] : english) {
        const auto own = texts.find(key);
        if (own == texts.end()) {
            mistakes.push_back(Format("there is no text for '{0}'", key));
        } else if (PlaceholdersOf(own->second) != PlaceholdersOf(text)) {
            mistakes.push_back(Format("'{0}' has other placeholders than in English: {1}", key, text));
        }
    }
    // The suggestions use views into these strings, so the vector must outlive the loop.
    const std::vector<std::string> known = KeysOf(English);
    for (const auto& [key, text] : texts) {
        if (!english.contains(key)) {
            mistakes.push_back(
                Format("English has no '{0}'{1}", key, SuggestSimilarName(key, {known.begin(), known.end()})));
        }
    }
    return mistakes;
}

} // namespace core
