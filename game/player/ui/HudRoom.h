// Room on the screen for what comes and goes over the HUD.
#pragma once

#include "engine/math/Math.h"
#include "engine/ui/Brush.h"

#include <vector>

namespace brakken {

class Rectangle;

// A strip for a line of news, in units: from the middle of the screen, and below its upper edge.
struct NewsRoom {
    float m_fLeft, m_fRight;
    float m_fTop;
    bool m_bIsOverPanels = false;

    float Width() const { return m_fRight - m_fLeft; }
    friend bool operator==(const NewsRoom&, const NewsRoom&) = default;
};
NewsRoom FindNewsRoom();
void KeepNewsBelow(Rectangle& told);  // as long as it is there

bool IsWorldCovered();  // by panels

// The places of all that the HUD shows around the edges: buttons, texts, the map.
void FindHudPlaces(std::vector<Area>& places);

bool Overlap(const Rectangle& a, const Rectangle& b);

}  // namespace brakken
