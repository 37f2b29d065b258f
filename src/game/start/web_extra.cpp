#include "game/start/web_extra.h"
#include "base/clocks.h"
#include "base/edition.h"
#include "base/files.h"
#include "base/journal.h"
#include "base/json.h"
#include "base/maths.h"
#include "base/module_state.h"
#include "base/package.h"
#include "base/text.h"
#include "engine/controls/boxes.h"
#include "engine/controls/button.h"
#include "engine/system/page.h"
#include "game/fight/active_hero.h"
#include "game/hub/game.h"
#include "game/look/card_textures.h"
#include "game/look/hero_assets.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"
#include "game/start/coming_note.h"

namespace web_extra {
namespace {

constexpr const char *MANIFEST = "web_extra.json", *FOLDER = "/tmp/trelvo-extra/", *NODE = "WebExtra", *CHOICE = "ExtraRetry";
constexpr const char *FIRST_STAGE = "stage_01", *FIRST_HERO = "jane";
constexpr double POLL = 0.2, PATIENCE = 20;   // seconds; so long nothing may arrive before the player is asked
constexpr double READ = 2.5;                  // seconds for a word before the page goes
constexpr size_t PART = 2;                    // behind a picture's width and height in the manifest: which part brings it
constexpr int SILENT_POLLS = 25;              // then the page is loaded anew, once

struct Pack { std::string file, part; int64_t expected = 0, total = 0, loaded = 0; bool sleeps = false, asleep = false, mounted = false; };
struct State {
  std::vector<Pack> packs;
  std::string trouble;
  bool outdated = false;                      // the server has a newer version of the game, and no longer all of this one
  double moved_at = 0;                        // when something last arrived
  Parts awaited;                              // since the last poll
  Value first = Value::list();                // what the page was told to fetch before all else
};
ModuleState<State> state;

bool wanted_one(const Pack& pack, const Parts& wanted) { return wanted.empty() || std::find(wanted.begin(), wanted.end(), pack.part) != wanted.end(); }
int64_t size_of(const Pack& pack) { return pack.total > 0 ? pack.total : pack.expected; }

void read_manifest() {
  const Value manifest = package::document(MANIFEST);
  package::expect(manifest["files"]);
  for (const Value& entry : manifest["parts"].items()) {
    std::string part = entry["part"].text(), file = entry["file"].text("index.extra-" + part + ".pack");
    bool known = std::any_of(state->packs.begin(), state->packs.end(), [&](const Pack& pack) { return pack.file == file; });
    if (!part.empty() && !known) state->packs.push_back({file, part, entry["bytes"].whole(), 0, 0, entry["sleeps"].flag()});
  }
}

void start_downloads() {
  Value files = Value::list();
  for (const Pack& pack : state->packs) {
    if (pack.mounted) continue;
    Value file = dict_of("name", pack.file, "bytes", pack.expected);
    if (pack.sleeps) file.set("sleeps", true);
    files.push(file);
  }
  state->moved_at = clocks::running();
  state->first = Value::list();
  Page::current()->run("if (window.TrelvoExtra) TrelvoExtra.start(" + json::write(files) + ", " + json::quoted(FOLDER) + ")");
}

// Asks the page how far it is, five times a second, until everything is mounted. What sleeps in the browser's storage is not asked for.
class Poller : public Node {
 protected:
  void update(double seconds) override {
    clock_ += seconds;
    if (clock_ < POLL) return;
    clock_ = 0;
    const Value wanted = wanted_files();
    if (!ready() || !wanted.empty()) poll(wanted);
    updating = !std::all_of(state->packs.begin(), state->packs.end(), [](const Pack& pack) { return pack.mounted; });
  }

 private:
  void poll(const Value& wanted) {
    auto answer = json::read(Page::current()->run("window.TrelvoExtra ? TrelvoExtra.status() : ''").text());
    if (!answer || !answer->is_dict()) {
      state->trouble = "loader";
      if (++silent_ == SILENT_POLLS) Page::current()->run("if (!sessionStorage.getItem('trelvo-extra-reload')) { sessionStorage.setItem('trelvo-extra-reload', '1'); location.reload() }");
      return;
    }
    state->trouble.clear();
    state->outdated = false;
    for (Pack& pack : state->packs) if ((*answer)[pack.file].is_dict()) look_at(pack, (*answer)[pack.file]);
    put_first(wanted);
    if (state->outdated) renew();
  }

  // The hero of the camp steps into it when their picture is there, so until then none of theirs is lacking.
  Value wanted_files() {
    Parts wanted = std::exchange(state->awaited, {});
    for (const std::string& part : lacking()) wanted.push_back(part);
    const auto* game = dynamic_cast<const Game*>(tree().scene());
    if (game) wanted.push_back(game->hero_id);
    Value files = Value::list();
    for (const std::string& part : wanted) for (const Pack& pack : state->packs) if (pack.part == part && !pack.mounted) files.push(pack.file);
    return files;
  }

