#include "game/goods/gear_card.h"
#include <array>
#include <optional>
#include "base/maths.h"
#include "base/text.h"
#include "engine/controls/scroll.h"
#include "game/goods/chat_link.h"
#include "game/goods/gear_stat_text.h"
#include "game/goods/gear_tile.h"
#include "game/look/paper.h"
#include "game/look/rarity_ui.h"
#include "game/look/rating_stars.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/rules/account_progression.h"
#include "game/rules/combat_power.h"
#include "game/rules/gear.h"
#include "game/rules/gear_sets.h"
#include "game/rules/market_rules.h"
#include "game/rules/player_profile.h"

namespace gear_card {
namespace {

constexpr float WIDTH = 360, WORN_WIDTH = 246, APART = 6, MARGIN = 13, HIGHEST = 600, HIGHEST_READ = 700, WHEEL_STEP = 56, BAR = 9;
constexpr float LINE = 21, HEAD = 20;
constexpr float SMALL_WIDTH = 532, SMALL_WORN_WIDTH = 466, COLUMNS_APART = 14;  // on a phone, where what stands below each other elsewhere has two columns
constexpr Color GAIN_GROUND = rgb(0xdcf3e4), LOSS_GROUND = rgb(0xfbe0e0);
constexpr Color GOLD = rgb(0xe9a928), HEAD_GROUND = rgb(0xf3ead6), HEAD_INK = warm_glass::HONEY_INK;
constexpr std::array<int, 3> STEPS = {2, 4, 6};

Color gain_ink(int change) { return lit(change > 0 ? warm_glass::GOOD_INK : warm_glass::BAD_INK); }
Color gain_ground(int change) { return change > 0 ? GAIN_GROUND : LOSS_GROUND; }
int print(const Game& game, int size) { return game.is_small() ? std::max(size, 15) : size; }  // a phone shows these cards larger than a page
const char* arrow(int change) { return change > 0 ? "▲" : "▼"; }
int sign(double change) { return change > 0 ? 1 : change < 0 ? -1 : 0; }

gear::Definition definition(const Game& game, const Value& piece) {
  return gear::definition(piece, gear::config(), account_progression::level(game.profile->state));
}

// ---- below the head: three parts that a strip of pills names ----

class Facts {
 public:
  Facts(Game& game, Node& parent, float width, const Value& piece, const Value& worn)
      : game_(game), parent_(parent), width_(width), piece_(definition(game, piece)), compares_(!worn.empty()) {
    if (compares_) worn_ = definition(game, worn);
  }

  void add_all() {
    add_stats();
    y += 3;
    add_potential_and_set();
  }

  void add_stats() {
    add_stats("Common Stats", true);
    y += 3;
    add_stats("Fixed Stats", false);
  }

  void add_potential_and_set() {
    add_potential();
    add_set(piece_.set_id, int(gear_sets::counts(game_.profile->state)[piece_.set_id].whole()));
  }

  void add_set(const std::string& set, int have) {
    const Value sets = gear_sets::config();
    if (!sets.has(set)) return;
    const std::string name = english(sets[set]["name"].text()).shown();
    constexpr float PIP = 13;
    const int pips = game_.is_small() ? 0 : 6;         // the name has their room there
    Label& title = game_.heading(parent_, exact(format::fill("%s (%d/6)", name, have)), {8, y, width_ - float(pips) * PIP - 16, LINE}, 15).aligned(Across::LEFT);
    thai_wrap::fit(title, 15, 10, 1);
    for (int i = 0; i < pips; i++) slip(parent_, {width_ - PIP * float(6 - i), y + 9, PIP - 2, 7}, i < have ? rgb(0x2fa35a) : rgb(0xe3dccd), 3.5f);
    y += LINE;
    for (int step : STEPS) add_step(sets[set]["bonuses"][std::to_string(step)], step, have);
  }

