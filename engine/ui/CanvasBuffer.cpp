/*
 * Collects the quads of one canvas as vertices and draws them in runs that keep the order of
 * painting. Begin empties the lists, Add and Interrupt fill them, and Draw uploads the vertices
 * once and then repeats the runs until the next Begin. Draw belongs between BeginDrawing and
 * EndDrawing, which handle the program, blending and screen size that the buffers share. One
 * program and one index buffer serve all canvases, while each has its own vertex buffer and vertex
 * array.
 */
#include "engine/ui/CanvasBuffer.h"

#include "engine/render/Shaders.h"
#include "engine/render/Window.h"

#include <cstddef>

#include <GLES3/gl3.h>

namespace brakken {

namespace {

// Places are pixels from the upper left corner: 0 and 0 become -1 and 1 in clip space. Turn and
// page are flat, because an interpolated page number could select another page.
constexpr char kVertexShader[] = R"(#version 300 es
uniform vec2 u_Screen;
layout(location = 0) in vec2 a_Place;
layout(location = 1) in vec2 a_Source;
layout(location = 2) in vec2 a_Wheel;
layout(location = 3) in vec2 a_TurnPage;
layout(location = 4) in vec4 a_Color;
out vec2 v_Source;
out vec2 v_Wheel;
out vec4 v_Color;
flat out vec2 v_TurnPage;
void main() {
    v_Source = a_Source;
    v_Wheel = a_Wheel;
    v_TurnPage = a_TurnPage;
    v_Color = a_Color;
    gl_Position = vec4(a_Place.x / u_Screen.x * 2.0 - 1.0, 1.0 - a_Place.y / u_Screen.y * 2.0, 0.0, 1.0);
}
)";

// A part of a turn is what lies clockwise between the line up and the line at its end; both edges are smoothed.
constexpr char kFragmentShader[] = R"(#version 300 es
precision highp float;
precision highp sampler2DArray;
uniform sampler2DArray u_Masks;
uniform sampler2DArray u_Colors;
uniform sampler2D u_Outer;
in vec2 v_Source;
in vec2 v_Wheel;
in vec4 v_Color;
flat in vec2 v_TurnPage;
out vec4 o_Color;
void main() {
    float page = v_TurnPage.y;
    vec4 color = vec4(v_Color.rgb * v_Color.a, v_Color.a);
    if (page < 100.0) {
        color *= texture(u_Masks, vec3(v_Source / 2048.0, page)).r;
    } else if (page < 200.0) {
        color *= texture(u_Colors, vec3(v_Source / 2048.0, page - 100.0));
    } else if (page < 300.0) {
        color *= texture(u_Colors, vec3(v_Source / 2048.0, page - 200.0)).a;
    } else {
        color *= texture(u_Outer, v_Source);
    }
    float turn = v_TurnPage.x;
    float pixel = length(vec2(dFdx(v_Wheel.x), dFdy(v_Wheel.x)));
    if (turn < 1.0) {
        float angle = turn * 6.2831853;
        float fromStart = v_Wheel.x;
        float fromEnd = -v_Wheel.x * cos(angle) - v_Wheel.y * sin(angle);
        float inside = turn <= 0.5 ? min(fromStart, fromEnd) : max(fromStart, fromEnd);
        color *= clamp(inside / max(pixel, 1e-6) + 0.5, 0.0, 1.0);
    }
    o_Color = color;
}
)";

struct Program {
    GLuint m_iProgram = 0;
    GLint m_iScreen = -1;
    GLuint m_iIndices = 0;
    size_t m_iIndexed = 0;  // quads that the indices suffice for
};

// Built at the first call, which therefore needs a current GL context. The samplers are set once
// to units 0, 1 and 2; Draw binds a run's outer texture to unit 2.
Program& TheProgram() {
    static Program program = [] {
        Program made;
        made.m_iProgram = shaders::Build(kVertexShader, kFragmentShader);
        glUseProgram(made.m_iProgram);
        made.m_iScreen = glGetUniformLocation(made.m_iProgram, "u_Screen");
        glUniform1i(glGetUniformLocation(made.m_iProgram, "u_Masks"), 0);
        glUniform1i(glGetUniformLocation(made.m_iProgram, "u_Colors"), 1);
        glUniform1i(glGetUniformLocation(made.m_iProgram, "u_Outer"), 2);
        glGenBuffers(1, &made.m_iIndices);
        return made;
    }();
    return program;
}

