#include "net/sync/Standing.h"

#include "core/config/Json.h"

namespace net {

template <class T>
static std::string Written(const T& value) {
    core::JsonWriter writer(false, core::EJsonStyle::Sparse);
    core::JsonForm<T>::Write(writer, value);
    return writer.Take();
}

std::string StandingWriter::Changes(const match::MatchStanding& standing) {
    std::string changes;
    size_t index = 0;
    const auto tell = [&](const char* name, const auto& value) {
        std::string text = Written(value);
        std::string& told = _told[index++];
        if (told != text) {
            changes += (changes.empty() ? "{\"" : ",\"") + std::string(name) + "\":" + text;
            told = std::move(text);
        }
    };
    tell("Teams", standing.Teams);
    tell("Players", standing.Players);
    tell("Places", standing.Places);
    tell("GameOverType", standing.GameOverType);
    tell("Winner", standing.Winner);
    tell("WinningPlayers", standing.WinningPlayers);
    return changes.empty() ? changes : changes + "}";
}

void ApplyStanding(match::MatchStanding& standing, const std::string& text) {
    match::MatchStanding changed = standing;
    const core::JsonValue root = core::ParseJson(text, "what the match stands at");
    core::JsonForm<match::MatchStanding>::Read(core::JsonNode(root, "what the match stands at"), changed,
                                               core::EJsonRead::Replace);
    standing = std::move(changed);
}

} // namespace net
