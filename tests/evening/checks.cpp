#include "evening/checks.h"
#include <algorithm>
#include "base/clocks.h"
#include "base/files.h"
#include "base/json.h"
#include "base/text.h"
#include "engine/controls/button.h"
#include "engine/controls/field.h"
#include "engine/controls/label.h"
#include "engine/controls/panel.h"
#include "engine/controls/scroll.h"
#include "game/hub/game.h"
#include "game/online/online_client.h"
#include "game/online/transactions.h"
#include "game/rules/player_profile.h"
#include "game/settings/user_settings.h"
#include "stage/untranslated.h"

namespace {

constexpr int PAGE_Z = 100;

std::string short_of(const std::string& words) { return "\"" + text::replace(text::left(words, 60), "\n", " ") + "\""; }

// The nearest thing that has a name.
std::string place_of(const Control& control) {
  for (const Control* c = &control; c; c = c->above<Control>()) if (!c->name.empty()) return c->name;
  return std::string(control.kind());
}

// ---- texts ----

// A caption that shrinks ends with "…" when even its smallest size has no room.
bool is_cut(const Button& button) {
  constexpr double SMALLEST = 0.6;
  if (button.text->empty() || !button.shrinks) return false;
  const Sides room = button.style(Look::NORMAL).room();
  float wide = button.size.x - room.left - room.right;
  if (*button.icon && button.icon_side != Button::ABOVE) wide -= (button.icon_width > 0 ? std::min<float>(button.icon_width, button.icon->size().x) : button.icon->size().x) + button.icon_gap;
  const int least = std::max(int(button.text_size * SMALLEST) + 1, 1);
  TextSetting setting;
  if (set_text(button.text->shown(), button.font(), least, setting)->extent.x <= wide) return false;
  setting.wrap = true;
  setting.width = std::max(wide, 1.0f);
  const TextBlockPtr lines = set_text(button.text->shown(), button.font(), least, setting);
  return lines->lines.size() > 2 || cuts_words(*lines);
}

// Where a tip says all of it, nothing is lost.
bool is_told_in_full(const Control& control, const std::string& words) {
  for (const Control* c = &control; c; c = c->above<Control>()) if (text::contains(c->tip.shown(), words)) return true;
  return false;
}

bool is_cut(const Label& label) {
  constexpr float HAIR = 2;
  const TextBlockPtr block = label.block();
  const bool beyond = label.clipped && (block->extent.x > label.size.x + HAIR || block->extent.y > label.size.y + label.text_size * 0.5f);
  return block->cut || beyond;
}

// Beyond the paper on which it is written.
bool runs_out(const Label& label) {
  constexpr float HAIR = 3;
  const Control* paper = label.above<Control>();
  while (paper && !dynamic_cast<const Panel*>(paper) && !dynamic_cast<const Button*>(paper) && !dynamic_cast<const Scroll*>(paper)) paper = paper->above<Control>();
  if (!paper || dynamic_cast<const Scroll*>(paper) || label.clipped || label.wrap || paper->size.x < 20) return false;
  const float wide = label.block()->extent.x, free = label.size.x - wide;
  const float left = label.align == Across::LEFT ? 0 : label.align == Across::CENTRE ? free / 2 : free;
  const Vec2 from = paper->to_own(label.to_global({left, 0})), to = paper->to_own(label.to_global({left + wide, 0}));
  return from.x < -HAIR || to.x > paper->size.x + HAIR;
}

// Where its words stand, on the screen.
Rect words_at(const Label& label) {
  const TextBlockPtr block = label.block();
  const bool set_wide = label.wrap || label.ellipsis;
  const Vec2 free = label.size - block->extent;
  const float x = set_wide || label.align == Across::LEFT ? 0 : label.align == Across::CENTRE ? free.x / 2 : free.x;
  const float y = label.align_down == Down::TOP ? 0 : label.align_down == Down::MIDDLE ? free.y / 2 : free.y;
  float left = x, wide = block->extent.x;
  if (set_wide && !block->lines.empty()) {
    left = block->lines[0].x, wide = 0;
    for (const auto& line : block->lines) left = std::min(left, line.x), wide = std::max(wide, line.x + line.width);
    wide -= left;
  }
  constexpr float AIR = 0.2f;                     // above and below the letters of a line
  const float air = AIR * block->extent.y / float(std::max<size_t>(1, block->lines.size()));
  const Vec2 from = label.to_global({left, y + air}), to = label.to_global({left + wide, y + block->extent.y - air});
  return {from, to - from};
}

bool is_seen(const Control& control) {
  for (const Item* item = &control; item; item = item->above<Item>()) if (item->tint.a < 0.3) return false;
  return true;
}

// Two texts in one place: the lower parts of letters may touch, no more.
bool lie_on_each_other(Rect a, Rect b) {
  constexpr float TOUCH = 0.35f;
  const float wide = std::min(a.right(), b.right()) - std::max(a.x, b.x), high = std::min(a.bottom(), b.bottom()) - std::max(a.y, b.y);
  return wide > 4 && high > TOUCH * std::min(a.height, b.height);
}

}  // namespace