  // What the swap does to both sets, when they are two.
  void add_forecast() {
    const Value sets = gear_sets::config(), counts = gear_sets::counts(game_.profile->state);
    if (!compares_ || piece_.set_id == worn_.set_id || !sets.has(piece_.set_id) || !sets.has(worn_.set_id)) return;
    const int have = int(counts[piece_.set_id].whole()), theirs = int(counts[worn_.set_id].whole());
    const bool opens = std::find(STEPS.begin(), STEPS.end(), have + 1) != STEPS.end();
    auto name = [&sets](const std::string& id) { return english(sets[id]["name"].text()).shown(); };
    std::string words = format::fill("%s %s: %s %d→%d · %s %d→%d", arrow(opens ? 1 : -1), both("If swapped", "ถ้าเปลี่ยน").shown(),
        name(worn_.set_id), theirs, std::max(0, theirs - 1), name(piece_.set_id), have, have + 1);
    if (opens) words += " (" + fill(both("unlocks %d/6", "ปลดล็อก %d/6"), have + 1).shown() + ")";
    Panel& ground = named("SetForecast", slip(parent_, {0, y, width_, 0}, gain_ground(opens ? 1 : -1), 9));
    const float top = std::exchange(y, 3);
    add_wrapped(ground, words, gain_ink(opens ? 1 : -1), true, 8);
    ground.size = {width_, y + 3};
    y = top + ground.size.y + 6;
  }

  float y = 0;
  std::vector<float> tops;                             // where each part begins

 private:
  void add_head(Text words) {
    tops.push_back(y);
    slip(parent_, {0, y, width_, HEAD}, HEAD_GROUND, 7);
    slip(parent_, {0, y, 4, HEAD}, rgb(0xd99a1c), 2);
    game_.heading(parent_, std::move(words), {11, y, width_ - 20, HEAD}, print(game_, 14), lit(HEAD_INK)).aligned(Across::LEFT);
    y += HEAD + 2;
  }

  // `change`: what stands on the pill at its end, and whether that is good.
  struct Change { std::string words; int sign = 0; };
  struct Stars { int here = 0, most = 0; };            // `most`: in its part, whose values end at one line
  void add_line(Text name, const std::string& value, Stars stars, const Change& change) {
    constexpr float STAR = 11, GAP = 4;
    const float mark = game_.is_small() ? 66 : 58, right = compares_ ? width_ - mark - GAP : width_ - 2;
    const float value_right = stars.most ? right - STAR * float(stars.most) - GAP : right;
    const float value_width = text_width(exact(value), ui_fonts::bold(), 15) + 2;
    Label& words = game_.label(parent_, std::move(name), {8, y, value_right - value_width - 12, LINE}, 15).aligned(Across::LEFT);
    thai_wrap::fit(words, 15, 10, 1);
    game_.heading(parent_, exact(value), {value_right - value_width, y, value_width, LINE}, 15).aligned(Across::RIGHT);
    if (stars.here) {
      const Picture star = pictures::load(rating_stars::SMALL_IMAGE);
      Drawing& row = parent_.add<Drawing>([star, count = stars.here](Canvas& canvas) {
        for (int i = 0; i < count; i++) canvas.picture(star, {-STAR * float(i + 1), 0, STAR, STAR});
      });
      row.position = {right, y + (LINE - STAR) / 2};
    }
    if (change.sign)
      pill(game_, parent_, {width_ - mark, y + 2, mark, LINE - 4}, exact(change.words), gain_ground(change.sign),
          change.sign > 0 ? warm_glass::GOOD_INK : warm_glass::BAD_INK, print(game_, 13), CLEAR);
    y += LINE;
  }

  void add_stats(Text head, bool common) {
    add_head(std::move(head));
    std::vector<const ItemStat*> against;              // each of them answers for one line
    for (const ItemStat& stat : worn_.modifiers) if (stat.common == common) against.push_back(&stat);
    int most = 0;
    for (const ItemStat& stat : piece_.modifiers) if (stat.common == common) most = std::max(most, gear::option_count(stat.tier));
    for (const ItemStat& stat : piece_.modifiers) {
      if (stat.common != common) continue;
      add_line(exact(gear_stat_text::stat_name(name_of(stat.stat))), gear_stat_text::amount(stat), {gear::option_count(stat.tier), most}, change_of(stat, against));
    }
  }

