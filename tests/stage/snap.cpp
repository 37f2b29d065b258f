// Draws a page without a window and writes it as a PNG, so that whoever builds something can look at it.
#include "stage/snap.h"
#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <set>
#include "base/clocks.h"
#include "base/edition.h"
#include "base/files.h"
#include "base/game_locale.h"
#include "base/locale.h"
#include "base/module_state.h"
#include "base/text.h"
#include "base/ui_translation.h"
#include "engine/app.h"
#include "engine/system/machine.h"
#include "engine/system/platform.h"
#include "engine/system/window.h"
#include "game/look/game_canvas.h"
#include "stage/fate.h"
#include "stage/flashes.h"
#include "stage/stage.h"
#include "stage/untranslated.h"

namespace {

constexpr double MIDNIGHT = 1'789'923'600;  // in the game's zone

struct Wish {
  std::string page, out = "snap.png";
  Vec2 size{1280, 720};
  double seconds = 1, hour = 21.2;  // of the game's day
  float fine = 1;                   // pixels for each point: phones have two or three
  bool thai = false, words = false;
  double flashes = 0;               // seconds in which they are counted
  double rate = 0;                  // seconds in which pictures are
  int film = 0;                     // tenths of a second that are recorded, each as a picture
  int part = 0, parts = 1;          // of all pages: several programs share them
};

// What Thai players would read in English on the pages that were shown since: texts that pass the table and are not in it.
std::set<std::string> lacking, bare;
std::string noting_translator(std::string_view english) {
  if (untranslated::lacks_thai(english)) lacking.emplace(english);
  return ui_translation::translate(english);
}

// "20000" where a player reads 20,000. Dates, addresses, ids and "1920 x 1080" have no commas; ids have more digits than any amount, which
// is short by then: "1.2m".
bool has_bare_number(const std::string& words) {
  size_t digits = 0;
  for (size_t i = 0; i <= words.size(); i++) {
    if (i < words.size() && std::isdigit(static_cast<unsigned char>(words[i]))) {
      digits++;
      continue;
    }
    const char before = i > digits ? words[i - digits - 1] : ' ', after = i < words.size() ? words[i] : ' ';
    const bool part = std::isalpha(static_cast<unsigned char>(before)) || text::contains("./#_-", std::string(1, before)) || after == '-' || after == '/';
    const bool side = words.compare(i, 3, " x ") == 0 || (i >= digits + 3 && words.compare(i - digits - 3, 3, " x ") == 0);
    if (digits > 3 && digits < 7 && !part && !side) return true;
    digits = 0;
  }
  return false;
}

std::set<std::string> bare_numbers(Tree& tree) {
  std::set<std::string> found;
  const Node* licences = tree.root().find("CreditsText");  // full of years, and written by others
  tree.root().each([&found, licences](Node& node) {
    Control* control = node.as_control();
    if (!control || !control->shown() || control->kind() == "TextField" || (licences && control->is_below(*licences))) return;
    for (const std::string& words : {written_on(*control), control->tip_text({})}) if (has_bare_number(words)) found.insert(words);
  });
  return found;
}

std::optional<Wish> read_wish(int count, char** words) {
  Wish wish;
  for (int i = 1; i < count; i++) {
    std::string word = words[i];
    bool more = i + 1 < count;
    if (word == "--thai") wish.thai = true;
    else if (word == "--words") wish.words = wish.thai = true;
    else if (word == "--out" && more) wish.out = words[++i];
    else if (word == "--seconds" && more) wish.seconds = std::atof(words[++i]);
    else if (word == "--flashes" && more) wish.flashes = std::atof(words[++i]);
    else if (word == "--rate" && more) wish.rate = std::atof(words[++i]);
    else if (word == "--hour" && more) wish.hour = std::atof(words[++i]);
    else if (word == "--fine" && more) wish.fine = float(std::atof(words[++i]));
    else if (word == "--part" && more) {
      if (std::sscanf(words[++i], "%d/%d", &wish.part, &wish.parts) != 2 || wish.part < 1 || wish.part > wish.parts) return std::nullopt;
      wish.part--;
    } else if (word == "--film" && more) wish.film = int(std::atof(words[++i]) * 10);
    else if (word == "--size" && more) {
      int width = 0, height = 0;
      if (std::sscanf(words[++i], "%dx%d", &width, &height) != 2 || width < 1 || height < 1) return std::nullopt;
      wish.size = {width, height};
    } else if (word[0] != '-' && wish.page.empty()) wish.page = word;
    else return std::nullopt;
  }
  return wish;
}

bool write(App& app, const Wish& wish, const std::string& file) {
  const Image image = app.capture(wish.size * wish.fine);
  Window::current().set_size(wish.size);  // drawing has opened another one
  if (!image.empty() && image.save_png(file)) return true;
  std::fprintf(stderr, image.empty() ? "This machine cannot draw\n" : "Cannot write %s\n", file.c_str());
  return false;
}

// Shows the page in a window, as fast as this machine can, and counts.
bool watch(App& app, const Wish& wish) {
  struct Sum { int pictures = 0; double drawn = 0, own_ms = 0, longest = 0; } sum;
  std::clock_t worked = 0;                       // all threads, those of a driver that draws without a graphics card among them
  double played = 0, shown_at = 0;
  using Clock = std::chrono::steady_clock;       // the game's own stands still until it is told
  platform::each_frame([&, last = Clock::now()]() mutable {
    const Clock::time_point now = Clock::now();
    const double seconds = std::chrono::duration<double>(now - std::exchange(last, now)).count();
    clocks::advance(seconds);
    played += seconds;
    const bool shown = app.frame(seconds);
    if (played < wish.seconds) worked = std::clock();
    if (played >= wish.seconds + wish.rate) machine::quit();
    if (!shown) return false;
    const double gap = played - std::exchange(shown_at, played);
    if (played < wish.seconds) return true;
    const Renderer::Costs& costs = app.renderer()->costs();
    sum.pictures++;
    sum.drawn += costs.drawn;
    sum.own_ms += costs.own_ms;
    sum.longest = std::max(sum.longest, gap);
    return true;
  });
  const double each = std::max(1, sum.pictures), work = double(std::clock() - worked) / CLOCKS_PER_SEC;
  std::printf("%.1f pictures a second, %.0f ms for the longest; %.0f %% of a core. Each: %.0f ms of work, %.2f of them the game's own; %.0f %% drawn anew. A scene has %.2f of its pixels\n",
      sum.pictures / wish.rate, 1000 * sum.longest, 100 * work / wish.rate, 1000 * work / each, sum.own_ms / each, 100 * sum.drawn / each, app.renderer()->costs().fine);
  return true;
}

// Plays the page for its time, then draws it.
bool show(const snap::Page& page, const Wish& wish) {
  App app;
  if (wish.rate > 0 && !app.open("Trelvo")) return false;
  Window::current().set_size(wish.size);
  app.tree().resize(wish.size);
  // Pages are laid out for 1280 × 720 and fit themselves into the window, as in the game.
  app.tree().change_scene([&]() -> Own<Item> {
    Own<Item> scene = make<Item>();
    game_canvas::fit(*scene, app.tree());
    return scene;
  });
  constexpr double STEP = 1.0 / 60;
  app.frame(STEP);
  page.build(*app.tree().scene());  // it stands in the window by now, which pages look at
  if (wish.rate > 0) return watch(app, wish);
  auto play = [&app](double seconds) {
    for (double t = STEP / 2; t < seconds; t += STEP) {
      clocks::advance(STEP);
      app.frame(STEP);
    }
  };
  play(wish.seconds + STEP);
  if (wish.words) {
    app.capture(wish.size / 8);  // labels ask for their words when they are drawn
    bare = bare_numbers(app.tree());
    return true;
  }
  if (wish.flashes > 0) {
    Flashes flashes;
    for (double at = 0; at < wish.flashes; at += 2 * STEP) {
      flashes.see(app.capture(Flashes::STAMP), at);
      Window::current().set_size(wish.size);
      play(2 * STEP);
    }
    std::printf("%.1f %% of the picture flashes more than three times a second, %.1f %% of what the eye sees at once\n", 100 * flashes.worst(), 100 * flashes.worst_near());
    return flashes.worst_near() < Flashes::HARMFUL;
  }
  if (!wish.film) return write(app, wish, wish.out);
  std::filesystem::create_directories(wish.out);
  for (int i = 0; i < wish.film; i++) {
    char name[16];
    std::snprintf(name, sizeof name, "/%04d.png", i);
    if (!write(app, wish, wish.out + name)) return false;
    play(0.1);
  }
  return true;
}

}  // namespace

