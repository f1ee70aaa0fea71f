#include "engine/net/url.h"

#include <array>
#include <bit>
#include <cstdint>

namespace engine {
namespace {

// The five pieces of an address, each with the sign that marks it, so that "none" and "empty" differ.
struct Url {
  std::string_view scheme, authority, path, query, fragment;

  explicit Url(std::string_view text) {
    size_t colon = text.find_first_of(":/?#");
    if (colon != text.npos && colon > 0 && text[colon] == ':') scheme = take(text, colon + 1);
    if (text.starts_with("//")) authority = take(text, text.find_first_of("/?#", 2));
    path = take(text, text.find_first_of("?#"));
    query = take(text, text.find('#'));
    fragment = text;
  }

 private:
  static std::string_view take(std::string_view& text, size_t length) {
    std::string_view taken = text.substr(0, length);
    text.remove_prefix(taken.size());
    return taken;
  }
};

// Resolves "." and "..".
std::string straighten(std::string_view path) {
  std::string out;
  while (!path.empty()) {
    size_t end = path.find('/', 1);
    std::string_view step = path.substr(0, end);
    std::string_view rest = end == path.npos ? std::string_view() : path.substr(end);
    std::string_view name = step.starts_with('/') ? step.substr(1) : step;
    if (name == "..") out.erase(out.find_last_of('/') == out.npos ? 0 : out.find_last_of('/'));
    if (name == "." || name == "..") {
      if (rest.empty() && step.starts_with('/')) out += '/';
    } else {
      out += step;
    }
    path = rest;
  }
  return out;
}

}  // namespace

std::string joinUrl(std::string_view base, std::string_view reference) {
  Url from(base), to(reference);
  std::string path;
  std::string_view scheme = from.scheme, authority = from.authority, query = to.query;
  if (!to.scheme.empty() || !to.authority.empty()) {
    if (!to.scheme.empty()) scheme = to.scheme;
    authority = to.authority;
    path = straighten(to.path);
  } else if (to.path.empty()) {
    path = from.path;
    if (query.empty()) query = from.query;
  } else if (to.path.starts_with('/')) {
    path = straighten(to.path);
  } else {
    std::string_view folder = from.path.substr(0, from.path.find_last_of('/') + 1);
    if (folder.empty() && !authority.empty()) folder = "/";
    path = straighten(std::string(folder) + std::string(to.path));
  }
  std::string joined;
  for (std::string_view piece : {scheme, authority, std::string_view(path), query, to.fragment}) joined += piece;
  return joined;
}

std::string escapeUrl(std::string_view text) {
  constexpr std::string_view digits = "0123456789ABCDEF";
  std::string escaped;
  for (char c : text) {
    bool plain = (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') ||
                 std::string_view("-._~").find(c) != std::string_view::npos;
    if (plain) {
      escaped += c;
    } else {
      auto byte = static_cast<uint8_t>(c);
      escaped += {'%', digits[byte >> 4], digits[byte & 15]};
    }
  }
  return escaped;
}

std::string sha1(std::string_view bytes) {
  std::string message(bytes);
  message += '\x80';
  message.resize((message.size() + 8 + 63) / 64 * 64);
  uint64_t bits = uint64_t{bytes.size()} * 8;
  for (size_t i = 1; i <= 8; ++i, bits >>= 8) message[message.size() - i] = static_cast<char>(bits);

  std::array<uint32_t, 5> state{0x67452301, 0xEFCDAB89, 0x98BADCFE, 0x10325476, 0xC3D2E1F0};
  for (size_t block = 0; block < message.size(); block += 64) {
    std::array<uint32_t, 80> words{};
    for (size_t i = 0; i < 64; ++i) words[i / 4] = words[i / 4] << 8 | static_cast<uint8_t>(message[block + i]);
    for (size_t i = 16; i < 80; ++i)
      words[i] = std::rotl(words[i - 3] ^ words[i - 8] ^ words[i - 14] ^ words[i - 16], 1);
    auto [a, b, c, d, e] = state;
    for (size_t i = 0; i < 80; ++i) {
      uint32_t mixed = i < 20   ? ((b & c) | (~b & d)) + 0x5A827999
                       : i < 40 ? (b ^ c ^ d) + 0x6ED9EBA1
                       : i < 60 ? ((b & c) | (b & d) | (c & d)) + 0x8F1BBCDC
                                : (b ^ c ^ d) + 0xCA62C1D6;
      uint32_t next = std::rotl(a, 5) + mixed + e + words[i];
      e = d, d = c, c = std::rotl(b, 30), b = a, a = next;
    }
    state = {state[0] + a, state[1] + b, state[2] + c, state[3] + d, state[4] + e};
  }
  std::string digest;
  for (uint32_t word : state)
    for (int shift = 28; shift >= 0; shift -= 4) digest += "0123456789abcdef"[word >> shift & 15];
  return digest;
}

}  // namespace engine
