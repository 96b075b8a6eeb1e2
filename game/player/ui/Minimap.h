// The map in the corner of the screen: a picture of the place, taken once from above, and marks that move over it. A
// tap makes it large and small again.
#pragma once

#include "game/base/core/Singleton.h"
#include "game/player/ui/Blips.h"

#include <memory>
#include <vector>

namespace brakken {

class Camera;
class Flag;
class RawImage;
class RenderTexture;

// Looks down on all of the ground; on a town in peace from so near that one finds its people.
class MinimapCamera : public SingletonComponent<MinimapCamera> {
public:
    void OnCreate() override;
    void OnFirstFrame() override;

    Ref<Camera> m_pCamera;
    std::shared_ptr<RenderTexture> m_pMinimapRenderTexture;

private:
    void FrameTown();
};

class MinimapUi : public SingletonComponent<MinimapUi> {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void OnFirstFrame() override;
    void Update() override;
    void OnClickMiniMap();

    UnitTextBlip* CreateUnitTextBlip();
    FlagBlip* CreateFlagBlip(Flag& flag);

    static inline Vec2 m_vCanvasSizeDelta{0};  // of the map as it is now

private:
    template <class T>
    static T* Create(const Ref<Object>& original, const Ref<Transform>& root);
    void MarkPlayer();
    void MarkPeople();
    void SpreadPeopleNames(size_t count);

    Ref<RawImage> m_pRawImage;
    Ref<Transform> m_pBlipRoot, m_pTextBlipRoot;  // names show on the large map only
    Ref<Object> m_pPlayerBlipPrefab, m_pFlagBlipPrefab, m_pUnitTextBlipPrefab;
    Ref<CharacterBlip> m_pPlayerBlip;
    std::vector<Ref<UnitTextBlip>> m_pPeopleBlipList;
    bool m_bIsSmall = true;
};

}  // namespace brakken
