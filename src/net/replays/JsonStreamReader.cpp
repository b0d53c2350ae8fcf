/*
 * Walks through JSON text directly on the stream buffer, without building a tree. Enter, NextKey
 * and HasItem consume the structure around the values, and Value copies one complete value as raw
 * text. Only brackets, strings and the end of the text are tracked, so other syntax errors pass
 * through to whoever parses the value.
 */
#include "net/replays/JsonStreamReader.h"

#include "core/Errors.h"
#include "core/text/Format.h"

namespace net {

void JsonStreamReader::Fail(const std::string& reason) const {
    throw core::FormatError(core::Format("'{0}' is not a valid recording: {1}.", _name, reason));
}

int JsonStreamReader::Peek() {
    int character = _text.sgetc();
    while (character == ' ' || character == '\n' || character == '\r' || character == '\t') {
        character = _text.snextc();
    }
    return character;
}

char JsonStreamReader::Take() {
    const int character = _text.sbumpc();
    if (character == std::char_traits<char>::eof()) {
        Fail("unexpected end of file");
    }
    return static_cast<char>(character);
}

void JsonStreamReader::Enter(char bracket) {
    Peek();
    if (Take() != bracket) {
        Fail(std::string("a '") + bracket + "' is missing");
    }
}

// The comma is optional, so the same call works before the first item and between later ones. The
// closing bracket is consumed only when the result is false.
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
    // Removes the quotes; escape sequences in the key stay as written.
    return key.size() < 2 ? key : key.substr(1, key.size() - 2);
}

std::string JsonStreamReader::Value() {
    std::string value;
    std::string open; // the closing brackets that are still missing
    Peek();
    do {
        const int next = _text.sgetc();
        // A number has no closing character of its own, so the next one is checked before it is
        // taken. In 12} the value is 12, and the bracket stays for HasMore.
        if (open.empty() && !value.empty() && (next == ',' || next == '}' || next == ']')) {
            break; // the end of a number, true, false or null
        }
        const char character = Take();
        value += character;
        if (character == '"') {
            AppendText(value);
        }
        if (character == '{' || character == '[') {
            open += character == '{' ? '}' : ']';
        } else if (character == '}' || character == ']') {
            // Also fails if no bracket is open. The flag outlasts the exception, so IsTruncated
            // can report the damage afterwards.
            if (!open.ends_with(character)) {
                _isDamaged = true;
                Fail("a bracket is missing");
            }
            open.pop_back();
        }
    } while (!open.empty() || (value.back() != '"' && value.back() != '}' && value.back() != ']'));
    return value;
}

void JsonStreamReader::AppendText(std::string& value) {
    for (char character = Take();; character = Take()) {
        value += character;
        if (character == '"') {
            return;
        }
        // Takes the escaped character at once, so that an escaped quote doesn't end the string.
        if (character == '\\') {
            value += Take();
        }
    }
}

} // namespace net
