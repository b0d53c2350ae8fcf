#pragma once

#include "platform/host/Host.h"

#include <span>
#include <string_view>

namespace gallery {

/// Shows one thing that the engine layer can do, so that whoever builds views can look at it and try it.
struct Page {
    std::string_view name;
    std::string_view shows;
    void (*build)(platform::Host& host);
};

std::span<const Page> Pages();
/// Null when there is none.
const Page* FindPage(std::string_view name);

} // namespace gallery
