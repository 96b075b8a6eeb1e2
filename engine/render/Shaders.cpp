/*
 * Holds the GLSL text of the engine's programs in pieces, joins them with defines and compiles
 * them when they are first asked for. Surface and Pass look into one shared map; on a miss they go
 * through Source, BuildForScene, Build and Compile, store the result and hand out a reference into
 * the map. MakeOneAhead walks the same two functions before drawing needs them, building at most
 * one program per call. All of it needs a current GL context, and building changes which program
 * is in use. Forget deletes the programs and ends the life of every reference handed out before.
 */
#include "engine/render/Shaders.h"

#include "engine/platform/Log.h"
#include "engine/render/Rendering.h"

#include <map>
#include <string>

#include <GLES3/gl3.h>

namespace brakken::shaders {

namespace {
// Source puts this in front of both stages of every program here. The block must follow the C++
// struct Scene member by member; as it holds only vec4 and mat4, std140 adds no gaps. Spare w
// components carry numbers: uToSun.w is where haze begins, uGround.w the count of lamps, uUp.w the
// distance at which plants have shrunk to nothing. Haze thins with height: at y = 100 the factor
// is exp(-1.2), about 0.3. It also keeps its direction a little above the horizon, so distant
// ground fades into the horizon's colour. Tone ends in a square root, so colours given to it must
// be linear.
const char* const kCommon = R"(
precision highp float;
precision highp int;
precision highp sampler2DShadow;
layout(std140) uniform Scene {
    mat4 uViewProjection;
    mat4 uShadows[4];
    vec4 uTiles[4];
    vec4 uEye, uToSun, uSun, uSky, uGround;
    vec4 uHorizon, uZenith, uGlow, uEarth;
    vec4 uRight, uUp;
    vec4 uLamps[4];
    vec4 uLampColors[4];
};
uniform sampler2D uNoise;

vec3 SkyAt(vec3 d) {
    float up = clamp(d.y, 0.0, 1.0);
    vec3 c = mix(uHorizon.rgb, uZenith.rgb, 1.0 - pow(1.0 - up, 3.2));
    float k = max(dot(d, uToSun.xyz), 0.0);
    return c + uGlow.rgb * (pow(k, 4.0) * 0.22 + pow(k, 40.0) * 0.25) * (1.0 - up * 0.5);
}

vec3 Haze(vec3 c, vec3 d, float far, float y) {
    float f = 1.0 - exp(-max(far - uToSun.w, 0.0) * uSun.w * exp(-max(y, 0.0) * 0.012));
    return mix(c, SkyAt(normalize(vec3(d.x, max(d.y, 0.015), d.z))), f);
}

vec3 Tone(vec3 c) {
    c *= uEye.w;
    c = c * (1.0 + c * 0.12) / (1.0 + c * 0.42);
    c = sqrt(clamp(c, 0.0, 1.0));
    return mix(c, c * c * (3.0 - 2.0 * c), 0.20);
}
)";

static_assert(kInstancesWidth == 1 << 11);  // At counts by it
// An instance takes five points of four uints: three rows of its matrix, its slot colours, and its
// look. With uFirst 100, instance 2 reads points 110 to 114, and point 2050 lies in column 2 of
// row 1. uFirst is needed because gl_InstanceID starts from 0 in each draw. Where look.z is not 0
// it counts matrices of three points each: bones 10 and slot 5 read from point 30, slot 6 from
// point 33. The points are rows, so a vector has to stand to the left of Place.
const char* const kInstance = R"(
layout(location = 0) in vec3 aPosition;
layout(location = 3) in vec2 aSlotShade;
uniform highp usampler2D uInstances;
uniform int uFirst;

uvec4 At(int point) { return texelFetch(uInstances, ivec2(point & 2047, point >> 11), 0); }
uvec4 Told(int part) { return At(uFirst + gl_InstanceID * 5 + part); }

// Corners of a model lie on one of its bones.
mat3x4 Place(uint bones) {
    int rows = bones == 0u ? uFirst + gl_InstanceID * 5 : (int(bones) - 5 + int(aSlotShade.x)) * 3;
    return mat3x4(uintBitsToFloat(At(rows)), uintBitsToFloat(At(rows + 1)), uintBitsToFloat(At(rows + 2)));
}
)";

// Slots 0 to 3 take their colour from the instance, higher ones from the vertex, as they may be
// numbers of bones. Colours are squared to make them roughly linear, which Tone later undoes. A
// shade byte of 200 means 1, so 255 gives 1.275; tiling comes in sixteenths, so 16 means 1. Bits 8
// to 15 of look.y are not read here: they belong to the shadow pass. Plants shrink towards their
// root over the last third of their range: at half of uUp.w they have full size, at nine tenths
// 0.3 of it.
const char* const kSurfaceVertex = R"(
layout(location = 1) in vec4 aNormal;
layout(location = 2) in vec4 aColor;
out vec3 vPosition;
out vec3 vNormal;
out vec4 vColor;
out float vShade;
flat out float vOpacity;
flat out vec2 vTiling;
flat out float vFade;

vec4 Unpack(uint c) { return vec4(c & 255u, c >> 8u & 255u, c >> 16u & 255u, c >> 24u) / 255.0; }

