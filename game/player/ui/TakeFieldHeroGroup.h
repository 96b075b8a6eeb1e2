// Buttons of the HUD that call the heroes of the reserve: each takes the place of whoever the player is.
#pragma once

#include "game/base/core/Clock.h"
#include "game/base/core/Singleton.h"
#include "game/tables/data/CharacterTypes.h"

#include <string_view>
#include <vector>

namespace brakken {

class Image;
class SmartButton;
class Text;

class TakeFieldHeroGroup : public SingletonComponent<TakeFieldHeroGroup> {
public:
    static void Describe(Fields& f);
    void OnFirstFrame() override;
    void Update() override;

    void UpdateData();  // the reserve as it is saved
    void RefreshUI();
    void OnTakeField(Object* button);  // named "x_0"
    void TakeField(int index);

    // By place; players may move them.
    std::vector<Ref<SmartButton>> m_pTakeFieldHeroSmartButtonList;

private:
    void ShowLabels(std::string_view label);

    std::vector<Ref<Image>> m_pTakeFieldHeroImageList;
    std::vector<Ref<Text>> m_pTakeFieldHeroTextList;
    std::vector<ECharacterType> m_pHeroTypeList;
    Clock m_pCoolDownClock{4};
    int m_iShownSeconds = -1;
};

}  // namespace brakken
