/*
 * Declares the effect pages of the gallery; each function fills the scene tree of its host.
 */
#pragma once

#include "platform/host/Host.h"

namespace gallery {

void BuildParticles(platform::Host& host);
void BuildMarks(platform::Host& host);
void BuildHighlights(platform::Host& host);
void BuildSurfaces(platform::Host& host);
void BuildLights(platform::Host& host);
void BuildPostEffects(platform::Host& host);

} // namespace gallery
