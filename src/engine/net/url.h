// Web addresses and what goes into them.
#pragma once

#include <string>
#include <string_view>

namespace engine {

// A reference as seen from a base address: joinUrl("https://a.cn/x/y?z", "../b") is "https://a.cn/b".
std::string joinUrl(std::string_view base, std::string_view reference);

// For values in addresses: everything but letters, digits and "-._~" as %XX.
std::string escapeUrl(std::string_view text);

// The digest in 40 small hexadecimal digits. Servers still sign with it; it keeps no secret by itself.
std::string sha1(std::string_view bytes);

}  // namespace engine
