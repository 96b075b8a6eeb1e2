// What scenes hold for other modes. Nothing reads it yet.
#include "engine/scene/ComponentType.h"
#include "game/bodies/match/CharacterGenerator.h"
#include "game/kinds/places/Marks.h"
#include "game/kinds/places/Register.h"

namespace brakken {

namespace {

// Stands before CarryingGolem, which refers to two of these.
class BackPlate : public Unit {
public:
    // The base comes first, so that a scene can set what every Unit has besides the team. The same
    // order holds for the other classes here.
    static void Describe(Fields& f) {
        Unit::Describe(f);
        f("Team", &BackPlate::m_eTeam);
    }

private:
    // Belongs to no side until a scene names one.
    Team m_eTeam = Team::None;
};

class CarryingGolem : public Unit {
public:
    // The texts are the keys by which a scene sets these members. They are separate from the C++
    // names: renaming a member is harmless, while changing a text breaks the scenes that use it.
    static void Describe(Fields& f) {
        Unit::Describe(f);
        f("ScoreTeamA", &CarryingGolem::m_iScoreTeamA);
        f("ScoreTeamB", &CarryingGolem::m_iScoreTeamB);
        f("ScoreFinish", &CarryingGolem::m_iScoreFinish);
        // Z, Y and X are three separate lists under separate keys, as are Z to U below. Nothing
        // here ties their lengths together.
        f("CharacterGeneratorArrayZ", &CarryingGolem::m_pCharacterGeneratorArrayZ);
        f("CharacterGeneratorArrayY", &CarryingGolem::m_pCharacterGeneratorArrayY);
        f("CharacterGeneratorArrayX", &CarryingGolem::m_pCharacterGeneratorArrayX);
        f("PointNodeTransformArrayZ", &CarryingGolem::m_pPointNodeTransformArrayZ);
        f("PointNodeTransformArrayY", &CarryingGolem::m_pPointNodeTransformArrayY);
        f("PointNodeTransformArrayX", &CarryingGolem::m_pPointNodeTransformArrayX);
        f("PointNodeTransformArrayW", &CarryingGolem::m_pPointNodeTransformArrayW);
        f("PointNodeTransformArrayV", &CarryingGolem::m_pPointNodeTransformArrayV);
        f("PointNodeTransformArrayU", &CarryingGolem::m_pPointNodeTransformArrayU);
        f("CenterIndex", &CarryingGolem::m_iCenterIndex);
        f("PointNodeArray", &CarryingGolem::m_pPointNodeArray);
        f("BackPlateTeamA", &CarryingGolem::m_pBackPlateTeamA);
        f("BackPlateTeamB", &CarryingGolem::m_pBackPlateTeamB);
        f("CurrentTime", &CarryingGolem::m_fCurrentTime);
        f("BackPlateTimeTeamA", &CarryingGolem::m_fBackPlateTimeTeamA);
        f("BackPlateTimeTeamB", &CarryingGolem::m_fBackPlateTimeTeamB);
    }

private:
    int m_iScoreTeamA = 0, m_iScoreTeamB = 0, m_iScoreFinish = 0;
    // References to objects elsewhere in the scene, which this class doesn't own.
    std::vector<Ref<CharacterGenerator>> m_pCharacterGeneratorArrayZ, m_pCharacterGeneratorArrayY,
        m_pCharacterGeneratorArrayX;
    std::vector<Ref<Transform>> m_pPointNodeTransformArrayZ, m_pPointNodeTransformArrayY, m_pPointNodeTransformArrayX,
        m_pPointNodeTransformArrayW, m_pPointNodeTransformArrayV, m_pPointNodeTransformArrayU;
    int m_iCenterIndex = 0;
    // Uses the node type of MovePoint, whose Describe reads place, velocity and rest. The position
    // and time of each node stay 0 here, since MovePoint::Init works on its own nodes alone.
    std::vector<MovePoint::Node> m_pPointNodeArray;
    Ref<BackPlate> m_pBackPlateTeamA, m_pBackPlateTeamB;
    float m_fCurrentTime = 0, m_fBackPlateTimeTeamA = 0, m_fBackPlateTimeTeamB = 0;
};

// Adds no fields of its own. The type is there so that the name can be registered below.
class Bomb : public Unit {};

class NextLevelPortal : public Unit {
public:
    static void Describe(Fields& f) {
        Unit::Describe(f);
        f("SceneName", &NextLevelPortal::m_sSceneName);
        f("NextLevelPortalCount", &NextLevelPortal::m_iNextLevelPortalCount);
    }

private:
    std::string m_sSceneName;  // where it leads
    int m_iNextLevelPortalCount = 0;
};

}  // namespace

// The classes are hidden in an unnamed namespace, so other files reach them through these
// registered names and not by type.
void RegisterModeObjects() {
    RegisterComponent<CarryingGolem>("CarryingGolem");
    RegisterComponent<BackPlate>("BackPlate");
    RegisterComponent<Bomb>("Bomb");
    RegisterComponent<NextLevelPortal>("NextLevelPortal");
}

}  // namespace brakken