  Change change_of(const ItemStat& stat, std::vector<const ItemStat*>& against) const {
    if (!compares_) return {};
    auto same = std::find_if(against.begin(), against.end(), [&stat](const ItemStat* other) { return other->stat == stat.stat; });
    if (same == against.end()) return {"▲ " + both("New", "ใหม่").shown(), 1};
    const double gap = gear_stat_text::shown_value(stat) - gear_stat_text::shown_value(**same);
    against.erase(same);
    if (std::abs(gap) <= 0.001) return {};
    return {arrow(sign(gap)) + format::with_commas(format::trimmed(std::abs(gap))) + (stat.stat == Stat::REGEN_FLAT ? "" : "%"), sign(gap)};
  }

  void add_potential() {
    add_head(both("Potential + Set", "ศักยภาพ + เซ็ต"));
    const int potential = piece_.potential.value_or(0), gap = potential - worn_.potential.value_or(0);
    add_line("Potential", std::to_string(potential), {}, compares_ && gap ? Change{arrow(gap) + std::to_string(std::abs(gap)), sign(gap)} : Change());
    add_line("Re-Potential", format::fill("%d / %d", piece_.potential_resets, gear::MOST_RESETS), {}, {});
  }

  // Only the highest step that is reached works.
  void add_step(const Value& bonuses, int step, int have) {
    std::vector<std::string> words;
    for (const auto& [stat, value] : bonuses.entries()) words.push_back(gear_stat_text::stat_name(stat) + " +" + format::trimmed(value.real() * 100) + "%");
    const bool reached = have >= step, works = reached && (step == 6 || have < step + 2);
    add_wrapped(parent_, format::fill("(%d/6)  %s", step, text::join(words, ", ")), reached ? lit(rgb(0x299d49)) : Game::INK_MUTED, works, 8);
  }

  void add_wrapped(Node& parent, const std::string& words, Color ink, bool bold, float beside) {
    Label& label = game_.label(parent, exact(words), {beside, y, width_ - 2 * beside, 0}, game_.is_small() ? 16 : 13, ink);
    if (bold) label.set_font(ui_fonts::bold());
    label.wrap = true;
    label.size = {width_ - 2 * beside, label.block()->extent.y};
    y += label.size.y + 2;
  }

  Game& game_;
  Node& parent_;
  const float width_;
  const gear::Definition piece_;
  const bool compares_;
  gear::Definition worn_;
};

// ---- a card ----

enum class Role { ALONE, WORN, HELD };                 // with nothing beside it; the two of a comparison

float width_of(const Game& game, Role role) {
  const bool worn = role == Role::WORN;
  if (game.is_small()) return worn ? SMALL_WORN_WIDTH : SMALL_WIDTH;
  return worn ? WORN_WIDTH : WIDTH;
}

class Card : public Panel {
 public:
  Card(Game& game, const Value& piece, const Value& worn, const GearCard& about, Role role, Power power) : game_(game), about_(about), role_(role) {
    const bool held = role != Role::WORN, small = game.is_small();
    wide_ = width_of(game, role) - 2 * MARGIN;
    style = frame();
    Control& inside = add<Control>();
    add_head(inside, piece);
    if (role == Role::WORN) power.then = -1;
    gear_card::add_power(game, inside, {0, y_, wide_, 38}, power);
    y_ += 44;
    if (held && about.price >= 0) add_price(inside);
    if (!about.uid.empty() && game.profile->loadout_locked) {
      game.heading(inside, "Locked during this run.", {0, y_, wide_, 20}, print(game, 14), warm_glass::BAD_INK).aligned(Across::LEFT);
      y_ += 22;
    }
    if (role == Role::HELD) {
      Facts swap(game, inside, wide_, piece, worn);
      swap.y = y_;
      swap.add_forecast();
      y_ = swap.y;
    }
    if (!small) add_pills(inside);
    list_ = &inside.add<Scroll>();
    list_->bar_width = BAR - 4;
    const Value against = role == Role::HELD ? worn : Value();
    if (small) add_columns(piece, against);
    else add_facts(piece, against);
    list_->content().size = {wide_ + BAR, content_};
    inside.place({MARGIN, MARGIN, wide_, 0});
  }

  float wanted() const { return y_ + content_ + 2 * MARGIN; }

