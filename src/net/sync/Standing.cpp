#include "net/sync/Standing.h"

#include "core/config/Json.h"

namespace net {

template <class T>
static std::string Written(const T& value) {
    core::JsonWriter writer(false, core::EJsonStyle::Sparse);
    core::JsonForm<T>::Write(writer, value);
    return writer.Take();
}

std::string StandingWriter::Changes(const match::MatchStatus& matchStatus) {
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
    tell("Teams", matchStatus.Teams);
    tell("Players", matchStatus.Players);
    tell("Places", matchStatus.Places);
    tell("GameOverType", matchStatus.GameOverType);
    tell("Winner", matchStatus.Winner);
    tell("WinningPlayers", matchStatus.WinningPlayers);
    return changes.empty() ? changes : changes + "}";
}

void ApplyStanding(match::MatchStatus& matchStatus, const std::string& text) {
    match::MatchStatus changed = matchStatus;
    const core::JsonValue root = core::ParseJson(text, "what the match stands at");
    core::JsonForm<match::MatchStatus>::Read(core::JsonNode(root, "what the match stands at"), changed,
                                             core::EJsonRead::Replace);
    matchStatus = std::move(changed);
}

} // namespace net