  void put_first(const Value& files) {
    if (files.empty() || files == state->first) return;
    state->first = files;
    Page::current()->run("TrelvoExtra.first(" + json::write(files) + ")");
    for (const Value& file : files.items()) for (Pack& pack : state->packs) if (pack.file == file.text()) pack.asleep = false;  // it wakes up
  }

  // Where somebody waits for a pack, they hear of the new version there. In the camp its pictures would be missing without a word.
  void renew() {
    auto* game = dynamic_cast<Game*>(tree().scene());
    if (renews_ || !game || !game->base_menu || game->modal || game->stage_loading) return;
    renews_ = true;
    wait(*game);
  }

  void look_at(Pack& pack, const Value& status) {
    int64_t loaded = status["loaded"].whole();
    if (loaded > pack.loaded) state->moved_at = clocks::running();
    pack.loaded = loaded;
    if (status["total"].whole() > 0) pack.total = status["total"].whole();
    if (!status["error"].text().empty()) state->trouble = status["error"].text();
    if (status["state"].text() == "outdated") state->outdated = true;
    const bool asleep = status["state"].text() == "asleep", before = std::exchange(pack.asleep, asleep);
    if (asleep && !before && pack.part == "cards") card_textures::large_are_near();
    if (!pack.mounted && status["state"].text() == "stored") mount(pack);
  }

  // A pack only adds files. One that cannot be read now is tried again at every poll. The program is put in place by the page.
  void mount(Pack& pack) {
    if (pack.part != PROGRAM && !package::mount(FOLDER + pack.file, package::Where::UNDER)) {
      state->trouble = "mount " + pack.file;
      return journal::warn("WebExtra: could not mount " + pack.file);
    }
    pack.mounted = true;
    state->moved_at = clocks::running();
    journal::say("WebExtra: mounted " + pack.file);
    if (pack.part == "cards" || pack.part == "rooms") card_textures::forget();
    ui_fonts::apply(ui_fonts::current());  // with the signs that have just come
    auto* game = dynamic_cast<Game*>(tree().scene());
    if (ready() && game && !game->hero_assets->errors.empty()) active_hero::read_pictures(*game);
  }

  double clock_ = 0;
  int silent_ = 0;
  bool renews_ = false;
};

// What stands under the caption while one waits, the way back, and another try when nothing comes. Before the game has begun there is
// no page to go back to.
class Note {
 public:
  explicit Note(StartupLoading& screen) : screen_(screen), leads_back_(screen.name != StartupLoading::START) {
    label_ = named("ExtraLoadingNote", screen.beside_ring().add<Label>(Text(), 26, rgb(0xfff3d6)));
    StartupLoading::stroke(*label_, 26, 4);
    label_->aligned(Across::RIGHT);
    label_->place({-1404, -138, 960, HIGH});    // the story to its left may reach the middle
    make_way(1);
    screen.tree().watch_input(*label_, [page = Handle(screen.beside_ring()), back = leads_back_, given_up = given_up_](const InputEvent& event) {
      constexpr Key CHOOSE[] = {Key::ENTER, Key::SPACE, Key::TAB, Key::LEFT, Key::RIGHT};
      if (event.kind != InputEvent::KEY_DOWN) return false;
      if (back && event.key == Key::ESCAPE) *given_up = true;
      const bool choice = page && page->child(CHOICE);
      return !choice || std::find(std::begin(CHOOSE), std::end(CHOOSE), event.key) == std::end(CHOOSE);  // none is for the page beneath
    });
    if (leads_back_) add_way_back(screen);
  }
  ~Note() {
    make_way(-1);
    if (label_) label_->remove();
    if (back_) back_->remove();
    if (choice_) choice_->remove();
  }

  void show(double share) {
    if (!label_) return;
    if (state->outdated) return renew();
    if (!state->trouble.empty()) label_->text = both("Download interrupted, trying again…", "ดาวน์โหลดสะดุด กำลังลองใหม่…");
    else label_->text = fill(both("Downloading game data %d%%", "กำลังดาวน์โหลดข้อมูลเกม %d%%"), maths::round(share * 100));
    bool stuck = clocks::running() - state->moved_at > PATIENCE;
    if (stuck && !choice_) offer();
    if (!stuck && choice_) choice_->remove();
  }
  bool given_up() const { return *given_up_ && !renews_; }

 private:
  void renew() {
    label_->text = both("There is a new version of the game. Loading it…", "เกมมีเวอร์ชันใหม่ กำลังโหลด…");
    if (!std::exchange(renews_, true)) after(*label_, READ, [] { Page::current()->run("TrelvoExtra.renew()"); });
  }

