// Functions that content calls by name; the words after the name are their arguments:
//
//     void Pay(ECharacterType who, int coins);
//     calls.Add("Pay", Pay);                        // "Pay Landlord0 10"
//
// Arguments may be numbers, flags, names of enumeration values and texts. A list takes all words that are left; an
// entry may carry a count: "CopperRod*20". An argument of type Quest& takes no word: it is the quest that the call
// belongs to.
#pragma once

#include "engine/text/EnumNames.h"

#include <functional>
#include <map>
#include <stdexcept>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <utility>
#include <vector>

namespace brakken {

struct Quest;

class Words {
public:
    Words(std::string_view text, char separator, Quest* quest = nullptr);

    bool IsAtEnd() const { return m_iNext == m_pWords.size(); }
    std::string Take();  // this and the following fail with std::invalid_argument when the words don't fit
    template <class T>
    T Read();

private:
    template <class T>
    static T Convert(const std::string& word);
    static std::pair<std::string, int> Counted(const std::string& word);
    [[noreturn]] static void Refuse(const std::string& word);

    std::vector<std::string> m_pWords;
    size_t m_iNext = 0;
    Quest* m_pQuest;
};

template <class R>
class NamedCalls {
public:
    using Call = std::function<R()>;

    template <class... Args>
    void Add(std::string name, R (*function)(Args...)) {
        m_pCalls.insert_or_assign(std::move(name), [function](Words& words) -> Call {
            std::tuple<Kept<Args>...> args{words.Read<Kept<Args>>()...};
            return [function, args = std::move(args)] { return std::apply(function, args); };
        });
    }

    bool Has(std::string_view name) const { return m_pCalls.contains(name); }

    // The first word is the name. Fails with std::invalid_argument when there is no such call or the words don't fit;
    // words that are left over are the caller's matter.
    Call Bind(Words& words) const {
        const std::string name = words.Take();
        const auto found = m_pCalls.find(name);
        if (found == m_pCalls.end()) throw std::invalid_argument("there is no '" + name + "'");
        return found->second(words);
    }

private:
    template <class Argument>
    using Kept = std::conditional_t<std::is_same_v<Argument, Quest&>, Quest&, std::decay_t<Argument>>;

    std::map<std::string, std::function<Call(Words&)>, std::less<>> m_pCalls;
};

namespace detail {
template <class T>
struct EntryOf;
template <class T>
struct EntryOf<std::vector<T>> {
    using Type = T;
};
template <class T>
concept IsList = requires {
    typename EntryOf<T>::Type;
};
}  // namespace detail

template <>
int Words::Convert<int>(const std::string& word);
template <>
float Words::Convert<float>(const std::string& word);
template <>
bool Words::Convert<bool>(const std::string& word);

template <class T>
T Words::Convert(const std::string& word) {
    if constexpr (std::is_enum_v<T>) {
        const auto value = ParseEnum<T>(word);
        if (!value) Refuse(word);
        return *value;
    } else {
        return T(word);
    }
}

template <class T>
T Words::Read() {
    if constexpr (std::is_same_v<T, Quest&>) {
        if (!m_pQuest) throw std::invalid_argument("this belongs to no quest");
        return *m_pQuest;
    } else if constexpr (detail::IsList<T>) {
        using Entry = typename detail::EntryOf<T>::Type;
        T list;
        while (!IsAtEnd()) {
            if constexpr (std::is_same_v<Entry, std::string>) {
                list.push_back(Take());
            } else {
                const auto [word, count] = Counted(Take());
                if constexpr (std::is_enum_v<Entry>) {
                    list.insert(list.end(), static_cast<size_t>(count), Convert<Entry>(word));
                } else {
                    list.emplace_back(Convert<decltype(Entry::m_eItemType)>(word), count);  // stacks
                }
            }
        }
        return list;
    } else {
        return Convert<T>(Take());
    }
}

}  // namespace brakken