int main(int count, char** words) {
  auto wish = read_wish(count, words);
  auto& pages = snap::pages();
  std::sort(pages.begin(), pages.end(), [](const snap::Page& a, const snap::Page& b) { return a.name < b.name; });
  std::vector<snap::Page> chosen;
  int place = 0;
  for (const snap::Page& page : pages) {
    bool all = wish && wish->words && wish->page.empty() && !page.sketch && place++ % wish->parts == wish->part;
    if (all || (wish && page.name == wish->page)) chosen.push_back(page);
  }
  if (chosen.empty()) {
    std::printf("snap NAME --out FILE.png [--size 1280x720] [--fine 1] [--thai] [--seconds 1.0] [--hour 21.2]\nsnap NAME --film 3 --out FOLDER    ten pictures a second\nsnap NAME --flashes 3    could its light hurt?\nsnap NAME --rate 5    how many pictures a second this machine shows of it, in a window\nsnap [NAME] --words    which texts have no Thai; --part 2/8 of all pages\n");
    for (const snap::Page& one : pages) std::printf("  %s\n", one.name.c_str());
    if (wish && !wish->page.empty()) std::printf("There is no page called %s\n", wish->page.c_str());
    return wish && wish->page.empty() && count == 1 ? 0 : 1;
  }

  std::string folder = (std::filesystem::temp_directory_path() / ("trelvo-snap-" + std::to_string(clocks::running_us()) + "-" + std::to_string(wish->part))).string();
  int result = 0;
  for (const snap::Page& page : chosen) {
    AnyModuleState::reset_all();
    files::set_user_folder(folder);
    edition().test_mode = true;
    edition().display = false;
    edition().threads = wish->rate > 0;  // else pictures come with the frames, however fast those are played
    fate::decide(1);            // the same page is the same picture
    clocks::drive(MIDNIGHT + wish->hour * 3600);
    game_locale::apply(wish->thai ? "th" : "en");
    if (wish->words) locale::set_translator(noting_translator);
    if (!show(page, *wish)) result = 1;
    for (const std::string& words : std::exchange(lacking, {})) {
      std::printf("%s: no Thai for \"%s\"\n", page.name.c_str(), words.c_str());
      result = 1;
    }
    for (const std::string& words : std::exchange(bare, {})) {
      std::printf("%s: a number without its comma in \"%s\"\n", page.name.c_str(), words.c_str());
      result = 1;
    }
  }
  std::filesystem::remove_all(folder);
  return result;
}
