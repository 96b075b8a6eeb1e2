// One of everything that players build, set up in rows from its object's place to the right and away: every piece,
// every machine, and every crop from seed to ripe.
#include "engine/physics/Physics.h"
#include "engine/scene/ComponentType.h"
#include "game/base/core/Registry.h"
#include "game/base/look/items/Items.h"
#include "game/kinds/building/Build.h"
#include "game/kinds/building/Register.h"
#include "game/tables/data/ItemList.h"
#include "game/tables/data/StaticInfo.h"

#include <algorithm>

namespace brakken {

namespace {

using enum EItemType;

class BuildYard : public Component {
public:
    static void Describe(Fields&) {}

    void OnFirstFrame() override {
        constexpr EItemType kStages[] = {AppleSeed, AppleSprout, AppleGrowth, AppleMaturity};
        constexpr int kCrops = 25, kPerRow = 10;
        if (!All<Build>().empty()) return;  // the player has been here, and all was saved with what he built
        int place = 0;
        for (const ItemInitial& record : StaticInfo::Instance().m_pItemInitialData) {
            const EItemType type = record.m_eItemType;
            const bool isPieceOrCrop = type >= AdvancedWoodWall1A1 && type <= Wilt;
            if (record.m_eAssetItemType != type || isPieceOrCrop || !IsBuilding(record)) continue;
            Stand(type, {2.6f * static_cast<float>(place++), 0});
        }
        for (int stage = 0; stage < 4; ++stage) {
            for (int crop = 0; crop < kCrops; ++crop) {
                const auto type = static_cast<EItemType>(static_cast<int>(kStages[stage]) + crop);
                Stand(type, {1.7f * static_cast<float>(crop), 4 + 2.5f * static_cast<float>(stage)});
            }
        }
        place = 0;
        for (auto type = AdvancedWoodWall1A1; type <= WoodWindow2A2;
             type = static_cast<EItemType>(static_cast<int>(type) + 1)) {
            const int row = place / kPerRow, column = place++ % kPerRow;
            Stand(type, {4.6f * static_cast<float>(column), 18 + 5 * static_cast<float>(row)});
        }
    }

private:
    void Stand(EItemType type, const Vec2& place) const {
        Vec3 at = GetTransform().Position() + Vec3(place.x, 50, place.y);
        const RayHit ground = Physics::Raycast(at, StaticInfo::m_vDown, kUnlimited, StaticInfo::GroundLayerMask);
        const EItemType model = RecordOf(type).m_eAssetItemType;
        at.y =
            (ground ? ground.m_vPoint.y : 0) + std::clamp(-FindItemLook(model).m_pMesh->m_Bounds.m_vMin.y, 0.0f, 0.9f);
        Erect(type, at, AngleAxis(180, StaticInfo::m_vUp), Build::kIdle);  // none grows on
    }
};

}  // namespace

void RegisterBuildYard() {
    RegisterComponent<BuildYard>("BuildYard", 90);  // once there is a match
}

}  // namespace brakken