Checks::Checks(Device& device, Diary& diary) : device_(device), diary_(diary) {
  if (device.server) device.server->service.carried_out = [this](const Value& envelope, const Value& result) { look_at_deed(envelope, result); };
}

// What can be had once a day or once for ever is asked for by name, so the same claim must not succeed again.
void Checks::look_at_deed(const Value& envelope, const Value& result) {
  constexpr std::string_view ONCE[] = {"achievement_rules.claim", "achievement_rules.claim_milestone", "mail_rules.claim", "pass_rules.claim", "card_rewards.claim", "profile_progression.claim_daily",
                                       "profile_progression.claim_daily_points", "weekly_rules.claim", "weekly_rules.claim_progress", "world_boss_rewards.claim"};
  const std::string &request = envelope["request_id"].text(), &operation = envelope["op"].text(), deed = operation + json::write(envelope["args"]);
  if (!carried_out_.insert(request).second) diary_.complain("a request was carried out twice: " + deed);
  const bool all_that_waits = operation == "pass_rules.claim" && envelope["args"][0].whole() == 0;
  if (!result.flag() || all_that_waits || std::find(std::begin(ONCE), std::end(ONCE), operation) == std::end(ONCE)) return;
  const int64_t today = (int64_t(clocks::unix_time()) + clocks::GAME_ZONE) / clocks::DAY;
  if (!carried_out_.insert(deed + std::to_string(today)).second) diary_.complain("claimed twice: " + deed);
}

void Checks::look() {
  look_at_texts();
  Game* game = device_.game();
  if (!game) return;
  look_at_pages(*game);
  look_at_record(*game);
}

void Checks::look_at_pages(Game& game) {
  int pages = 0;
  for (const auto& node : game.children()) if (Control* c = node->as_control(); c && !c->gone() && c->z == PAGE_Z) pages++;
  if (pages != (game.modal ? 1 : 0)) diary_.complain(std::to_string(pages) + " pages lie on each other");
  if (!game.modal && !game.base_menu && !game.stage_loading && !game.find("Battlefield")) diary_.complain("neither camp nor fight");
  if (game.modal) look_for_covered(*game.modal);
  else if (const Control* camp = game.base_menu ? game.base_menu->as_control() : nullptr) look_for_covered(*camp);
  if (game.stage_loading || !device_.hand.things().empty()) return;
  if (!device_.hand.wait_until([this] { return !device_.hand.things().empty(); }, 20)) diary_.complain("a dead end: nothing can be pressed");
}

// Something may pass by. What is met at every look, for so many seconds, stays.
bool Checks::stays(const std::string& what, double long_enough) {
  constexpr double LOOKED_AWAY = 2;
  const double now = clocks::running();
  auto [sight, anew] = seen_.try_emplace(what, Sight{now, now});
  if (now - sight->second.last > LOOKED_AWAY) sight->second.first = now;
  sight->second.last = now;
  return !anew && now - sight->second.first >= long_enough;
}

