#pragma once

#include "platform/drawing/ParticleBatch.h"

#include <string_view>
#include <vector>

/// Textures for particles and ribbons. They are generated, and share one sheet that only stores coverage.
namespace platform::EffectTextures {

bool Has(std::string_view name);
/// Returns the texture, or its first frame if it is animated. Throws if the name is unknown.
TexturePart Find(std::string_view name);
/// Returns all frames of an animated texture in order, or a single one for other textures.
std::vector<TexturePart> FindAll(std::string_view name);
const std::shared_ptr<const Texture>& Sheet();

} // namespace platform::EffectTextures
