// Over a building that the player hits: what is left of it.
#pragma once

#include "game/base/core/Unit.h"

namespace brakken {

class Build;
class Image;
class Rectangle;

class InfoUIBuild : public PoolMonoBase {
public:
    static void Describe(Fields& f);
    static void ShowOver(Build& build);  // for a while

    void OnNewInstance() override;
    void OnPush() override;
    void Update() override;

private:
    void RefreshHealthBar();

    Ref<Object> m_pHealthBarGo;
    Ref<Image> m_pHealthBarImage;
    Ref<Rectangle> m_pRectTransform;
    Ref<Build> m_pBuild;
    float m_fShownHealth = -9999;
};

}  // namespace brakken
