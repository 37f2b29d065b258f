// Draws a page without a window and writes it as a PNG, so that whoever builds something can look at it.
#include "stage/snap.h"
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include "base/clocks.h"
#include "base/edition.h"
#include "base/files.h"
#include "base/game_locale.h"
#include "base/must.h"
#include "engine/app.h"
#include "engine/system/window.h"

namespace {

struct Wish {
  std::string page, out = "snap.png";
  Vec2 size{1280, 720};
  double seconds = 1;
  bool thai = false;
};

std::optional<Wish> read_wish(int count, char** words) {
  Wish wish;
  for (int i = 1; i < count; i++) {
    std::string word = words[i];
    bool more = i + 1 < count;
    if (word == "--thai") wish.thai = true;
    else if (word == "--out" && more) wish.out = words[++i];
    else if (word == "--seconds" && more) wish.seconds = std::atof(words[++i]);
    else if (word == "--size" && more) {
      int width = 0, height = 0;
      if (std::sscanf(words[++i], "%dx%d", &width, &height) != 2 || width < 1 || height < 1) return std::nullopt;
      wish.size = {width, height};
    } else if (word[0] != '-' && wish.page.empty()) wish.page = word;
    else return std::nullopt;
  }
  return wish;
}

}  // namespace

int main(int count, char** words) {
  auto wish = read_wish(count, words);
  auto& pages = snap::pages();
  std::sort(pages.begin(), pages.end(), [](const snap::Page& a, const snap::Page& b) { return a.name < b.name; });
  auto page = std::find_if(pages.begin(), pages.end(), [&](const snap::Page& p) { return wish && p.name == wish->page; });
  if (page == pages.end()) {
    std::printf("snap NAME --out FILE.png [--size 1280x720] [--thai] [--seconds 1.0]\n");
    for (const snap::Page& one : pages) std::printf("  %s\n", one.name.c_str());
    return wish && wish->page.empty() && count == 1 ? 0 : 1;
  }

  std::string folder = (std::filesystem::temp_directory_path() / ("trelvo-snap-" + std::to_string(clocks::running_us()))).string();
  files::set_user_folder(folder);
  edition().test_mode = true;
  edition().display = false;
  clocks::drive(1'790'000'000);
  game_locale::apply(wish->thai ? "th" : "en");

  int result = 0;
  {
    App app;
    Window::current().set_size(wish->size);
    app.tree().resize(wish->size);
    // Pages are laid out for 1280 × 720 and fit themselves into the window, as in the game.
    app.tree().change_scene([&]() -> Own<Item> {
      Own<Item> scene = make<Item>();
      float fit = std::min(wish->size.x / 1280, wish->size.y / 720);
      scene->scale = {fit, fit};
      scene->position = (wish->size - Vec2(1280, 720) * fit) / 2;
      page->build(*scene);
      return scene;
    });
    constexpr double STEP = 1.0 / 60;
    for (double t = -STEP; t < wish->seconds; t += STEP) {
      clocks::advance(STEP);
      app.frame(STEP);
    }
    Image image = app.capture(wish->size);
    if (image.empty() || !image.save_png(wish->out)) {
      std::fprintf(stderr, image.empty() ? "This machine cannot draw\n" : "Cannot write %s\n", wish->out.c_str());
      result = 1;
    }
  }
  std::filesystem::remove_all(folder);
  return result;
}
