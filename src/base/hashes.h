// Digests and secrets: what a file is, names that nobody can guess, unpacked replies.
#pragma once
#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

namespace hashes {

std::string sha256(std::string_view bytes);                    // 64 hexadecimal digits, lower case
std::optional<std::string> sha256_of_file(const std::string& path);  // read in pieces; nothing when it cannot be read
std::string secret_hex(size_t bytes);                          // bytes from the system's secure source, as hexadecimal digits
std::string hex(std::string_view bytes);

// gzip unpacked; nothing when it is damaged or would grow beyond `most` bytes.
std::optional<std::string> gunzip(std::string_view packed, size_t most = 64'000'000);

}  // namespace hashes
