/*
 * Plays sounds of the surroundings in groups, now and then, near the camera or at the object.
 * Update counts down a wait; at its end it chooses a place and a number of calls, then plays them
 * one by one on sources taken in turn. Hour, climate, water and battle are tested only when a
 * group starts, so one that has begun plays on even if they change.
 */
#include "game/base/view/Ambience.h"

#include "engine/render/Camera.h"
#include "engine/render/Noise.h"
#include "engine/render/Sky.h"
#include "engine/scene/Time.h"
#include "engine/scene/World.h"
#include "game/base/core/GameManager.h"
#include "game/base/look/land/Landscape.h"
#include "game/tables/data/Lists.h"

#include <cmath>

namespace brakken {

namespace {
// Its own: nobody fights differently because a bird sings.
float Chance(const Vec2& range) {
    static Dice dice(7);
    return dice.Range(range.x, range.y);
}
}  // namespace

std::span<const EnumEntry> EnumEntriesOf(Ambience::EWhen) {
    static constexpr EnumEntry entries[] = {{0, "Always"}, {1, "Day"}, {2, "Night"}};
    return entries;
}

void Ambience::Describe(Fields& f) {
    f("Clip", &Ambience::m_sClip);
    f("Volume", &Ambience::m_fVolume);
    f("Every", &Ambience::m_vEvery);
    f("Times", &Ambience::m_vTimes);
    f("Beat", &Ambience::m_fBeat);
    f("Around", &Ambience::m_vAround);
    f("When", &Ambience::m_eWhen);
    f("AtWater", &Ambience::m_bAtWater);
    f("InWar", &Ambience::m_bInWar);
    f("Climates", &Ambience::m_pClimates);
}

void Ambience::OnFirstFrame() {
    m_pClips = FindAudioClips(m_sClip);
    for (Ref<AudioSource>& source : m_pSources) {
        source = World::Create("Sound", &GetTransform())->AddComponent<AudioSource>();
        source->m_fVolume = m_fVolume;
        source->m_fSpatialBlend = m_vAround.y > 0 ? 0.7f : 1;
    }
    // Drawn from 0 up, not from the shortest pause, so the first sound may come at once.
    m_fWait = Chance({0, m_vEvery.y});
}

void Ambience::Update() {
    m_fWait -= Time::Delta();
    const Camera* ear = Camera::Main();
    if (m_fWait > 0 || m_pClips.empty() || !ear) return;
    if (m_iLeft == 0) {
        const Vec3& place = ear->GetTransform().Position();
        if (!IsHeardAt(place)) {
            m_fWait = Chance(m_vEvery);
            return;
        }
        const float angle = Chance({0, 2 * kPi}), away = Chance(m_vAround);
        // At a quarter turn and 10 away, the place is 10 along x from the camera, at the camera's
        // height. A distance of 0 means the object's own place.
        m_vPlace = away > 0 ? place + Vec3(std::sin(angle), 0, std::cos(angle)) * away : GetTransform().Position();
        m_iLeft = RoundToInt(Chance(m_vTimes));
    }
    Call(m_vPlace);
    // With 3 calls there are two short beats, each varied by up to 8 percent, then the long pause.
    m_fWait = --m_iLeft > 0 ? m_fBeat * Chance({0.92f, 1.08f}) : Chance(m_vEvery);
}

bool Ambience::IsHeardAt(const Vec3& ear) const {
    const GameManager* game = GameManager::Instance;
    if (!m_bInWar && game && game->m_bCombat) return false;
    if (const Sky* sky = Sky::Current(); sky && m_eWhen != EWhen::Always) {  // on the map of the war it is always day
        if ((sky->m_bFollowsClock && sky->IsNight()) != (m_eWhen == EWhen::Night)) return false;
    }
    const Land* land = Landscape::Current();
    // Where there is no land to ask, a sound that needs water or a climate stays silent.
    if (!land) return m_pClimates.empty() && !m_bAtWater;
    if (m_bAtWater && !land->IsAtWater(ear.x, ear.z)) return false;
    return m_pClimates.empty() || Contains(m_pClimates, land->ClimateAt(ear.x, ear.z));
}

void Ambience::Call(const Vec3& place) {
    // The next source in turn, so that a call need not cut off the one before it.
    AudioSource& source = *m_pSources[m_iNext++ % m_pSources.size()];
    source.GetTransform().SetPosition(place);
    source.m_fPitch = Chance({0.94f, 1.06f});
    // With 3 clips the draw ends at 2.99 and is cut to 0, 1 or 2; the 0.01 keeps the index below
    // the size.
    source.m_pClip = m_pClips[static_cast<size_t>(Chance({0, static_cast<float>(m_pClips.size()) - 0.01f}))];
    source.Play();
}

}  // namespace brakken