void IndexQuads(size_t count) {
    Program& program = TheProgram();
    // This binding is kept in the bound vertex array, so it is made even when the indices suffice,
    // and the caller binds its array first.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, program.m_iIndices);
    if (count <= program.m_iIndexed) return;
    // Room for twice as many, so that a slowly growing canvas seldom fills the buffer anew: 100
    // quads give 1200 indices, enough for 200.
    program.m_iIndexed = count * 2;
    std::vector<uint32_t> indices;
    indices.reserve(program.m_iIndexed * 6);
    for (uint32_t i = 0; i < program.m_iIndexed * 4; i += 4) {
        // Corners run left to right, then top to bottom, so the two triangles share the edge from
        // 1 to 2. The second quad gives 4, 5, 6, 6, 5, 7.
        for (const uint32_t corner : {0u, 1u, 2u, 2u, 1u, 3u}) indices.push_back(i + corner);
    }
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * sizeof(uint32_t)), indices.data(),
                 GL_STATIC_DRAW);
}

// Alpha is the top byte and the only one changed: 255 at opacity 0.5 becomes 127. The shader
// multiplies the colour by it later.
uint32_t Fade(uint32_t color, float opacity) {
    if (opacity >= 1) return color;
    return (color & 0xffffff) | static_cast<uint32_t>(static_cast<float>(color >> 24) * opacity) << 24;
}

uint32_t MixPacked(uint32_t a, uint32_t b, float t) {
    uint32_t result = 0;
    for (int shift = 0; shift < 32; shift += 8) {
        const auto from = static_cast<float>(a >> shift & 0xff), to = static_cast<float>(b >> shift & 0xff);
        result |= static_cast<uint32_t>(from + (to - from) * t + 0.5f) << shift;
    }
    return result;
}

// How the shader tells pages apart: masks, coloured pictures, their outlines, outer textures.
float PageOf(const Quad& quad) {
    if (quad.m_iTexture) return 300;
    return static_cast<float>(quad.m_iPage + (quad.m_bIsOutline ? 200 : quad.m_bColored ? 100 : 0));
}

}  // namespace

CanvasBuffer::~CanvasBuffer() {
    if (!m_iBuffer || !Window::IsOpen()) return;
    glDeleteBuffers(1, &m_iBuffer);
    glDeleteVertexArrays(1, &m_iArray);
}

void CanvasBuffer::Begin() {
    m_vVertices.clear();
    m_vRuns.clear();
    // ComposeCanvas compares this with the atlas and fills the buffer again when the atlas has
    // moved on, as the sources kept here would then be void.
    m_iGeneration = Atlas::Generation();
    m_bIsNew = true;
}

void CanvasBuffer::Interrupt() {
    // A run of no quads marks the place. Add never extends it, so quads that follow are drawn
    // after the interruption.
    m_vRuns.push_back({m_vVertices.size() / 4, 0, 0});
}

void CanvasBuffer::Add(std::span<const Quad> quads, const QuadPlace& place) {
    const bool isTurned = place.m_vTurn.y != 0;
    for (const Quad& quad : quads) {
        const Area area{place.m_vCorner + quad.m_Area.m_vMin * place.m_vScale,
                        place.m_vCorner + quad.m_Area.m_vMax * place.m_vScale};
        Area shown = Overlap(area, place.m_Clip);
        if (shown.IsEmpty()) continue;
        // The clip area is upright, so a turned quad can't be cut by moving its edges; it is taken
        // whole.
        if (isTurned) shown = area;

        // A new run begins with another outer texture; pages need none.
        if (m_vRuns.empty() || m_vRuns.back().m_iCount == 0 ||
            (quad.m_iTexture != 0 && m_vRuns.back().m_iTexture != 0 && quad.m_iTexture != m_vRuns.back().m_iTexture)) {
            m_vRuns.push_back({m_vVertices.size() / 4, 0, 0});
        }
        Run& run = m_vRuns.back();
        ++run.m_iCount;
        // Quads from the atlas don't sample the outer texture, so a run may take one on later:
        // atlas, texture 5, atlas, texture 5 is one run, and texture 7 then begins another.
        if (quad.m_iTexture) run.m_iTexture = quad.m_iTexture;

        // The part that is left, as shares of the quad: one from x 100 to 200 clipped at 150 has
        // shares 0 to 0.5, so source and wheel end halfway and the colours at the new right edge
        // are mixed half and half.
        const Vec2 from = (shown.m_vMin - area.m_vMin) / area.Size(), to = (shown.m_vMax - area.m_vMin) / area.Size();
        const bool isWhole = from == Vec2(0) && to == Vec2(1);
        const Vec2 source = quad.m_Source.Size(), wheel = quad.m_Wheel.Size();
        Vertex vertex;
        vertex.m_fTurn = quad.m_fTurn;
        vertex.m_fPage = PageOf(quad);
        for (size_t corner = 0; corner < 4; ++corner) {
            const Vec2 share(corner & 1 ? to.x : from.x, corner & 2 ? to.y : from.y);
            vertex.m_vPlace = {corner & 1 ? shown.m_vMax.x : shown.m_vMin.x,
                               corner & 2 ? shown.m_vMax.y : shown.m_vMin.y};
            if (isTurned) {
                const Vec2 arm = vertex.m_vPlace - place.m_vPivot, turn = place.m_vTurn;
                vertex.m_vPlace =
                    place.m_vPivot + Vec2(arm.x * turn.x - arm.y * turn.y, arm.x * turn.y + arm.y * turn.x);
            }
            vertex.m_vSource = quad.m_Source.m_vMin + source * share;
            vertex.m_vWheel = quad.m_Wheel.m_vMin + wheel * share;
            uint32_t color = quad.m_iColors[corner];
            if (!isWhole) {
                color = MixPacked(MixPacked(quad.m_iColors[0], quad.m_iColors[1], share.x),
                                  MixPacked(quad.m_iColors[2], quad.m_iColors[3], share.x), share.y);
            }
            vertex.m_iColor = Fade(color, place.m_fOpacity);
            m_vVertices.push_back(vertex);
        }
    }
}

