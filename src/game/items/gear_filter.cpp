#include "game/items/gear_filter.h"
#include <algorithm>
#include "base/module_state.h"
#include "engine/controls/scroll.h"
#include "game/goods/gear_stat_text.h"
#include "game/look/paper.h"
#include "game/look/ui_fonts.h"
#include "game/rules/gear_sets.h"

namespace gear_filter {
namespace {

constexpr std::string_view NO_SET = "-";

struct Choice { std::string stat, set; bool open = false; };  // empty: every one
ModuleState<Choice> choice;

using Keys = std::vector<std::string>;
void add_once(Keys& keys, const std::string& key) {
  if (!key.empty() && std::find(keys.begin(), keys.end(), key) == keys.end()) keys.push_back(key);
}

Keys stats_of(const Value& piece) {
  Keys stats;
  for (const char* list : {"common_options", "options"}) {
    for (const Value& option : piece[list].items()) {
      const std::string& stat = option["stat"].text();
      add_once(stats, stat == "satk" ? "int" : stat);
    }
  }
  return stats;
}

std::string set_name(const std::string& set) {
  const Value record = gear_sets::config()[set];
  return record.is_none() ? set : english(record["name"].text()).shown();
}

std::string set_caption(const std::string& set) { return set == NO_SET ? both("No set", "ไม่มีเซ็ต").shown() : set_name(set); }

std::string caption() {
  if (!active()) return both("Filter", "ตัวกรอง").shown();
  const std::string stat = choice->stat.empty() ? "" : gear_stat_text::stat_name(choice->stat), set = choice->set.empty() ? "" : set_caption(choice->set);
  return stat.empty() || set.empty() ? stat + set : stat + " · " + set;
}

// ---- the panel: a chip for each choice ----

class Choices : public Panel {
 public:
  Choices(Game& game, Rect at, std::function<void()> changed) : game_(game), changed_(std::move(changed)) {
    name = "GearFilterPanel";
    style = warm_glass::paper(14);
    place(at);
    pointer = Pointer::STOP;
    z = 20;                                            // above the tiles
  }

  void build(const std::vector<Value>& pieces) {
    constexpr float ON_PHONE = 46;
    game_.heading(*this, both("Filter items", "กรองไอเทม"), {18, 8, size.x - 250, 36}, 19).aligned(Across::LEFT);
    Button& clear = named("GearFilterClear", game_.button(*this, both("Clear", "ล้าง"), game_.pressable({size.x - 218, 8, 100, 36}, ON_PHONE), [this] { pick({.open = true}); }, 16));
    clear.disabled = !active();
    named("GearFilterDone", game_.button(*this, both("Done", "เสร็จ"), game_.pressable({size.x - 110, 8, 100, 36}, ON_PHONE), [this] { pick({choice->stat, choice->set}); }, 16));

    list_ = &named("GearFilterScroll", add<Scroll>());
    list_->place({0, 50, size.x, size.y - 58});
    Keys stats, sets;
    bool some_without = false;
    for (const Value& piece : pieces) {
      for (const std::string& stat : stats_of(piece)) add_once(stats, stat);
      add_once(sets, piece["set_id"].text());
      some_without = some_without || piece["set_id"].text().empty();
    }
    auto place_of = [](const std::string& stat) { return &stat_table::of(stat_of(stat)); };
    std::stable_sort(stats.begin(), stats.end(), [&](const std::string& a, const std::string& b) { return place_of(a) < place_of(b); });
    if (some_without) sets.push_back(std::string(NO_SET));

    add_chips(both("Stat", "สเตตัส"), stats, choice->stat, [](const std::string& stat) { return gear_stat_text::stat_name(stat); },
              [this](const std::string& stat) { pick({stat, choice->set, true}); });
    top_ += 6;
    add_chips(both("Set", "เซ็ต"), sets, choice->set, set_caption, [this](const std::string& set) { pick({choice->stat, set, true}); });
    list_->content().size = {size.x, top_};
  }

 private:
  void pick(Choice wanted) {
    *choice = std::move(wanted);
    changed_();
  }

  void add_chips(Text title, Keys keys, const std::string& chosen, const std::function<std::string(const std::string&)>& words, const std::function<void(const std::string&)>& pick) {
    constexpr float LEFT = 18, LEAST = 54, ROOM = 26;
    constexpr double FOR_A_FINGER = 0.76;              // points for each unit
    const float larger = game_.is_small() ? float(std::max(1.0, FOR_A_FINGER * tree().point() / global().scale().y)) : 1;
    const float gap = 6 * larger, high = 34 * larger;
    const int print = int(14 * larger);
    const float right = size.x - 14 - LEFT;
    game_.label(list_->content(), std::move(title), {LEFT, top_, 200, 24}, 15, Game::INK_MUTED).aligned(Across::LEFT);
    top_ += 28;
    float x = LEFT;
    keys.insert(keys.begin(), "");
    for (const std::string& key : keys) {
      const Text caption = key.empty() ? both("All", "ทั้งหมด") : exact(words(key));
      const float wide = std::min(right - LEFT, std::max(LEAST, text_width(caption, ui_fonts::bold(), print) + ROOM));
      if (x + wide > right) {
        x = LEFT;
        top_ += high + gap;
      }
      Button& chip = named("GearFilterChip_" + (key.empty() ? "all" : key), game_.button(list_->content(), caption, {x, top_, wide, high}, [pick, key] { pick(key); }, print));
      chip.focusable = false;
      warm_glass::apply_button(chip, 12, key == chosen);
      x += wide + gap;
    }
    top_ += high + gap;
  }

  Game& game_;
  const std::function<void()> changed_;
  Scroll* list_ = nullptr;
  float top_ = 0;
};

}  // namespace

bool active() { return !choice->stat.empty() || !choice->set.empty(); }

bool matches(const Value& piece) {
  const std::string& set = piece["set_id"].text();
  if (!choice->set.empty() && set != choice->set && !(choice->set == NO_SET && set.empty())) return false;
  if (choice->stat.empty()) return true;
  const Keys stats = stats_of(piece);
  return std::find(stats.begin(), stats.end(), choice->stat) != stats.end();
}

Button& add(Game& game, Node& body, Rect at, Rect panel, const std::vector<Value>& pieces, std::function<void()> changed) {
  Button& button = named("InventoryFilter", game.button(body, exact(caption()), at, [changed] {
    choice->open = !choice->open;
    changed();
  }, 16));
  button.icon = pictures::load("assets/ui/glass_ink_v085/actions/search.png");
  button.icon_width = 20;
  button.ellipsis = true;
  button.asks_for_room = false;
  button.titled(active() ? button.text : both("Filter by stat or set", "กรองตามสเตตัสหรือเซ็ต"));  // which may have no room
  if (active()) warm_glass::select_button(button, 16);
  if (choice->open) body.add<Choices>(game, panel, std::move(changed)).build(pieces);
  return button;
}

}  // namespace gear_filter
