#include "base/hashes.h"
#include <cstdio>
#include <memory>
#include <sodium.h>
#include <zlib.h>
#include "base/must.h"

namespace hashes {
namespace {
void ready() {
  static const bool started = sodium_init() >= 0;
  must(started, "the library for hashes starts");
}
}  // namespace

std::string hex(std::string_view bytes) {
  static constexpr char DIGITS[] = "0123456789abcdef";
  std::string s;
  s.reserve(bytes.size() * 2);
  for (char c : bytes) {
    auto u = static_cast<unsigned char>(c);
    s += DIGITS[u >> 4];
    s += DIGITS[u & 15];
  }
  return s;
}

std::string sha256(std::string_view bytes) {
  ready();
  std::string digest(crypto_hash_sha256_BYTES, '\0');
  crypto_hash_sha256(reinterpret_cast<unsigned char*>(digest.data()), reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
  return hex(digest);
}

std::optional<std::string> sha256_of_file(const std::string& path) {
  ready();
  std::unique_ptr<FILE, int (*)(FILE*)> file(std::fopen(path.c_str(), "rb"), [](FILE* f) { return f ? std::fclose(f) : 0; });
  if (!file) return std::nullopt;
  crypto_hash_sha256_state state;
  crypto_hash_sha256_init(&state);
  std::string piece(1 << 18, '\0');
  while (size_t got = std::fread(piece.data(), 1, piece.size(), file.get())) {
    crypto_hash_sha256_update(&state, reinterpret_cast<const unsigned char*>(piece.data()), got);
  }
  if (std::ferror(file.get())) return std::nullopt;
  std::string digest(crypto_hash_sha256_BYTES, '\0');
  crypto_hash_sha256_final(&state, reinterpret_cast<unsigned char*>(digest.data()));
  return hex(digest);
}

std::string secret_hex(size_t bytes) {
  ready();
  std::string secret(bytes, '\0');
  randombytes_buf(secret.data(), secret.size());
  return hex(secret);
}

std::optional<std::string> gunzip(std::string_view packed, size_t most) {
  z_stream stream{};
  if (inflateInit2(&stream, 15 + 16) != Z_OK) return std::nullopt;
  std::unique_ptr<z_stream, int (*)(z_stream*)> end(&stream, inflateEnd);
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(packed.data()));
  stream.avail_in = uInt(packed.size());
  std::string out, piece(1 << 18, '\0');
  for (int result = Z_OK; result != Z_STREAM_END;) {
    stream.next_out = reinterpret_cast<Bytef*>(piece.data());
    stream.avail_out = uInt(piece.size());
    result = inflate(&stream, Z_NO_FLUSH);
    size_t got = piece.size() - stream.avail_out;
    if ((result != Z_OK && result != Z_STREAM_END) || out.size() + got > most || (result == Z_OK && !got && !stream.avail_in)) return std::nullopt;
    out.append(piece, 0, got);
  }
  return out;
}

}  // namespace hashes
