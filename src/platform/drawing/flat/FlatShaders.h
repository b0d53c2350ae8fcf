#pragma once

// Shaders in the subset of GLSL that desktop OpenGL 3.3 and OpenGL ES 3 share. Gl.h adds the version line.

namespace platform::shaders {

/// For quads that show a single point of their texture. The vertex shader reads it, so that software renderers don't
/// have to for every pixel.
inline constexpr const char* Solid = "#define SOLID\n";

inline constexpr const char* FlatTexture = R"(
uniform sampler2D picture;
uniform float isMultiplied; // 1 if colours are premultiplied by alpha, as in camera textures
vec4 Texel(vec2 at) {
    vec4 texel = texture(picture, at);
    texel.rgb *= mix(texel.a, 1.0, isMultiplied);
    return texel;
}
)";

inline constexpr const char* FlatVertex = R"(
layout(location = 0) in vec2 place;
layout(location = 1) in vec2 texel;
layout(location = 2) in vec4 color;
uniform vec2 screen;
out vec4 flatColor;
#ifdef SOLID
flat out vec4 seen;
#else
out vec2 at;
#endif
void main() {
    gl_Position = vec4(place / screen * 2.0 - 1.0, 0.0, 1.0);
    flatColor = color;
    vec2 from = texel / vec2(textureSize(picture, 0));
#ifdef SOLID
    seen = Texel(from);
#else
    at = from;
#endif
}
)";

inline constexpr const char* FlatFragment = R"(
in vec4 flatColor;
#ifdef SOLID
flat in vec4 seen;
#else
in vec2 at;
#endif
out vec4 result;
void main() {
#ifndef SOLID
    vec4 seen = Texel(at);
#endif
    result = vec4(flatColor.rgb * flatColor.a, flatColor.a) * seen;
}
)";

} // namespace platform::shaders
