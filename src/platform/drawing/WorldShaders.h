#pragma once

// Shaders in the subset of GLSL that desktop OpenGL 3.3 and OpenGL ES 3 share. Gl.h adds the version line.

namespace platform::shaders {

inline constexpr const char* WorldTransform = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 3) in vec4 row0;
layout(location = 4) in vec4 row1;
layout(location = 5) in vec4 row2;
vec3 ToWorld(vec3 point) {
    vec4 p = vec4(point, 1.0);
    return vec3(dot(row0, p), dot(row1, p), dot(row2, p));
}
)";

/// Skips details that only refine the lighting.
inline constexpr const char* Quick = "#define QUICK\n";

/// For objects that have a texture or are dissolving. All others are drawn faster without this code.
inline constexpr const char* Textured = "#define TEXTURED\n";

/// For distant objects, which are only lit by the sun and the sky.
inline constexpr const char* FarAway = "#define FAR_AWAY\n";

inline constexpr const char* SkinVertex = R"(
#ifdef TEXTURED
layout(location = 2) in vec2 texturePlace;
layout(location = 8) in vec4 window;
layout(location = 9) in vec4 change;
out vec4 texturePlaces;
out vec3 bodyPlace;
flat out vec2 textureChange;
void PassSkin() {
    vec2 place = texturePlace * window.xy;
    texturePlaces = vec4(place + window.zw, place + change.xy);
    textureChange = change.zw;
    bodyPlace = position * vec3(length(vec3(row0.x, row1.x, row2.x)), length(vec3(row0.y, row1.y, row2.y)),
                                length(vec3(row0.z, row1.z, row2.z)));
}
#else
void PassSkin() {}
#endif
)";

inline constexpr const char* Skin = R"(
#ifdef TEXTURED
in vec4 texturePlaces;
in vec3 bodyPlace;
flat in vec2 textureChange;
uniform sampler2D picture;
float Grain(vec3 p) { return fract(sin(dot(p, vec3(12.99, 78.23, 37.72))) * 43758.5); }
float Flakes(vec3 p) {
    vec3 cell = floor(p), f = p - cell;
    f = f * f * (3.0 - 2.0 * f);
    vec2 o = vec2(0.0, 1.0);
    vec4 near = vec4(Grain(cell), Grain(cell + o.yxx), Grain(cell + o.xyx), Grain(cell + o.yyx));
    vec4 far = vec4(Grain(cell + o.xxy), Grain(cell + o.yxy), Grain(cell + o.xyy), Grain(cell + o.yyy));
    vec4 z = mix(near, far, f.z);
    return mix(mix(z.x, z.y, f.x), mix(z.z, z.w, f.x), f.y);
}
/// Returns the colour of the texture. If the surface is dissolving, discards the pixels in its holes, and sets `ember`
/// to the glow at their edges.
vec4 SkinColor(out float ember) {
    ember = 0.0;
    if (textureChange.y > 0.0) {
        float left = 0.65 * Flakes(bodyPlace * 9.0) + 0.35 * Flakes(bodyPlace * 31.0) + 0.01 - textureChange.y;
        if (left < 0.0) discard;
        ember = 1.0 - smoothstep(0.0, 0.07, left);
    }
    vec4 color = texture(picture, texturePlaces.xy);
    return textureChange.x > 0.0 ? mix(color, texture(picture, texturePlaces.zw), textureChange.x) : color;
}
#else
vec4 SkinColor(out float ember) {
    ember = 0.0;
    return vec4(1.0);
}
#endif
)";

inline constexpr const char* DepthVertex = R"(
uniform mat4 viewProjection;
invariant gl_Position;
void main() {
    PassSkin();
    gl_Position = viewProjection * vec4(ToWorld(position), 1.0);
}
)";

inline constexpr const char* DepthFragment = R"(
void main() {
#ifdef TEXTURED
    float ember;
    if (SkinColor(ember).a < 0.5) discard;
#endif
}
)";

/// Restores the depth of motionless objects where moving ones have overwritten it.
inline constexpr const char* RestoreVertex = R"(
layout(location = 0) in vec2 place;
void main() { gl_Position = vec4(place, 0.0, 1.0); }
)";

