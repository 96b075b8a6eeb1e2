// The land of a scene, from a few lines of its author: one rule of heights feeds picture, collider and navigation mesh.
//
//     - name: Land
//       layer: Ground
//       Landscape:
//         Size: [180, 180]
//         Climate: Meadow
//         Levels: [{At: [0, 4, -60], Radius: 30, Fade: 25}]
//         Paths: [{Points: [[0, -80], [4, 0], [0, 80]], Width: 2.5}]
#pragma once

#include "engine/scene/Component.h"
#include "game/base/look/land/Land.h"

#include <map>
#include <utility>

namespace brakken {

struct LandLook;
class ScatterRenderer;

class Landscape : public Component {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void OnDestroy() override;

    const HeightGrid& Heights() const { return *m_pLand->m_pHeights; }
    static const Land* Current();                        // none where there is only built ground
    static float WaterLevel() { return s_fWaterLevel; }  // of the land of this scene

    Land m_Written;

private:
    void CloseIn();
    void Show(LandLook&& look);
    void PutUpHamlets();
    void PutUp(const Land::Plant& plant);
    void Scatter(const Land::Plant& plant, float trunk);
    void WakeTrunks();

    std::shared_ptr<const Land> m_pLand;
    Object* m_pTrunks = nullptr;                                      // of the latest trees of a large land
    int m_iTrunks = 0;                                                // that it has
    std::map<std::pair<float, bool>, ScatterRenderer*> m_pScattered;  // by their soft shadow, and if they throw another
    static inline Ref<Landscape> s_pCurrent;
    static inline float s_fWaterLevel = -1000;
};

// Sets its object down on the land when the scene begins.
class Grounded : public Component {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    float m_fSink = 0;    // so deep
    float m_fLength = 0;  // along x, of what leans with the land
    bool m_bDry = false;  // does without a place in or at the water
};

void RegisterLandComponents();

}  // namespace brakken