// What can be pressed by its looks, and cannot be reached since another part of its page lies over it. Whatever only passes is
// given time to go; what lies over all of it, or asks something, is meant to.
void Checks::look_for_covered(const Control& page) {
  constexpr double PASSES = 4;
  Tree& tree = device_.stage().tree();
  page.each([&](Node& node) {
    auto* button = dynamic_cast<Button*>(&node);
    if (!button || !button->shown() || button->disabled || button->pointer == Pointer::IGNORE || button->above<Scroll>() || !is_seen(*button)) return;
    const Vec2 at = button->on_screen().middle();
    const Control* top = tree.under(at);
    const std::string place = button->name + std::to_string(int(at.x)) + "," + std::to_string(int(at.y));
    const bool free = top && (top == button || top->is_below(*button) || !top->is_below(page) || top->size.x > page.size.x / 2 || page.find("Question"));
    if (free) return void(seen_.erase(place));
    if (stays(place, PASSES)) diary_.complain(place_of(*button) + " lies " + (top ? "beneath " + place_of(*top) : "outside of the screen"));
  });
}

void Checks::look_at_texts() {
  device_.stage().tree().root().each([this](Node& node) {
    const Control* control = node.as_control();
    if (!control || !control->shown()) return;
    look_at_text(*control);
    look_for_overlaps(*control);
  });
}

// Of the same parent: what lies on different papers may hide each other.
void Checks::look_for_overlaps(const Node& parent) {
  std::vector<std::pair<const Label*, Rect>> texts;
  for (const auto& node : parent.children()) {
    const auto* label = dynamic_cast<const Label*>(node.get());
    if (!label || label->gone() || !label->shown() || text::trim(label->text->shown()).empty() || !is_seen(*label)) continue;
    const Rect at = words_at(*label);
    for (const auto& [other, its] : texts)
      if (lie_on_each_other(at, its) && other->text->shown() != label->text->shown()) {
        const std::string fault = "lie on each other: " + short_of(other->text->shown()) + " and " + short_of(label->text->shown()) + " (" + place_of(*label) + ")";
        if (stays(fault, 0.5)) diary_.complain(fault);
      }
    texts.emplace_back(label, at);
  }
}

void Checks::look_at_text(const Control& control) {
  const auto* label = dynamic_cast<const Label*>(&control);
  const auto* button = dynamic_cast<const Button*>(&control);
  if (!label && !button) return;
  const Text& text = label ? *label->text : *button->text;
  if (text::trim(text.words()).empty()) return;
  const std::string words = text.shown();
  if (!read_.insert(std::hash<std::string>()(words + "|" + place_of(control) + "|" + std::to_string(int(control.size.x)))).second) return;
  const std::string where = " (" + place_of(control) + ")";
  if ((label ? is_cut(*label) : is_cut(*button)) && !is_told_in_full(control, words)) diary_.complain("cut: " + short_of(words) + where);
  if (label && runs_out(*label)) diary_.complain("runs out of its paper: " + short_of(words) + where);
  if (text::contains(words, "%d") || text::contains(words, "%s")) diary_.complain("not filled in: " + short_of(words) + where);
  if (!locale::thai()) return;
  if (control.name == "OnlineProblemDetail") return;     // the server's own words
  for (const Node* node = &control; node; node = node->parent()) if (node->name == "CreditsText") return;  // licences stand as they were written
  if (!own_name.empty() && text::contains(text::lower(words), text::lower(own_name))) return;
  const std::string word = text.is_exact() ? untranslated::english_word_in(words) : untranslated::lacks_thai(text.words()) ? words : "";
  if (!word.empty()) diary_.complain("no Thai for " + short_of(word) + " in " + short_of(words) + where);
}

void Checks::look_at_record(Game& game) {
  const Value& state = game.profile->state;
  if (game.profile->online && device_.server) {
    const OnlineClient& client = *game.online_client;
    Service& service = device_.server->service;
    const bool known = !service.database.ask("SELECT 1 FROM players WHERE id = ?", client.player_id).empty();  // else an answer lied to the game
    if (!client.connected() || client.busy() || !known || client.revision() != service.revision(client.player_id)) return;
    Value here = state, there = service.record(client.player_id);
    for (Value* record : {&here, &there}) for (const char* apart : {"mail", "online_guild"}) record->erase(apart);
    if (here != there) diary_.complain("the game and its server hold different records");
  }
  if (state.same_as(good_)) return;
  good_ = state;
  if (!PlayerProfile::valid(json::read(json::write(state)).value_or(Value()))) diary_.complain("this record would not load again");
  if (game.profile->online || !game.profile->persistent) return;
  if (json::read_object(files::read(game.profile->path).value_or("")) != json::read(json::write(state)).value_or(Value())) diary_.complain("the save on the disk is another one");
}
