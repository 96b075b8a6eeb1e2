// Of Lobby: the figures that stand in it.
#include "engine/animation/Animator.h"
#include "engine/scene/Fields.h"
#include "engine/scene/Templates.h"
#include "game/base/core/AssetPathTool.h"
#include "game/base/look/figures/Figures.h"
#include "game/bodies/characters/Role.h"
#include "game/player/menus/Lobby.h"
#include "game/tables/data/StaticInfo.h"

namespace brakken {

void LobbyCharacter::Describe(Fields& f) {
    f("CharacterType", &LobbyCharacter::m_eCharacterType);
    f("CharacterTypeName", &LobbyCharacter::m_sCharacterType);
    f("ItemType", &LobbyCharacter::m_eItemType);
    f("ItemTypeName", &LobbyCharacter::m_sItemType);
    f("Transfrom", &LobbyCharacter::m_pTransfrom);
    f("RuntimeAnimatorController", &LobbyCharacter::m_pRuntimeAnimatorController);
}

// Each entry gets a copy of its character's template at its place, dressed by its record and given
// its item. kNoCharacter as type leaves the entries as they are; any other is written into those
// without a name and stays there for later calls.
void Lobby::LoadLobbyCharacter(ECharacterType type, bool loadAnimator) {
    World::Remove(m_pLobbyCharacterGo.Get());
    for (LobbyCharacter& shown : m_pLobbyCharacterList) {
        if (!shown.m_sCharacterType.empty()) {
            shown.m_eCharacterType = ParseEnum<ECharacterType>(shown.m_sCharacterType).value_or(kNoCharacter);
        } else if (type != kNoCharacter) {
            shown.m_eCharacterType = type;
        }
        const CharacterInitial& record = RecordOf(shown.m_eCharacterType);
        // The model goes by the record's asset type, so characters may share one template; Dress
        // then gives this one its own look.
        const Object* original = Templates::Find(AssetPathTool::GetCharacterTypePath(record.m_eAssetCharacterType));
        if (!shown.m_pTransfrom || !original) return;
        Object* figure = World::Copy(*original, shown.m_pTransfrom->Position(), shown.m_pTransfrom->Rotation());
        m_pLobbyCharacterGo = figure;

        Role* role = figure->GetComponent<Role>();
        if (role && role->m_pSkinnedMeshRenderer) Dress(*role->m_pSkinnedMeshRenderer, record);
        // A name that is no item gives kNoItem, thus empty hands.
        const EItemType item =
            shown.m_sItemType.empty() ? shown.m_eItemType : ParseEnum<EItemType>(shown.m_sItemType).value_or(kNoItem);
        if (role && item != kNoItem) {
            // Set before the call below, which is handed nothing but loadAnimator and has to find
            // the item on the role.
            role->m_bSimpleLoadItem = role->m_bDontDestorySimpleLoadItem = true;
            role->m_eSimpleLoadItem = item;
            role->SimpleLoadOrEquipOrBackPackItem(loadAnimator);
        }
        // The figure is only for show: its Role is needed for the dressing and the item, and is
        // switched off once both are done.
        if (role) role->SetEnabled(false);
        if (shown.m_pRuntimeAnimatorController) {
            figure->GetInChildren<Animator>()->SetMachine(shown.m_pRuntimeAnimatorController);
        }
    }
}

}  // namespace brakken