void main() {
    uvec4 look = Told(4);
    mat3x4 place = Place(look.z);
    vPosition = vec4(aPosition, 1.0) * place;
#if SHADER == PLANT
    vec3 root = vec4(0.0, 0.0, 0.0, 1.0) * place;
    vPosition = root + (vPosition - root) * clamp((1.0 - distance(root, uEye.xyz) / uUp.w) * 3.0, 0.0, 1.0);
#endif
    vNormal = vec4(aNormal.xyz, 0.0) * place;
    int slot = int(aSlotShade.x);
    vec4 c = slot > 3 ? aColor : Unpack(Told(3)[slot]);
    vec4 tint = Unpack(look.x);
    c.rgb *= tint.rgb;
    vColor = vec4(c.rgb * c.rgb, c.a);
    vShade = aSlotShade.y / 200.0;
    vOpacity = tint.a;
    vTiling = vec2(look.y >> 16u & 255u, look.y >> 24u) / 16.0;
    vFade = float(look.y & 255u);
    gl_Position = uViewProjection * vec4(vPosition, 1.0);
}
)";

// SHADER and CASCADES are defined before it.
const char* const kSurfaceFragment = R"(
in vec3 vPosition;
in vec3 vNormal;
in vec4 vColor;
in float vShade;
flat in float vOpacity;
flat in vec2 vTiling;
flat in float vFade;
out vec4 oColor;
uniform sampler2DShadow uShadowMap;

#ifdef FADES
float Checker(vec2 p) { return fract(dot(floor(p), vec2(0.5, floor(p).y * 0.75))); }

// Leaves out the pixels that the other version of a thing shows.
bool IsLeftOut() {
    float pattern = Checker(gl_FragCoord.xy * 0.5) * 0.25 + Checker(gl_FragCoord.xy) + 0.03;
    return vFade > 127.5 ? pattern < (vFade - 128.0) / 127.0 : vFade > 0.5 && pattern >= vFade / 127.0;
}
#endif

float Shadow(vec3 p) {
#if CASCADES > 0
    for (int i = 0; i < CASCADES; ++i) {
        vec3 q = (uShadows[i] * vec4(p, 1.0)).xyz;
        float edge = max(abs(q.x), abs(q.y));
        if (edge > 0.995 || abs(q.z) > 1.0) continue;
        q = q * 0.5 + 0.5;
        vec4 tile = uTiles[i];
        vec3 at = vec3(tile.xy + q.xy * tile.z, q.z - tile.w);
        float e = 0.7 / 2048.0 * tile.z;
        float s = texture(uShadowMap, at + vec3(-e, -e * 0.4, 0.0)) + texture(uShadowMap, at + vec3(e * 0.4, -e, 0.0)) +
                  texture(uShadowMap, at + vec3(e, e * 0.4, 0.0)) + texture(uShadowMap, at + vec3(-e * 0.4, e, 0.0));
        return mix(s * 0.25, 1.0, i == CASCADES - 1 ? smoothstep(0.85, 1.0, edge) : 0.0);
    }
#endif
    return 1.0;
}

#if SHADER == GROUND
vec3 GroundColor(vec3 grass, float bare, float far) {
    vec2 p = vPosition.xz * vTiling;
    float n1 = texture(uNoise, p * 0.045).r;
    float n2 = texture(uNoise, p * 0.21 + 0.37).r;
    float n3 = texture(uNoise, p * 0.9).r;
    float near = 1.0 / (1.0 + far * 0.035);
    float patches = smoothstep(0.36, 0.64, n1 * 0.6 + n2 * 0.4);
    grass *= mix(vec3(0.86, 0.91, 0.90), vec3(1.10, 1.05, 0.96), mix(0.5, patches, 0.35 + 0.65 * near));
    grass *= 1.0 + 0.13 * (smoothstep(0.38, 0.62, n3) - 0.5) * near;
    float w = bare + (n2 * 0.6 + n3 * 0.4 - 0.5) * 0.75;
    vec3 earth = uEarth.rgb * (1.0 + 0.16 * (smoothstep(0.36, 0.64, n3 * 0.5 + n1 * 0.5) - 0.5) * (0.3 + 0.7 * near));
    earth *= mix(0.88, 1.0, smoothstep(0.54, 0.70, w));
    return mix(grass, earth, smoothstep(0.46, 0.54, w));
}
#endif

#if SHADER == WATER
vec3 Ripples(float far) {
    vec2 p = vPosition.xz * vTiling;
    float e = 0.004;
#ifdef MOVING_WATER
    float t = uSky.w * 0.035;
    vec2 a = p * 0.11 + vec2(t, t * 0.6), b = p * 0.31 - vec2(t * 0.9, t * 0.4);
    float h = texture(uNoise, a).r + 0.5 * texture(uNoise, b).r;
    vec2 slope = vec2(texture(uNoise, a + vec2(e, 0.0)).r + 0.5 * texture(uNoise, b + vec2(e, 0.0)).r - h,
                      texture(uNoise, a + vec2(0.0, e)).r + 0.5 * texture(uNoise, b + vec2(0.0, e)).r - h);
#else
    vec2 a = p * 0.16;
    float h = texture(uNoise, a).r;
    vec2 slope = 1.5 * vec2(texture(uNoise, a + vec2(e, 0.0)).r - h, texture(uNoise, a + vec2(0.0, e)).r - h);
#endif
    return normalize(vec3(-slope.x * 1.6, 1.0, -slope.y * 1.6) + vec3(0.0, far * 0.02, 0.0));
}
#endif

