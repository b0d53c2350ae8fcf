#include "platform/host/Keyboard.h"

#include "core/text/Utf8.h"

#include <SDL.h>

namespace platform {

std::string LetterOn(Key key) {
    constexpr char32_t LastLatin = 0x24F;
    constexpr char32_t ToSmall = 'a' - 'A'; // also for those with an accent
    const char32_t place = static_cast<char32_t>(key) - static_cast<char32_t>(Key::A);
    const auto letter =
        static_cast<char32_t>(SDL_GetKeyFromScancode(static_cast<SDL_Scancode>(SDL_SCANCODE_A + place)));
    if (letter <= U' ' || letter > LastLatin) {
        return core::ToUtf8(U'A' + place);
    }
    const bool isSmall = (letter >= U'a' && letter <= U'z') || (letter >= U'à' && letter <= U'þ' && letter != U'÷');
    return core::ToUtf8(isSmall ? letter - ToSmall : letter);
}

} // namespace platform
