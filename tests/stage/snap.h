// Pages to look at: any file below tests/ whose name ends in "_page.cpp" can add some, and `snap` draws them.
//
//   SNAP_PAGE("buttons") { page.add<Button>(…); }
//
//   snap                                    names all pages
//   snap buttons --out /tmp/buttons.png [--size 2560x1440] [--thai] [--seconds 1.0]
//   snap buttons --film 3 --out /tmp/film       how it moves: a picture for every tenth of three seconds
//   snap buttons --flashes 3                    whether its light could trigger a seizure: how much flashes more than three times a second
//   snap buttons --rate 5                   how many pictures a second this machine shows of it, in a window
//   snap [buttons] --words                  names the texts on it, or on all pages, that have no Thai, and numbers without their comma
#pragma once
#include <string>
#include <vector>
#include "engine/tree/tree.h"

namespace snap {

struct Page { std::string name; void (*build)(Item& page); bool sketch = false; };
inline std::vector<Page>& pages() {
  static std::vector<Page> all;
  return all;
}
struct Entry { Entry(const char* name, void (*build)(Item&), bool sketch = false) { pages().push_back({name, build, sketch}); } };

}  // namespace snap

#define SNAP_JOIN_(a, b) a##b
#define SNAP_JOIN(a, b) SNAP_JOIN_(a, b)
// A sketch shows what a page is going to look like, with made-up goods and words that nobody has translated.
#define SNAP_SKETCH(name) SNAP_ENTRY(name, true)
#define SNAP_PAGE(name) SNAP_ENTRY(name, false)
#define SNAP_ENTRY(name, sketch)                                                                 \
  static void SNAP_JOIN(build_page_, __LINE__)(Item & page);                             \
  static const snap::Entry SNAP_JOIN(entry_, __LINE__)(name, SNAP_JOIN(build_page_, __LINE__), sketch); \
  static void SNAP_JOIN(build_page_, __LINE__)([[maybe_unused]] Item & page)
