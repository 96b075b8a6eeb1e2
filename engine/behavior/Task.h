// What behaviour trees are made of.
//
//     class IsThirsty : public Conditional {
//     public:
//         static void Describe(Fields& f) { f("Below", &IsThirsty::m_Below); }
//         void Wake() override { m_fBelow = Read(m_Below); }
//         EStatus Update() override { ... }
//     };
//     RegisterTask<IsThirsty>("IsThirsty");
#pragma once

#include "engine/scene/Fields.h"
#include "engine/scene/Ref.h"

#include <limits>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <variant>

namespace brakken {

class BehaviorTree;
class Object;
struct TreeRun;

enum class EStatus { Inactive, Failure, Success, Running };
enum class EAbort { None, Self, LowerPriority, Both };
std::span<const EnumEntry> EnumEntriesOf(EStatus);
std::span<const EnumEntry> EnumEntriesOf(EAbort);

using TreeVariable = std::variant<float, int, bool, std::string, Vec3>;

// A field that holds a constant or names a variable of the whole tree ($Name in the file).
template <class T>
struct Shared {
    T m_Constant{};
    std::string m_sVariable;
    Shared() = default;
    Shared(T constant) : m_Constant(std::move(constant)) {}
};

class Task : public Living {
public:
    using NamedInContent = void;  // references to tasks are names, not paths of objects

    virtual void Wake() {}   // once, before it first runs; those with a name before the first tick
    virtual void Start() {}  // each time it begins to run
    virtual EStatus Update() { return EStatus::Success; }
    virtual void End() {}  // when it stops running: finished, aborted, or its tree was stopped or changed

    static void Describe(Fields&) {}

    BehaviorTree& Tree() const { return *m_pTree; }
    Object& GetObject() const;
    const std::string& Name() const { return m_sName; }
    void SetDisabled(bool disabled) { m_bDisabled = disabled; }  // a disabled task is skipped

    // Meant for Wake: a variable's later changes are seen by those only that read it again.
    template <class T>
    T Read(const Shared<T>& shared) const {
        if (shared.m_sVariable.empty()) return shared.m_Constant;
        const TreeVariable* variable = FindVariable(shared.m_sVariable);
        if (!variable) return shared.m_Constant;
        if constexpr (std::is_enum_v<T>) {  // held by name
            const std::string* name = std::get_if<std::string>(variable);
            return name ? ParseEnum<T>(*name).value_or(shared.m_Constant) : shared.m_Constant;
        } else {
            const T* value = std::get_if<T>(variable);
            return value ? *value : shared.m_Constant;
        }
    }

protected:
    template <class T>
    void Write(Shared<T>& shared, T value) const {
        if (shared.m_sVariable.empty()) {
            shared.m_Constant = std::move(value);
        } else {
            SetVariable(shared.m_sVariable, std::move(value));
        }
    }

private:
    friend class BehaviorTree;
    friend struct TreeAsset;
    friend class TreeReader;
    friend struct TreeRun;
    const TreeVariable* FindVariable(std::string_view name) const;
    void SetVariable(const std::string& name, TreeVariable value) const;

    BehaviorTree* m_pTree = nullptr;
    std::string m_sName;
    bool m_bDisabled = false;
};

class Action : public Task {};

// Answers at once. Below a composite with an abort kind it is asked again before each tick, and a changed answer ends
// what runs in its place.
class Conditional : public Task {};

class Composite : public Task {
public:
    virtual bool CanExecute() = 0;
    virtual int CurrentChild() = 0;  // asked exactly once for each start of a child
    virtual void ChildExecuted(EStatus status) = 0;
    virtual void ConditionalAbort(int /*child*/) {}  // a watched condition below this child takes over
    virtual EStatus Result(EStatus last) { return last; }
    virtual bool RunsAllAtOnce() const { return false; }

    int ChildCount() const { return m_iChildCount; }

private:
    friend struct TreeAsset;
    friend class TreeReader;
    int m_iChildCount = 0;
};

// One child, whose answer or repetition it changes. `Running` from Decide runs the child again in the next tick.
class Decorator : public Task {
public:
    virtual bool MayRun() { return true; }               // else it fails without running its child
    virtual EStatus Cut() { return EStatus::Inactive; }  // any other status ends the running child, asked each tick
    virtual EStatus Decide(EStatus child) { return child; }
};

struct TaskType {
    std::string m_sName;
    std::unique_ptr<Task> (*m_pMake)() = nullptr;
    Fields m_Fields;
};
const TaskType* FindTaskType(std::string_view name);
TaskType& NewTaskType(std::string_view name);

template <class T>
void RegisterTask(std::string_view name) {
    TaskType& type = NewTaskType(name);
    type.m_pMake = []() -> std::unique_ptr<Task> { return std::make_unique<T>(); };
    type.m_Fields = FieldsOf<T>();
}

template <class T>
struct FieldTraits<Shared<T>> {
    static void Read(Shared<T>& field, const Value& value, ContentReader& reader) {
        if (value.IsText() && value.Text().starts_with('$')) {
            field.m_sVariable = value.Text().substr(1);
        } else {
            FieldTraits<T>::Read(field.m_Constant, value, reader);
        }
    }
    static void Copy(Shared<T>& to, const Shared<T>& from, const CopyMap&) { to = from; }
};

}  // namespace brakken
