#include "core/text/Format.h"
#include "net/protocol/MatchRecords.h"

namespace net {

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