void main() {
    vec3 N = normalize(vNormal);
    vec3 V = vPosition - uEye.xyz;
    float far = length(V);
    V /= far;
#ifdef FADES
    if (IsLeftOut()) discard;
#endif
#if SHADER == LIT || SHADER == SIMPLE
    if (!gl_FrontFacing) N = -N;
#endif
    vec3 a = vColor.rgb;
#if SHADER == GROUND
    a = GroundColor(a, vColor.a, far);
    float metal = 0.0;
#else
    float metal = vColor.a < 0.9 ? vColor.a / 0.85 : 0.0;
#endif
#if SHADER == WATER
    N = Ripples(far);
#endif
    float facing = dot(N, uToSun.xyz);
    float s = facing > -0.02 ? Shadow(vPosition + N * 0.03) * smoothstep(-0.02, 0.15, facing) : 0.0;
    vec3 sun = uSun.rgb * clamp(facing * 0.88 + 0.12, 0.0, 1.0) * s * mix(1.0, vShade, 0.35);
    vec3 around = mix(uGround.rgb, uSky.rgb, N.y * 0.5 + 0.5) * vShade;
    vec3 c = a * (sun + around) * (1.0 - 0.55 * metal);

#if SHADER == LIT || SHADER == PLANT
    float rim = pow(1.0 - max(dot(N, -V), 0.0), 3.0);
    c += uSky.rgb * rim * 0.22 * (0.35 + 0.65 * max(N.y, 0.0)) * vShade * (0.3 + a);
    if (metal > 0.0) {
        vec3 R = reflect(V, N);
        vec3 mirrored = mix(uGround.rgb * 0.9, mix(uHorizon.rgb, uZenith.rgb, max(R.y, 0.0)) * 1.05,
                            smoothstep(-0.25, 0.55, R.y));
        float glint = pow(max(dot(R, uToSun.xyz), 0.0), 22.0);
        c += metal * (mirrored * a * 0.95 * vShade + glint * uSun.rgb * s * (0.35 + a) * 0.9);
    }
#endif
#if SHADER == WATER
    vec3 R = reflect(V, N);
    float fresnel = 0.06 + 0.80 * pow(1.0 - max(dot(N, -V), 0.0), 4.0);
    c = mix(c, SkyAt(normalize(vec3(R.x, abs(R.y), R.z))) * mix(0.55, 1.0, s), fresnel);
    c += pow(max(dot(R, uToSun.xyz), 0.0), 90.0) * uSun.rgb * s * 1.4;
#endif
#if SHADER != SIMPLE
    for (int i = 0; i < int(uGround.w); ++i) {
        vec3 L = uLamps[i].xyz - vPosition;
        float r = length(L);
        float reach = clamp(1.0 - r / uLamps[i].w, 0.0, 1.0);
        c += a * uLampColors[i].rgb * reach * reach * clamp(dot(N, L / r) * 0.8 + 0.2, 0.0, 1.0) * vShade;
    }
#endif
#if SHADER != GROUND
    if (vColor.a > 0.95) c = a * 1.7 * vShade;
#endif
    oColor = vec4(Tone(Haze(c, V, far, vPosition.y)), 1.0) * vOpacity;
}
)";

// All cascades share one map, so each instance names its cascade in the second byte of look.y and
// is moved into that cascade's tile. With a tile corner of 0.5 and a size of 0.5, x from -1 to 1
// becomes 0 to 1, the right half of the map. The position before this move goes on as vInTile,
// since the clipping of the card knows only the edges of the whole map. There is no division by w,
// so the cascades' matrices must be orthographic.
const char* const kShadowVertex = R"(
out vec2 vInTile;
void main() {
    uvec4 look = Told(4);
    int cascade = int(look.y >> 8u & 255u);
    vec4 p = uShadows[cascade] * vec4(vec4(aPosition, 1.0) * Place(look.z), 1.0);
    vInTile = p.xy;
    vec4 tile = uTiles[cascade];
    p.xy = (tile.xy + (p.xy * 0.5 + 0.5) * tile.z) * 2.0 - 1.0;
    gl_Position = p;
}
)";

// Writes no colour, only depth. Without the discard, a triangle that reaches over the edge of its
// tile would cast shadows into the neighbouring cascade.
const char* const kShadowFragment = R"(
in vec2 vInTile;
void main() {
    if (max(abs(vInTile.x), abs(vInTile.y)) > 1.0) discard;
}
)";

// One triangle with corners (-1, -1), (3, -1) and (-1, 3) covers the whole screen without a seam.
// It needs no vertex buffer, just a draw of three vertices. Its depth lies barely in front of the
// far plane, so a pass that tests depth can fill only what is still empty.
const char* const kFullScreenVertex = R"(
out vec2 vAt;
void main() {
    vAt = vec2(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0);
    gl_Position = vec4(vAt, 0.99999, 1.0);
}
)";

