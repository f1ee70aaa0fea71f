/*
 * Joins web addresses, escapes text for them and computes SHA-1 digests with Nettle. joinUrl()
 * cuts base and reference into pieces, chooses among them, lets straighten() resolve the dots and
 * strings the result together; as the pieces keep their marks, nothing has to be put between them.
 */
#include "engine/net/url.h"

#include <nettle/sha1.h>

#include <array>
#include <cstdint>

#include "engine/base/text.h"

namespace engine {
namespace {

// The five pieces of an address, each with the sign that marks it, so that "none" and "empty" differ.
struct Url {
  std::string_view scheme, authority, path, query, fragment;

  explicit Url(std::string_view text) {
    // A colon ends a scheme only if none of the other signs comes before it: "/a:b" has no scheme.
    size_t colon = text.find_first_of(":/?#");
    if (colon != text.npos && colon > 0 && text[colon] == ':') scheme = take(text, colon + 1);
    if (text.starts_with("//")) authority = take(text, text.find_first_of("/?#", 2));
    path = take(text, text.find_first_of("?#"));
    query = take(text, text.find('#'));
    fragment = text;
  }

 private:
  static std::string_view take(std::string_view& text, size_t length) {
    // When the search found no end, the length is npos and the whole rest is taken.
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
    // Drops the last step with its slash: "/x/../b" goes from "/x" to nothing to "/b". At the top
    // there is nothing left to drop.
    if (name == "..") out.erase(out.find_last_of('/') == out.npos ? 0 : out.find_last_of('/'));
    if (name == "." || name == "..") {
      // Dots at the end still name a folder: "/a/b/.." becomes "/a/".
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
    // A reference with only a fragment keeps the query of the base.
    if (query.empty()) query = from.query;
  } else if (to.path.starts_with('/')) {
    path = straighten(to.path);
  } else {
    // "/x/y" gives "/x/"; without a slash npos + 1 is 0, and the folder is empty.
    std::string_view folder = from.path.substr(0, from.path.find_last_of('/') + 1);
    if (folder.empty() && !authority.empty()) folder = "/";
    path = straighten(std::string(folder) + std::string(to.path));
  }
  std::string joined;
  for (std::string_view piece : {scheme, authority, std::string_view(path), query, to.fragment}) joined += piece;
  return joined;
}

std::string escapeUrl(std::string_view text) {
  std::string escaped;
  for (char c : text) {
    bool plain = (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') ||
                 std::string_view("-._~").find(c) != std::string_view::npos;
    // Works on bytes, so "é" in UTF-8 becomes "%C3%A9"; the cast keeps those above 127 from
    // turning negative.
    escaped += plain ? std::string(1, c) : format("%{0:X2}", static_cast<uint8_t>(c));
  }
  return escaped;
}

std::string sha1(std::string_view bytes) {
  sha1_ctx context;
  sha1_init(&context);
  sha1_update(&context, bytes.size(), reinterpret_cast<const uint8_t*>(bytes.data()));
  std::array<uint8_t, SHA1_DIGEST_SIZE> digest;
  sha1_digest(&context, digest.size(), digest.data());
  std::string digits;
  for (uint8_t byte : digest) digits += toText(byte, "x2");
  return digits;
}

}  // namespace engine