  void set_height(float height) {
    const float room = height - y_ - 2 * MARGIN;
    list_->place({0, y_, wide_ + BAR, room});        // its bar runs in the margin
    list_->bar = content_ > room + 1 ? Scroll::ALWAYS : Scroll::NEVER;
    hidden_ = std::max(0.0f, content_ - room);
    size = {wide_ + 2 * MARGIN, height};
    least = size;
    light(0);
  }

  bool scroll(float by) {
    if (hidden_ <= 0) return false;
    const float to = maths::clamp(std::round(list_->offset().y + by), 0.0f, hidden_);
    list_->set_offset({0, to});
    light(to);
    return true;
  }

 private:
  BoxStyle frame() const {
    const bool held = role_ == Role::HELD || about_.price >= 0;
    BoxStyle style = BoxStyle::flat(role_ == Role::WORN ? rgb(0xf6f1e8) : rgb(0xfffdf9), 18);
    style.border = held ? GOLD : rgb(0xe2d8c4);
    style.border_width = held ? 3 : 2;
    style.shadow = rgb(0x2a1d10, 0.42);
    style.shadow_size = held ? 26 : 18;
    style.shadow_offset = {0, 8};
    return style;
  }

  Text caption() const {
    if (role_ == Role::WORN) return both("● Equipped", "● ใส่อยู่");
    if (about_.price >= 0) return both("● On market", "● ในตลาด");
    return role_ == Role::HELD ? both("● Selected", "● ที่เลือก") : Text();
  }

  void add_head(Node& card, const Value& piece) {
    constexpr float PLATE = 62, LEFT = 72;
    const std::string& tier = piece["tier"].text();
    const Color tone = rarity_ui::color(tier);
    Panel& plate = slip(card, {0, 0, PLATE, PLATE}, tone.lighter(0.8), 14, tone, 2.5f);
    gear_picture(game_, plate, piece, {7, 6, 48, 48});
    float y = 6;
    if (const Text words = caption(); !words.empty()) {
      const bool gold = role_ != Role::WORN;
      const Rect at = game_.is_small() ? Rect(LEFT, -3, 106, 21) : Rect(LEFT, -1, 86, 19);
      pill(game_, card, at, words, gold ? rgb(0xffe3a0) : rgb(0xe3ded4), gold ? rgb(0x7a4f0a) : Game::INK_MUTED, print(game_, 12), CLEAR);
      y = 17;
    }
    const std::string name = format::fill("%s +%d", english(gear::look_name(piece)).shown(), piece["level"].whole());
    Label& title = game_.heading(card, exact(name), {LEFT, y, wide_ - LEFT, 28}, 22, tone).aligned(Across::LEFT);
    thai_wrap::fit(title, 22, 13, 1);
    const std::string slot = english(text::first_upper(piece["slot"].text())).shown();
    game_.label(card, exact(locale::translate(text::upper(tier)) + " · " + slot), {LEFT, y + 27, wide_ - LEFT, 19}, print(game_, 14), Game::INK_MUTED).aligned(Across::LEFT);
    y_ = 70;
  }

  void add_price(Node& card) {
    game_.label(card, both("Price", "ราคา"), {10, y_, 60, 26}, print(game_, 14), Game::INK_MUTED).aligned(Across::LEFT);
    game_.picture(card, "assets/ui/imagegen_v0769/currency/cash.png", {62, y_, 26, 26});
    game_.heading(card, fill(exact("%s %s"), format::grouped(about_.price), Text("Cash")), {94, y_, 120, 26}, 17).aligned(Across::LEFT);
    if (about_.ends > 0) game_.label(card, exact(market_rules::time_left(about_.ends)), {wide_ - 130, y_, 124, 26}, print(game_, 13), Game::INK_MUTED).aligned(Across::RIGHT);
    y_ += 31;
  }

  void add_facts(const Value& piece, const Value& worn) {
    Facts facts(game_, list_->content(), wide_, piece, worn);
    facts.add_all();
    tops_ = facts.tops;
    content_ = facts.y;
  }

  void add_columns(const Value& piece, const Value& worn) {
    const float left = std::round((wide_ - COLUMNS_APART) * (worn.empty() ? 0.5f : 0.56f));  // the first one also says what changes
    Facts stats(game_, list_->content(), left, piece, worn);
    stats.add_stats();
    Control& beside = list_->content().add<Control>();
    beside.position = {left + COLUMNS_APART, 0};
    Facts others(game_, beside, wide_ - left - COLUMNS_APART, piece, worn);
    others.add_potential_and_set();
    content_ = std::max(stats.y, others.y);
  }