// uFromScreen takes a point on the far plane back into the world, and the direction from the eye
// to it picks the colour. Stars hang on cells of that direction, so they stay in place when the
// camera moves, and they fade out towards the horizon, between d.y 0.3 and 0.05. The moon is a
// disc of about two degrees around uToSun. Whether it is night is read from the blue of the zenith
// alone. Haze is not applied, because SkyAt is what the haze fades to.
const char* const kBackdropFragment = R"(
in vec2 vAt;
out vec4 oColor;
uniform mat4 uFromScreen;

// The moon stands where the light comes from, stars in every hundredth square.
vec3 NightSky(vec3 d) {
    vec3 cell = floor(d * 60.0);
    float chance = fract(sin(dot(cell, vec3(12.9898, 78.233, 37.719))) * 43758.5453);
    float star = smoothstep(0.30, 0.05, distance(d * 60.0, cell + 0.5)) * smoothstep(0.96, 1.0, chance);
    float moon = smoothstep(0.99930, 0.99950, dot(d, uToSun.xyz));
    return vec3(0.75, 0.8, 0.9) * star * smoothstep(0.05, 0.3, d.y) + vec3(0.8, 0.8, 0.7) * moon;
}

void main() {
    vec4 p = uFromScreen * vec4(vAt, 1.0, 1.0);
    vec3 d = normalize(p.xyz / p.w - uEye.xyz);
    vec3 c = SkyAt(d);
    float night = smoothstep(0.17, 0.09, uZenith.b);
    if (night > 0.0) c += NightSky(d) * night;
    oColor = vec4(Tone(c), 1.0);
}
)";

// How much darker a place is because surfaces crowd around it. Depth as it is stored runs straight across a plane, so
// what two opposite neighbours lie in front of a point together is the depth of a corner.
const char* const kCornersFragment = R"(
in vec2 vAt;
out vec4 oColor;
uniform highp sampler2D uPicture;  // depths
uniform vec4 uLens;          // near, far, share of the picture that a metre takes at a metre

void main() {
    const float kReach = 0.45;
    vec2 size = vec2(textureSize(uPicture, 0));  // in whole pixels, opposite neighbours are equally far away
    vec2 p = (floor((vAt * 0.5 + 0.5) * size) + 0.5) / size;
    float stored = texture(uPicture, p).r;
    float away = uLens.x * uLens.y / (uLens.y - stored * (uLens.y - uLens.x));
    float metres = away * away * (uLens.y - uLens.x) / (uLens.x * uLens.y);  // of a step in stored depth
    vec2 reach = min(uLens.zw * kReach / away, vec2(0.05));
    // Sixteen turns, which the last pass blurs into one.
    float turn = (mod(floor(gl_FragCoord.x), 4.0) + mod(floor(gl_FragCoord.y), 4.0) * 4.0) * 0.19635;
    float crowd = 0.0;
    for (int i = 0; i < 4; ++i) {
        float angle = turn + float(i) * 0.785398;
        vec2 to = vec2(cos(angle), sin(angle)) * reach * (0.35 + 0.2 * float(i));
        to = floor(to * size + 0.5) / size;
        vec2 ahead = (stored - vec2(texture(uPicture, p + to).r, texture(uPicture, p - to).r)) * metres;
        vec2 joined = 1.0 - smoothstep(vec2(kReach), vec2(kReach * 2.5), abs(ahead));
        ahead *= joined.x * joined.y;  // past an edge of the picture's things there is no corner
        crowd += clamp((ahead.x + ahead.y) / kReach - 0.16, 0.0, 1.0);
    }
    oColor = vec4(crowd * 0.25 * (1.0 - smoothstep(25.0, 60.0, away)));
}
)";

// Works on a picture that has already gone through Tone. Smoothed leaves a pixel alone when the
// lights around it differ by less than 0.04 or a tenth of the brightest; elsewhere it reads up to
// three pixels to either side along the edge. If that wide mean is lighter or darker than
// everything near the pixel, it has caught something foreign, and the narrow mean is taken. The
// four reads of uCorners lie between its points, so they average sixteen of them only with linear
// filtering. A uCornerShade of 0 skips those reads altogether.
const char* const kFinishFragment = R"(
in vec2 vAt;
out vec4 oColor;
uniform sampler2D uPicture;
uniform vec2 uPixel;  // its size where edges are still jagged, else 0
uniform sampler2D uCorners;
uniform float uCornerShade;

float Light(vec3 c) { return dot(c, vec3(0.30, 0.59, 0.11)); }

