#include "platform/host/Keyboard.h"

#include "core/text/Utf8.h"

#include <SDL.h>

namespace platform {

/// Returns the character that is typed by the key at this distance from A.
static char32_t WrittenAt(int index) {
    return static_cast<char32_t>(SDL_GetKeyFromScancode(static_cast<SDL_Scancode>(SDL_SCANCODE_A + index)));
}

constexpr char32_t LastLatin = 0x24F;

/// Whether the keyboard has a Latin layout. Checks all letter keys, because some don't have letters: Greek and Hebrew
/// layouts have punctuation there, and some French ones have dead keys.
static bool IsLatin() {
    constexpr int Letters = 26;
    int latin = 0;
    for (int index = 0; index < Letters; ++index) {
        latin += WrittenAt(index) <= LastLatin;
    }
    return latin > Letters / 2;
}

std::string LetterOn(Key key) {
    constexpr char32_t ToSmall = 'a' - 'A'; // also correct for letters with accents
    const int index = static_cast<int>(key) - static_cast<int>(Key::A);
    const char32_t letter = WrittenAt(index);
    if (letter <= U' ' || letter > LastLatin || !IsLatin()) {
        return core::ToUtf8(U'A' + static_cast<char32_t>(index));
    }
    const bool isSmall = (letter >= U'a' && letter <= U'z') || (letter >= U'à' && letter <= U'þ' && letter != U'÷');
    return core::ToUtf8(isSmall ? letter - ToSmall : letter);
}

} // namespace platform
