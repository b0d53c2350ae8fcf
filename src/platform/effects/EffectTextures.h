#pragma once

#include "platform/drawing/ParticleBatch.h"

#include <string_view>
#include <vector>

/// What particles and ribbons look like: drawn by rules into one texture, which has no colours of its own.
namespace platform::EffectTextures {

bool Has(std::string_view name);
/// The first of the picture, if it moves. An unknown name is an error.
TexturePart Find(std::string_view name);
/// All of a picture that moves, in their order; one for those that stand still.
std::vector<TexturePart> FindAll(std::string_view name);
const std::shared_ptr<const Texture>& Sheet();

} // namespace platform::EffectTextures
