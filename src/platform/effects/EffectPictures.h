#pragma once

#include "platform/drawing/Floating.h"

#include <string_view>

/// What particles and ribbons look like: drawn by rules into one texture, which has no colours of its own.
namespace platform::EffectPictures {

/// An unknown name is an error.
TexturePart Find(std::string_view name);
const std::shared_ptr<const Texture>& Sheet();

} // namespace platform::EffectPictures