  static Button& add(const char* name, Text caption, Node& corner, Vec2 at) {
    constexpr Vec2 THUMB{260, 100};
    Button& button = named(name, corner.add<Button>(std::move(caption), 30));
    warm_glass::apply_button(button);
    button.place({at, THUMB});
    return button;
  }
  void add_way_back(StartupLoading& screen) {
    Button& back = add("ExtraBack", both("Back", "กลับ"), screen.corner({1, 0}), {-304, 44});
    back.pressed.connect([given_up = given_up_] { *given_up = true; });
    back_ = back;
  }
  void offer() {
    Button& again = add(CHOICE, both("Try again", "ลองใหม่"), *label_->parent(), {-704, -324});  // above the caption
    again.pressed.connect([] { start_downloads(); });
    again.take_focus();
    choice_ = again;
  }

  // A tip stands there, too: it goes on below.
  void make_way(int lines) {
    if (Control* tip = screen_ ? screen_->find<Control>(StartupLoading::TIP) : nullptr) tip->position = tip->position + Vec2(0, float(lines) * HIGH);
  }

  static constexpr int HIGH = 40;
  const Handle<StartupLoading> screen_;
  const bool leads_back_;
  bool renews_ = false;
  Handle<Label> label_;
  Handle<Button> back_, choice_;
  std::shared_ptr<bool> given_up_ = std::make_shared<bool>(false);
};

}  // namespace

bool begin(Tree& tree) {
  if (!state->packs.empty()) return true;
  if (!edition().web || !Page::current()) return false;
  read_manifest();
  if (state->packs.empty()) return false;
  start_downloads();
  named(NODE, tree.root().add<Poller>());
  coming_note::ensure(tree);
  return true;
}

bool ready(const Parts& wanted) {
  return std::all_of(state->packs.begin(), state->packs.end(), [&](const Pack& pack) { return pack.mounted || (wanted.empty() && pack.asleep) || !wanted_one(pack, wanted); });
}

bool returning() { return files::exists(files::user("player_profile_v1.json")) || files::exists(files::user("online_session.cfg")); }

Parts for_fight(const std::string& stage, const std::string& hero) {
  Parts parts = {BASE, "field", "first"};
  const bool first = stage == FIRST_STAGE && hero == FIRST_HERO;
  if (!first) for (const std::string& more : {std::string("shared"), std::string("fight"), stage, hero}) parts.push_back(more);
  return parts;
}

double fraction(const Parts& wanted) {
  double sum = 0, known = 0, need = 0, have = 0;
  for (const Pack& pack : state->packs) {
    if (size_of(pack) <= 0) continue;
    sum += double(size_of(pack));
    known++;
  }
  double average = known > 0 ? sum / known : 1;
  for (const Pack& pack : state->packs) {
    if (!wanted_one(pack, wanted)) continue;
    double size = size_of(pack) > 0 ? double(size_of(pack)) : average;
    need += size;
    have += pack.mounted ? size : std::min(size, double(pack.loaded));
  }
  return need > 0 ? maths::clamp(have / need, 0.0, 1.0) : 1;
}

const std::string& trouble() { return state->trouble; }

void soon(const Parts& parts) { state->awaited = parts; }

Parts lacking() { return holding(pictures::missing()); }

Parts holding(const std::vector<std::string>& all) {
  Parts parts;
  for (const std::string& picture : all) {
    const std::string part = package::on_its_way(picture)[PART].text();
    if (!part.empty() && !ready({part}) && std::find(parts.begin(), parts.end(), part) == parts.end()) parts.push_back(part);
  }
  return parts;
}

TaskOf<bool> wait(Node& host, Parts wanted, Handle<StartupLoading> screen, double from, double to) {
  if (ready(wanted) || !host.in_tree()) co_return true;
  bool own = !screen;
  std::optional<Note> note;
  if (screen) note.emplace(*screen);
  const Guard creeps_again([&screen] { if (screen) screen->creeps = true; });
  while (!ready(wanted) && !(note && note->given_up())) {
    if (own && !screen) {  // the screen of the game's start takes none beside it: ours then comes when that has gone
      screen = host.tree().root().add<StartupLoading>(StartupLoading::EXTRA, 0.0);
      if (screen) note.emplace(*screen);
    }
    state->awaited = wanted;
    double share = fraction(wanted);
    if (screen) {
      screen->progress = from + (to - from) * share;
      screen->creeps = false;
    }
    if (note) note->show(share);
    co_await next_frame();
  }
  note.reset();
  if (own && screen) {
    screen->progress = 1;
    screen->game_ready = true;
    const Later<bool> over = screen->over;
    co_await over;
  }
  co_return ready(wanted);
}

TaskOf<bool> wait_for_profile(Node& host, Value state) {
  const Parts hero = {state["active_hero_id"].text(FIRST_HERO)};
  bool there = co_await wait(host, hero);
  co_return there;
}

}  // namespace web_extra
