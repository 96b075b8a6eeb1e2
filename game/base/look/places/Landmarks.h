// What one sees from everywhere in a place, and small things that people there live with.
#pragma once

namespace brakken {

class Builder;

void DrawTavern(Builder& b, int kind);       // three storeys with balconies, a golden mug on the roof; 12 wide, 11 deep
void DrawLighthouse(Builder& b, int kind);   // 18 high, its fire always burns
void DrawColossus(Builder& b, int kind);     // 0 a seated king of stone, 22 high; 1 the head of his fallen brother
void DrawStoneBridge(Builder& b, int kind);  // runs along z, its deck at the origin's height
void DrawPier(Builder& b, int kind);         // the same of planks
void DrawRottenPlanks(Builder& b, int kind);
void DrawBird(Builder& b, int kind);  // on the wing: 0 a gull, 1 a crow, 2 a buzzard, 3 a dove
void DrawFowl(Builder& b, int kind);  // on its feet: 0 and 1 hens, 2 a cock, 3 a dove
void DrawRaft(Builder& b, int);       // the waterline at the origin's height
void DrawBoat(Builder& b, int kind);  // 0 a rowing boat, 1 and 2 under sail, the waterline at the origin's height
void DrawNets(Builder& b, int kind);
void DrawRope(Builder& b, int kind);    // runs along z; 0 a ferry's, 1 with washing on it
void DrawArcade(Builder& b, int kind);  // a piece of shade before a square, open to the front
void DrawColumn(Builder& b, int kind);  // 0 whole, 1 broken
void DrawAwning(Builder& b, int kind);  // hangs between houses
void DrawMillWheel(Builder& b, int kind);
void DrawTable(Builder& b, int kind);
void DrawCampfire(Builder& b, int kind);
void DrawBed(Builder& b, int kind);
void DrawTreeHouse(Builder& b, int kind);  // round a trunk of 1 m; 1 is the slope by which one climbs its stairs
void DrawStage(Builder& b, int kind);

inline constexpr float kStoneBridgeHalf = 21;  // half its length
inline constexpr float kPierPiece = 8;
inline constexpr float kArcadePiece = 9;
inline constexpr float kRopeLength = 20;

}  // namespace brakken
