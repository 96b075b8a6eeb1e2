/*
 * Checks how rectangles get their place from anchors, margins, size and pivot, and how layout
 * groups place their children. The tests build objects from YAML text, fetch them by name and
 * compare them with places worked out by hand. The screen is 1280 by 720 with its origin in the
 * middle and y upward, so its upper left corner is (-640, 360).
 */
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Text.h"
#include "tests/engine/InterfaceFixture.h"

namespace brakken {
namespace {

class RectangleTest : public InterfaceFixture {};

struct PlaceCase {
    const char* m_sRectangle;
    Vec2 m_vMin, m_vMax;  // corners, from the middle of the screen
};

TEST_F(RectangleTest, AnchorsMarginsSizeAndPivotGiveThePlace) {
    // Margins go left, top, right, bottom. In the second case x runs from -640 + 12 to 640 - 424
    // and y from -360 + 8 to 360 - 20. Along an axis that is not stretched Size counts: FillRight
    // ends at 640 - 12 = 628 and starts 424 before that.
    const PlaceCase cases[] = {
        {"{At: Fill}", {-640, -360}, {640, 360}},
        {"{At: Fill, Margins: [12, 20, 424, 8]}", {-628, -352}, {216, 340}},
        {"{At: FillRight, Margins: [0, 20, 12, 12], Size: [424, 0]}", {204, -348}, {628, 340}},
        {"{At: TopLeft, Margins: [20, -8, 0, 0], Size: [58, 80]}", {-620, 288}, {-562, 368}},
        {"{At: BottomRight, Pivot: [0.5, 0.5], Position: [-136, 136], Size: [152, 152]}", {428, -300}, {580, -148}},
        {"{At: [0.25, 0, 0.5, 1]}", {-320, -360}, {0, 360}},
        {"{Size: [10, 20]}", {-5, -10}, {5, 10}},
    };
    for (const PlaceCase& c : cases) {
        Build(std::string("- {name: A, Rectangle: ") + c.m_sRectangle + "}");
        const Rectangle* a = Get<Rectangle>("A");
        // The transform stands at the pivot, so the lower left corner lies pivot times size before
        // it.
        const Vec2 min = Vec2(a->GetTransform().Position()) - a->Pivot() * a->Size();
        EXPECT_LT(glm::distance(min, c.m_vMin), 0.01f) << c.m_sRectangle;
        EXPECT_LT(glm::distance(min + a->Size(), c.m_vMax), 0.01f) << c.m_sRectangle;
        // Each case names its object A, so the last one has to go before the next is built.
        World::UnloadAll();
    }
}

TEST_F(RectangleTest, LocalPositionAndAnchoredPositionAreTheSameThing) {
    Build("- {name: A, Rectangle: {At: TopLeft, Position: [10, -10], Size: [20, 20]}}");
    Rectangle* a = Get<Rectangle>("A");
    a->GetTransform().SetLocalPosition(a->GetTransform().LocalPosition() + Vec3(5, 0, 0));
    EXPECT_EQ(a->AnchoredPosition(), Vec2(15, -10));
    a->SetAnchoredPosition({0, 0});
    EXPECT_EQ(a->GetTransform().Position(), Vec3(-640, 360, 0));
}

TEST_F(RectangleTest, KeepsItsPlaceWhenCopiedAndCanTakeItToAnotherParent) {
    Build(
        "- {name: A, Rectangle: {At: TopRight, Position: [-10, -10], Size: [20, 20]}}\n"
        "- {name: B, Rectangle: {Size: [100, 100]}}");
    // B's upper right corner is at (50, 50), so the same offset now gives (40, 40).
    Object* copy = World::Copy(Get<Rectangle>("A")->GetObject(), &Get<Rectangle>("B")->GetTransform());
    Rectangle* rectangle = copy->GetComponent<Rectangle>();
    EXPECT_EQ(rectangle->AnchoredPosition(), Vec2(-10, -10));
    EXPECT_EQ(copy->GetTransform().Position(), Vec3(40, 40, 0));

    copy->GetTransform().SetParent(&World::Find("UIRoot")->GetTransform());  // stays where it is
    // The root's corner is (640, 360), and 40 - 640 = -600, 40 - 360 = -320.
    EXPECT_EQ(rectangle->AnchoredPosition(), Vec2(-600, -320));
    rectangle->SetAnchoredPosition({-10, -10});
    EXPECT_EQ(copy->GetTransform().Position(), Vec3(630, 350, 0));
}

TEST_F(RectangleTest, GroupsPlaceTheirChildrenAndFollowTheirTexts) {
    Build(R"(
- name: Column
  Rectangle: {At: TopLeft, Size: [200, 300]}
  LayoutGroup: {Padding: [10, 20, 10, 10], Spacing: 5, Stretches: true}
  children:
  - {name: First, Rectangle: {Size: [10, 50]}}
  - {name: Hidden, active: false, Rectangle: {Size: [10, 50]}}
  - {name: Rest, LayoutElement: {Grows: true}}
  - {name: Last, Rectangle: {Size: [10, 30]}}
- name: Row
  Rectangle: {At: TopLeft, Size: [0, 40]}
  LayoutGroup: {Direction: Horizontal, Spacing: 5, Fits: true}
  children:
  - {name: Word, Text: {Text: 一二, Size: 20, FitsWidth: true}}
  - {name: Box, Rectangle: {Size: [10, 10]}}
)");
    const auto place = [](const char* path) {
        const Rectangle* r = Get<Rectangle>(path);
        const Vec2 corner = Vec2(r->GetTransform().Position()) + Vec2(-r->Pivot().x, 1 - r->Pivot().y) * r->Size();
        return Vec4(corner.x + 640, 360 - corner.y, r->Size());
    };
    EXPECT_EQ(place("Column/First"), Vec4(10, 20, 180, 50));
    // Rest starts at 20 + 50 + 5 = 75 and fills up to 255, one spacing above Last, which ends at
    // 300 - 10. Hidden takes neither room nor spacing.
    EXPECT_EQ(place("Column/Rest"), Vec4(10, 75, 180, 180));
    EXPECT_EQ(place("Column/Last"), Vec4(10, 260, 180, 30));
    EXPECT_EQ(Get<Rectangle>("Row")->Size().x, 40 + 5 + 10);
    Get<Text>("Row/Word")->SetText("一二三");
    Frame();
    EXPECT_EQ(Get<Rectangle>("Row")->Size().x, 60 + 5 + 10);
}

}  // namespace
}  // namespace brakken