  // They say where in the list one reads.
  void add_pills(Node& card) {
    const std::pair<Text, float> parts[] = {{both("Common", "พื้นฐาน"), 0.3f}, {both("Fixed", "ตายตัว"), 0.24f}, {both("Potential + Set", "ศักยภาพ + เซ็ต"), 0.46f}};
    float x = 0;
    for (const auto& [words, share] : parts) {
      const float wide = (wide_ - 8) * share;
      pills_.push_back(&pill(game_, card, {x, y_, wide, 20}, words, rgb(0xf3ede2), Game::INK_MUTED, 12, CLEAR));
      x += wide + 4;
    }
    y_ += 26;
  }

  void light(float offset) {
    if (pills_.empty()) return;
    size_t here = 0;
    for (size_t i = 0; i < tops_.size(); i++) if (tops_[i] <= offset + 8) here = i;
    if (offset > 0 && offset >= hidden_ - 2) here = tops_.size() - 1;
    for (size_t i = 0; i < pills_.size(); i++) {
      Panel& ground = static_cast<Panel&>(*pills_[i]->parent());
      BoxStyle style = paper::slip(i == here ? rgb(0xfff0c4) : rgb(0xf3ede2), 10, i == here ? GOLD : CLEAR, i == here ? 1.5f : 0);
      ground.style = style;
      pills_[i]->ink = i == here ? rgb(0x7a4f0a) : warm_glass::TIP_MUTED;
    }
  }

  Game& game_;
  const GearCard about_;
  const Role role_;
  float wide_ = 0, y_ = 0, content_ = 0, hidden_ = 0;
  Scroll* list_ = nullptr;
  std::vector<float> tops_;
  std::vector<Label*> pills_;
};

// One card, or two of the same height: what is worn on the left, the piece itself on the right.
class Cards : public Control {
 public:
  Cards(Game& game, const Value& piece, const Value& worn, const GearCard& about, Power power, float highest) {
    ByDay light;                                       // cards at the pointer are bright in every theme
    scale = Vec2(Pages::UI_SCALE, Pages::UI_SCALE);    // and as large as the page they lie on
    if (!worn.empty()) cards_.push_back(&add<Card>(game, worn, Value(), GearCard{.uid = about.uid}, Role::WORN, power));
    cards_.push_back(&add<Card>(game, piece, worn, about, worn.empty() ? Role::ALONE : Role::HELD, power));
    float height = 0;
    for (Card* card : cards_) height = std::max(height, card->wanted());
    height = std::min(height, highest);
    float x = 0;
    for (Card* card : cards_) {
      card->set_height(height);
      card->position = {x, 0};
      x += card->size.x + APART;
    }
    least = {x - APART, height};
  }

  bool scroll(float by) {
    bool any = false;
    for (Card* card : cards_) any = card->scroll(by) || any;
    return any;
  }

 private:
  std::vector<Card*> cards_;
};

class Shows : public Behaviour {
 public:
  Shows(Game& game, Value piece, GearCard about) : game_(game), piece_(std::move(piece)), about_(std::move(about)) {}

 protected:
  std::optional<std::string> tip_text(Vec2) const override { return locale::translate(gear::look_name(piece_)); }

  Own<Control> build_tip() override {
    if (!power_) power_ = power(game_, piece_, about_.uid);
    if (!compares()) power_->then = -1;
    const bool by_finger = control().in_tree() && control().tree().finger_reads();  // which has no wheel, so all must be there
    auto cards = make<Cards>(game_, piece_, compared_with(), about_, *power_, by_finger ? HIGHEST_READ : HIGHEST);
    shown_ = *cards;
    return cards;
  }

  bool input(const InputEvent& event) override {
    return event.kind == InputEvent::WHEEL && shown_ && shown_->scroll(-event.wheel * WHEEL_STEP);
  }

 private:
  bool compares() const { return about_.traded || !about_.uid.empty(); }

  Value compared_with() const {
    if (!compares()) return {};
    const std::string& slot = piece_["slot"].text();
    return game_.profile->shared_gear()[slot].text() == about_.uid ? Value() : worn_in(game_, slot);
  }

