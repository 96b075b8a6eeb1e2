// Small components with which scenes are furnished. Those that nothing in the code refers to stand in the .cpp alone:
// AutoDestroy, AutoDisable, RigidbodyTimeDestroy, Destroy, DestroyRemoveFromGeneratorUnit, AutoRotate, Rotator,
// Rotateobject, SwarmCenter, SetPropertyBlockColor, SetPropertyBlockTiling, AddMeshCollider, DisableMesh,
// ParticleQualityLevel, CableSimple, LodSizeTag, BatchEvaluator, NotLodGroupTag, StaticBatchRoot, TestScript.
#pragma once

#include "engine/render/Renderer.h"
#include "game/base/core/Singleton.h"
#include "game/base/core/Unit.h"

namespace brakken {

class Image;

// Its object is there from a quality level on.
class QualityLevelActive : public Component {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    int m_iQualityLevel = 0;
};

class WaterSetting : public SingletonComponent<WaterSetting> {
public:
    static void Describe(Fields& f);
    void SetQualityLevel(int level);

private:
    Ref<MeshRenderer> m_pMeshRenderer;
};

// One of the places between which cars drive.
class VehiclePoint : public Point {
public:
    static void Describe(Fields& f);
    void OnFirstFrame() override;
    bool m_bTransmit = false;  // from one of these to the next a car jumps
};

// A place to go to while nobody is there.
class PhysicsPoint : public Point {
public:
    void OnFirstFrame() override;
    void OnTriggerStay(const Contact&) override;
    void OnTriggerLeave(const Contact&) override;
};

class TimeDestroy : public Component {
public:
    static void Describe(Fields& f);
    void Update() override;
    float m_fCollectTime = 0;  // in game time

private:
    virtual bool IsReady() const { return true; }
};

// Makes a picture of the interface beat and flash for a while.
class FlashBeatEffect : public Component {
public:
    static void Describe(Fields& f);
    void Update() override;
    void Init(Image* image);
    void Play(float seconds);

private:
    Ref<Image> m_pImage;
    Vec3 m_vScale{1};
    float m_fScaleMax = 1.2f;
    float m_fBeatPerSecond = 4;
    float m_fElapsed = 0, m_fDuration = 0;
    bool m_bPlaying = false;
};

void RegisterSceneHelpers();

}  // namespace brakken
