/*
 * Encrypts texts with DES and digests them with MD5 and SHA-256, using Nettle. Encrypt pads,
 * enciphers and then writes hexadecimal; Decrypt undoes these steps in reverse and checks each
 * one. Both set up a new Cipher from the key, so no chaining state passes from one call to the
 * next. The digest helpers yield raw bytes, which the public functions turn into text.
 */
#include "toolkit/files/security_tools.h"

#include <nettle/base16.h>
#include <nettle/base64.h>
#include <nettle/cbc.h>
#include <nettle/des.h>
#include <nettle/md5.h>
#include <nettle/sha2.h>

#include <cctype>
#include <charconv>
#include <cstring>
#include <stdexcept>

namespace SecurityTools {
namespace {

uint8_t* Bytes(std::string& text) { return reinterpret_cast<uint8_t*>(text.data()); }
const uint8_t* Bytes(std::string_view text) { return reinterpret_cast<const uint8_t*>(text.data()); }

// Nettle's CBC macros reach for members called ctx and iv, so these names have to stay.
struct Cipher {
  des_ctx ctx;
  uint8_t iv[DES_BLOCK_SIZE];

  explicit Cipher(std::string_view key) {
    // des_set_key takes no length and reads 8 bytes, so a shorter key must be stopped first.
    if (key.size() != DES_KEY_SIZE) throw std::invalid_argument("A DES key has 8 bytes");
    des_set_key(&ctx, Bytes(key));
    CBC_SET_IV(this, key.data());
  }
};

std::string Hexadecimal(std::string_view bytes) {
  std::string text(BASE16_ENCODE_LENGTH(bytes.size()), 0);
  base16_encode_update(text.data(), bytes.size(), Bytes(bytes));
  return text;
}

std::optional<std::string> FromHexadecimal(std::string_view text) {
  std::string bytes(text.size() / 2, 0);
  for (size_t i = 0; i < bytes.size(); ++i) {
    const char* pair = text.data() + 2 * i;
    // Both digits must be used up: "4G" stops after the 4 and gives none. Either case is read.
    if (std::from_chars(pair, pair + 2, Bytes(bytes)[i], 16).ptr != pair + 2) return std::nullopt;
  }
  return bytes;
}

std::string Base64(std::string_view bytes) {
  std::string text(BASE64_ENCODE_RAW_LENGTH(bytes.size()), 0);
  base64_encode_raw(text.data(), bytes.size(), Bytes(bytes));
  return text;
}

std::string Md5(std::string_view text) {
  std::string digest(MD5_DIGEST_SIZE, 0);
  md5_ctx state;
  md5_init(&state);
  md5_update(&state, text.size(), Bytes(text));
  md5_digest(&state, digest.size(), Bytes(digest));
  return digest;
}

}  // namespace

std::string Encrypt(std::string_view stringToEncrypt, std::string_view sKey) {
  Cipher cipher(sKey);
  std::string bytes(stringToEncrypt);
  // From 1 to 8, never 0, so that Decrypt always finds a count: 5 bytes get three bytes of value
  // 3, and 8 bytes get eight of value 8.
  const size_t padding = DES_BLOCK_SIZE - bytes.size() % DES_BLOCK_SIZE;
  bytes.append(padding, static_cast<char>(padding));
  // Works in place; the length has to be a multiple of the block, which the padding ensures.
  CBC_ENCRYPT(&cipher, des_encrypt, bytes.size(), Bytes(bytes), Bytes(bytes));
  std::string text = Hexadecimal(bytes);
  for (char& digit : text) digit = static_cast<char>(std::toupper(digit));
  return text;
}

std::optional<std::string> Decrypt(std::string_view stringToDecrypt, std::string_view sKey) {
  Cipher cipher(sKey);
  // Text that is not hexadecimal becomes empty and is turned away with the empty input below.
  std::string bytes = FromHexadecimal(stringToDecrypt).value_or("");
  if (bytes.empty() || bytes.size() % DES_BLOCK_SIZE != 0) return std::nullopt;
  CBC_DECRYPT(&cipher, des_decrypt, bytes.size(), Bytes(bytes), Bytes(bytes));
  // Read as unsigned, since a plain char may be negative and would become a huge count.
  const size_t padding = static_cast<uint8_t>(bytes.back());
  if (padding < 1 || padding > DES_BLOCK_SIZE || !bytes.ends_with(std::string(padding, bytes.back())))
    return std::nullopt;
  return bytes.erase(bytes.size() - padding);
}

std::string GenerateMD5(std::string_view txt) { return Hexadecimal(Md5(txt)); }
std::string ComputeMD5Hash(std::string_view input) { return Base64(Md5(input)); }
// The second digest takes the 24 Base64 characters of the first, not its 16 raw bytes.
std::string GetDeviceCodeHash(std::string_view deviceCode) { return ComputeMD5Hash(ComputeMD5Hash(deviceCode)); }

// The 32 bytes of the digest become 44 characters.
std::string Sha256(std::string_view data) {
  std::string digest(SHA256_DIGEST_SIZE, 0);
  sha256_ctx state;
  sha256_init(&state);
  sha256_update(&state, data.size(), Bytes(data));
  sha256_digest(&state, digest.size(), Bytes(digest));
  return Base64(digest);
}

}  // namespace SecurityTools