// Blurs edges along themselves: across them lie light and dark, so the way of least change is the edge.
vec3 Smoothed(vec2 p) {
    vec3 middle = texture(uPicture, p).rgb;
    if (uPixel.x == 0.0) return middle;
    float a = Light(texture(uPicture, p + vec2(-0.5, -0.5) * uPixel).rgb);
    float b = Light(texture(uPicture, p + vec2(0.5, -0.5) * uPixel).rgb);
    float c = Light(texture(uPicture, p + vec2(-0.5, 0.5) * uPixel).rgb);
    float d = Light(texture(uPicture, p + vec2(0.5, 0.5) * uPixel).rgb);
    float m = Light(middle);
    float darkest = min(m, min(min(a, b), min(c, d))), brightest = max(m, max(max(a, b), max(c, d)));
    if (brightest - darkest < max(0.04, brightest * 0.10)) return middle;
    vec2 along = vec2(c + d - a - b, a + c - b - d);
    float least = min(abs(along.x), abs(along.y)) + max((a + b + c + d) * 0.03, 0.008);
    along = clamp(along / least, -6.0, 6.0) * uPixel;
    vec3 near = 0.5 * (texture(uPicture, p - along / 6.0).rgb + texture(uPicture, p + along / 6.0).rgb);
    vec3 wide = 0.5 * near + 0.25 * (texture(uPicture, p - along * 0.5).rgb + texture(uPicture, p + along * 0.5).rgb);
    float light = Light(wide);
    return light < darkest || light > brightest ? near : wide;
}

// Light is warm, shadow cool, and the corners are a little darker.
void main() {
    vec2 p = vAt * 0.5 + 0.5;
    vec3 c = Smoothed(p);
    if (uCornerShade > 0.0) {
        vec2 size = vec2(textureSize(uCorners, 0)), step = 1.0 / size;
        vec2 corner = floor(p * size + 0.5) * step;  // between four points: four times four take all turns in
        float shade = texture(uCorners, corner + step * vec2(-1.0, -1.0)).r + texture(uCorners, corner + step * vec2(1.0, -1.0)).r +
                      texture(uCorners, corner + step * vec2(-1.0, 1.0)).r + texture(uCorners, corner + step * vec2(1.0, 1.0)).r;
        c *= mix(vec3(1.0), vec3(0.46, 0.44, 0.46), min(shade * 0.24 * uCornerShade, 1.0));
    }
    c *= mix(vec3(0.955, 0.985, 1.06), vec3(1.03, 1.005, 0.965), smoothstep(0.1, 0.75, Light(c)));
    oColor = vec4(c * (1.0 - 0.14 * smoothstep(0.5, 2.0, dot(vAt, vAt))), 1.0);
}
)";

// Builds two triangles from gl_VertexID 0 to 5, so the attributes must advance once per instance.
// aPlace holds the centre and half the width; aKind half the height, a seed, the kind and a turn
// in radians. Streaks and lines stretch along aAxis and turn their flat side to the eye. Discs and
// rings lie down, and there aAxis.xy is the slope of the ground: with 0.5 in x, a point 2 to the
// side is lifted by 1. In aAxis.w the lowest bit marks a foe, and 2 or more lays other kinds down
// as well.
const char* const kSpriteVertex = R"(
layout(location = 0) in vec4 aPlace;
layout(location = 1) in vec4 aKind;
layout(location = 2) in vec4 aColor;
layout(location = 3) in vec4 aAxis;
out vec2 vAt;
out vec4 vColor;
out vec3 vPosition;
flat out int vKind;
flat out float vSeed;
flat out int vFoe;

const int kStreak = 2, kDisc = 3, kRing = 5, kLine = 6;

void main() {
    int corner = gl_VertexID;
    vAt = vec2(corner == 0 || corner == 3 || corner == 5 ? -1.0 : 1.0, corner == 0 || corner == 1 || corner == 3 ? -1.0 : 1.0);
    vec2 size = vec2(aPlace.w, aKind.x);
    float s = sin(aKind.w), c = cos(aKind.w);
    vec2 reach = vAt * size;
    reach = vec2(reach.x * c - reach.y * s, reach.x * s + reach.y * c);
    vKind = int(aKind.z);
    vSeed = aKind.y;
    vFoe = int(aAxis.w) & 1;
    vColor = aColor;
    vec3 p = aPlace.xyz;
    if (vKind == kStreak || vKind == kLine) {
        vec3 side = normalize(cross(aAxis.xyz, normalize(uEye.xyz - p)));
        p += aAxis.xyz * vAt.x * size.x + side * vAt.y * size.y;
    } else if (vKind == kDisc || vKind == kRing || aAxis.w >= 2.0) {
        p += vec3(reach.x, dot(aAxis.xy, reach), reach.y);
    } else if (vKind > kLine && dot(aAxis.xyz, aAxis.xyz) > 0.5) {  // a sign that flies
        p += aAxis.xyz * reach.y + normalize(cross(aAxis.xyz, uEye.xyz - p)) * reach.x;
    } else {
        p += uRight.xyz * reach.x + uUp.xyz * reach.y;
    }
    vPosition = p;
    gl_Position = uViewProjection * vec4(p, 1.0);
}
)";

// Writes colour already multiplied by alpha, for blending that adds the source and keeps one minus
// its alpha of what is behind. Kinds 1 and 4 write alpha 0 and so only add light. Only kind 0 goes
// through light, Haze and Tone; the others show their colour as given. Sign is negative inside a
// shape; numbers above 6 that it does not name, such as 25, end at the petals. The sign is drawn
// 1.12 times smaller than its square to leave room for the soft edge, whose width follows fwidth
// and so the size on screen.
const char* const kSpriteFragment = R"(
in vec2 vAt;
in vec4 vColor;
in vec3 vPosition;
flat in int vKind;
flat in float vSeed;
flat in int vFoe;
out vec4 oColor;

