// Tasks that send a role somewhere.
#include "engine/scene/Random.h"
#include "game/base/core/Registry.h"
#include "game/base/core/WhichScene.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/items/Item.h"
#include "game/bodies/match/Match.h"
#include "game/bodies/match/Player.h"
#include "game/kinds/places/Marks.h"
#include "game/tables/data/Lists.h"
#include "game/world/ai/Finders.h"
#include "game/world/ai/Register.h"
#include "game/world/ai/Steering.h"

namespace brakken {

namespace {

// Anybody in reach, or else anybody.
class MoveToRangeCharacter : public MoveAction {
public:
    // The base describes its own fields first; leaving that call out would lose them for this
    // task. The quoted text is the name the field goes by in the data, so it has to match there
    // even if the member is renamed.
    static void Describe(Fields& f) {
        MoveAction::Describe(f);
        f("Distance", &MoveToRangeCharacter::m_fDistance);
    }
    // Draws by chance among the characters within m_fDistance, and falls back to the whole usable
    // list when nobody is that close. With 100 as the distance and rivals at 40, 90 and 300, the
    // draw is between the first two; with rivals at 150 and 300 only, it is between both of them.
    Unit* SelectUnit() override {
        const std::vector<Character*>& all =
            Match::Instance()->RefreshUsableCharacterList(m_pRole->m_eTeam, m_bMate, false);
        // A reference to the role's own list, so the characters found in reach stay readable there
        // after this call.
        std::vector<Character*>& near = m_pRole->m_pRangeCharacterList;
        Match::GetRangeUnit(*m_pRole, all, m_fDistance, near);
        Character* chosen = AnyOf(near.empty() ? all : near);
        // The result follows the draw: a role with nobody at all to go to gets a failure, where
        // many of the tasks below report success even with no unit.
        m_eResult = Answer(chosen);
        // This holds the one drawn, who need not be the nearest, and with m_bMate set he comes
        // from the list asked for with that flag. When nobody was found the former value stays.
        if (chosen) m_pRole->m_pNearestRivalCharacter = chosen;
        return chosen;
    }

private:
    float m_fDistance = 100;
};

// The first who holds one of these.
class MoveToActiveAssetItemTypeInCharacter : public MoveAction {
public:
    static void Describe(Fields& f) {
        MoveAction::Describe(f);
        f("ItemTypes", &MoveToActiveAssetItemTypeInCharacter::m_pItemTypeList);
    }
    // Goes by the order of the list and not by distance, so a holder further off wins if he comes
    // earlier. Success is set before the search and stays when nobody holds a fitting item; the
    // caller then gets success together with a null unit.
    Unit* SelectUnit() override {
        m_eResult = EStatus::Success;
        for (Character* other : Match::Instance()->RefreshUsableCharacterList(m_pRole->m_eTeam, m_bMate, false)) {
            const Item* item = other->m_pAcitveItem.Get();
            // The role himself may carry such an item and must not walk to himself. The test for
            // an item has to come before its initial data is read, since a character can have
            // empty hands.
            if (other == m_pRole || !item) continue;
            if (Contains(m_pItemTypeList, item->m_pInitialData->m_eAssetItemType)) return other;
        }
        return nullptr;
    }

private:
    std::vector<EItemType> m_pItemTypeList;
};

// Without anybody to go to, now or before, it fails at once.
template <class Finder>
class MoveToFoe : public Toward<MoveAction, Finder, true> {
public:
    // The base Start has to run first, because the test reads the unit that it leaves in
    // m_pDestinationUnit. The members are reached through this-> since the base depends on Finder,
    // and the compiler would not look them up there otherwise.
    void Start() override {
        Toward<MoveAction, Finder, true>::Start();
        if (!this->m_pDestinationUnit) this->Failure();
    }
    // Once the unit is gone no new destination is set, so the role keeps heading for the last
    // place he was sent to.
    void SetDestination() override {
        if (const Unit* unit = this->m_pDestinationUnit.Get()) this->MoveTo(unit->LocalPosCache());
    }
};

// One step behind him.
class MoveToMateBackPos : public Toward<MoveAction, By<FindNearestCharacter>> {
public:
    // Set after the base has woken, so that this task looks among mates whatever m_bMate held
    // before.
    void Wake() override {
        Toward::Wake();
        m_bMate = true;
    }
    // A mate at (10, 0, 10) who faces (0, 0, 1) gives (10, 0, 9). The place is worked out from his
    // current facing, so it swings round when he turns.
    Vec3 PlaceOf(const Unit& mate) const override { return mate.LocalPosCache() - mate.ForwardCache(); }
};

// A clone keeps its place beside the one it is a copy of.
class MoveSameCloneMother : public MoveAction {
public:
    void Wake() override {
        MoveAction::Wake();
        // One whole number of degrees is drawn at waking, and it turns a vector of length 1 about
        // the upright axis. The clone keeps that side from then on, while other clones of the same
        // mother draw their own.
        m_vPos = AngleAxis(static_cast<float>(Random::Range(0, 360)), {0, 1, 0}) * Vec3(0, 0, 1);
    }
    // The offset is turned by the mother's rotation, so it belongs to her and not to the world. If
    // she stands unturned at (3, 0, 3) and m_vPos is (0, 0, 1), the clone goes to (3, 0, 4). With
    // no mother the role's destination is left as it was.
    void SetDestination() override {
        const Character* mother = m_pRole->m_pCloneMother.Get();
        if (mother) m_pRole->m_vAIDestination = mother->LocalPosCache() + mother->LocalQuaternionCache() * m_vPos;
    }

private:
    Vec3 m_vPos{0};
};

// The same one for the whole life.
class MoveToRandomCoverPoint : public MoveAction {
public:
    void Wake() override {
        MoveAction::Wake();
        // The draw happens here and not in SelectUnit, which would send him to another point at
        // each selection. Only cover points registered by the time of waking can be drawn.
        m_pCoverPoint = AnyOf(All<CoverPoint>());
    }
    // An empty m_pCoverPoint is handed on as null with success, and no second draw is made.
    Unit* SelectUnit() override {
        m_eResult = EStatus::Success;
        return m_pCoverPoint.Get();
    }

private:
    Ref<CoverPoint> m_pCoverPoint;
};

// One of those in reach, or the nearest; he keeps it for later runs.
class MoveToRangeAdvantagePoint : public MoveQuiet {
public:
    static void Describe(Fields& f) {
        MoveQuiet::Describe(f);
        f("Distance", &MoveToRangeAdvantagePoint::m_fDistance);
    }
    Unit* SelectUnit() override {
        m_eResult = EStatus::Success;
        // A reference into the role, so the assignment further down is what makes the choice last.
        // Other tasks on the same role that read this field see the same point, and while it is
        // set neither m_fDistance nor the role's position matters.
        Ref<AdvantagePoint>& chosen = m_pRole->m_pRangeAdvantagePoint;
        if (chosen) return chosen.Get();
        const std::vector<AdvantagePoint*>& all = All<AdvantagePoint>();
        std::vector<AdvantagePoint*>& near = m_pRole->m_pRangeAdvantagePointList;
        Match::GetRangeQuietUnit(*m_pRole, all, m_fDistance, near);
        // Chance decides only among points in reach. If there are none, the nearest of all is
        // taken, so a small distance still leads somewhere as long as one point exists.
        chosen = near.empty() ? Match::GetNearestQuietUnit(*m_pRole, all) : AnyOf(near);
        return chosen.Get();
    }

private:
    float m_fDistance = 0;
};

// Who shares a place with others has his own side of it.
Vec3 SideOf(const Role& role) {
    // Successive ids land far apart on the circle: id 1 gives 137.5 degrees, id 2 gives 275, id 3
    // gives 412.5, which is 52.5. The remainder keeps the angle small enough for exact float
    // arithmetic, and id 101 shares the side of id 1. The result has length 1 and lies flat, so
    // callers scale it to the spacing they want.
    constexpr float kGoldenAngle = 137.5f;
    return AngleAxis(static_cast<float>(role.m_iId % 100) * kGoldenAngle, {0, 1, 0}) * Vec3(0, 0, 1);
}

// Lords who wait before the same gate stand round it where the player sees them.
class MoveToTown : public Toward<MoveQuiet, By<FindTown>> {
public:
    // The place depends on the player as well as on the town: it moves from the gate to the lord's
    // own side, 4 away, once the player comes near, and back when he leaves.
    Vec3 PlaceOf(const Unit& town) const override {
        constexpr float kSeen = 100;
        constexpr float kApart = 4;  // near enough to fight for it
        const Vec3 gate = Toward::PlaceOf(town);
        const Role* player = Player();
        // Both sides are squared to save the root: 99 away gives 9801 against 10000 and counts as
        // seen, exactly 100 does not. Without a player nobody is looking, and the gate itself is
        // used.
        const bool isSeen = player && SqrLength(player->LocalPosCache() - gate) < kSeen * kSeen;
        return isSeen ? gate + SideOf(*m_pRole) * kApart : gate;
    }
};

// Follows a point that takes a walk.
class MoveToMovePoint : public MoveQuiet {
public:
    void Wake() override {
        MoveQuiet::Wake();
        ChooseWalk();
    }
    // The walk belongs to a character type and not to the role, so it is chosen anew whenever the
    // type differs from the one it was chosen for.
    Unit* SelectUnit() override {
        if (m_eWalker != m_pRole->m_eCharacterType) ChooseWalk();  // his body was somebody else's
        m_eResult = EStatus::Success;
        return m_pMovePoint.Get();
    }
    // The offset is added to the place the base gives, so he walks beside the moving point at a
    // constant spacing.
    Vec3 PlaceOf(const Unit& point) const override { return MoveQuiet::PlaceOf(point) + m_vBeside; }

private:
    // A type with an entry in the dictionary gets its own walk; any other type draws one from the
    // walks in m_pNotUsedMovePointList.
    void ChooseWalk() {
        const Match& match = *Match::Instance();
        // Noted before the search, so a choice that finds no walk is not repeated at each
        // selection but only after the next change of type.
        m_eWalker = m_pRole->m_eCharacterType;
        const auto own = match.m_pAllMovePointDict.find(m_eWalker);
        m_pMovePoint = own != match.m_pAllMovePointDict.end() ? own->second : AnyOf(match.m_pNotUsedMovePointList);
        if (!m_pMovePoint) return;
        m_pMovePoint->Init(m_pRole->m_pInitialData->m_fSpeed);
        m_pMovePoint->Join(m_pRole->LocalPosCache());
        constexpr float kApart = 1.4f;
        // Only a drawn walk can have several followers, and they are set 1.4 apart from the point
        // on their own sides. An owner, or anyone on the large map, gets an offset of zero and
        // follows the point itself.
        const bool isShared = own == match.m_pAllMovePointDict.end() && !IsOnLargeMap();
        m_vBeside = SideOf(*m_pRole) * (isShared ? kApart : 0);
    }

