#pragma once

// Shaders in the subset of GLSL that desktop OpenGL 3.3 and OpenGL ES 3 share. Gl.h adds the version line.

namespace platform::shaders {

inline constexpr const char* FlatVertex = R"(
layout(location = 0) in vec2 place;
layout(location = 1) in vec2 texel;
layout(location = 2) in vec4 color;
uniform vec2 screen;
uniform sampler2D picture;
out vec2 at;
out vec4 flatColor;
void main() {
    gl_Position = vec4(place / screen * 2.0 - 1.0, 0.0, 1.0);
    at = texel / vec2(textureSize(picture, 0));
    flatColor = color;
}
)";

inline constexpr const char* FlatFragment = R"(
in vec2 at;
in vec4 flatColor;
uniform sampler2D picture;
out vec4 result;
uniform float isMultiplied; // 1 if colours are premultiplied by alpha, as in camera textures
void main() {
    vec4 seen = texture(picture, at);
    seen.rgb *= mix(seen.a, 1.0, isMultiplied);
    result = vec4(flatColor.rgb * flatColor.a, flatColor.a) * seen;
}
)";

} // namespace platform::shaders
