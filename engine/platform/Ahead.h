// Things that lie all over the memory: whoever asks for the next one while he works on this one does not wait for it.
#pragma once

#include <cstddef>
#include <span>

namespace brakken {

template <class T>
void FetchAhead(std::span<T> things) {
    constexpr size_t kLine = 64;
    const auto* begin = reinterpret_cast<const std::byte*>(things.data());
    for (size_t at = 0; at < things.size_bytes(); at += kLine) __builtin_prefetch(begin + at);
}

template <class T>
void FetchAhead(const T* thing) {
    FetchAhead(std::span(thing, 1));
}

}  // namespace brakken