inline constexpr const char* RestoreFragment = R"(
uniform highp sampler2D still;
void main() { gl_FragDepth = texelFetch(still, ivec2(gl_FragCoord.xy), 0).r; }
)";

/// A silhouette has a single colour. To draw an outline, it is shifted on the screen.
inline constexpr const char* SilhouetteVertex = R"(
uniform mat4 viewProjection;
uniform vec2 aside;
invariant gl_Position;
void main() {
    gl_Position = viewProjection * vec4(ToWorld(position), 1.0);
    gl_Position.xy += aside * gl_Position.w;
}
)";

inline constexpr const char* SilhouetteFragment = R"(
uniform vec4 color;
out vec4 result;
void main() { result = color; }
)";

/// Values that are the same for the whole picture. The vertex shader passes them on, because software renderers take
/// far longer to read a uniform for every pixel than a flat varying.
inline constexpr const char* SceneVertex = R"(
uniform vec3 sceneToSun;
uniform vec3 sceneSkyTint;
uniform vec3 sceneSunlight;
uniform vec3 sceneFogColor;
uniform vec3 sceneFogShape;
flat out vec3 toSun;
flat out vec3 skyTint;
flat out vec3 sunlight;
flat out vec3 fogColor;
flat out vec3 fogShape;
void PassScene() {
    toSun = sceneToSun;
    skyTint = sceneSkyTint;
    sunlight = sceneSunlight;
    fogColor = sceneFogColor;
    fogShape = sceneFogShape;
}
)";

/// Light that depends on where a surface faces.
inline constexpr const char* Facing = R"(
/// Returns the light of an open sky, and in `a` how much of the lamps' light the surface receives.
vec4 AmbientLight(vec3 normal) {
    float up = normal.y * 0.5 + 0.5;
    vec3 sky = mix(vec3(0.20, 0.17, 0.15), vec3(0.30, 0.39, 0.54), up) * (1.0 + 0.12 * normal.x);
    return vec4(sky, 0.9 + 1.1 * up + 0.2 * normal.x);
}
vec3 DirectLight(vec3 normal) { return sunlight * max(dot(normal, toSun), 0.0); }
/// Ceilings have sections of their own in `otherLight`.
float SectionOf(vec3 normal) { return normal.y < -0.7 ? 0.25 : 0.0; }
/// Keeps steps and their risers distinguishable in any light.
float ShadeOf(vec3 normal) { return 0.88 + 0.12 * normal.y; }
)";

