/*
 * Holds GLSL source in pieces that are joined into programs for ambient occlusion, depth of field
 * and other effects on the finished picture. FullVertex needs no vertex data: it derives a
 * triangle from the vertex number and passes on `at`, which runs from 0 to 1 across the visible
 * picture. GLSL needs declarations before their use, so ViewPoint must precede OcclusionFragment
 * and Focus, which call its functions, and Focus must precede SoftFragment. PostFragment needs
 * ViewPoint only if MOTION is defined, and Blur only if FOCUS is. OcclusionFragment writes a
 * brightness from 0 to 1, by which ComposeFragment darkens the colours.
 */
#pragma once

// Shaders in the subset of GLSL that desktop OpenGL 3.3 and OpenGL ES 3 share. Gl.h adds the version line.

namespace platform::shaders {

/// The vertex shader for a triangle that covers the whole picture.
inline constexpr const char* FullVertex = R"(
out vec2 at;
uniform float depth;
void main() {
    at = vec2(gl_VertexID == 1 ? 2.0 : 0.0, gl_VertexID == 2 ? 2.0 : 0.0);
    gl_Position = vec4(at * 2.0 - 1.0, depth, 1.0);
}
)";

// Recovers positions relative to the camera from the depth buffer, with z growing away from the
// camera. `planes` has the nearest and farthest distance, and Distance inverts the perspective
// projection: with planes 1 and 100, a depth of 0 gives 200 / 200 = 1, a depth of 1 gives 200 / 2
// = 100, and 0.5 gives only 200 / 101, about 2. `lens` is half the width and height of the view at
// distance 1. ViewPoint moves to the pixel's centre, so that the position and its depth belong to
// the same pixel: in a picture 100 pixels wide, 0.237 becomes 0.235.
inline constexpr const char* ViewPoint = R"(
uniform sampler2D depths;
uniform vec2 lens;
uniform vec2 planes;
float Distance(vec2 uv) {
    float z = texture(depths, uv).r * 2.0 - 1.0;
    return 2.0 * planes.x * planes.y / (planes.y + planes.x - z * (planes.y - planes.x));
}
/// Returns the visible point at the centre of the pixel that contains this position.
vec3 ViewPoint(vec2 uv) {
    vec2 size = vec2(textureSize(depths, 0));
    uv = (floor(uv * size) + 0.5) / size;
    return vec3((uv * 2.0 - 1.0) * lens, 1.0) * Distance(uv);
}
)";

/// Ambient occlusion: how much skylight reaches a point past nearby surfaces.
inline constexpr const char* OcclusionFragment = R"(
in vec2 at;
out vec4 result;
/// Returns the step from one pixel to the next along the surface, taken on the side of the point where the depth
/// changes less.
vec3 Along(vec3 point, vec2 step) {
    vec3 before = point - ViewPoint(at - step), after = ViewPoint(at + step) - point;
    return abs(before.z) < abs(after.z) ? before : after;
}
void main() {
    vec3 point = ViewPoint(at);
    if (point.z > 0.95 * planes.y) {
        result = vec4(1.0);
        return;
    }
    vec2 pixel = 1.0 / vec2(textureSize(depths, 0));
    vec3 normal = normalize(cross(Along(point, vec2(pixel.x, 0.0)), Along(point, vec2(0.0, pixel.y))));
    if (dot(normal, point) > 0.0) normal = -normal;
    vec2 cell = mod(floor(gl_FragCoord.xy), 4.0);
    float turn = (cell.x * 4.0 + cell.y) * 0.3927 * 2.5;
    float radius = min(0.9, 0.4 * min(lens.x, lens.y) * point.z); // a larger one would show the sampling pattern
    vec2 reach = vec2(radius / point.z) / lens * 0.5;
    float hidden = 0.0;
    for (int i = 0; i < 10; ++i) {
        float r = (float(i) + 0.5) / 10.0;
        float angle = turn + float(i) * 2.4;
        vec3 toOther = ViewPoint(at + vec2(cos(angle), sin(angle)) * r * reach) - point;
        float square = dot(toOther, toOther);
        float fade = max(1.0 - square / (radius * radius), 0.0);
        hidden += fade * max(dot(toOther, normal) - 0.01 - 0.002 * point.z, 0.0) / (sqrt(square) + 0.02);
    }
    result = vec4(clamp(1.0 - hidden * 0.26, 0.0, 1.0));
}
)";

