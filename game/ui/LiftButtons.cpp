/*
 * Shows on four HUD buttons what they do while the player rides something. News that he has
 * mounted or got off arrives in PlayerRides, which sorts what he rides into a few flags and from
 * them chooses the pictures and whether the lift buttons are offered.
 */
#include "game/ui/LiftButtons.h"

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "game/characters/Role.h"
#include "game/core/News.h"
#include "game/driving/AnimalDrivable.h"
#include "game/driving/ArmedVehicles.h"
#include "game/driving/MountedWeapon.h"
#include "game/match/Match.h"
#include "game/ui/InGamePanel.h"

namespace brakken {

namespace {

class LiftButtons : public NewsListener {
public:
    void PlayerRides(bool rides) override {
        const Role* player = Match::Instance() ? Match::Instance()->m_pPlayer.Get() : nullptr;
        const InGamePanel* hud = InGamePanel::Instance();
        if (!hud) return;
        const IDrivable* machine = rides && player ? player->m_pDrivable.Get() : nullptr;
        // An animal counts as no machine from here on, so a rider keeps "Jump", "Crouch" and
        // "Horse"; the casts below then give null too.
        if (dynamic_cast<const AnimalDrivable*>(machine)) machine = nullptr;
        const bool flies = dynamic_cast<const Helicopter*>(machine);
        const auto* gun = dynamic_cast<const MountedWeapon*>(machine);
        const bool folds = gun && gun->m_eMountedDeployType == MountedDeployType::Equip;
        const auto sign = [](const SmartButton& button, const char* picture) {
            button.GetObject().GetComponent<Image>()->SetPicture(Picture(picture));
        };
        const auto show = [&](const SmartButton& button, bool isOffered, const char* picture) {
            button.GetObject().SetActive(isOffered);
            sign(button, picture);
        };
        sign(*hud->m_pButtonC, folds ? "Backpack" : "Roll");
        sign(*hud->m_pButtonJ, machine ? "Leave" : "Horse");
        // On foot both are offered as usual, in a helicopter as "Up" and "Down"; any other machine
        // hides them.
        show(*hud->m_pButtonD, flies || !machine, flies ? "Up" : "Jump");
        show(*hud->m_pButtonE, flies || !machine, flies ? "Down" : "Crouch");
    }
};

}  // namespace

void ListenForLift() {
    static LiftButtons listener;
}

}  // namespace brakken