inline constexpr const char* SurfaceVertex = R"(
layout(location = 6) in vec4 color;
layout(location = 7) in vec2 look;
layout(location = 10) in vec4 paint;
uniform mat4 viewProjection;
uniform mat4 shadowMatrix;
uniform vec3 eye;
uniform vec4 otherLightPlace; // scale and offset that map world positions to the first section of `otherLight`
uniform float upperStorey;
invariant gl_Position; // must give the same depths as DepthVertex
out vec3 fromEye;
out vec3 shadowPlace;
out vec3 lampPlace; // xy: position in the lower storey of `otherLight`; z: height above the border between the storeys
flat out vec4 surfaceColor;
flat out vec2 surfaceLook;
#ifdef PATTERNED
// Patterned surfaces are flat and never seen from behind, so all pixels of a face share these values. With the pattern's
// own values, they fill the 15 vectors that OpenGL ES guarantees.
flat out vec4 faceAmbient;
flat out vec4 faceSun; // a: dot product of the normal and `fromEye`
void PassNormal(vec3 normal) {
    faceAmbient = AmbientLight(normal);
    faceSun = vec4(DirectLight(normal), dot(normal, fromEye));
    lampPlace.y += SectionOf(normal);
    surfaceColor.rgb *= surfaceColor.rgb * ShadeOf(normal);
}
uniform vec4 patterns[PATTERNED]; // five vectors for each pattern
out vec2 cellPlace;
flat out vec4 cellLines; // line widths, then their softness, in cells
flat out vec4 cellFrame; // xy: widths of the border around the object, in cells; zw: numbers of cells
flat out vec3 cellShades;
flat out vec3 grainWaves;
flat out vec3 grainShades;
flat out vec4 grainSpots;
void PassPattern() {
    int row = 5 * int(paint.a > 0.0 ? paint.a * 255.0 + 0.5 : look.x);
    vec4 cells = patterns[row], shades = patterns[row + 1], ways = patterns[row + 2];
    vec3 size = vec3(length(vec3(row0.x, row1.x, row2.x)), length(vec3(row0.y, row1.y, row2.y)),
                     length(vec3(row0.z, row1.z, row2.z)));
    vec3 inside = position * size, middle = vec3(row0.w, row1.w, row2.w), facing = abs(normal);
    vec2 face = size.xy, at = inside.xy, from = middle.xy;
    if (facing.y > 0.6) {
        face = size.xz; at = inside.xz; from = middle.xz;
        if (face.x < face.y) { face = face.yx; at = at.yx; from = from.yx; }
    } else if (facing.x > facing.z) {
        face = size.zy; at = inside.zy; from = middle.zy;
    }
    bool runsOn = cells.y == 0.0, isFitted = ways.x > 0.0;
    vec2 cell = vec2(cells.x, runsOn ? face.y : cells.y), count = max(floor(face / cell + 0.5), 1.0);
    cell = isFitted ? face / count : cell;
    cellPlace = isFitted ? at / cell + 0.5 * count : (at + from) / cell;
    cellPlace.x += ways.y * (at.y + from.y) / cell.x;
    cellLines = vec4(cells.z / cell, cells.w / cell + 1e-4);
    cellLines.y = runsOn ? 0.0 : cellLines.y;
    cellFrame = vec4(shades.z > 0.0 ? shades.z / cell : vec2(-1e6), count);
    cellShades = vec3(shades.xy, shades.w);
    vec4 grain = patterns[row + 3], spots = patterns[row + 4];
    grainWaves = vec3(cell * ways.zw, grain.x);
    grainShades = grain.yzw;
    grainSpots = vec4(cell / spots.xy, spots.zw);
}
#else
out vec3 worldNormal;
void PassNormal(vec3 normal) { worldNormal = normal; }
void PassPattern() {}
#endif
void main() {
    PassScene();
    PassSkin();
    PassPattern();
    vec3 place = ToWorld(position);
    vec3 x = vec3(row0.x, row1.x, row2.x), y = vec3(row0.y, row1.y, row2.y), z = vec3(row0.z, row1.z, row2.z);
    vec3 unscaled = normal / max(vec3(dot(x, x), dot(y, y), dot(z, z)), vec3(1e-12));
    vec3 facing = normalize(mat3(x, y, z) * unscaled);
    fromEye = place - eye;
    shadowPlace = (shadowMatrix * vec4(place + facing * 0.05, 1.0)).xyz * 0.5 + 0.5;
    vec3 lit = place + (dot(facing, fromEye) > 0.0 ? -0.3 : 0.3) * facing; // in front of the wall, not inside it
    lampPlace = vec3(lit.xz * otherLightPlace.xy + otherLightPlace.zw, lit.y - upperStorey);
    surfaceColor = vec4(color.rgb * paint.rgb, color.a);
    PassNormal(facing);
#ifdef PATTERNED
    surfaceLook = look;
#else
    surfaceLook = vec2(look.x, max(look.y, paint.a));
#endif
    gl_Position = viewProjection * vec4(place, 1.0);
}
)";

/// The colours of the sky, and tone mapping for the sky and all surfaces.
inline constexpr const char* Sky = R"(
flat in vec3 toSun;
flat in vec3 skyTint;
vec3 SkyColor(vec3 direction) {
    float height = max(direction.y, 0.0);
    vec3 sky = mix(vec3(0.50, 0.64, 0.80), vec3(0.05, 0.16, 0.42), sqrt(height));
    float sun = max(dot(direction, toSun), 0.0);
    sun *= sun; sun *= sun; sun *= sun;
    float disc = sun * sun; disc *= disc; disc *= disc; disc *= disc; disc *= disc;
    return (sky + vec3(1.0, 0.72, 0.40) * (0.22 * sun + 0.5 * disc)) * skyTint;
}
vec3 ToScreen(vec3 light) {
    return sqrt(clamp(light * (2.51 * light + 0.03) / (light * (2.43 * light + 0.59) + 0.14), 0.0, 1.0));
}
)";

