#pragma once

// The subset of GLSL that desktop OpenGL 3.3 and OpenGL ES 3 share; Gl.h puts the version line in front.

namespace platform::shaders {

inline constexpr const char* TextVertex = R"(
layout(location = 0) in vec4 place;
layout(location = 1) in vec4 color;
uniform vec2 size;
out vec2 at;
out vec4 textColor;
void main() {
    gl_Position = vec4(place.x / size.x * 2.0 - 1.0, 1.0 - place.y / size.y * 2.0, 0.0, 1.0);
    at = place.zw;
    textColor = color;
}
)";

inline constexpr const char* TextFragment = R"(
in vec2 at;
in vec4 textColor;
uniform sampler2D glyphs;
out vec4 result;
void main() { result = vec4(textColor.rgb, textColor.a * (at.x < 0.0 ? 1.0 : texture(glyphs, at).r)); }
)";

} // namespace platform::shaders
