#include "net/replays/JsonStreamReader.h"

#include "core/Errors.h"
#include "core/text/Format.h"

namespace net {

void JsonStreamReader::Fail(const std::string& reason) const {
    throw core::FormatError(core::Format("'{0}' is not a valid recording: {1}.", _name, reason));
}

int JsonStreamReader::Peek() {
    int letter = _text.sgetc();
    while (letter == ' ' || letter == '\n' || letter == '\r' || letter == '\t') {
        letter = _text.snextc();
    }
    return letter;
}

char JsonStreamReader::Take() {
    const int letter = _text.sbumpc();
    if (letter == std::char_traits<char>::eof()) {
        Fail("unexpected end of file");
    }
    return static_cast<char>(letter);
}

void JsonStreamReader::Enter(char bracket) {
    Peek();
    if (Take() != bracket) {
        Fail(std::string("a '") + bracket + "' is missing");
    }
}

bool JsonStreamReader::HasMore(char end) {
    if (Peek() == ',') {
        Take();
    }
    if (Peek() != end) {
        return true;
    }
    Take();
    return false;
}

bool JsonStreamReader::HasItem() {
    return HasMore(']');
}

std::optional<std::string> JsonStreamReader::NextKey() {
    if (!HasMore('}')) {
        return {};
    }
    std::string key = Value();
    Enter(':');
    return key.size() < 2 ? key : key.substr(1, key.size() - 2);
}

std::string JsonStreamReader::Value() {
    std::string value;
    std::string open; // the closing brackets that are still missing
    Peek();
    do {
        const int next = _text.sgetc();
        if (open.empty() && !value.empty() && (next == ',' || next == '}' || next == ']')) {
            break; // the end of a number, true, false or null
        }
        const char letter = Take();
        value += letter;
        if (letter == '"') {
            AppendText(value);
        }
        if (letter == '{' || letter == '[') {
            open += letter == '{' ? '}' : ']';
        } else if (letter == '}' || letter == ']') {
            if (!open.ends_with(letter)) {
                _isDamaged = true;
                Fail("a bracket is missing");
            }
            open.pop_back();
        }
    } while (!open.empty() || (value.back() != '"' && value.back() != '}' && value.back() != ']'));
    return value;
}

void JsonStreamReader::AppendText(std::string& value) {
    for (char letter = Take();; letter = Take()) {
        value += letter;
        if (letter == '"') {
            return;
        }
        if (letter == '\\') {
            value += Take();
        }
    }
}

} // namespace net