inline constexpr const char* Light = R"(
in vec3 fromEye;
in vec3 shadowPlace;
flat in vec4 surfaceColor;
flat in vec2 surfaceLook;
flat in vec3 sunlight;
uniform highp sampler2DShadow shadowMap;
out vec4 result;

#ifdef FAR_AWAY
float SunReaching() { return 1.0; }
#else
/// Returns the fraction of sunlight that reaches the surface. Everything beyond the shadow map is in sunlight, because
/// lookups there return the map's edge, which is kept free of shadows.
float SunReaching() {
    vec3 p = shadowPlace;
#ifdef QUICK
    return texture(shadowMap, p);
#else
    // Applies a cubic filter to 4 x 4 texels with only four samples, taken between them.
    vec2 size = vec2(textureSize(shadowMap, 0)), texel = 1.0 / size;
    vec2 corner = floor(p.xy * size - 0.5) + 0.5;
    vec2 f = p.xy * size - corner, g = 1.0 - f;
    vec2 w0 = g * g * g / 6.0, w1 = (4.0 - 3.0 * f * f * (2.0 - f)) / 6.0, w3 = f * f * f / 6.0;
    vec2 near = w0 + w1, far = 1.0 - near;
    vec2 a = (corner - 1.0 + w1 / near) * texel, b = (corner + 1.0 + w3 / far) * texel;
    return near.y * (near.x * texture(shadowMap, vec3(a, p.z)) + far.x * texture(shadowMap, vec3(b.x, a.y, p.z))) +
           far.y * (near.x * texture(shadowMap, vec3(a.x, b.y, p.z)) + far.x * texture(shadowMap, vec3(b, p.z)));
#endif
}
#endif
flat in vec3 fogColor;
flat in vec3 fogShape; // starting distance, density and kind of fog
vec3 Haze(vec3 light, float distance) {
    float way = max(distance - fogShape.x, 0.0) * fogShape.y;
    float clear = fogShape.z == 0.0 ? 1.0 - min(way, 1.0) : exp(fogShape.z == 1.0 ? -way : -way * way);
    return mix(fogColor, light, clear);
}
)";