void CanvasBuffer::BeginDrawing(Int2 screen) {
    const Program& program = TheProgram();
    Atlas::Bind();
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glViewport(0, 0, screen.x, screen.y);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glDisable(GL_SCISSOR_TEST);
    glEnable(GL_BLEND);
    // The shader gives colours already multiplied by alpha, hence GL_ONE for the source.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glUseProgram(program.m_iProgram);
    glUniform2f(program.m_iScreen, static_cast<float>(screen.x), static_cast<float>(screen.y));
}

void CanvasBuffer::EndDrawing() {
    glBindVertexArray(0);
    glDisable(GL_BLEND);
    glActiveTexture(GL_TEXTURE0);
}

void CanvasBuffer::Draw(const std::function<void()>& drawInterruption) {
    if (!m_iBuffer) {
        glGenBuffers(1, &m_iBuffer);
        glGenVertexArrays(1, &m_iArray);
        glBindVertexArray(m_iArray);
        glBindBuffer(GL_ARRAY_BUFFER, m_iBuffer);
        const auto attribute = [](GLuint index, GLint count, GLenum type, size_t offset) {
            glEnableVertexAttribArray(index);
            // Bytes are normalized, so 255 arrives as 1.0. Each attribute remembers the buffer
            // bound now, so drawing later needs only the vertex array.
            glVertexAttribPointer(index, count, type, type == GL_UNSIGNED_BYTE, sizeof(Vertex),
                                  reinterpret_cast<const void*>(offset));
        };
        attribute(0, 2, GL_FLOAT, offsetof(Vertex, m_vPlace));
        attribute(1, 2, GL_FLOAT, offsetof(Vertex, m_vSource));
        attribute(2, 2, GL_FLOAT, offsetof(Vertex, m_vWheel));
        // Two floats from here take in m_fPage as well, which follows m_fTurn directly.
        attribute(3, 2, GL_FLOAT, offsetof(Vertex, m_fTurn));
        attribute(4, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, m_iColor));
    }
    if (m_bIsNew) {
        m_bIsNew = false;
        glBindBuffer(GL_ARRAY_BUFFER, m_iBuffer);
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(m_vVertices.size() * sizeof(Vertex)), m_vVertices.data(),
                     GL_STREAM_DRAW);
    }
    for (const Run& run : m_vRuns) {
        if (run.m_iCount == 0) {
            drawInterruption();
            continue;
        }
        // Bound again for each run, because an interruption can draw other canvases, which bind
        // their own arrays and textures.
        glBindVertexArray(m_iArray);
        IndexQuads(m_vVertices.size() / 4);
        if (run.m_iTexture) {
            glActiveTexture(GL_TEXTURE2);
            glBindTexture(GL_TEXTURE_2D, run.m_iTexture);
        }
        // Indices count from the start of the whole buffer: a run that begins at quad 10 starts at
        // index 60, byte 240.
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(run.m_iCount * 6), GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(run.m_iFirst * 6 * sizeof(uint32_t)));
    }
}

}  // namespace brakken
