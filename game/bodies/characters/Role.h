// Whoever acts: led by the player's buttons or by a tree that presses the same ones.
//
// RoleInput.cpp has the buttons, RoleActions.cpp what an animation does at its marked frames, RoleSkills.cpp the casts,
// RoleAim.cpp what the player aims at, RoleMovement.cpp, RoleEquipment.cpp and RoleBackpack.cpp, RoleInteraction.cpp
// (button K) and RoleLargeMap.cpp the rest.
#pragma once

#include "game/bodies/characters/Character.h"
#include "game/bodies/characters/RoleLife.h"

namespace brakken {

struct ClipSet;
struct RayHit;

class Role : public Character, public RoleLife {
public:
    static void Describe(Fields& f);

    void OnCreate() override;
    void Init(const Spawn& spawn) override;
    void OnlyLocalAIExecute() override;
    void AllExecute() override;
    void SetToInactive() override;
    void InactiveImmediateThing() override;
    void OnPush() override;
    void ResetScript(bool enable) override;
    void SetModelVisible(bool visible) override;
    void SetLeader() override;
    void ReassignLeader() override;
    void SetMight(const CharacterPersist* persist) override;
    void ResetCurrentData(const CharacterPersist* persist, bool keepMaximum) override;
    void SetMatchSettleData();
    void StopForAttack() override;
    void StopForInteractive() override;
    virtual float MaxHeal() const { return m_fAdditionalHeal; }
    // Parts of AllExecute that animals share.
    void SelfHealHandle();
    void NeedsHandle();
    void LookAtPosHandle();
    void JumpAnimatorHandle();
    void ForgetNearest();  // the answers that queries left in the fields below
    virtual void AimSolverHandle();

    // The buttons: once when pressed, in each frame while held, once when let go.
    void OnTouchDownA();  // attack
    void OnPressedA();
    void OnTouchUpA();
    void OnTouchDownB();  // block
    void OnPressedB();
    void OnTouchUpB();
    void OnTouchDownC();  // reload, roll, turn a building
    void OnTouchDownD();  // jump
    void OnPressedD() { m_bPressD = true; }
    void OnTouchUpD() { m_bPressD = false; }
    void OnTouchDownE();  // crouch
    void OnPressedE() { m_bPressE = true; }
    void OnTouchUpE() { m_bPressE = false; }
    void ReleaseE() { OnTouchUpE(); }
    void OnTouchDownG();  // throw
    void OnTouchDownH() { SwitchCMV(false); }
    void OnTouchDownJ();  // get off
    void OnTouchDownK();  // use
    void OnTouchDownL() { m_bRun = true; }
    void OnTouchDownM();  // emotion
    void OnTouchDownZ() { TakeSlot(0); }
    void OnTouchDownY() { TakeSlot(1); }
    void OnTouchDownX() { TakeSlot(2); }
    void OnTouchDownW() { TakeSlot(3); }
    void OnTouchDownV() { TakeSlot(4); }
    void OnTouchDownU() { TakeSlot(5); }
    void OnTouchDownT() { TakeSlot(6); }
    void OnTouchDownS() { TakeSlot(7); }
    void OnTouchDownR() { TakeSlot(8); }
    void OnTouchDownAA() { CastSlot(0); }
    void OnTouchDownAB() { CastSlot(1); }
    void OnTouchDownAC() { CastSlot(2); }
    void OnTouchDownAD() { CastSlot(3); }
    void OnTouchDownAE() { CastSlot(4); }
    void OnTouchDownAF() { CastSlot(5); }
    void OnTouchDownAG() { CastSlot(6); }
    void OnTouchDownAH() { CastSlot(7); }
    void OnPressedAA() { ShowMagicTip(0); }
    void OnPressedAB() { ShowMagicTip(1); }
    void OnPressedAC() { ShowMagicTip(2); }
    void OnPressedAD() { ShowMagicTip(3); }
    void OnPressedAE() { ShowMagicTip(4); }
    void OnPressedAF() { ShowMagicTip(5); }
    void OnPressedAG() { ShowMagicTip(6); }
    void OnPressedAH() { ShowMagicTip(7); }
    void TakeSlot(int slot);
    void ToggleEquipSlot0();  // only what is worn
    void CastSlot(int slot);
    void ShowMagicTip(int slot);
    bool LoseSwitch(int slot) const;
    void SwitchCMV(bool reset);  // between the normal view and that over the weapon

    // Actions.
    void Roll(const Item& weapon);
    void BeforeReciveTrigger(AnimatorAction action, int argument) override;
    void ReceiverAnimEvent(int event) override;
    bool MagicCheck(MagicType magic, bool showMessage);

    // Movement.
    void Move(const Vec3& target) override;
    void StopMove() override;
    virtual void RotateHandle();
    virtual float CalculateSpeed() const;
    virtual void CalculateCharacterPos();
    void GiveWay();
    void FootStepSoundHandle();
    void LockHandle();