inline constexpr const char* SurfaceFragment = R"(
#ifdef PATTERNED
in vec2 cellPlace;
flat in vec4 cellLines;
flat in vec3 cellShades;
#ifdef FAR_AWAY
flat in vec4 cellFrame;
float Grain(vec2 pixel, vec2 inCell, float chance) { return 0.0; }
float Frame(vec2 sharp) {
    vec2 frame = clamp((cellFrame.xy - min(cellPlace, cellFrame.zw - cellPlace)) * sharp + 0.5, 0.0, 1.0) *
                 min(cellFrame.xy * sharp, 1.0);
    return cellShades.z * max(frame.x, frame.y);
}
#else
flat in vec3 grainWaves; // xy: waves per cell; z: how far they distort each other
flat in vec3 grainShades;
flat in vec4 grainSpots; // cell size / spot size, then shade and sharpness
/// Returns how much the surface's grain lightens or darkens this pixel. The grain combines triangular waves. Each is
/// finer than the previous one, and distorted by it. The edges of spots follow the waves.
float Grain(vec2 pixel, vec2 inCell, float chance) {
    vec2 place = cellPlace * grainWaves.xy + chance * vec2(3.7, 5.9), step = pixel * grainWaves.xy;
    vec2 coarse = abs(fract(place) - 0.5);
    vec2 middle = abs(fract(place * 2.7 + grainWaves.z * coarse.yx) - 0.5);
    vec2 fine = abs(fract(place * 17.0 + 3.0 * grainWaves.z * middle.yx) - 0.5);
    vec3 waves = vec3(coarse.x + coarse.y, middle.x + middle.y, fine.x + fine.y) - 0.5;
    vec3 near = clamp(1.3 - max(step.x, step.y) * vec3(60.0, 24.0, 45.0), 0.0, 1.0);
    vec2 spot = (inCell - 0.15 - 0.7 * fract(chance * vec2(7.3, 13.9))) * grainSpots.xy;
    float size = fract(chance * 5.3) - 0.3; // some cells have no spot
    float depth = clamp((size - dot(spot, spot) + waves.y + waves.z) * grainSpots.w, 0.0, 1.0);
    return dot(waves * near, grainShades) - grainSpots.z * near.y * depth;
}
float Frame(vec2 sharp) { return 0.0; }
#endif
/// Applies the pattern to a colour. Lines are averaged over the area of a pixel, so they fade with distance and don't
/// flicker.
vec3 WithPattern(vec3 color) {
    vec2 pixel = fwidth(cellPlace), blur = pixel + cellLines.zw, sharp = 1.0 / blur;
    vec2 to = cellPlace + 0.5 * (cellLines.xy + blur), from = to - blur;
    vec2 toCell = floor(to), fromCell = floor(from);
    vec2 lines = ((toCell - fromCell) * cellLines.xy + min(to - toCell, cellLines.xy) - min(from - fromCell, cellLines.xy)) * sharp;
    vec2 cell = floor(cellPlace), inCell = cellPlace - cell;
    float chance = fract(cell.x * 0.618 + cell.y * (0.3819 + cell.x * 0.27));
    float tone = cellShades.y * (chance - 0.5);
    tone += dot(inCell - 0.5, vec2(0.09, 0.13)); // a slight gradient makes the edges of cells visible close up
    tone *= clamp(1.5 - 2.0 * max(pixel.x, pixel.y), 0.0, 1.0);
    tone += Grain(pixel, inCell, chance);
    return color * ((1.0 - cellShades.x * max(lines.x, lines.y)) * (1.0 + tone) * (1.0 - Frame(sharp)));
}
#endif

#ifdef FAR_AWAY
vec3 TotalLight(vec4 ambient, vec3 sun, float section) { return ambient.rgb + sun; }
#else
uniform sampler2D otherLight;
in vec3 lampPlace;
/// Adds up the light of the sky, of nearby lamps and of the sun.
vec3 TotalLight(vec4 ambient, vec3 sun, float section) {
    vec4 here = texture(otherLight, lampPlace.xy + vec2(0.0, lampPlace.z > 0.0 ? section + 0.5 : section));
    return ambient.rgb * here.a + here.rgb * ambient.a + sun * SunReaching();
}
#endif

/// Returns the colour on the screen. `edge` is 0 for surfaces that face the eye, and 1 at the edges of round objects.
vec3 Seen(vec3 color, vec3 light, float edge, float ember, float distance) {
    light = color * light + vec3(0.05, 0.07, 0.10) * edge * edge * edge;
    light = mix(light, color * 1.6, surfaceLook.y);
    light += vec3(2.2, 0.9, 0.25) * ember;
    return ToScreen(Haze(light, distance));
}

#ifdef PATTERNED
flat in vec4 faceAmbient;
flat in vec4 faceSun;
void main() {
    float square = dot(fromEye, fromEye), nearness = inversesqrt(square);
    vec3 light = TotalLight(faceAmbient, faceSun.rgb, 0.0);
    vec3 color = WithPattern(surfaceColor.rgb);
    result = vec4(Seen(color, light, 1.0 + faceSun.a * nearness, 0.0, square * nearness), surfaceColor.a);
}
#else
in vec3 worldNormal;
void main() {
    float square = dot(fromEye, fromEye), nearness = inversesqrt(square);
    vec3 normal = normalize(worldNormal);
    normal = dot(normal, fromEye) > 0.0 ? -normal : normal;
    float ember;
    vec4 own = surfaceColor * SkinColor(ember);
#ifdef TEXTURED
    if (surfaceColor.a == 1.0 && own.a < 0.5) discard;
#endif
    vec3 light = TotalLight(AmbientLight(normal), DirectLight(normal), SectionOf(normal));
    vec3 color = own.rgb * own.rgb * ShadeOf(normal);
    float edge = 1.0 + dot(normal, fromEye) * nearness;
    float thickness = surfaceLook.x == 2.0 ? 0.9 * edge * edge : 0.0; // 2 is Pattern::Film
    result = vec4(Seen(color, light, edge, ember, square * nearness), mix(own.a, 1.0, thickness));
}
#endif
)";

