// What a panel is told when it opens: anything, by position.
//
//     UIManager::Instance()->ShowSurface(PanelType::MatchSettlePanel, {winner});
//     const Team winner = args.Get<Team>(0);                                       // in its InitArgs
#pragma once

#include <any>
#include <initializer_list>
#include <utility>
#include <vector>

namespace brakken {

class PanelArgs {
public:
    PanelArgs() = default;
    PanelArgs(std::initializer_list<std::any> values) : m_pValues(values) {}

    size_t Count() const { return m_pValues.size(); }
    // None when there is no such argument or it is of another type.
    template <class T>
    const T* Find(size_t index) const {
        return index < m_pValues.size() ? std::any_cast<T>(&m_pValues[index]) : nullptr;
    }
    template <class T>
    T Get(size_t index, T otherwise = {}) const {
        const T* found = Find<T>(index);
        return found ? *found : std::move(otherwise);
    }

private:
    std::vector<std::any> m_pValues;
};

}  // namespace brakken