    // Hands, equipment, backpack.
    virtual bool EquipItem(StackItem& stack, bool keepOthers);
    virtual bool UnEquipItem(StackItem& stack);
    bool UnloadShield(StackItem& stack);
    void ReloadPreShield();
    // Half a switch: what is in hand goes away, or the wanted slot comes into the empty hand.
    virtual void SwitchItem();
    void ReloadSlot(int slot);
    virtual float MaxReloadTime() const;
    void Reload(Item& gun);
    void ReloadMagazine(Item& item, bool full);
    void SingleShellReload();
    void LoadAllDefaultItem();
    void UnLoadAllItem();
    Item* SimpleLoadOrEquipOrBackPackItem(bool applyClips);  // for figures on show, without backpack
    int BackPackHaveItemTypeCount(EItemType type) const;
    int BackPackHaveRootItemTypeCount(ERootItemType root) const;
    bool BackPackHaveConsumeItemType(const ItemInitial& weapon, EItemType* found = nullptr) const;
    bool BackPackConsumeHaveOwnerItemType(const ItemInitial& ammunition) const;

    // What is in front of him. Probing only shows on button K what it would do.
    void OnTouchDownPickAllOrCell();
    void OnTouchDownPickCell(StackItem& cell);
    void Gather(float seconds);
    virtual void InteractiveCheck(bool probeOnly);
    void LoadDrive(ECharacterType mount);

    // The large map.
    void OnLargeMapCombat(Character& opponent) override;
    void OnLargeMapSiege(Town& town) override;
    void OnLargeMapDeployArmy() override;
    void OnLargeMapConscription() override;

    const ClipSet* m_pDefaultAOT = nullptr;  // his own clips, with nothing in hand
    Ref<Object> m_pArrowModel;               // on the string of a drawn bow
    EItemType m_eSimpleLoadItem = kNoItem;
    bool m_bDontDestorySimpleLoadItem = false;

    std::unique_ptr<ActionClock<>> m_pGatherActionClock;
    std::unique_ptr<ActionClock<int>> m_pReloadSlotActionClock;
    std::unique_ptr<ActionClock<>> m_pSingleShellReloadActionClock;

    // Lent to his tree's tasks.
    std::vector<Character*> m_pRangeCharacterList;
    std::vector<AdvantagePoint*> m_pRangeAdvantagePointList;

    bool IsReturning() const;  // the player comes back in a moment: his side is not beaten yet
    static bool IsReloading(const Item& item);

protected:
    void LetGo() override;

private:
    struct DefaultItems;

    // Coming and going.
    void BecomePlayer();
    void ChooseAILevel();
    void LeadTeam();
    void OfferReturn();
    bool IsInPlay() const;
    void StandStill();

    // Each frame.
    void PlayerHandle();
    void ReloadTimeHandle();

    Vec3 AimedPoint() const;  // for the player

    // Buttons and actions.
    void Refuse(std::string_view reason) const;
    std::string_view WhyNoAttack(const Item& item) const;
    void StartReload();
    void OnHitFrame(Item& item);
    void TakeDesired();
    void TakeItem(Item& item);
    void EndWork();
    void Work(EWork work);
    void OnGatherEnd();
    void UseMedicine();

    // Skills.
    const Magic* MagicInSlot(int slot) const;
    Magic* LearntMagic(MagicType type) const;
    std::string WhyNoMagic(const Magic& learnt) const;
    void BeginCast(MagicType type);
    void ReleaseCast();

    // Walking.
    Vec3 FollowPath(const Vec3& target);
    void SpeedUp(float along);
    void Turn(const Vec3& from, const Vec3& to, float degrees);

    // What he carries.
    const StackItem* Slot(int index) const;  // none outside the backpack
    StackItem* Slot(int index);
    Item& LiveItem(StackItem& stack);
    void ResizeBackPack(int count);
    void LoadBackPack(const StackList* stored);
    void LoadAllBackPackItem();
    void PutAway();
    bool TakeOut();
    void ApplyClips(const ClipSet* clips);
    static float PutAwayStyle(const Item& item);

    // Button K.
    bool TryUse(Usable& thing, bool probeOnly);  // whether it offers anything
    void UseNearby(Nearby kind, bool probeOnly);
    void ProbeNearest();
    void ClimbCheck(const RayHit* ladder);
    void EnterLadder(const RayHit& ladder);
    void LeaveLadder();

    // The large map.
    void MakeLargeMapClocks();
    void Freeze();
    void Release();
    void SettleCombat(bool win, float loserMight);
    void OnCombatEnd(bool win, float loserMight, Character* opponent);
    void OnSiegeEnd(bool win, Team attacker, float loserMight, Town& town);

    LayerMask m_iInteractiveLayerMask;
    std::unique_ptr<ActionClock<ECharacterType, Team>> m_pReviveActionClock;
};

}  // namespace brakken