  Game& game_;
  const Value piece_;
  const GearCard about_;
  std::optional<Power> power_;                         // worked out for the first card: a page of tiles asks for none
  Handle<Cards> shown_;
};

}  // namespace

void attach(Game& game, Control& tile, const Value& piece, const GearCard& about) {
  tile.attach<Shows>(game, piece, about);
  chat_link::attach(game, tile, fill(exact("%s +%d"), locale::translate(gear::look_name(piece)), piece["level"].whole()), rarity_ui::color(piece["tier"].text()));
}

Value worn_in(const Game& game, const std::string& slot) {
  return game.profile->state["gear"][game.profile->shared_gear()[slot].text()];
}

Power power(Game& game, const Value& piece, const std::string& uid) {
  constexpr const char* OFFERED = "__offered";
  const std::string hero = game.hero_id;
  if (!game.content["heroes"].has(hero)) return {};
  PlayerProfile& profile = *game.profile;
  Power found{combat_power::hero(profile, game.content, hero, game.data)};
  const std::string worn = profile.shared_gear()[piece["slot"].text()].text();
  if (!uid.empty() && uid == worn) return found;
  if (!uid.empty()) {
    found.then = combat_power::preview_gear(profile, game.content, hero, uid, game.data);
    return found;
  }
  const Value before = profile.state;                  // somebody else's piece: only for this sum it lies in the stash
  profile.state.set("gear", OFFERED, piece);
  found.then = combat_power::preview_gear(profile, game.content, hero, OFFERED, game.data);
  profile.state = before;
  return found;
}

Panel& add_power(Game& game, Node& parent, Rect at, Power power) {
  constexpr float EDGE = 10, GAP = 6;
  constexpr int LARGEST = 20, SMALLEST = 12;
  const float key_wide = game.is_small() ? 112 : 92;
  const bool compares = power.then >= 0;
  const int64_t gap = compares ? power.then - power.now : 0;
  const int change = sign(double(gap));
  Panel& row = slip(parent, at, change ? gain_ground(change) : rgb(0xf0e9dc), 12);
  Label& key = game.label(row, compares ? both("CP if equipped", "CP ถ้าใส่") : both("CP now", "CP ตอนนี้"), {EDGE, 0, key_wide, at.height}, 14, Game::INK_MUTED).aligned(Across::LEFT);
  thai_wrap::fit(key, print(game, 14), 10, 1);

  // From the right: what changes, the new power, and the old one smaller before it.
  struct Piece { const char* name; std::string words; int smaller; Color ink; };
  std::vector<Piece> pieces;
  if (change) pieces.push_back({"PowerChange", std::string(arrow(change)) + " " + format::grouped(std::abs(gap)), 4, gain_ink(change)});
  pieces.push_back({"Power", power.now < 0 ? "-" : format::grouped(compares ? power.then : power.now), 0, Game::INK});
  if (compares) pieces.push_back({"PowerBefore", format::grouped(power.now) + " →", 5, Game::INK_MUTED});
  auto width = [](const Piece& piece, int size) { return text_width(exact(piece.words), ui_fonts::bold(), size - piece.smaller) + 2 + GAP; };
  int size = LARGEST;
  for (; size > SMALLEST; size--) {
    float all = 0;
    for (const Piece& piece : pieces) all += width(piece, size);
    if (all <= at.width - 2 * EDGE - key_wide) break;
  }
  float right = at.width - EDGE;
  for (const Piece& piece : pieces) {
    const float wide = width(piece, size);
    named(piece.name, game.heading(row, exact(piece.words), {right - wide, 0, wide, at.height}, size - piece.smaller, piece.ink).aligned(Across::RIGHT));
    right -= wide;
  }
  return row;
}

float add_facts(Game& game, Node& parent, float width, const Value& piece, const Value& worn) {
  Facts facts(game, parent, width, piece, worn);
  facts.add_forecast();
  facts.add_all();
  return facts.y;
}

float add_set(Game& game, Node& parent, float width, const std::string& set, int worn) {
  Facts facts(game, parent, width, Value(), Value());
  facts.add_set(set, worn);
  return facts.y;
}

}  // namespace gear_card
