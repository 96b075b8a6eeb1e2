// What a panel is told when it opens: anything, by position.
//
//     UIManager::Instance()->ShowSurface(PanelType::MatchSettlePanel, {winner});
//     const Team winner = args.Get<Team>(0);                                       // in its InitArgs
#pragma once

#include <any>
#include <initializer_list>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

namespace brakken {

class PanelArgs {
public:
    PanelArgs() = default;
    PanelArgs(std::initializer_list<std::any> values) : m_pValues(values) {}

    size_t Count() const { return m_pValues.size(); }
    // `otherwise` when there is no such argument. One of another type is an error, unless it can be read as a T: any
    // number for a number, "text" for a std::string.
    template <class T>
    T Get(size_t index, T otherwise = {}) const {
        if (index >= m_pValues.size()) return otherwise;
        const std::any& value = m_pValues[index];
        if (const T* found = std::any_cast<T>(&value)) return *found;
        if constexpr (std::is_arithmetic_v<T>) {
            if (const int* number = std::any_cast<int>(&value)) return static_cast<T>(*number);
            if (const float* number = std::any_cast<float>(&value)) return static_cast<T>(*number);
            if (const double* number = std::any_cast<double>(&value)) return static_cast<T>(*number);
        } else if constexpr (std::is_same_v<T, std::string>) {
            if (const auto* text = std::any_cast<const char*>(&value)) return *text;
        }
        Complain(index, typeid(T));
        return otherwise;
    }

private:
    void Complain(size_t index, const std::type_info& wanted) const;

    std::vector<std::any> m_pValues;
};

}  // namespace brakken