float Box(vec2 p, float x, float y) { return max(abs(p.x) - x, abs(p.y) - y); }

// How far outside of a sign a point lies.
float Sign(int kind, vec2 p) {
    float r = length(p), x = abs(p.x);
    if (kind == 7) return min(Box(p, 0.3, 0.9), Box(p, 0.9, 0.3));  // cross
    if (kind == 8) {                                               // chevrons
        float y = p.y + x * 0.75;
        return max(min(abs(y - 0.68) - 0.25, abs(y + 0.22) - 0.25), x - 0.82);
    }
    if (kind == 9) return max(r - 0.94, 0.92 - length(p + vec2(0.0, 0.42)));            // crescent
    if (kind == 10) return max(x * 2.7 + p.y - 0.94, x * 1.5 - p.y - 0.94) * 0.45;      // shard
    if (kind == 11) {                                                                  // flame
        float bend = p.x + 0.22 * sin(p.y * 3.4 + 0.6) * smoothstep(-0.5, 0.9, p.y);
        return length(vec2(bend * (1.0 + max(p.y + 0.25, 0.0) * 1.7), p.y * 0.78 + 0.16)) - 0.62;
    }
    if (kind == 12) {  // star
        float s = abs(mod(atan(p.x, p.y) + 0.6283, 1.2566) - 0.6283);
        return (r * (1.053 * cos(s) + 2.4 * sin(s)) - 1.0) * 0.35;
    }
    if (kind == 13) return length(vec2(p.x * (1.0 + max(p.y, 0.0) * 2.2), p.y * 0.78 + 0.2)) - 0.58;  // drop
    if (kind == 14) return max(p.y - 0.82, x - 0.78 * sqrt(clamp((p.y + 0.94) / 1.2, 0.0, 1.0)));     // heater
    if (kind == 15) {                                                                               // claw
        vec2 q = vec2(p.x * 0.9 + p.y * 0.42, p.y * 0.9 - p.x * 0.42);
        return abs(abs(abs(q.x) - 0.29) - 0.29) - 0.17 * (1.0 - q.y * q.y * 1.05);
    }
    if (kind == 16) return max((abs(fract(r * 1.9 - atan(p.y, p.x) / 6.2832) - 0.5) - 0.27) * 0.5, r - 0.94);  // spiral
    if (kind == 17) {  // bolt
        float middle = 1.5 * abs(fract(p.y * 0.8 + 0.1) - 0.5) - 0.38;
        return max(abs(p.x - middle) - 0.42 * min(0.75, 1.0 + p.y), abs(p.y) - 0.95) * 0.7;
    }
    if (kind == 18) return max(r - 0.86, 0.09 - abs(r - 0.52));  // coin
    if (kind == 19) {                                           // flake
        float s = mod(atan(p.x, p.y) + 0.5236, 1.0472) - 0.5236;
        vec2 q = r * vec2(abs(sin(s)), cos(s));
        return min(max(q.x - 0.1, q.y - 0.95), max(abs(q.y - 0.42 - q.x) - 0.09, q.x - 0.3));
    }
    if (kind == 20) return min(abs(r - 0.72) - 0.17, max(abs(p.x + p.y) * 0.7 - 0.15, r - 0.72));  // mute
    if (kind == 21) return min(max(x - 0.2 - 0.1 * p.y, abs(p.y - 0.3) - 0.62), length(p + vec2(0.0, 0.7)) - 0.22);  // call
    if (kind == 22) {  // paw
        float toes = min(length(vec2(x - 0.24, p.y - 0.6)) - 0.21, length(vec2(x - 0.66, p.y - 0.16)) - 0.2);
        return min(toes, length(vec2(p.x, p.y * 1.2 + 0.44)) - 0.46);
    }
    if (kind == 23) return max(abs(p.y) - 0.9, x - 0.1 - 0.66 * abs(p.y));  // glass
    if (kind == 24) return min(length(p - vec2(0.0, 0.42)) - 0.38, max(length(p + vec2(0.0, 0.9)) - 0.82, -p.y - 0.9));
    if (kind == 26) {  // sword
        float blade = max(x - 0.25 * min(1.0, (0.95 - p.y) * 3.0), abs(p.y - 0.3) - 0.65);
        return min(blade, min(Box(p + vec2(0.0, 0.4), 0.5, 0.13), Box(p + vec2(0.0, 0.7), 0.13, 0.25)));
    }
    float s = abs(mod(atan(p.x, p.y) + 0.3927, 0.7854) - 0.3927);  // petals
    return max(r - 0.55 - 0.4 * cos(s * 4.0), 0.2 - r) * 0.7;
}

