#include "core/text/Format.h"
#include "net/protocol/MatchRecords.h"

#include <random>

namespace net {

uint64_t SeededHash::Seed() {
    static const uint64_t seed = [] {
        std::random_device random;
        // Odd, because an even seed would give different keys the same hash.
        return static_cast<uint64_t>(random()) << 32 | random() | 1;
    }();
    return seed;
}

size_t SeededHash::operator()(const std::string& key) const {
    const uint64_t seed = Seed();
    uint64_t hash = key.size();
    for (const char character : key) {
        hash = (hash + static_cast<uint8_t>(character)) * seed;
    }
    return hash;
}

std::string BaseMessageDto::Name() const {
    const std::string name = core::TypeName(_type);
    return name.substr(name.rfind('.') + 1);
}

std::string Vector2Dto::ToText() const {
    return core::Format("V2: ({0:F}, {1:F})", X, Y);
}

std::string Vector3Dto::ToText() const {
    return core::Format("Vector3: ( {0:F}, {1:F}, {2:F} )", X, Y, Z);
}

std::string PlayerInputDto::ToText() const {
    std::string text = "PlayerInputDto. ";
    const auto add = [&](std::string_view pattern, const auto& value) {
        if (value) {
            text += core::Format(pattern, *value);
        }
    };
    add("Command: {0}. ", InputCommand);
    add("Arg: {0}. ", InputCommandArg);
    add("Move: {0}. ", MoveInput);
    add("Look: {0}. ", LookInput);
    return text;
}

} // namespace net
