#include "platform/host/Keyboard.h"

#include "core/text/Utf8.h"

#include <SDL.h>

namespace platform {

/// Returns the character that the keyboard layout assigns to a letter key; 0 is A, 25 is Z.
static char32_t CodePointAt(int index) {
    return static_cast<char32_t>(SDL_GetKeyFromScancode(static_cast<SDL_Scancode>(SDL_SCANCODE_A + index)));
}

constexpr char32_t LastLatin = 0x24F;

/// Whether the keyboard has a Latin layout. Checks all letter keys, because some don't have letters: Greek and Hebrew
/// layouts have punctuation there, and some French ones have dead keys.
static bool IsLatin() {
    constexpr int LetterCount = 26;
    int latin = 0;
    for (int index = 0; index < LetterCount; ++index) {
        latin += CodePointAt(index) <= LastLatin;
    }
    return latin > LetterCount / 2;
}

std::string CharacterOn(Key key) {
    constexpr char32_t ToSmall = 'a' - 'A'; // also correct for letters with accents
    const int index = static_cast<int>(key) - static_cast<int>(Key::A);
    const char32_t codePoint = CodePointAt(index);
    if (codePoint <= U' ' || codePoint > LastLatin || !IsLatin()) {
        return core::ToUtf8(U'A' + static_cast<char32_t>(index));
    }
    const bool isSmall =
        (codePoint >= U'a' && codePoint <= U'z') || (codePoint >= U'à' && codePoint <= U'þ' && codePoint != U'÷');
    return core::ToUtf8(isSmall ? codePoint - ToSmall : codePoint);
}

} // namespace platform