void main() {
    float r = length(vAt);
    vec3 c = vColor.rgb;
    float a = vColor.a;
    if (vKind == 0) {  // puff
        float n = texture(uNoise, vAt * 0.16 + vec2(vSeed, vSeed * 1.7)).r;
        a *= smoothstep(1.0, 0.15, r + (n - 0.5) * 0.9) * smoothstep(1.0, 0.72, r);
        vec3 V = vPosition - uEye.xyz;
        float far = length(V);
        c = Tone(Haze(c * c * (uSky.rgb * 0.75 + uSun.rgb * (0.40 + 0.30 * vAt.y)), V / far, far, vPosition.y));
    } else if (vKind == 1) {  // glow
        oColor = vec4(c * pow(max(1.0 - r, 0.0), 2.2) * a, 0.0);
        return;
    } else if (vKind == 2) {  // streak
        a *= (1.0 - abs(vAt.y)) * (0.5 + 0.5 * vAt.x);
    } else if (vKind == 3) {  // disc
        a *= smoothstep(1.0, 0.1, r);
    } else if (vKind == 4) {  // spark
        a *= smoothstep(1.0, 0.55, abs(vAt.x * vAt.y) * 9.0 + r * r * 0.9 + r * 0.35);
        oColor = vec4(c * a, 0.0);
        return;
    } else if (vKind == 5) {  // ring
        a *= smoothstep(0.70, 0.84, r) * smoothstep(1.0, 0.90, r);
    } else if (vKind > 6) {  // signs
        float outside = Sign(vKind, vAt * 1.12), soft = clamp(fwidth(outside), 0.02, 0.3);
        vec3 rim = vFoe == 1 ? vec3(0.66, 0.03, 0.03) : c * 0.3;
        c = mix(rim, c * (1.0 + 0.16 * vAt.y), smoothstep(-0.08 + soft, -0.08 - soft, outside));
        a *= smoothstep(soft, -soft, outside);
    } else {  // line
        a *= 1.0 - vAt.y * vAt.y;
    }
    oColor = vec4(c * a, a);
}
)";

// The points come in world coordinates and already form the band, so nothing is turned to the
// camera here.
const char* const kRibbonVertex = R"(
layout(location = 0) in vec3 aPosition;
layout(location = 1) in vec4 aColor;
out vec4 vColor;
void main() {
    vColor = aColor;
    gl_Position = uViewProjection * vec4(aPosition, 1.0);
}
)";

// The colour is put out as it comes, without haze or Tone, so whoever fills the vertices must give
// the finished one, with alpha as the blending expects it.
const char* const kRibbonFragment = R"(
in vec4 vColor;
out vec4 oColor;
void main() { oColor = vColor; }
)";

// Surfaces use keys from 0 up, passes keys below 0. The references that Surface and Pass return
// stay good while more programs are added, because a std::map does not move its entries; a vector
// in its place would break them. There is no lock, so all calls belong on the thread that owns the
// GL context.
std::map<int, Program>& Programs() {
    static std::map<int, Program> programs;
    return programs;
}

// The version must be the first line of the source, so nothing may go before it. The defines
// follow, since the parts test them with #if, and each part may use only what the parts before it
// declare: kInstance has to stand before the code that calls Told and Place.
std::string Source(const std::string& defines, std::initializer_list<const char*> parts) {
    std::string source = "#version 300 es\n" + defines + kCommon;
    for (const char* part : parts) source += part;
    return source;
}

// Gives back the shader's name even when it failed: linking then fails as well, and Build logs
// that too. Messages longer than the buffer are cut off by GL.
uint32_t Compile(GLenum kind, const std::string& source) {
    const char* text = source.c_str();
    const uint32_t shader = glCreateShader(kind);
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    // Starts at 0, so if the query writes nothing the shader counts as failed.
    GLint isDone = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &isDone);
    if (!isDone) {
        char message[2048];
        glGetShaderInfoLog(shader, sizeof message, nullptr, message);
        Log::Error(std::string("A shader could not be compiled: ") + message);
    }
    return shader;
}

// With the scene's block and textures where all programs expect them.
Program BuildForScene(const std::string& vertex, const std::string& fragment) {
    // Leaves the new program in use, so code that builds in the midst of drawing must set its own
    // program afterwards.
    const uint32_t program = Build(vertex, fragment);
    const uint32_t scene = glGetUniformBlockIndex(program, "Scene");
    // A program that failed to link has no such block, and binding an invalid index would only
    // raise another GL error.
    if (scene != GL_INVALID_INDEX) glUniformBlockBinding(program, scene, 0);
    // glUniform1i writes to the program in use, so this must come before the loop below.
    glUseProgram(program);
    // The place in this list is the texture unit: uNoise is read from unit 0, uInstances from
    // kInstancesUnit. Whoever binds textures relies on the same order, and a new name must keep
    // the last one on its unit.
    constexpr const char* kTextures[] = {"uNoise", "uShadowMap", "uPicture", "uCorners", "uInstances"};
    static_assert(std::size(kTextures) == kInstancesUnit + 1);
    // A program that lacks one of these names gets location -1, which GL ignores without an error.
    // So one list serves all programs.
    for (int i = 0; i <= kInstancesUnit; ++i) glUniform1i(glGetUniformLocation(program, kTextures[i]), i);
    // This stays -1 for programs without instances, such as the backdrop.
    return {program, glGetUniformLocation(program, "uFirst")};
}
}  // namespace

