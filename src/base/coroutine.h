// Coroutines for every compiler that builds the game: clang 14 has them but does not say so in the word that the
// standard library asks for, and the library of the web build still keeps them among its experiments.
#pragma once
#include <version>
#if __has_include(<coroutine>)
#if defined(__clang__) && !defined(__cpp_impl_coroutine)
#define __cpp_impl_coroutine 201902L
#endif
#include <coroutine>
#else
#pragma clang diagnostic ignored "-Wdeprecated-experimental-coroutine"
#include <experimental/coroutine>
namespace std {
using experimental::coroutine_handle;
using experimental::coroutine_traits;
using experimental::noop_coroutine;
using experimental::suspend_always;
using experimental::suspend_never;
}  // namespace std
#endif