// Multiplies the colours by the smoothed occlusion and darkens the corners. The four samples lie
// on corners between texels, two texels apart, so linear filtering makes each the mean of its own
// 2 x 2 block, and together they weigh 16 texels equally. For texel 10, at * size is 10.5 and
// `corner` is 11; the samples at 10 and 12 cover texels 9 to 12. With nearest filtering, the
// pattern would remain. Even a light of 0 keeps 15% of the colour. In the picture's corners dot(p,
// p) is 0.5, which leaves 1 - 0.35 * 0.5 = 82.5% of the brightness.
inline constexpr const char* ComposeFragment = R"(
in vec2 at;
uniform sampler2D colors;
uniform sampler2D occlusion;
out vec4 result;
void main() {
    // Occlusion is sampled in directions that repeat every 4 x 4 texels, which leaves a pattern. Averaging four values,
    // each taken between four texels, removes it.
    vec2 size = vec2(textureSize(occlusion, 0));
    vec2 corner = floor(at * size + 0.5);
    float light = 0.25 * (texture(occlusion, (corner + vec2(-1.0, -1.0)) / size).r +
                          texture(occlusion, (corner + vec2(1.0, -1.0)) / size).r +
                          texture(occlusion, (corner + vec2(-1.0, 1.0)) / size).r +
                          texture(occlusion, (corner + vec2(1.0, 1.0)) / size).r);
    vec3 color = texture(colors, at).rgb * mix(1.0, light, 0.85);
    vec2 p = at - 0.5;
    result = vec4(color * (1.0 - 0.35 * dot(p, p)), 1.0);
}
)";

/// Returns how far out of focus a point is.
inline constexpr const char* Focus = R"(
uniform vec3 focus;
float Blur(vec2 uv) {
    return focus.x * clamp((Distance(uv) - focus.y) / max(focus.z - focus.y, 0.01), 0.0, 1.0);
}
)";

/// The blurred picture for depth of field. Half the resolution is enough.
inline constexpr const char* SoftFragment = R"(
in vec2 at;
uniform sampler2D colors;
uniform vec2 places[20];
uniform int looks;
out vec4 result;
void main() {
    vec2 size = vec2(textureSize(colors, 0));
    vec2 radius = vec2(0.009 * Blur(at)) * vec2(size.y / size.x, 1.0);
    // Neighbouring pixels take their samples in different directions.
    vec2 cell = mod(floor(gl_FragCoord.xy), 2.0);
    vec2 side = (cell.y > 0.5 ? vec2(0.0, 1.0) : vec2(1.0, 0.0)) * (1.0 - 2.0 * cell.x);
    mat2 turn = mat2(side, vec2(-side.y, side.x));
    vec4 sum = vec4(texture(colors, at).rgb, 1.0) * 0.02;
    for (int i = 0; i < looks; ++i) {
        vec2 place = at + turn * places[i] * radius;
        // Keeps sharp areas from bleeding into blurred ones.
        sum += vec4(texture(colors, place).rgb, 1.0) * (0.02 + Blur(place));
    }
    result = vec4(sum.rgb / sum.a, 1.0);
}
)";

/// Disabled effects are left out of the shader by defines. A uniform wouldn't be enough, because software renderers
/// execute the code of disabled effects as well.
inline constexpr const char* PostFragment = R"(
in vec2 at;
uniform sampler2D colors;
uniform sampler2D soft;
uniform mat4 toLast;
uniform float motion;
uniform vec2 bend;
uniform vec2 mood;
uniform vec3 tint;
uniform int looks;
out vec4 result;
void main() {
    vec2 fromMiddle = at - 0.5;
    vec2 uv = 0.5 + fromMiddle * (1.0 - bend.x * (1.0 - 2.0 * dot(fromMiddle, fromMiddle)));
    vec3 color = texture(colors, uv).rgb;
#ifdef MOTION
    vec4 last = toLast * vec4(ViewPoint(uv), 1.0);
    vec2 way = clamp((uv - 0.5 - 0.5 * last.xy / last.w) * motion, -0.04, 0.04);
    for (int i = 0; i < looks; ++i) {
        color += texture(colors, uv - way * (float(i) + 0.5) / float(looks)).rgb;
    }
    color /= float(looks + 1);
#endif
#ifdef FOCUS
    color = mix(color, texture(soft, uv).rgb, min(Blur(uv) * 4.0, 1.0));
#endif
#ifdef FRINGES
    // There are no fringes in the middle, where players aim.
    vec2 apart = fromMiddle * dot(fromMiddle, fromMiddle) * bend.y * 0.06;
    color.r += texture(colors, uv + apart).r - texture(colors, uv).r;
    color.b += texture(colors, uv - apart).b - texture(colors, uv).b;
#endif
    color = mix(color, vec3(dot(color, vec3(0.3, 0.59, 0.11))), mood.y) * tint;
    result = vec4(color * (1.0 - mood.x * smoothstep(0.1, 0.5, dot(fromMiddle, fromMiddle))), 1.0);
}
)";

} // namespace platform::shaders
