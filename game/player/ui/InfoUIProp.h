// Over a thing that the player has hit: what is left of it, and whether it is to be picked or smashed.
#pragma once

#include "game/base/core/Unit.h"
#include "game/tables/data/TownTypes.h"

#include <string_view>

namespace brakken {

class Image;
class Prop;
class Rectangle;
class Text;

class InfoUIProp : public PoolMonoBase {
public:
    static void Describe(Fields& f);
    void Update() override;
    void OnNewInstance() override;
    void OnPush() override;

    static void ShowOver(Prop& prop);  // with its health, for a while
    void SetStatetInfo(ETownStateInfo state);
    void SetPropName(std::string_view name);
    void RefreshHealthBar();

private:
    Ref<Text> m_pNameText;
    Ref<Image> m_pHealthBarImage, m_pStatetInfoImage;
    Ref<Object> m_pHealthBarGo, m_pStatetInfoGo;
    Ref<Rectangle> m_pRectTransform;
    Ref<Prop> m_pProp;
    static constexpr float kUnknown = -9999;
    float m_fShownHealth = kUnknown;
    ETownStateInfo m_eStatetInfo = ETownStateInfo::None;
};

}  // namespace brakken