    ECharacterType m_eWalker = kNoCharacter;
    Ref<MovePoint> m_pMovePoint;
    Vec3 m_vBeside{0};  // townspeople take the same walks, and rest side by side
};

// Where he came into play.
class MoveToGenerator : public MoveAction {
public:
    // There is no unit to follow, only a stored position, so null goes with success here and
    // SetDestination supplies the place.
    Unit* SelectUnit() override {
        m_eResult = EStatus::Success;
        return nullptr;
    }
    void SetDestination() override {
        // A run that has already failed must not send him off again.
        if (m_eResult != EStatus::Failure) MoveTo(m_pRole->m_vGeneratorPos);
    }
};

// To a place that the tree names.
class MoveToPlace : public MoveAction {
public:
    // Success without a unit, as the place is a plain position. Subclasses only have to fill
    // m_vPos, or replace SetDestination if it is not a position.
    Unit* SelectUnit() override {
        m_eResult = EStatus::Success;
        return nullptr;
    }
    void SetDestination() override { MoveTo(m_vPos); }

protected:
    Vec3 m_vPos{0};
};

// Copies the shared value at waking, so a later change to it does not move the goal until the task
// wakes again.
class MoveToPos : public MoveToPlace {
public:
    static void Describe(Fields& f) {
        MoveToPlace::Describe(f);
        f("Pos", &MoveToPos::m_Pos);
    }
    void Wake() override {
        MoveToPlace::Wake();
        m_vPos = Read(m_Pos);
    }

private:
    Shared<Vec3> m_Pos{Vec3(0)};
};

// Always on in that direction; zero stands still.
class MoveToDir : public MoveToPlace {
public:
    static void Describe(Fields& f) {
        MoveToPlace::Describe(f);
        f("Dir", &MoveToDir::m_Dir);
    }
    void Wake() override {
        MoveToPlace::Wake();
        m_vPos = Read(m_Dir);
    }
    // Here m_vPos holds a direction, not a place. From (2, 0, 2) with (0, 0, 3) the goal is (2, 0,
    // 5), and it shifts ahead with him each time it is set, so he does not arrive. The length
    // decides how far ahead the goal lies.
    void SetDestination() override { MoveTo(m_pRole->LocalPosCache() + m_vPos); }

private:
    Shared<Vec3> m_Dir{Vec3(0)};
};

// A new point in the circle is drawn at each start, unlike MoveToPos, which settles its place at
// waking.
class MoveToCircleArea : public MoveToPlace {
public:
    static void Describe(Fields& f) {
        MoveToPlace::Describe(f);
        f("CircleCenter", &MoveToCircleArea::m_vCircleCenter);
        f("CircleRadius", &MoveToCircleArea::m_fCircleRadius);
    }
    void Start() override {
        MoveToPlace::Start();
        // The flat offset goes to x and z, so the height stays that of the centre. With a radius
        // of 0 the goal is the centre itself.
        const Vec2 offset = Random::InsideUnitCircle() * m_fCircleRadius;
        m_vPos = m_vCircleCenter + Vec3(offset.x, 0, offset.y);
    }

private:
    Vec3 m_vCircleCenter{0};
    float m_fCircleRadius = 0;
};

// A rectangle along the world's axes, with a new point at each start.
class MoveToSquareArea : public MoveToPlace {
public:
    static void Describe(Fields& f) {
        MoveToPlace::Describe(f);
        f("Area", &MoveToSquareArea::m_vArea);
        f("Y", &MoveToSquareArea::m_fY);
    }
    void Start() override {
        MoveToPlace::Start();
        // An area of (1, 5, 10, 20) with a height of 2 gives an x between 1 and 5, a z between 10
        // and 20, and a y of 2.
        const float x = Random::Range(m_vArea.x, m_vArea.y);
        m_vPos = {x, m_fY, Random::Range(m_vArea.z, m_vArea.w)};
    }

private:
    Vec4 m_vArea{0};  // from and to, along x and then along z
    float m_fY = 0;
};

// Beside what was found, seen from its own front: 0 degrees is before it.
class MoveToRefOffset : public Toward<MoveAction, ByRef> {
public:
    static void Describe(Fields& f) {
        Toward::Describe(f);
        f("OffsetDistance", &MoveToRefOffset::m_fOffsetDistance);
        f("OffsetAngle", &MoveToRefOffset::m_fOffsetAngle);
    }
    void Wake() override {
        Toward::Wake();
        // Worked out once, since the angle is a setting; a change to m_fOffsetAngle after waking
        // has no effect on the place.
        m_vOffsetQuaternion = AngleAxis(m_fOffsetAngle, {0, 1, 0});
    }
    // The unit's forward vector is turned first and then lengthened. For a unit at (5, 0, 5)
    // facing (0, 0, 1), an angle of 180 and a distance of 2 give (5, 0, 3), right behind it.
    Vec3 PlaceOf(const Unit& unit) const override {
        return unit.LocalPosCache() + m_vOffsetQuaternion * unit.ForwardCache() * m_fOffsetDistance;
    }

private:
    float m_fOffsetDistance = 0, m_fOffsetAngle = 0;
    Quat m_vOffsetQuaternion = kNoRotation;
};

// Named arrays, because a string literal cannot be a template argument. Each message thus makes a
// task type of its own out of the same base.
constexpr char kNoPortal[] = "MoveToNearestNextLevelPortal Error", kNoSafeArea[] = "MoveToNearestSafeArea Error";

// The finder is a template argument, so each function yields a separate task type with no class to
// write. Finders need exactly this signature, even when they ignore the bool.
template <Unit* (*Function)(Role&, bool), class Base = MoveAction, bool FailsWithout = false>
void RegisterMove(std::string_view name) {
    RegisterTask<Toward<Base, By<Function>, FailsWithout>>(name);
}

}  // namespace

// The strings are what tasks are looked up by, and several differ from the name of the finder or
// class behind them. Renaming a class is free; renaming a string needs the data that uses it
// changed as well.
void RegisterMoveTasks() {
    RegisterMove<FindNearestCharacter>("MoveToNearestCharacter");
    RegisterMove<FindFarthestCharacter>("MoveToFarthestCharacter");
    RegisterMove<FindMight>("MoveToMight");
    RegisterMove<FindLeader>("MoveToLeader");
    // MoveAction is spelled out here only because the flag after it cannot be given without it.
    RegisterMove<FindQuestUnit, MoveAction, true>("MoveToPlayerQuestUnit");
    RegisterMove<FindPlayer, MoveAction, true>("MoveToPlayer");
    RegisterMove<FindEmptyVehicle>("MoveToNearestEmptyVehicle");
    RegisterMove<FindEmptyAnimalDrivable>("MoveToNearestEmptyAnimalDrivable");
    RegisterMove<FindDefendUnit>("MoveToNearestDefendUnit");
    RegisterMove<FindGrenade>("MoveToNearestGrenade");
    RegisterMove<FindPhysicsPoint>("MoveToPhysicsPoint");
    RegisterMove<FindCoverPoint, MoveQuiet>("MoveToCoverPoint");
    RegisterMove<FindFarthestCoverPoint, MoveQuiet>("MoveToFarthestCoverPoint");
    RegisterMove<FindCoverFromNearestCharacter, MoveQuiet, true>("MoveToNearestCharacterFarthestCoverPoint");
    RegisterMove<FindEmptyMountedWeapon, MoveQuiet>("MoveToNearestEmptyMountedWeapon");
    RegisterMove<FindFlag, MoveQuiet>("MoveToFlagPos");
    RegisterTask<MoveToTown>("MoveToTown");
    RegisterMove<FindPrimaryAmmo, MoveQuiet, true>("MoveToNearestPrimaryAmmo");

    RegisterTask<Toward<MoveAction, ByCharacterType>>("MoveToCharacter");
    RegisterTask<Toward<MoveAction, ByHealthRate>>("MoveToNearestHealthRateLessCharacter");
    RegisterTask<Toward<MoveAction, ByRef>>("MoveToRef");
    RegisterTask<Toward<MoveQuiet, ByItemType, true>>("MoveToNearestNoOwnerItem");
    RegisterTask<Toward<MoveQuiet, ByItemTypeFarthest, true>>("MoveToFarthestNoOwnerItem");
    RegisterTask<Toward<MoveQuiet, ByRootItemType, true>>("MoveToNearestNoOwnerItemRootType");
    RegisterTask<MoveToFoe<ByHostility>>("MoveToHostility");
    RegisterTask<MoveToFoe<ByMateHostility>>("MoveToMateHostility");

    for (const std::string_view name :
         {"MoveToCarryingGolem", "MoveToElectricCenter", "MoveToFakeBoxDoor", "MoveToNearestBall", "MoveToNearestEgg",
          "MoveToNearestEggOwner", "MoveToNearestFallenCharacter", "MoveToNearestGoal", "MoveToNearestGoalBetweenBall",
          "MoveToGoalNearestBall", "MoveToNearestSoccerOwner", "MoveToRangeMagnetUnit"}) {
        RegisterTask<MoveAction>(name);  // nowhere to go yet
    }
    RegisterTask<Logged<MoveQuiet, kNoPortal>>("MoveToNearestNextLevelPortal");
    RegisterTask<Logged<MoveQuiet, kNoSafeArea>>("MoveToNearestSafeArea");

    RegisterTask<MoveToRangeCharacter>("MoveToRangeCharacter");
    RegisterTask<MoveToActiveAssetItemTypeInCharacter>("MoveToActiveAssetItemTypeInCharacter");
    RegisterTask<MoveToMateBackPos>("MoveToMateBackPos");
    RegisterTask<MoveSameCloneMother>("MoveSameCloneMother");
    RegisterTask<MoveToRandomCoverPoint>("MoveToRandomCoverPoint");
    RegisterTask<MoveToRangeAdvantagePoint>("MoveToRangeAdvantagePoint");
    RegisterTask<MoveToMovePoint>("MoveToMovePoint");
    RegisterTask<MoveToGenerator>("MoveToGenerator");
    RegisterTask<MoveToPos>("MoveToPos");
    RegisterTask<MoveToDir>("MoveToDir");
    RegisterTask<MoveToCircleArea>("MoveToCircleArea");
    RegisterTask<MoveToSquareArea>("MoveToSquareArea");
    RegisterTask<MoveToRefOffset>("MoveToRefOffset");
}

}  // namespace brakken