// Takes the sources as they are, without version, defines or the common part. The result is a name
// even after a failure, so the caches here keep a broken program and log it once instead of
// compiling it anew in every frame.
uint32_t Build(const std::string& vertex, const std::string& fragment) {
    const uint32_t parts[] = {Compile(GL_VERTEX_SHADER, vertex), Compile(GL_FRAGMENT_SHADER, fragment)};
    const uint32_t program = glCreateProgram();
    for (const uint32_t part : parts) glAttachShader(program, part);
    glLinkProgram(program);
    GLint isDone = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &isDone);
    if (!isDone) {
        char message[2048];
        glGetProgramInfoLog(program, sizeof message, nullptr, message);
        Log::Error(std::string("A shader could not be linked: ") + message);
    }
    // While they are attached the shaders are only marked for deletion, and they go together with
    // the program.
    for (const uint32_t part : parts) glDeleteShader(part);
    return program;
}

// Packs the choices into one number: shader 3 with 2 cascades, fading, without moving water gives
// ((3 * 8 + 2) * 2 + 1) * 2 = 106. Cascades must stay below 8, or two different choices would
// share a key. Every mix of choices is a program of its own, so asking for a new one in the middle
// of a frame costs a compilation.
const Program& Surface(EShader shader, int cascades, bool fades, bool movingWater) {
    const int key = ((static_cast<int>(shader) * 8 + cascades) * 2 + fades) * 2 + movingWater;
    // The lookup adds an empty entry when the key is new. A name of 0 tells that it has not been
    // built, as GL does not give 0 to a program.
    Program& program = Programs()[key];
    if (program.m_iName) return program;
    // SHADER is the number of the enum value, so the numbers written out here must agree with the
    // order of EShader. With CASCADES 0 the shadow loop drops out and everything is lit. Each
    // branch at the end closes the last line, or the common part would run into a define.
    const std::string defines =
        "#define LIT 0\n#define SIMPLE 1\n#define PLANT 2\n#define GROUND 3\n#define WATER 4\n#define SHADER " +
        std::to_string(static_cast<int>(shader)) + "\n#define CASCADES " + std::to_string(cascades) +
        (fades ? "\n#define FADES" : "") + (movingWater ? "\n#define MOVING_WATER\n" : "\n");
    return program = BuildForScene(Source(defines, {kInstance, kSurfaceVertex}), Source(defines, {kSurfaceFragment}));
}

// Backdrop gets key -1, Shadow -2 and so on to Finish with -6, which cannot meet the keys of
// Surface. Only Shadow takes kInstance, so it is the only pass here whose m_iFirst can be a real
// location.
const Program& Pass(EPass pass) {
    Program& program = Programs()[-1 - static_cast<int>(pass)];
    if (program.m_iName) return program;
    const auto make = [](std::initializer_list<const char*> vertex, const char* fragment) {
        return BuildForScene(Source("", vertex), Source("", {fragment}));
    };
    switch (pass) {
        case EPass::Backdrop:
            return program = make({kFullScreenVertex}, kBackdropFragment);
        case EPass::Shadow:
            return program = make({kInstance, kShadowVertex}, kShadowFragment);
        case EPass::Sprite:
            return program = make({kSpriteVertex}, kSpriteFragment);
        case EPass::Ribbon:
            return program = make({kRibbonVertex}, kRibbonFragment);
        case EPass::Corners:
            return program = make({kFullScreenVertex}, kCornersFragment);
        default:
            return program = make({kFullScreenVertex}, kFinishFragment);
    }
}

// Meant to be called again and again, such as once a frame. With shadows and without simple
// shading it takes up to 14 calls, each building one program: six surfaces, the shadow, three
// passes, water and three for maps. After that a call is only a handful of lookups. Other settings
// lead to other keys, and what was built for the old ones stays until Forget.
void MakeOneAhead(const RenderQuality& quality) {
    const size_t known = Programs().size();
    // The program is an argument, so it is looked up or built before this body runs. If the map
    // has grown beyond the size noted at the start, that call built it, and the function returns.
    const auto isMade = [known](const Program&) { return Programs().size() > known; };
    const int cascades = quality.m_iCascades;
    for (const EShader shader : {quality.m_bSimple ? EShader::Simple : EShader::Lit, EShader::Plant, EShader::Ground}) {
        // The || stops after the first success, which keeps the fading version for the next call.
        if (isMade(Surface(shader, cascades, false, false)) || isMade(Surface(shader, cascades, true, false))) return;
    }
    if (cascades > 0 && isMade(Pass(EPass::Shadow))) return;
    for (const EPass pass : {EPass::Backdrop, EPass::Sprite, EPass::Ribbon}) {
        if (isMade(Pass(pass))) return;
    }
    if (isMade(Surface(EShader::Water, cascades, false, quality.m_bWater))) return;
    // These take no shadows. If the quality has no cascades either, some of the keys are already
    // known, the map does not grow, and the loop moves on.
    for (const EShader shader : {EShader::Lit, EShader::Ground, EShader::Water}) {  // for maps
        if (isMade(Surface(shader, 0, false, quality.m_bWater && shader == EShader::Water))) return;
    }
}

// Must run while the context that made the programs is still current. Afterwards nobody may hold
// on to a Program reference; the next Surface or Pass builds from scratch.
void Forget() {
    for (const auto& [key, program] : Programs()) glDeleteProgram(program.m_iName);
    Programs().clear();
}

}  // namespace brakken::shaders
