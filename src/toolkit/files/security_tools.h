// Digests and a cipher, to speak with what expects them. DES and MD5 are broken: they keep no secret and prove nothing.
// Texts are UTF-8.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace SecurityTools {

// DES in CBC mode with PKCS#7 padding, as upper-case hexadecimal. The key is also the first vector; one that is not
// 8 bytes long throws.
std::string Encrypt(std::string_view stringToEncrypt, std::string_view sKey);
// None for what no encryption with this key gives.
std::optional<std::string> Decrypt(std::string_view stringToDecrypt, std::string_view sKey);

std::string GenerateMD5(std::string_view txt);       // lower-case hexadecimal
std::string ComputeMD5Hash(std::string_view input);  // Base64
std::string Sha256(std::string_view data);           // Base64
std::string GetDeviceCodeHash(std::string_view deviceCode);

}  // namespace SecurityTools
