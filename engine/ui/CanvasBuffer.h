// The triangles of one canvas in graphics memory.
#pragma once

#include "engine/ui/Brush.h"

#include <functional>
#include <span>
#include <vector>

namespace brakken {

// From the pixels of a widget to those of the screen.
struct QuadPlace {
    Vec2 m_vCorner{0};
    Vec2 m_vScale{1};
    Vec2 m_vPivot{0}, m_vTurn{1, 0};  // cosine and sine, about the pivot
    float m_fOpacity = 1;
    Area m_Clip;
};

class CanvasBuffer {
public:
    CanvasBuffer() = default;
    CanvasBuffer(const CanvasBuffer&) = delete;
    ~CanvasBuffer();

    void Begin();
    void Add(std::span<const Quad> quads, const QuadPlace& place);
    void Interrupt();  // something else is drawn here

    void Draw(const std::function<void()>& drawInterruption);
    static void BeginDrawing(Int2 screen);
    static void EndDrawing();

    uint32_t m_iGeneration = 0;

private:
    struct Vertex {
        Vec2 m_vPlace;
        Vec2 m_vSource;
        Vec2 m_vWheel;
        float m_fTurn;
        float m_fPage;  // and kind: see PageOf
        uint32_t m_iColor;
    };
    struct Run {
        size_t m_iFirst = 0, m_iCount = 0;  // quads; none for an interruption
        uint32_t m_iTexture = 0;
    };

    std::vector<Vertex> m_vVertices;
    std::vector<Run> m_vRuns;
    uint32_t m_iBuffer = 0, m_iArray = 0;
    bool m_bIsNew = false;
};

}  // namespace brakken
