// The backpack of the player, or of the mate who trades, and how its owner is doing; and beside it a mate's.
#pragma once

#include "game/base/core/Clock.h"
#include "game/base/core/Unit.h"
#include "game/player/trade/StackItemContainer.h"

namespace brakken {

class Role;

class BackPackPanel : public StackItemContainer {
public:
    static void ShowBackPackPanel();

    static void Describe(Fields& f);
    void InitArgs(const PanelArgs& args) override;  // the list; a Ref<Role>, or else it is that of Trader
    void OnFirstFrame() override;
    void Update() override;
    void RefreshUI() override;
    void OnClose() override;

    void ShowTalentPanel();

    SlotOwner Owner() const override;
    int KeptSlots() const override { return 10; }  // those that have buttons of their own in play

protected:
    virtual bool IsOfMate() const { return false; }
    void ShowWarnningCell(const StackItem& bag) override;

private:
    void FadeWarning();

    LivingRef<Role> m_pRole;
    bool m_bHasRole = false;
    Ref<Text> m_pTitleNameText, m_pTalentPoint, m_pStatusTitleText, m_pStatusText, m_pStatusRightText;
    Ref<Object> m_pStatusGo, m_pShowTalentPanelButtonGo;
    UnscaledTimer m_pWarnningClock{1};
    std::vector<Ref<StackItemCell>> m_pWarnningCellList;
};

class PartnerBackPackPanel : public BackPackPanel {
public:
    static void ShowPartnerBackPackPanel(Role& role);

protected:
    bool IsOfMate() const override { return true; }
};

}  // namespace brakken
