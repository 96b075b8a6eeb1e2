// Who touches whom, and who is told. Only what somebody listens to is looked for: a crowd that walks through the world
// costs nothing here.
#include "engine/physics/PhysicsState.h"
#include "engine/scene/Contact.h"
#include "engine/scene/Object.h"
#include "engine/scene/World.h"

#include <algorithm>
#include <tuple>

namespace brakken {

namespace {

// A leave is made for triggers alone; TellContacts drops a solid contact that has ended without a
// word.
enum EEvent { kBegin, kStay, kLeave };

auto KeyOf(const Touching& t) {
    return std::tuple(t.m_iFirst, t.m_iSecond, t.m_bTrigger);
}
bool ComesBefore(const Touching& a, const Touching& b) {
    return KeyOf(a) < KeyOf(b);
}

// The loop goes by index and asks for the size at each turn, because a handler may add components
// to this very object while it runs. Being in effect is also tested just before each call, so a
// component switched off by an earlier handler hears nothing.
void TellObject(const Object& object, const Contact& contact, bool trigger, int event) {
    const auto& components = object.Components();
    for (size_t i = 0; i < components.size(); ++i) {
        Component* component = components[i].get();
        if (!component->Type().Has(EStep::Contacts) || !component->IsInEffect()) continue;
        Guard(*component, [&] {
            if (trigger) {
                if (event == kBegin) component->OnTriggerEnter(contact);
                if (event == kStay) component->OnTriggerStay(contact);
                if (event == kLeave) component->OnTriggerLeave(contact);
            } else {
                if (event == kBegin) component->OnContactBegin(contact);
                if (event == kStay) component->OnContactStay(contact);
            }
        });
    }
}

}  // namespace

// Lists the colliders whose contacts somebody wants to know, for FindTriggerContacts. The step
// number in m_iHeard serves as the mark: a collider reached both through its own object and
// through its body is listed once, and no marks have to be cleared afterwards. Colliders gathered
// by a BodyColliders are passed over.
void Physics::MarkHeard() {
    State& s = Get();
    s.m_pHeard.clear();
    const auto mark = [&s](Collider& collider) {
        if (!collider.IsInEffect() || collider.m_pParts || collider.m_iHeard == s.m_iStep) return;
        collider.m_iHeard = s.m_iStep;
        s.m_pHeard.push_back(&collider);
    };
    for (const Component* listener : World::ContactListeners()) {
        for (const auto& component : listener->GetObject().Components()) {
            if (auto* collider = Object::As<Collider>(component.get())) {
                mark(*collider);
            } else if (auto* body = Object::As<Body>(component.get())) {
                for (Collider* part : body->m_pColliders) mark(*part);
            }
        }
    }
}

// The collider with the lower number comes first, so a pair has one key whichever side found it:
// numbers 7 and 3 are turned to 3 and 7. Without this the same touch could be told twice, or look
// new in the next step.
void Physics::Note(Collider& a, Collider& b, bool trigger, const Vec3& point, const Vec3& normalTowardA) {
    Touching touching{&a, &b, a.m_iNumber, b.m_iNumber, a.m_pBody, b.m_pBody, trigger, point, normalTowardA};
    if (a.m_iNumber > b.m_iNumber) touching = touching.Turned();
    Get().m_Touching.push_back(touching);
}

void Physics::FindTriggerContacts() {
    State& s = Get();
    // Kept between calls to save allocations, so this must not run twice at the same time.
    static std::vector<Collider*> near;
    for (Collider* own : s.m_pHeard) {
        if (!own->IsInEffect()) continue;
        near.clear();
        CollectIn(own->m_Solid.m_Bounds, {s.m_iTouches[static_cast<size_t>(own->m_iLayer)]}, near);
        for (Collider* other : near) {
            if (other == own || !(own->m_bTrigger || other->m_bTrigger)) continue;
            if (own->m_pBody == other->m_pBody) continue;  // parts of one body, or two things that never move
            const Gap gap = Distance(own->m_Solid, other->m_Solid);
            // A distance of exactly zero already counts as touching. When both colliders are
            // listed the pair is noted twice, which TellContacts evens out.
            if (gap.m_fDistance <= 0) Note(*own, *other, true, gap.m_vPoint, gap.m_vNormal);
        }
    }
}

void Physics::TellContacts() {
    State& s = Get();
    // Both the removal of doubles and the binary searches below need this order. m_LastTouching
    // has it too, since it is last step's sorted list.
    std::ranges::sort(s.m_Touching, ComesBefore);
    const auto same = [](const Touching& a, const Touching& b) { return KeyOf(a) == KeyOf(b); };
    s.m_Touching.erase(std::unique(s.m_Touching.begin(), s.m_Touching.end(), same), s.m_Touching.end());

    // What is told may change everything: it works on a list of its own.
    std::vector<std::pair<Touching, int>> events;
    for (const Touching& now : s.m_Touching) {
        const bool wasThere = std::binary_search(s.m_LastTouching.begin(), s.m_LastTouching.end(), now, ComesBefore);
        events.emplace_back(now, wasThere ? kStay : kBegin);
    }
    // A trigger pair that was there and is gone gives a leave, with the point and normal of the
    // last touch.
    for (const Touching& before : s.m_LastTouching) {
        if (before.m_bTrigger && !std::binary_search(s.m_Touching.begin(), s.m_Touching.end(), before, ComesBefore)) {
            events.emplace_back(before, kLeave);
        }
    }
    s.m_LastTouching.swap(s.m_Touching);
    s.m_Touching.clear();
    // Each pair is told from both sides, with the sides turned for the second call.
    for (const auto& [touching, event] : events) {
        Tell(touching, event);
        Tell(touching.Turned(), event);
    }
}

// The collider's object hears first, then that of its body if it is another one; an object that
// holds both hears once. The body is the one noted with the touch, not the one the collider has by
// now.
void Physics::Tell(const Touching& t, int event) {
    const Contact contact{t.m_pFirst, t.m_pSecond, t.m_pSecondBody, t.m_vPoint, t.m_vNormal};
    const Object& own = t.m_pFirst->GetObject();
    TellObject(own, contact, t.m_bTrigger, event);
    if (t.m_pFirstBody && &t.m_pFirstBody->GetObject() != &own) {
        TellObject(t.m_pFirstBody->GetObject(), contact, t.m_bTrigger, event);
    }
}

// The memory of a component goes with its scene.
void Physics::Forget(const Component& component) {
    // Only addresses are compared, so this can be called from a destructor, as ~Joint does.
    // Erasing keeps the lists sorted, and a pair removed here brings no leave later.
    std::erase(Get().m_pStaleBodies, &component);
    std::erase(Get().m_pStaleSolids, &component);
    const auto names = [&component](const Touching& t) {
        return t.m_pFirst == &component || t.m_pSecond == &component || t.m_pFirstBody == &component ||
               t.m_pSecondBody == &component;
    };
    std::erase_if(Get().m_Touching, names);
    std::erase_if(Get().m_LastTouching, names);
}

}  // namespace brakken
