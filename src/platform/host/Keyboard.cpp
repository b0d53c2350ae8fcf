#include "platform/host/Keyboard.h"

#include "core/text/Utf8.h"

#include <SDL.h>

namespace platform {

/// What a keyboard writes with the key that is so many places behind A.
static char32_t WrittenAt(int place) {
    return static_cast<char32_t>(SDL_GetKeyFromScancode(static_cast<SDL_Scancode>(SDL_SCANCODE_A + place)));
}

/// Whether a keyboard has Latin letters alone. Greek and Hebrew ones also have punctuation where those have letters.
static bool IsLatin() {
    constexpr char32_t LastLatin = 0x24F;
    constexpr int Letters = 26;
    int place = 0;
    while (place < Letters && WrittenAt(place) <= LastLatin) {
        ++place;
    }
    return place == Letters;
}

std::string LetterOn(Key key) {
    constexpr char32_t ToSmall = 'a' - 'A'; // also for those with an accent
    const int place = static_cast<int>(key) - static_cast<int>(Key::A);
    const char32_t letter = WrittenAt(place);
    if (letter <= U' ' || !IsLatin()) {
        return core::ToUtf8(U'A' + static_cast<char32_t>(place));
    }
    const bool isSmall = (letter >= U'a' && letter <= U'z') || (letter >= U'à' && letter <= U'þ' && letter != U'÷');
    return core::ToUtf8(isSmall ? letter - ToSmall : letter);
}

} // namespace platform
