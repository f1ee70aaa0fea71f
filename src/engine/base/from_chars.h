// std::from_chars for every kind of number: the phones' standard library reads only whole ones.
#pragma once

#include <fast_float/fast_float.h>

#include <charconv>
#include <cmath>

namespace engine {

template <class T>
std::from_chars_result fromChars(const char* from, const char* end, T& value) {
  if constexpr (std::is_integral_v<T>) {
    return std::from_chars(from, end, value);
  } else {
    T read = 0;
    const auto [to, error] = fast_float::from_chars(from, end, read);
    if (error != std::errc()) return {to, error};
    const bool overflowed = std::isinf(read) && to[-1] <= '9';  // not spelt "inf"
    if (overflowed) return {to, std::errc::result_out_of_range};
    value = read;
    return {to, {}};
  }
}

}  // namespace engine
