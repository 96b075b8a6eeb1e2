// Checked references to scene objects and components.
//
// A Ref reads as none once the thing is destroyed, from the destroying call on. Its memory stays until the scene ends,
// so a call that is still running on it, and plain fields read through Peek, stay safe.
#pragma once

#include <cstdint>
#include <stdexcept>
#include <type_traits>
#include <typeinfo>
#include <vector>

namespace brakken {

// Root of everything whose fields can be authored (see Fields.h).
struct Described {
    virtual ~Described() = default;
};

// Thrown by `->` on a reference that is none; the loop logs it and goes on with the next call.
struct NothingThere : std::runtime_error {
    explicit NothingThere(const std::type_info& type);
};
[[noreturn]] void ThrowNothingThere(const std::type_info& type);  // a call, for `->` stands everywhere

// What a Ref can point to.
class Living : public Described {
public:
    Living();
    ~Living() override;
    Living(const Living&) = delete;
    Living& operator=(const Living&) = delete;

    bool IsAlive() const { return s_pGenerations[m_iSlot] == m_iGeneration; }

protected:
    void EndLife();  // every Ref reads as none from here on

private:
    template <class T>
    friend class Ref;
    static std::vector<uint32_t> s_pGenerations;
    static std::vector<uint32_t> s_pFreeSlots;
    uint32_t m_iSlot;
    uint32_t m_iGeneration;
};

template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* p) { Set(p); }
    template <class U>
    requires(!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>) Ref(U* p) { Set(p); }
    template <class U>
    requires(!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>) Ref(const Ref<U>& other)
        : m_p(other.m_p), m_iSlot(other.m_iSlot), m_iGeneration(other.m_iGeneration) {}

    T* Get() const { return m_p && Living::s_pGenerations[m_iSlot] == m_iGeneration ? m_p : nullptr; }
    T* operator->() const {
        T* p = Get();
        if (!p) ThrowNothingThere(typeid(T));
        return p;
    }
    T& operator*() const { return *operator->(); }
    explicit operator bool() const { return Get() != nullptr; }

    // The thing even after its end, for reading plain fields; valid until its scene ends.
    T* Peek() const { return m_p; }
    void Clear() { *this = Ref(); }

    friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
    friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }
    friend bool operator==(const Ref& a, std::nullptr_t) { return !a.Get(); }

private:
    template <class U>
    friend class Ref;

    template <class U>
    void Set(U* p) {
        if (!p) return;
        const Living* living;
        if constexpr (std::is_base_of_v<Living, U>) {
            living = p;
        } else {
            living = dynamic_cast<const Living*>(p);  // interfaces such as IDrivable
            if (!living) return;
        }
        m_p = p;
        m_iSlot = living->m_iSlot;
        m_iGeneration = living->m_iGeneration;
    }

    T* m_p = nullptr;
    uint32_t m_iSlot = 0;
    uint32_t m_iGeneration = 0;
};

}  // namespace brakken
