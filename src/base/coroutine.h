// Coroutines for every compiler that builds the game: clang 14 has them but does not say so in the word that the
// standard library asks for.
#pragma once
#include <version>
#if defined(__clang__) && !defined(__cpp_impl_coroutine)
#define __cpp_impl_coroutine 201902L
#endif
#include <coroutine>
