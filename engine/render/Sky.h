// Light of a scene: sun, sky, haze, and the time of day that moves them.
#pragma once

#include "engine/render/Renderer.h"

#include <optional>
#include <string>

namespace brakken {

class Camera;

struct Light {
    Vec3 m_vToSun{0.74f, 0.50f, 0.44f};
    Vec3 m_vSun{1.71f, 1.37f, 0.96f};
    Vec3 m_vSky{0.32f, 0.40f, 0.58f};      // falls on what looks up
    Vec3 m_vGround{0.22f, 0.20f, 0.13f};   // on what looks down
    Vec3 m_vHorizon{0.97f, 0.90f, 0.77f};  // colours of the picture
    Vec3 m_vZenith{0.20f, 0.49f, 0.82f};
    Vec3 m_vGlow{0.80f, 0.62f, 0.37f};  // around the sun
    float m_fFogFrom = 22;
    float m_fFogDensity = 0.0042f;
    float m_fExposure = 1.15f;

    static void Describe(Fields& f);
    static Light Day();
    static Light Evening();
    static Light Dusk();
    static Light Night();
    static Light Shelf();  // even light for things on show
    static Light Mix(const Light& from, const Light& to, float t);
};

// One in each scene carries its light. With a clock, the light follows the hour, and is at noon what the scene gave it.
// The hour goes on from one scene to the next.
class Sky : public Component {
public:
    static void Describe(Fields& f);
    void OnEnabled() override;
    void Update() override;

    static Sky* Current();
    static Light CurrentLight();  // that of a fine day without a sky

    Light m_Light = Light::Day();

    // The calendar: 12 months of 28 days. Game time moves the clock while m_fHoursPerMinute is not 0.
    static constexpr int kDaysPerYear = 336;
    bool m_bFollowsClock = false;
    float m_fHoursPerMinute = 0;
    int m_iYear = 542;
    int m_iDay = 1;
    int Hour() const { return static_cast<int>(m_fSeconds) / 3600; }
    int Minute() const { return static_cast<int>(m_fSeconds) / 60 % 60; }
    int Second() const { return static_cast<int>(m_fSeconds) % 60; }
    void SetTime(int year, int day, int hour, int minute, int second);
    static void SkipTo(int hour);  // of this day, or of the next when it is past; also between two scenes
    void Freeze(float hour);       // its light from now on, whatever the clock says
    bool IsNight() const;
    static float Daylight();                                      // 0 while lamps are lit, 1 in sunlight
    int Season() const { return m_iDay * 4 / kDaysPerYear % 4; }  // 0 spring to 3 winter

    // What the sky follows; kept for those who ask.
    Ref<Object> m_pPlayer;
    Ref<Camera> m_pCamera;

private:
    void ApplyClock();
    Light LightAt(float hour);
    double m_fSeconds = 10 * 3600;
    std::optional<Light> m_Noon;
};

// A warm light without shadows: fires, lanterns. The four that matter most to the view are drawn.
class PointLight : public Drawable {
public:
    static void Describe(Fields& f);
    void Collect(DrawList& list) override;

    Color m_Color{1, 0.5f, 0.2f, 1};
    float m_fIntensity = 3;
    float m_fRange = 5;
    bool m_bCastsShadows = false;
    float m_fByDay = 0.45f;  // what sunlight leaves of it; 0 for lamps that are lit at dusk
    LayerMask m_Layers{~0u};
};

}  // namespace brakken
