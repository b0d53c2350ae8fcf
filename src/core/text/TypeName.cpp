/*
 * Cuts a type's name out of the function signature held by its TypeKey, and turns it into dotted
 * form without anonymous namespaces.
 */
#include "core/text/TypeName.h"

namespace core {

std::string TypeName(TypeKey type) {
    // "... [with T = players::Player]" (g++) or "... [T = players::Player]" (clang)
    std::string_view raw = type->signature;
    raw = raw.substr(raw.find("T = ") + 4);
    raw.remove_suffix(1);

    std::string name;
    for (size_t i = 0; i < raw.size(); ++i) {
        // Skips these before looking for "::", so "a::(anonymous namespace)::B" gives "a.B".
        for (const std::string_view unnamed : {"{anonymous}::", "(anonymous namespace)::"}) {
            if (raw.substr(i).starts_with(unnamed)) {
                i += unnamed.size();
            }
        }
        if (raw.substr(i, 2) == "::") {
            name += '.';
            ++i;
        } else {
            name += raw[i];
        }
    }
    return name;
}

} // namespace core
