// A talk, line by line: who speaks is seen from the front while the game stands still, and the player answers or taps
// on.
#pragma once

#include "game/base/core/Unit.h"
#include "game/player/talk/Dialogue.h"
#include "game/player/ui/UIBase.h"

#include <array>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace brakken {

class Image;
class MeshRenderer;
class PointLight;
class Role;
class Text;

class TalkPanel : public UIBase {
public:
    static void Describe(Fields& f);
    void OnCreate() override;
    void InitArgs(const PanelArgs& args) override;
    void DisablePanel() override;

    void OnTalkClose();  // a tap beside the choices
    void OnSeletedA() { OnSelected(0); }
    void OnSeletedB() { OnSelected(1); }
    void OnSeletedC() { OnSelected(2); }
    void OnSeletedD() { OnSelected(3); }
    void OnSeletedE() { OnSelected(4); }
    void OnADHeroRecruit();
    void OnADBulkRecruit();
    void OnADMercenaryRecruit();

    void End(const std::string& endAction = {});  // whatever ended it: the game goes on as it was

    static constexpr size_t kChoices = 5;
    // Told at each line which buttons answer it: those of the first line, else none.
    static inline void (*m_pOnAnswers)(const DialogueContainer&, std::span<Object* const, kChoices>) = nullptr;

private:
    void OnSelected(size_t slot);
    bool LeadsOn(size_t slot) const;
    size_t CountLeadingOn() const;

    void HideOthers();
    void ShowOthers();
    void KeepSolid(const Vec3& lens, const Vec3& face);
    void Frame(Role& speaker, Role* listener);
    void Light(const Vec3& face, const Vec3& forward);
    void ShowChoices();
    void ShowLine();
    std::string FillTokens(std::string text);
    void TellAnswers() const;

    Ref<Text> m_pNameText, m_pContentText;
    Ref<Image> m_pNameImage;
    std::array<Ref<Object>, kChoices> m_pChoiceGo;
    std::array<Ref<Text>, kChoices> m_pChoiceText, m_pChoiceFront;
    Ref<Object> m_pNextGo, m_pADHeroRecruitGo, m_pADBulkRecruitGo, m_pADMercenaryRecruitGo;

    std::shared_ptr<const DialogueContainer> m_pDialogueContainer;
    DialogueContainer::Step m_Step;
    std::vector<LivingRef<Role>> m_pHiddenCharacterList;
    std::vector<Ref<MeshRenderer>> m_pHiddenTownRendererList, m_pSolidRendererList;
    Ref<PointLight> m_pFaceLight;
    bool m_bIsTalking = false;
};

}  // namespace brakken