inline constexpr const char* WaterFragment = R"(
in vec3 worldNormal;
uniform float time;
uniform vec3 eye;
void main() {
    float distance = length(fromEye);
    vec3 gaze = fromEye / distance;
    vec2 p = fromEye.xz + eye.xz;
    vec3 normal = normalize(worldNormal);
    normal += vec3(0.05 * sin(p.x * 2.1 + time * 1.3) + 0.04 * sin(p.y * 5.0 + p.x - time * 2.0), 0.0,
                   0.05 * sin(p.y * 1.7 - time) + 0.04 * sin(p.x * 4.3 - p.y + time * 1.7));
    normal = normalize(dot(normal, gaze) > 0.0 ? -normal : normal);
    float sun = SunReaching();
    vec3 reflected = reflect(gaze, normal);
    float rim = 0.04 + 0.96 * pow(1.0 - max(dot(normal, -gaze), 0.0), 5.0);
    vec3 color = surfaceColor.rgb * surfaceColor.rgb * (0.6 + 0.9 * max(dot(normal, toSun), 0.0) * sun);
    color = mix(color, SkyColor(reflected), rim);
    color += vec3(1.0, 0.85, 0.6) * pow(max(dot(reflected, toSun), 0.0), 200.0) * sun * 2.0;
    result = vec4(ToScreen(Haze(color, distance)), mix(surfaceColor.a, 1.0, rim));
}
)";

/// A triangle that covers the whole picture, behind everything else.
inline constexpr const char* SkyVertex = R"(
uniform vec3 right;
uniform vec3 up;
uniform vec3 forward;
out vec3 direction;
void main() {
    PassScene();
    vec2 place = vec2(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0);
    direction = forward + right * place.x + up * place.y;
    gl_Position = vec4(place, 1.0, 1.0);
}
)";

inline constexpr const char* SkyFragment = R"(
in vec3 direction;
uniform sampler2D clouds; // density and brightness
uniform float drift;      // shift of the clouds, in widths of the texture
out vec4 result;
void main() {
    vec3 gaze = normalize(direction);
    vec3 sky = SkyColor(gaze);
    float height = max(gaze.y, 0.0);
    vec2 cloud = texture(clouds, gaze.xz * (0.24 / (height + 0.18)) + vec2(drift, 0.0)).xy;
    sky = mix(sky, mix(vec3(0.50, 0.60, 0.74), vec3(1.25, 1.20, 1.12), cloud.y), cloud.x * min(height * 5.0, 0.9));
    result = vec4(ToScreen(sky), 1.0);
}
)";

inline constexpr const char* LineVertex = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec4 color;
uniform mat4 viewProjection;
out vec4 lineColor;
void main() {
    gl_Position = viewProjection * vec4(position, 1.0);
    gl_Position.z -= 0.0004 * gl_Position.w; // in front of the surface that the line is on
    lineColor = color;
}
)";

inline constexpr const char* LineFragment = R"(
in vec4 lineColor;
out vec4 result;
void main() { result = lineColor; }
)";

inline constexpr const char* ParticleVertex = R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 texturePlace;
layout(location = 2) in vec4 color;
uniform mat4 viewProjection;
out vec2 at;
out vec4 ink;
void main() {
    gl_Position = viewProjection * vec4(position, 1.0);
    at = texturePlace;
    ink = color;
}
)";

/// Colours are premultiplied by alpha, so that glowing and opaque particles can share a draw call.
inline constexpr const char* ParticleFragment = R"(
in vec2 at;
in vec4 ink;
uniform sampler2D picture;
out vec4 result;
void main() { result = ink * texture(picture, at).a; }
)";

} // namespace platform::shaders
