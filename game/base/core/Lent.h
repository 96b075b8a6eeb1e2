// A list that one needs for a moment: its own for whoever asks, and its memory the one that somebody gave back. So
// asking allocates nothing once the game has warmed up, and no later question changes what is being walked.
#pragma once

#include <utility>
#include <vector>

namespace brakken {

// On the main thread.
template <class T>
class Lent : public std::vector<T> {
public:
    Lent() {
        if (s_pSpare.empty()) return;
        this->swap(s_pSpare.back());
        s_pSpare.pop_back();
    }
    ~Lent() {
        if (this->capacity() == 0) return;
        this->clear();
        s_pSpare.push_back(std::move(*this));
    }
    Lent(const Lent&) = delete;
    Lent(Lent&&) noexcept = default;
    Lent& operator=(const Lent&) = delete;
    Lent& operator=(Lent&&) = delete;

private:
    static inline std::vector<std::vector<T>> s_pSpare;
};

}  // namespace brakken
