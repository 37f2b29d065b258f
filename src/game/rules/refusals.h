// Why a request is refused, where several places say it or decide by it. These sentences travel: a server sends them, the
// game understands them, and online/server_words.h has them in the player's words.
#pragma once

namespace refusals {

// ---- a server's ----
inline constexpr const char* SIGN_IN = "Sign in required";
inline constexpr const char* ELSEWHERE = "Signed in on another screen";
inline constexpr const char* TERMS_OWED = "Accept the Terms of Service first";
inline constexpr const char* PROFILE_CHANGED = "Profile changed; refresh and retry";
inline constexpr const char* TOO_MANY = "Too many requests; retry later";
inline constexpr const char* INVALID = "Invalid request";
inline constexpr const char* NOT_ALLOWED = "Operation not allowed";
inline constexpr const char* NOT_KEPT = "Storage unavailable";
inline constexpr const char* NO_SUCH_PLAYER = "Player not found";
inline constexpr const char* NO_SUCH_RUN = "No matching active run";

// ---- of the rules, at home as on a server ----
inline constexpr const char* NO_CASH = "Not enough Cash";
inline constexpr const char* NO_ROOM = "Not enough storage space";

// ---- what the game says itself when a server has given no answer, or none that it understands ----
inline constexpr const char* NO_CONNECTION = "Cannot connect to the server.";
inline constexpr const char* CUT_OFF = "Connection interrupted. Retry safely with the same request.";
inline constexpr const char* RENEWED = "Server is updating. Wait a moment and retry.";
inline constexpr const char* UNEXPLAINED = "Server rejected the request.";
inline constexpr const char* NONSENSE = "Invalid server response.";
inline constexpr const char* SERVICE_SILENT = "Local service unavailable";          // of the one on this machine
inline constexpr const char* SERVICE_NONSENSE = "Invalid local service response";

}  // namespace refusals
