/*
 * Holds back the besiegers of a town and releases them in waves. The first Update makes them all
 * wait and sends the first wave; later ones count who is still fighting and call SendNext once few
 * enough are left. The set of waiting ids links these steps: whoever is in it waits, and any other
 * besieger counts as fighting. m_eInside has to be set before the first Update, since both sides
 * are looked up by it.
 */
#include "game/world/rounds/StormWaves.h"

#include "game/base/core/FrameTime.h"
#include "game/base/core/News.h"
#include "game/base/view/SoundManager.h"
#include "game/bodies/characters/Role.h"
#include "game/bodies/match/Match.h"
#include "game/kinds/places/Points.h"
#include "game/tables/data/Sides.h"
#include "game/tables/text/GameTexts.h"

#include <algorithm>

namespace brakken {

void StormWaves::Update() {
    constexpr int kPeriod = 30;
    constexpr float kBeaten = 0.15f;  // so few are left of a wave
    if (!m_bHasBegun) return Begin();
    if (m_iWaiting.empty() || FrameTime::m_iTimeframeCount % kPeriod != 0) return;
    const auto fighting =
        std::ranges::count_if(Besiegers(), [this](const Character* one) { return !m_iWaiting.contains(one->m_iId); });
    // After a wave of 40 the next one goes when 6 or fewer are fighting.
    if (static_cast<float>(fighting) > kBeaten * static_cast<float>(m_iSent)) return;
    SendNext();
    // Ids leave the set only through Wait, so those of the dead would stay in it. Clearing it ends
    // the checks for good.
    if (m_iSent == 0) return m_iWaiting.clear();  // arrows have reached them where they stood
    PlaySoundAt("Horn", Match::Instance()->m_pAllTeamPointDict[Team::TeamA].front()->LocalPosCache());
    if (m_eInside == Match::Instance()->m_ePlayerTeam) News::Tell(TextTable::NextWave, 3, true);
}

void StormWaves::Begin() {
    m_bHasBegun = true;
    // SendNext chooses only among those who wait, so everybody has to be in the set first.
    for (Character* besieger : Besiegers()) Wait(*besieger, true);
    SendNext();
}

// Who stands nearest to the defenders goes first.
void StormWaves::SendNext() {
    constexpr float kFewest = 10, kOfGarrison = 0.6f, kKept = 2;  // the more he has, the more he can spare
    // A copy, because it is thinned out, sorted and cut, and the match's own list must keep its
    // order and its men.
    std::vector<Character*> next = Besiegers();
    std::erase_if(next, [this](const Character* one) { return !m_iWaiting.contains(one->m_iId); });
    const std::vector<Character*>& garrison = Match::Instance()->m_pAllCharacterDict[m_eInside];
    std::ranges::sort(next, {}, [&](const Character* one) {
        const Character* foe = Match::GetNearestUnit(*one, garrison);
        return foe ? SqrLength(foe->LocalPosCache() - one->LocalPosCache()) : 0.0f;
    });
    const auto inside = static_cast<float>(garrison.size()), outside = static_cast<float>(next.size());
    // The last term keeps back twice the surplus: 60 against 50 gives 60 - 2 * 10 = 40. With 100
    // against 50 it is 0, and 0.6 * 50 = 30 go. In later waves only those still waiting count as
    // outside.
    const float wave = std::max({kFewest, kOfGarrison * inside, outside - kKept * (outside - inside)});
    next.resize(std::min(next.size(), static_cast<size_t>(wave)));
    m_iSent = next.size();
    for (Character* besieger : next) Wait(*besieger, false);
}

void StormWaves::Wait(Character& besieger, bool waits) {
    besieger.SetCommand(CommandKind::Stand, waits);
    besieger.SetCommand(CommandKind::StopAssault, waits);
    if (waits) {
        m_iWaiting.insert(besieger.m_iId);
    } else {
        m_iWaiting.erase(besieger.m_iId);
    }
}

const std::vector<Character*>& StormWaves::Besiegers() const {
    return Match::Instance()->m_pAllCharacterDict[OtherSide(m_eInside)];
}

}  // namespace brakken
