// Draws what stands on the land. Many things go into one mesh, each stone, plank and tile a little brighter or darker
// than its neighbour.
#pragma once

#include "engine/render/Noise.h"
#include "engine/render/Sketch.h"
#include "game/base/look/Palette.h"

#include <array>

namespace brakken {

class Builder {
public:
    // Plain ones are for a distance: beams and windows are single boards.
    explicit Builder(uint32_t seed, bool isPlain = false) : m_Dice(seed), m_Shape(seed), m_bPlain(isPlain) {}

    Sketch m_Sketch;
    Dice m_Dice;
    Dice m_Shape;  // for what the plain one must have too: it draws fewer numbers from the other
    bool m_bPlain;

    float Range(float from, float to) { return m_Dice.Range(from, to); }
    int Below(int count) { return m_Dice.Below(count); }
    int Detail(int count) const { return m_bPlain ? 0 : count; }  // of small things that plain ones do without
    Color Jitter(const Color& color, float amount);
    // The next pieces in a colour that is jittered.
    Sketch& Paint(const Color& color, float amount = 0) {
        return m_Sketch.Paint(amount > 0 ? Jitter(color, amount) : color);
    }

    // Nature.
    void Rock(const Vec3& place, const Vec3& radii, const Color& color, float mossy = 0.5f, int detail = 1,
              const Color& moss = palette::kMoss);
    struct Crown {
        Vec3 m_vMiddle;
        float m_fHeight;
    };
    void Leaves(const Vec3& place, const Vec3& radii, const Color& color, const Crown& crown, int detail = 1);
    void Needles(float y, float radius, float tall, float turn);  // one storey of a fir
    void Cloud(const Vec3& middle, float size, const Color& color, int detail);

    // Carpentry. `out` is where a face looks.
    void Beam(const Vec3& from, const Vec3& to, float thick, const Color& color, const Vec3& out = {0, 0, 1});
    void Board(const Vec3& middle, const Vec3& halfX, const Vec3& halfY, const Color& color);
    // Shingles on a slope: eave left, eave right, ridge right, ridge left.
    void Shingles(const std::array<Vec3, 4>& corners, const Color& color, int rows, int columns, float thick = 0.07f);
    struct Opening {
        float m_fWidth = 0.62f, m_fHeight = 0.86f;
        bool m_bLit = false;
        bool m_bShutters = false;
        bool m_bFlowers = false;
        Color m_Frame = palette::kBeam, m_Shutter = Hex(0x4F6B62);
    };
    void Window(const Vec3& middle, const Vec3& out, const Opening& opening);
    void Doorway(const Vec3& threshold, const Vec3& out, float width = 0.95f, float height = 2);

    static constexpr float kCellar = 3;  // metres of wall below ground: on a slope the lower side would hang in the air
    struct HouseStyle {
        Color m_Wall = palette::kPlasters[0], m_Beam = palette::kBeam, m_Roof = palette::kRedRoof,
              m_Stone = palette::kDarkStone;
        Color m_Shutter = Hex(0x4F6B62);
        int m_iFloors = 2;
        bool m_bTimber = true;       // a frame of beams
        bool m_bStoneBelow = false;  // ground floor of stone
        bool m_bChimney = true;
        bool m_bFlowers = false;
        bool m_bDoor = true;
        bool m_bCellar = false;
        float m_fLit = 0;  // share of windows with light behind them
    };
    // The gable looks forward.
    void House(const Mat4& place, float width, float depth, const HouseStyle& style);

    // One storey that can be entered: walls with a gap for a door in the middle of the front.
    void Cottage(const Mat4& place, float width, float depth, const HouseStyle& style);
    void Door();  // of planks, its hinge at the origin

    // Masonry.
    void Wall(const Vec3& from, const Vec3& to, float height, float thick, const Color& stone);
    void Stone(const Vec3& middle, const Vec3& half, const Color& color);  // proud of a wall that looks forward
    void Merlons(const Vec3& from, const Vec3& to, float width, float height, float thick, const Color& stone,
                 float gap = 0.75f);
    void ProudStones(const Vec3& from, const Vec3& to, float height, int count, const Color& stone, float batter = 0);
    struct TowerStyle {
        float m_fRadius = 2.4f, m_fHeight = 9;
        Color m_Stone = palette::kStone, m_Roof = palette::kBlueRoof;
        bool m_bCone = true;  // else battlements
        int m_iFlag = -1;     // of a nation
    };
    void Tower(const Vec3& place, const TowerStyle& style);
    void Gate(const Vec3& place, const Color& stone, const Color& roof, int nation, bool isOpen = false);
    void Keep(const Vec3& place, float width, float height, const Color& stone, const Color& roof, int nation);
    void Church(const Mat4& place);

    // Goods and tools of a street; they stand on the origin of their frame.
    void Post(const Vec3& foot, float height, float half = 0.09f);
    void Barrel(const Vec3& foot, float size = 1);
    void Crate(const Mat4& place, const Vec3& half, int fill);  // 0 apples to 5 plums
    void Sack(const Vec3& foot, float size = 1);
    void Lantern(const Vec3& place, const Vec3& out);
    void Sign(const Vec3& place, const Vec3& out, int trade);  // 0 hammer, 1 mug, 2 cross
    void Stall(const Mat4& place, const Color& cloth, const Color& second, void (Builder::*goods)(float half));
    void Food(float half);  // for a stall of twice that width
    void Arms(float half);
    void Wheel(const Mat4& place, float radius);
    void Cart(const Mat4& place, bool hay);
    void Well(const Vec3& place);
    void Smithy(const Mat4& place);  // open to the front, 6 wide, 4.6 deep
    void Logs(const Mat4& place);
    void Grindstone(const Mat4& place);
    void Trough(const Mat4& place);

    // Between fields. Borders begin at the origin and run along x.
    void Hedge(float length);
    void DryWall(float length);
    void Fence(float length);
    void Haystack(int kind);
    void Ruin(int kind);                                                       // 0 and 2 a chapel, 1 a tower
    void Breach(float length, float height, float thick, const Color& stone);  // a town's wall, broken down

    // Cloth.
    void FlagPole(const Vec3& foot, float height, int nation);
    void Banner(const Vec3& top, const Vec3& out, float width, float height, int nation);
    void Bunting(const Vec3& from, const Vec3& to, float sag);

private:
    void DropBacks(const SketchMark& start);  // of what was nailed to a wall that looks along the frame's z
    void Storey(const HouseStyle& style, int floor, float bottom, float height, float width, float depth);
    void Frame(const HouseStyle& style, float bottom, float height, float width, float depth);
    void Roof(const HouseStyle& style, float bottom, float rise, float width, float depth);
};

// A frame whose z axis looks along `out`, its y axis up.
Mat4 Facing(const Vec3& place, const Vec3& out);
// A frame at `from` whose x axis leads to `to`, its z axis out of the wall.
Mat4 Along(const Vec3& from, const Vec3& to);

}  // namespace brakken
