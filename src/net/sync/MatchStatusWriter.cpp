#include "net/sync/MatchStatusWriter.h"

#include "core/config/Json.h"

namespace net {

template <class T>
static std::string Written(const T& value) {
    core::JsonWriter writer(false, core::EJsonStyle::Sparse);
    core::JsonTraits<T>::Write(writer, value);
    return writer.Take();
}

std::string MatchStatusWriter::Changes(const match::MatchStatus& matchStatus) {
    std::string changes;
    size_t index = 0;
    const auto write = [&](const char* name, const auto& value) {
        std::string text = Written(value);
        std::string& sent = _sent[index++];
        if (sent != text) {
            changes += (changes.empty() ? "{\"" : ",\"") + std::string(name) + "\":" + text;
            sent = std::move(text);
        }
    };
    write("Teams", matchStatus.Teams);
    write("Players", matchStatus.Players);
    write("Places", matchStatus.Places);
    write("GameOverType", matchStatus.GameOverType);
    write("Winner", matchStatus.Winner);
    write("WinningPlayers", matchStatus.WinningPlayers);
    return changes.empty() ? changes : changes + "}";
}

void ApplyMatchStatus(match::MatchStatus& matchStatus, const std::string& text) {
    match::MatchStatus changed = matchStatus;
    const core::JsonValue root = core::ParseJson(text, "the match status");
    core::JsonTraits<match::MatchStatus>::Read(core::JsonNode(root, "the match status"), changed,
                                               core::EJsonRead::Replace);
    matchStatus = std::move(changed);
}

} // namespace net
