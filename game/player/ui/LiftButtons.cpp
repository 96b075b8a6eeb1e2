/*
 * Dresses four buttons anew whenever the player changes or gets on or off something. Both kinds of
 * news end in Show, which works everything out from the type of what is ridden, with null for on
 * foot, and keeps no state between calls.
 */
#include "game/player/ui/LiftButtons.h"

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "game/base/core/News.h"
#include "game/base/core/WhichScene.h"
#include "game/bodies/characters/AnimalDrivable.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Player.h"
#include "game/kinds/combat/ArmedVehicles.h"
#include "game/kinds/combat/MountedWeapon.h"
#include "game/player/ui/InGamePanel.h"

namespace brakken {

namespace {

class LiftButtons : public NewsListener {
public:
    void PlayerIs(Role* role) override { Show(role ? role->m_pDrivable.Get() : nullptr); }
    // The ride is read from the player, not from the news, so it has to be set there before this
    // arrives.
    void PlayerRides(bool rides) override { Show(rides && Player() ? Player()->m_pDrivable.Get() : nullptr); }

private:
    static void Show(const IDrivable* ridden) {
        const InGamePanel* hud = InGamePanel::Instance();
        // News that comes while there is no panel, or on the large map, is dropped and not made up
        // for later.
        if (!hud || IsOnLargeMap()) return;
        // A cast of null gives null, so on foot all of these are false.
        const bool isMachine = ridden && !dynamic_cast<const AnimalDrivable*>(ridden);
        const bool flies = dynamic_cast<const Helicopter*>(ridden);
        const auto* gun = dynamic_cast<const MountedWeapon*>(ridden);
        const bool folds = gun && gun->m_eMountedDeployType == MountedDeployType::Equip;
        const auto sign = [](const SmartButton& button, const char* picture) {
            button.GetObject().GetComponent<Image>()->SetPicture(Picture(picture));
        };
        const auto show = [&](const SmartButton& button, bool isOffered, const char* picture) {
            button.GetObject().SetActive(isOffered);
            sign(button, picture);
        };
        sign(*hud->m_pButtonC, folds ? "Backpack" : "Roll");
        sign(*hud->m_pButtonJ, isMachine ? "Leave" : "Horse");
        // On foot these read Jump and Crouch, in a helicopter Up and Down. With any other ride
        // both are hidden, though their pictures are still set.
        show(*hud->m_pButtonD, flies || !ridden, flies ? "Up" : "Jump");
        show(*hud->m_pButtonE, flies || !ridden, flies ? "Down" : "Crouch");
    }
};

}  // namespace

void ListenForLift() {
    // Built on the first call only, so calling again adds no second listener.
    static LiftButtons listener;
}

}  // namespace brakken
