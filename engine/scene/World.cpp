/*
 * Makes, copies, wakes, steps and removes objects and their components. A scene owns its objects
 * in m_pObjects, while the tree beside it is plain pointers, so both must be kept in step.
 * ApplyActivity leads to OnCreate and, through RefreshEffect, to OnEnabled; BeginSteps then queues
 * a component for RunFirstFrames and after that for the lists that RunSteps walks. Removal has two
 * stages: Remove takes something out of effect and ends its life, and FinishRemovals or RemoveNow
 * calls OnDestroy. Errors thrown by a component's hooks are logged, and the others go on.
 */
#include "engine/scene/World.h"

#include "engine/platform/Ahead.h"
#include "engine/platform/Log.h"
#include "engine/scene/WorldState.h"

#include <algorithm>

namespace brakken {

namespace {
int OrderOf(const Ref<Component>& component) {
    return component.Peek()->Type().m_iOrder;
}
}  // namespace

void Guard(std::string_view what, const std::function<void()>& call) {
    // Only what derives from std::exception stops here; anything else thrown goes on to the
    // caller.
    try {
        call();
    } catch (const std::exception& error) {
        Log::Error(what, error);
    }
}

void Guard(const Component& whose, const std::function<void()>& call) {
    try {
        call();
    } catch (const std::exception& error) {
        Log::Error(Whose(whose), error);
    }
}

std::string Whose(const Component& component) {
    // Reads from the inside out, such as "Health of Sword in Hand in Hero".
    return component.Type().m_sName + " of " + Whose(component.GetObject());
}

std::string Whose(const Object& object) {
    std::string result = object.Name();
    for (const Object* parent = object.Parent(); parent; parent = parent->Parent()) result += " in " + parent->Name();
    return result;
}

World::State& World::Get() {
    static State* state = new State;  // outlives everything that may still refer to it at exit
    return *state;
}

// Making and copying.

Object* World::NewObject(std::string name, Scene& scene, Transform* parent) {
    // Only places the object in its scene and tree. It stays inactive until ApplyActivity is
    // called, so callers can finish it first.
    scene.m_pObjects.push_back(std::make_unique<Object>(std::move(name), scene));
    Object* object = scene.m_pObjects.back().get();
    // Lets MoveToScene find the owning pointer without a search, so it must follow each change of
    // place in m_pObjects.
    object->m_iSceneIndex = scene.m_pObjects.size() - 1;
    object->m_Transform.m_pParent = parent;
    object->m_Transform.m_bStale = parent != nullptr;  // it stands where its parent does
    (parent ? parent->m_pChildren : scene.m_pRoots).push_back(&object->m_Transform);
    return object;
}

Component* World::NewComponent(Object& object, const ComponentType& type) {
    object.m_pComponents.push_back(type.m_pMake());
    Component* component = object.m_pComponents.back().get();
    component->m_pOwner = &object;
    // Kept as a pointer: the type must outlive its components.
    component->m_pType = &type;
    return component;
}

Object* World::Create(std::string name, Transform* parent) {
    Object* object = NewObject(std::move(name), parent ? parent->GetObject().GetScene() : *Get().m_pActive, parent);
    ApplyActivity({&object, 1});
    return object;
}

Object* World::CreateTemplate(std::string name, Transform* parent) {
    // No ApplyActivity here, so making a template runs no hooks.
    return NewObject(std::move(name), Get().m_Templates, parent);
}

Object* World::CopyAsleep(const Object& original, Scene& scene, Transform* parent) {
    // Works in two passes. The first builds the whole tree and notes which copy stands for which
    // original; the second copies the fields. By then the map is complete, even for references to
    // objects that come later in the tree.
    CopyMap map;
    std::vector<std::pair<Component*, const Component*>> components;
    const std::function<Object*(const Object&, Transform*)> copyTree = [&](const Object& from, Transform* below) {
        Object* to = NewObject(from.m_sName, scene, below);
        to->m_iLayer = from.m_iLayer;
        to->m_bActiveSelf = from.m_bActiveSelf;
        to->m_Transform.m_vLocalPosition = from.m_Transform.m_vLocalPosition;
        // Read through LocalRotation(), as the original's turn may lie in an animator's array. The
        // copy keeps its turn in itself.
        to->m_Transform.m_vLocalRotation = from.m_Transform.LocalRotation();
        to->m_Transform.m_vLocalScale = from.m_Transform.m_vLocalScale;
        // The local values were written past the setters, so the stored world pose has to be
        // marked by hand, for roots too.
        to->m_Transform.m_bStale = true;
        map[&from] = to;
        map[&from.m_Transform] = &to->m_Transform;
        for (const auto& component : from.m_pComponents) {
            if (!component->IsAlive()) continue;
            Component* copy = NewComponent(*to, component->Type());
            copy->m_bEnabled = component->m_bEnabled;
            map[component.get()] = copy;
            components.emplace_back(copy, component.get());
        }
        for (const Transform* child : from.m_Transform.m_pChildren) copyTree(child->GetObject(), &to->m_Transform);
        return to;
    };
    Object* copy = copyTree(original, parent);
    for (const auto& [to, from] : components) {
        to->Type().m_Fields.Copy(static_cast<Described*>(to), static_cast<const Described*>(from), map);
    }
    return copy;
}

Object* World::Copy(const Object& original, Transform* parent) {
    Object* copy = CopyAsleep(original, parent ? parent->GetObject().GetScene() : *Get().m_pActive, parent);
    ApplyActivity({&copy, 1});
    return copy;
}

Object* World::Copy(const Object& original, const Vec3& position, const Quat& rotation) {
    Object* copy = CopyAsleep(original, *Get().m_pActive, nullptr);
    // Set before anything wakes, so OnCreate and OnEnabled already find the object in its place.
    copy->GetTransform().SetLocalPose(position, rotation);
    ApplyActivity({&copy, 1});
    return copy;
}

// Activity.

void World::ApplyActivity(std::span<Object* const> tops) {
    // First the whole tree gets its new state and the components concerned are collected; only
    // then do hooks run. They are held by Ref because a hook may remove components whose turn is
    // still to come.
    std::vector<Ref<Component>> waking, sleeping;
    bool anySleeps = false;
    const std::function<void(Object&, bool)> visit = [&](Object& object, bool parentActive) {
        const bool active = parentActive && object.m_bActiveSelf;
        if (active == object.m_bActive) return;  // then nothing below changes either
        object.m_bActive = active;
        anySleeps = anySleeps || !active;
        for (const auto& component : object.m_pComponents) {
            if (component->IsAlive()) (active ? waking : sleeping).emplace_back(component.get());
        }
        for (Transform* child : object.m_Transform.m_pChildren) visit(child->GetObject(), active);
    };
    for (Object* top : tops) {
        // Objects of a scene that is not live keep their state, and none of their components wakes
        // or sleeps.
        if (!top->m_pScene->m_bIsLive) continue;
        const Object* parent = top->Parent();
        visit(*top, !parent || parent->m_bActive);
    }
    // Those falling asleep come first, before any OnCreate of this call. RefreshEffect looks at
    // the state anew, so one that is active again by now is not disabled.
    for (const Ref<Component>& component : sleeping) {
        if (Component* p = component.Get()) RefreshEffect(*p);
    }
    if (anySleeps) {
        for (RunningRoutine& routine : Get().m_pRoutines) {
            const Object* owner = routine.m_pOwner.Get();
            // Only marked, not erased: the list of routines keeps its length here.
            if (!owner || !owner->m_bActive) routine.m_bStopped = true;
        }
    }
    // Stable, so components of equal order keep the order of the visit, parents before children:
    // orders 0, -1, 0 run as second, first, third.
    std::ranges::stable_sort(waking, {}, OrderOf);
    // A creation step may hide or remove objects: nothing else of these runs then.
    for (const Ref<Component>& component : waking) {
        Component* p = component.Get();
        if (!p || !p->m_pOwner->m_bActive) continue;
        if (!p->m_bCreated) {
            // Set before the call: if OnCreate changes activity and so comes back here, it is not
            // called again.
            p->m_bCreated = true;
            Guard(*p, [p] { p->OnCreate(); });
        }
        // The Ref is asked again, as OnCreate may have removed its own component.
        if (component) RefreshEffect(*p);
    }
}

void World::RefreshEffect(Component& component) {
    const bool inEffect =
        component.m_bCreated && component.m_bEnabled && component.IsAlive() && component.m_pOwner->m_bActive;
    if (inEffect == component.m_bInEffect) return;
    // Set before the hook, so that a nested call compares with the new state. If OnEnabled
    // switches its component off again, OnDisabled runs within it, and the check below then finds
    // nothing to begin.
    component.m_bInEffect = inEffect;
    Guard(component, [&] { inEffect ? component.OnEnabled() : component.OnDisabled(); });
    if (component.m_bInEffect) BeginSteps(component);
}

void World::BeginSteps(Component& component) {
    const ComponentType& type = component.Type();
    if (!component.m_bFirstFrameDone) {
        // Without steps or a first frame there is nothing to wait for.
        if (type.m_iSteps == 0 && !type.m_bFirstFrame) return;
        // The flag keeps a component that goes off and on again before its first frame from being
        // queued twice.
        if (!component.m_bAwaitsFirstFrame) Get().m_pAwaitingFirstFrame.emplace_back(&component);
        component.m_bAwaitsFirstFrame = true;
        return;
    }
    for (size_t step = 0; step < static_cast<size_t>(EStep::Count); ++step) {
        const auto bit = static_cast<uint8_t>(1 << step);
        // m_iListed holds one bit for each list, so step number 2 has bit 4. A component switched
        // off and on before its list was cleared up still has its bit and is not entered a second
        // time.
        if (!(type.m_iSteps & bit) || component.m_iListed & bit) continue;
        component.m_iListed |= bit;
        Get().m_pSteps[step].push_back(&component);
    }
}

void World::RunFirstFrames() {
    State& state = Get();
    // What first-frame steps create gets its own in the next round.
    while (!state.m_pAwaitingFirstFrame.empty()) {
        std::vector<Ref<Component>> round;
        round.swap(state.m_pAwaitingFirstFrame);
        std::ranges::stable_sort(round, {}, OrderOf);
        for (const Ref<Component>& component : round) {
            Component* p = component.Get();
            if (!p) continue;
            // Cleared even when it is out of effect and gets no first frame now: enabled later, it
            // can queue again.
            p->m_bAwaitsFirstFrame = false;
            if (!p->m_bInEffect) continue;
            // Set before the hook, so that an off and on within OnFirstFrame leads to the step
            // lists, not back into the queue. An error there counts as done too.
            p->m_bFirstFrameDone = true;
            if (p->Type().m_bFirstFrame) Guard(*p, [p] { p->OnFirstFrame(); });
            // The hook may have removed or disabled the component.
            if (component && p->m_bInEffect) BeginSteps(*p);
        }
    }
}

void World::RunSteps(EStep step) {
    std::vector<Component*>& list = Get().m_pSteps[static_cast<size_t>(step)];
    const auto bit = static_cast<uint8_t>(1 << static_cast<int>(step));
    const size_t count = list.size();  // what is added by these steps waits for the next frame
    // The list is closed up while it runs: i reads, kept writes. Of A, B, C with B out of effect,
    // A stays at 0, C moves to 1, and one place is cut off at the end.
    size_t kept = 0;
    size_t i = 0;
    const auto runAll = [&] {
        for (; i < count; ++i) {
            // Reached by index, since a step may add to the list and move its storage.
            Component* component = list[i];
            if (!component->m_bInEffect) {
                // Without clearing the bit, BeginSteps would take it for listed and never enter it
                // again.
                component->m_iListed = static_cast<uint8_t>(component->m_iListed & ~bit);
                continue;
            }
            list[kept++] = component;
            if (i + 3 < count) FetchAhead(list[i + 3]);
            switch (step) {
                case EStep::Early:
                    component->EarlyUpdate();
                    break;
                case EStep::Update:
                    component->Update();
                    break;
                case EStep::Late:
                    component->LateUpdate();
                    break;
                default:
                    component->PhysicsUpdate();
                    break;
            }
        }
    };
    // One handler for the whole list: entered again only after an error.
    while (i < count) {
        try {
            runAll();
        } catch (const std::exception& error) {
            // The one that threw was written to kept - 1 just before its step, so it can be named
            // here and stays in the list. The error skipped the loop's own ++i, which is made up
            // for below; otherwise the same component would run again.
            Log::Error(Whose(*list[kept - 1]), error);
            ++i;
        }
    }
    // Cuts only the gap between kept and count. What was added during the steps lies behind it and
    // moves up.
    list.erase(list.begin() + static_cast<std::ptrdiff_t>(kept), list.begin() + static_cast<std::ptrdiff_t>(count));
}

std::span<Component* const> World::ContactListeners() {
    std::vector<Component*>& list = Get().m_pSteps[static_cast<size_t>(EStep::Contacts)];
    constexpr auto kBit = static_cast<uint8_t>(1 << static_cast<int>(EStep::Contacts));
    // Clears out on asking, and frees the bit so that a component enabled later is listed again.
    // The span returned points into the list, so it holds only until a listener is added.
    std::erase_if(list, [](Component* component) {
        if (component->m_bInEffect) return false;
        component->m_iListed = static_cast<uint8_t>(component->m_iListed & ~kBit);
        return true;
    });
    return list;
}

// The tree.

std::vector<Transform*>& World::SiblingsOf(const Transform& transform) {
    // Goes by the present parent and scene, so it has to be asked again after either has changed.
    return transform.m_pParent ? transform.m_pParent->m_pChildren : transform.m_pObject->m_pScene->m_pRoots;
}

void World::MoveToScene(Object& object, Scene& scene) {
    // Moves ownership only. The lists of roots are left to the caller, who must take the object
    // out of the old one first.
    Scene& old = *object.m_pScene;
    std::unique_ptr<Object> owned = std::move(old.m_pObjects[object.m_iSceneIndex]);
    // The last object fills the gap: of five, taking out number 1 moves number 4 there and gives
    // it index 1. If the object is itself the last, its slot is already empty and is just dropped.
    if (object.m_iSceneIndex + 1 != old.m_pObjects.size()) {
        old.m_pObjects[object.m_iSceneIndex] = std::move(old.m_pObjects.back());
        old.m_pObjects[object.m_iSceneIndex]->m_iSceneIndex = object.m_iSceneIndex;
    }
    old.m_pObjects.pop_back();
    object.m_pScene = &scene;
    object.m_iSceneIndex = scene.m_pObjects.size();
    scene.m_pObjects.push_back(std::move(owned));
    for (Transform* child : object.m_Transform.m_pChildren) MoveToScene(child->GetObject(), scene);
}

void World::Reparent(Transform& child, Transform* parent) {
    // Leaving the old siblings and the old parent's read list comes first, as both are found
    // through m_pParent and m_pScene, which change below.
    std::vector<Transform*>& siblings = SiblingsOf(child);
    siblings.erase(std::ranges::find(siblings, &child));
    child.LeaveRead();
    Object& object = child.GetObject();
    // Without a new parent it stays in its scene and becomes a root there.
    if (parent && &parent->GetObject().GetScene() != object.m_pScene) {
        MoveToScene(object, parent->GetObject().GetScene());
    }
    child.m_pParent = parent;
    SiblingsOf(child).push_back(&child);
    Object* top = &object;
    // The new parent may be active where the old one was not, or the other way round.
    ApplyActivity({&top, 1});
}

void World::KeepAcrossScenes(Object& object) {
    // The whole tree goes along, from its topmost parent down, as a child cannot be in another
    // scene than its parent.
    Transform& top = object.GetTransform().TopParent();
    State& state = Get();
    if (top.GetObject().m_pScene == &state.m_Kept) return;
    std::vector<Transform*>& roots = SiblingsOf(top);
    roots.erase(std::ranges::find(roots, &top));
    MoveToScene(top.GetObject(), state.m_Kept);
    state.m_Kept.m_pRoots.push_back(&top);
}

void World::VisitRoots(const std::function<void(Object&)>& visitor) {
    State& state = Get();
    for (Scene* scene : {&state.m_Kept, state.m_pActive.get()}) {
        // A copy, so the visitor may add or take away roots; roots added meanwhile are not
        // visited.
        const std::vector<Transform*> roots = scene->m_pRoots;
        for (Transform* root : roots) visitor(root->GetObject());
    }
}

Object* World::Find(std::string_view name) {
    Object* found = nullptr;
    const std::function<void(Object&)> visit = [&](Object& object) {
        // An inactive object hides all below it. The search goes down before it goes on, kept
        // objects before those of the active scene, and the first match wins.
        if (found || !object.m_bActive) return;
        if (object.m_sName == name) {
            found = &object;
            return;
        }
        for (Transform* child : object.m_Transform.m_pChildren) visit(child->GetObject());
    };
    VisitRoots(visit);
    return found;
}

// Removal.

void World::EndLives(Object& object) {
    // Set before any hook can run, so a Remove of the same object from within returns at once.
    // Nothing is freed here.
    object.m_bRemoved = true;
    for (const auto& component : object.m_pComponents) {
        // Whoever removes him while he falls asleep has come before his own disabling step.
        if (component->IsAlive()) RefreshEffect(*component);
        component->EndLife();
    }
    for (Transform* child : object.m_Transform.m_pChildren) EndLives(child->GetObject());
    object.m_Transform.EndLife();
    object.EndLife();
}

void World::RunDestruction(Object& object) {
    // By index and with the size read anew, as OnDestroy may add components.
    for (size_t i = 0; i < object.m_pComponents.size(); ++i) {
        Component* component = object.m_pComponents[i].get();
        // Only what had its OnCreate gets an OnDestroy, and only once: the flag falls before the
        // call, so a component also queued for removal by itself is not called twice.
        if (!component->m_bCreated) continue;
        component->m_bCreated = false;
        Guard(*component, [component] { component->OnDestroy(); });
    }
    for (Transform* child : object.m_Transform.m_pChildren) RunDestruction(child->GetObject());
}

void World::Remove(Object* object) {
    if (!object || object->m_bRemoved) return;
    // Disabling runs while the object still hangs in the tree, so its hooks can reach parents and
    // siblings.
    object->SetActive(false);
    if (object->m_bRemoved) return;  // a disabling step was quicker
    std::vector<Transform*>& siblings = SiblingsOf(object->m_Transform);
    // Only the top leaves its siblings. The children stay below it, where EndLives and
    // RunDestruction find them.
    siblings.erase(std::ranges::find(siblings, &object->m_Transform));
    EndLives(*object);
    Get().m_pRemovedObjects.push_back(object);
}

void World::RemoveNow(Object* object) {
    if (!object || object->m_bRemoved) return;
    Remove(object);
    std::vector<Object*>& removed = Get().m_pRemovedObjects;
    // Searched for rather than popped, as hooks that ran during Remove may have queued other
    // objects too.
    removed.erase(std::remove(removed.begin(), removed.end(), object), removed.end());
    RunDestruction(*object);
}

void World::Remove(Component* component) {
    if (!component || !component->IsAlive()) return;
    component->SetEnabled(false);
    component->EndLife();
    Get().m_pRemovedComponents.push_back(component);
}

void World::RemoveNow(Component* component) {
    if (!component || !component->IsAlive()) return;
    Remove(component);
    // Remove queues it after the disabling step has run, so the last entry is this one, whatever
    // that step has queued.
    Get().m_pRemovedComponents.pop_back();
    if (component->m_bCreated) {
        component->m_bCreated = false;
        Guard(*component, [component] { component->OnDestroy(); });
    }
}

void World::FinishRemovals() {
    State& state = Get();
    // The size is read anew each time: what an OnDestroy removes is queued behind and handled in
    // the same run.
    for (size_t i = 0; i < state.m_pRemovedObjects.size(); ++i) RunDestruction(*state.m_pRemovedObjects[i]);
    state.m_pRemovedObjects.clear();
    // After the objects, so components removed by their OnDestroy are still reached. Objects
    // removed from here on wait for the next call.
    for (size_t i = 0; i < state.m_pRemovedComponents.size(); ++i) {
        Component* component = state.m_pRemovedComponents[i];
        if (component->m_bCreated) {
            component->m_bCreated = false;
            Guard(*component, [component] { component->OnDestroy(); });
        }
    }
    state.m_pRemovedComponents.clear();
}

}  // namespace brakken
