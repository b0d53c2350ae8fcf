#pragma once

#include "platform/host/Host.h"

#include <span>
#include <string_view>

namespace gallery {

/// A page that demonstrates one feature of the engine or the HUD, for developers to look at and try.
struct Page {
    std::string_view name;
    std::string_view shows;
    void (*build)(platform::Host& host);
};

std::span<const Page> Pages();
/// Returns null if there is no such page.
const Page* FindPage(std::string_view name);

} // namespace gallery
