/*
 * Shows what came out of a round of fusions, a page of cards at a time. open() builds a Results
 * page, whose begin() makes the cards and buttons and starts one timeline; pose() draws any moment
 * of it and lay_out() ends it, by itself or by a skip. From then on cards may be turned: opened()
 * handles each one, and check() calls complete() once all are open and no celebration runs, which
 * frees the ways on. Those ways are free functions that work on copies and a Handle, and
 * game.gacha_animating keeps a second page from opening meanwhile.
 */
#include "game/gacha/combine_results.h"
#include <algorithm>
#include <cmath>
#include <map>
#include "base/maths.h"
#include "base/text.h"
#include "engine/canvas/canvas.h"
#include "engine/tree/tween.h"
#include "game/gacha/celebration.h"
#include "game/gacha/claim_button.h"
#include "game/gacha/combine_page.h"
#include "game/gacha/combine_stages.h"
#include "game/gacha/flipbook.h"
#include "game/gacha/gate.h"
#include "game/gacha/reveal_card.h"
#include "game/gacha/reveal_page.h"
#include "game/gacha/skip_button.h"
#include "game/goods/framed_card.h"
#include "game/goods/gear_tile.h"
#include "game/goods/hero_card.h"
#include "game/goods/monster_card.h"
#include "game/goods/names.h"
#include "game/hub/game.h"
#include "game/look/light.h"
#include "game/look/means.h"
#include "game/look/motion.h"
#include "game/look/paper.h"
#include "game/online/transactions.h"
#include "game/rules/fusion_picks.h"
#include "game/rules/fusion_rules.h"
#include "game/rules/gear.h"
#include "game/rules/monster_cards.h"
#include "game/rules/player_profile.h"
#include "game/rules/tiers.h"
#include "game/settings/user_settings.h"
#include "game/sound/game_audio.h"

namespace combine_results {
namespace {

using fusion_rules::FUSE;
// The number of all results decides the size, not the number on this page: up to 10 are shown
// large on one page, more are shown small, 27 to a page. So 28 results make a page of 27 and a
// page of 1.
constexpr size_t MOST_LARGE = 10, MOST_SMALL = 27;
// These are places on the page. LAST_AT is used twice, by "Open all" and by "Auto Fuse", of which
// one is visible at a time.
constexpr Rect TABLE{18, 74, 1064, 488}, BACK_AT{642, 576, 190, 54}, LAST_AT{842, 576, 240, 54};
constexpr Vec2 SKIP_AT{18, 576}, CLAIM_AT{290, 576}, HEART{532, 214};  // of the gate, on the table
constexpr int OVER_CARDS = 3;

// A guaranteed result counts as won even if its success flag is not set.
bool won(const Value& result) { return result["success"].flag() || result["guaranteed"].flag(); }

// ---- where this leads to ----

struct Source { std::string mode, tier, stage; };

// Without a monster the stage stays empty, and left_over() then does not narrow the pool.
Source source_of(const Value& result) {
  const std::string& monster = result["monster_id"].text();
  return {result["mode"].text(), result["source_tier"].text(), monster.empty() ? "" : monster_cards::stage_of(monster)};
}

combine_page::Look look_of(const Source& from) { return {.mode = from.mode, .tier = from.tier, .stage = from.stage}; }

Value left_over(const Game& game, const Source& from) {
  const Value pool = fusion_rules::available(*game.profile, game.content, from.mode, from.tier);
  return from.stage.empty() ? pool : combine_stages::in_stage(pool, from.stage);
}

// Upgraded gear is touched only when there is nothing else.
Value next_pick(const Game& game, const Source& from) {
  // Plain things are used only if they are enough for a whole fusion: with three of them left the
  // choice is made from auto_pool instead, not from the three plus one more.
  const Value left = left_over(game, from), plain = fusion_picks::pick_pool(game.profile->state, from.mode, left);
  return fusion_rules::pick_max(plain.size() >= FUSE ? plain : fusion_picks::auto_pool(from.mode, left), from.mode);
}

// ---- which cards are new ----

std::string key_of(const Value& result) {
  // The tier is part of the key, so the same hero in a higher tier is another card. Gear has
  // neither monster nor hero, gets an empty key and is thus never marked as new.
  const std::string monster = result["monster_id"].text(), hero = result["hero_id"].text();
  return monster.empty() && hero.empty() ? "" : result["mode"].text() + ":" + monster + hero + ":" + result["tier_id"].text();
}

// Those that the player had none of before. Cards that wait to be claimed are no part of what he has.
std::vector<std::string> new_cards(const Game& game, const Value& results) {
  // For each card, come is how many of these results the profile holds already, and have is how
  // many it holds now. With two come and two held he had none before, so it is new; with two come
  // and three held he had one.
  struct Card { int64_t come = 0, have = 0; };
  std::map<std::string, Card> cards;
  for (const Value& result : results.items()) {
    const std::string key = key_of(result), &tier = result["tier_id"].text();
    if (!won(result) || key.empty()) continue;
    Card& card = cards[key];
    // A result with a receipt_id adds 0. If it is the only copy, come is 0, and the card is new
    // only while have is 0 too.
    card.come += !result.has("receipt_id");
    // The count is taken from the profile as it is now and is the same for every copy of a card,
    // so writing it again does no harm.
    card.have = result["mode"].text() == "monsters" ? monster_cards::count(game.profile->state, result["monster_id"].text(), tier) : game.profile->card_count(result["hero_id"].text(), tier);
  }
  std::vector<std::string> found;
  for (const auto& [key, card] : cards) if (card.have <= card.come) found.push_back(key);
  return found;
}

// Each result falls into one group, and won is asked before returned. Groups of zero are left out,
// so three won and one lost read "Success 3  ·  Failed 1".
Text summary(const Value& results) {
  int good = 0, returned = 0, lost = 0;
  for (const Value& result : results.items()) (won(result) ? good : result["returned"].flag() ? returned : lost)++;
  std::vector<std::string> parts;
  if (good) parts.push_back(fill(both("Success %d", "สำเร็จ %d"), good).shown());
  if (returned) parts.push_back(fill(both("Returned %d", "ได้คืน %d"), returned).shown());
  if (lost) parts.push_back(fill(both("Failed %d", "ไม่สำเร็จ %d"), lost).shown());
  return exact(text::join(parts, "  ·  "));
}

// ---- the page ----

class Results : public Control {
 public:
  Results(Game& game, Panel& body, const Value& results, size_t first);
  void begin();
  void say(const Text& words) { hint_->text = words; }
  bool closed() const { return !complete_; }     // a card is still to be turned, or has its moment

 private:
  bool small() const { return results_.size() > MOST_LARGE; }
  Rect place_of(size_t which) const;
  Picture face_of(const Value& result);
  Text name_of(const Value& result) const;
  void add_card(size_t which, bool is_new);
  void add_caption(const RevealCard& card, const Value& result);
  void add_plain_name(Control& under, const Value& result);
  void add_buttons();
  void pose(double time);
  void lay_out();
  void open_all();
  void opened(size_t which);
  void check();
  void complete();
  void lead_on() { claim_button::lead_on(*this, LAST_AT, claim_, again_, back_); }
  Value results_here() const;
  void light_up();

  Game& game_;
  Panel& body_;
  // Kept whole because small() goes by its size, new_cards() counts copies across pages, and
  // "Next" hands it on.
  const Value results_;                          // all of them, also of other pages
  // The order of these two matters: count_ is computed from first_, and members are initialised as
  // they are declared. first_ must lie within the results, which open() checks.
  const size_t first_, count_;
  const Source source_;
  Gate* gate_ = nullptr;
  Drawing* flash_ = nullptr;
  std::vector<PictureArea*> backs_;
  // cards_ and captions_ run side by side: index i in both belongs to results_[first_ + i].
  std::vector<RevealCard*> cards_;
  std::vector<Control*> captions_;
  Celebration* celebration_ = nullptr;
  Label* hint_ = nullptr;
  Button *back_ = nullptr, *all_ = nullptr, *again_ = nullptr, *claim_ = nullptr;
  // Both go from false to true once. dealt_ stops the timeline from posing cards that already lie
  // on the table, and complete_ lets the ways on work.
  bool dealt_ = false, complete_ = false;
};

// ---- the ways on. Signed in they run again with the server's answer, so they keep nothing of the page. ----

// False while the server is asked, and when it could not be saved.
bool tell_seen(Game& game, const Handle<Results>& page) {
  // The mark is set before the request goes out and stays while it is waited for. It comes off as
  // soon as nothing is pending, whether that ended well or not. Only a real failure is told to the
  // player, and only if the page still exists.
  if (game.profile->online && game.modal) game.modal->marks.set(Transactions::PAGE_WAITS, true);
  const bool done = fusion_rules::acknowledge(*game.profile), saving = reveal_page::waiting(game, "fusion_rules.acknowledge");
  if (!saving && game.modal) game.modal->marks.erase(Transactions::PAGE_WAITS);
  if (!done && !saving && page) page->say("Could not save. Your results are safe; try again.");
  return done;
}

// An empty Handle does not stop this, since the page may be gone when it runs again. The flag is
// cleared only after the results are acknowledged; until then the page stays as it is.
void go_back(Game& game, const Source& from, const Handle<Results>& page) {
  if (page && page->closed()) return;
  if (!tell_seen(game, page)) return;
  game.gacha_animating = false;
  combine_page::open(game, look_of(from));
}

// The lock and the stock are looked at again here, because the button was set up when the page was
// completed. The pick is made after the acknowledgement, from the profile as it is by then.
void combine_more(Game& game, const Source& from, const Handle<Results>& page) {
  if ((page && page->closed()) || game.profile->loadout_locked || left_over(game, from).size() < FUSE) return;
  if (!tell_seen(game, page)) return;
  game.gacha_animating = false;
  combine_page::Look look = look_of(from);
  look.selected = next_pick(game, from);
  combine_page::confirm(game, look);
}

// ---- cards ----

Results::Results(Game& game, Panel& body, const Value& results, size_t first)
    : game_(game), body_(body), results_(results), first_(first), count_(std::min(results.size() - first, results.size() > MOST_LARGE ? MOST_SMALL : MOST_LARGE)), source_(source_of(results[first])) {
  place({Vec2(), body.size});
  // The gate is a child of the body, not of this page, so things on it are measured from the
  // corner of TABLE while cards are measured from that of the page. Hence the TABLE.place() added
  // or taken off further down.
  gate_ = &body.add<Gate>(TABLE, HEART, 1.1f);
  flash_ = &gate_->add<Drawing>([](Canvas& canvas) { canvas.glow(HEART, 700, rgb(0xfff0c8, 0.8), rgb(0xffc890, 0)); });
  flash_->blend = Blend::ADD;
  flash_->visible = false;
  hint_ = &named("FusionHint", game.heading(body, Text(), {300, 18, 560, 42}, 19, Game::INK_MUTED)).aligned(Across::CENTRE);
}

// Seven large cards make rows of 5 and 2. The second row is 196 + 121 = 317 wide and both rows are
// 228 + 181 + 24 = 433 high, so around the middle (550, 318) its corner is (391.5, 101.5). Card 6
// has column 1 and row 1 and stands at (587.5, 329.5).
Rect Results::place_of(size_t which) const {
  constexpr float CAPTION = 24;
  // A single card is larger, also when it is the last page of many. The 140 is half of its 256 and
  // the 24 for the caption.
  if (count_ == 1) return {TABLE.middle() - Vec2(85, 140), {171, 256}};
  const Vec2 card = small() ? Vec2(83, 124) : Vec2(121, 181), apart = small() ? Vec2(112, 156) : Vec2(196, 228);
  // Full pages fit the table of 1064 by 488: nine small columns take 979 and three rows 460, five
  // large columns take 905 and two rows 433.
  const size_t columns = small() ? 9 : 5, rows = (count_ + columns - 1) / columns, row = which / columns;
  const size_t in_row = std::min(columns, count_ - row * columns);  // each row stands in the middle, however short it is
  const float high = apart.y * float(rows - 1) + card.y + CAPTION, wide = apart.x * float(in_row - 1) + card.x;
  const Vec2 corner = TABLE.middle() - Vec2(wide, high) / 2;
  return {corner + apart * Vec2(which % columns, row), card};
}

Picture Results::face_of(const Value& result) {
  const std::string& tier = result["tier_id"].text();
  const float wide = place_of(0).width;
  if (result.has("monster_id")) return monster_card::picture(result["monster_id"].text(), tier, tiers::place(tier) >= tiers::place("sr") ? 264 : wide);
  if (result.has("hero_id")) return hero_card::picture(game_, result["hero_id"].text(), tier, wide);
  static constexpr Vec2 SHEET{256, 384};
  // The sheet is 256 wide but a small card only 83, about a third. Writing of 36 comes out near 12
  // there, where 23 would be near 7, so on a small screen the picture gives up room to the text.
  const bool larger = game_.is_small() && count_ > 1;
  return framed_card::print(*this, SHEET, [this, &result, &tier, larger](Node& sheet) {
    const Value& piece = result["item"];
    PictureArea& frame = framed_card::add(game_, sheet, tier, english(text::first_upper(piece["slot"].text())), {Vec2(), SHEET});
    gear_picture(game_, frame, piece, larger ? Rect(53, 54, 150, 150) : Rect(38, 62, 180, 180));
    game_.heading(frame, fill(exact("+%d"), piece["level"].whole()), {0, larger ? 216.0f : 236.0f, SHEET.x, 34}, larger ? 38 : 30, rgb(0x252d39)).aligned(Across::CENTRE);
    const size_t options = piece["options"].size();
    game_.heading(frame, options == 1 ? both("1 Option", "1 ออปชัน") : fill("%d Options", options), {0, larger ? 262.0f : 270.0f, SHEET.x, 30}, larger ? 36 : 23, rgb(0x3a4452)).aligned(Across::CENTRE);
  });
}

Text Results::name_of(const Value& result) const {
  if (result.has("monster_id")) return monster_card::name(result["monster_id"].text());
  if (result.has("hero_id")) return names::hero(game_, result["hero_id"].text());
  return fill(exact("%s +%d"), english(gear::look_name(result["item"])), result["item"]["level"].whole());
}

// Light runs over a closed back, and a few points of it twinkle.
Material shimmer() {
  // way runs from 0 to 1 across the card on a slant. The band moves from -0.3 to 1.3 in about
  // three seconds and fades out within 0.09, so it is off the card at both ends and its jump back
  // is not seen. Of the 26 by 26 cells about 1.5 in 100 are chosen, some ten points.
  return Material::of("card_shimmer", "", R"(
    float way = (uv.x + 0.55 * uv.y) / 1.55, band = 1.0 - smoothstep(0.0, 0.09, abs(way - (fract(time * 0.32) * 1.6 - 0.3)));
    vec2 cell = floor(uv * 26.0);
    float chosen = step(0.985, fract(sin(dot(cell, vec2(12.9898, 78.233))) * 43758.5453)), beat = 0.5 + 0.5 * sin(4.0 * time + 30.0 * uv.x);
    vec3 shown = mix(color.rgb, vec3(1.0, 0.97, 0.88), 0.55 * band);
    return vec4(mix(shown, vec3(1.0), 0.35 * chosen * beat), color.a);)");
}

// Called in order of which, since the card is pushed to the end of cards_ and opened() finds it
// again by that index.
void Results::add_card(size_t which, bool is_new) {
  const Value& result = results_[first_ + which];
  const std::string& hero = result["hero_id"].text();
  RevealCard& card = named("FusionReveal_" + std::to_string(which), add<RevealCard>(place_of(which), result["tier_id"].text(), face_of(result), hero));
  card.visible = false;
  card.revealed.connect([this, which] { opened(which); });
  if (card.tier == "ur" && !hero.empty()) CardShow::warm_up(hero);
  cards_.push_back(&card);
  add_caption(card, result);
  if (!is_new) return;
  Vec2 size = small() ? Vec2(38, 19) : Vec2(50, 24);
  float above = 10;
  if (game_.is_small()) {
    size = {54, 25};
    above = small() ? 3 : 10;                    // there a name stands closely above it
  }
  // It hangs on the caption, so it stays hidden until the card is turned and does not give the
  // result away; add_caption() must therefore come first. The caption starts at the lower edge of
  // the card, so minus the card's height is its upper edge, and the mark sticks out 8 to the
  // right.
  Label& mark = pill(game_, *captions_.back(), {card.size.x - size.x + 8, -card.size.y - above, size.x, size.y}, "NEW", rgb(0xe8453c), WHITE, game_.print(small() ? 12 : 15), WHITE);
  mark.parent()->name = "FusionNew";
}

void Results::add_caption(const RevealCard& card, const Value& result) {
  const bool good = won(result);
  Text words = good ? Text("SUCCESS") : Text("Failed");
  if (result["guaranteed"].flag()) words = "GUARANTEED";
  if (!good && result["returned"].flag()) words = "Returned";
  const int size = game_.print(small() ? 12 : 14);
  const float wide = std::max(52.0f, text_width(words, font(), size) + (game_.is_small() ? 14 : 26)), high = float(std::max(22, size + 6));
  const bool on_card = result.has("hero_id") && !small();  // larger, by hero_card::write_name
  const bool named_below = game_.is_small() && count_ > 1 && !on_card;  // then this covers the name on the card, which nobody can read there
  Control& under = add<Control>();
  // A strip without height along the lower edge of the card: positive y lies below the card,
  // negative y on it.
  under.place({card.position + Vec2(0, card.size.y), {card.size.x, 0}});
  under.z = OVER_CARDS;
  under.visible = false;
  // With a name below, the pill moves up onto the card: at a height of 22 it starts at -24 and
  // ends 2 above the edge. Otherwise it hangs 3 under it.
  pill(game_, under, {(card.size.x - wide) / 2, named_below ? -high - 2 : 3, wide, high}, words, good ? rgb(0xffe08a) : rgb(0x2d1d4e, 0.75), good ? rgb(0x5a3b08) : WHITE, size, CLEAR);
  if (named_below) add_plain_name(under, result);
  captions_.push_back(&under);
}

void Results::add_plain_name(Control& under, const Value& result) {
  const std::string& monster = result["monster_id"].text();
  const Text words = !monster.empty() ? monster_card::short_name(monster) : result.has("item") ? english(text::first_upper(result["item"]["slot"].text())) : name_of(result);
  // Wider than the card, yet less than the step from one to the next, 112 or 196, so that
  // neighbouring names do not run into each other.
  const float wide = small() ? 110 : 180;
  Label& name = named("FusionName", game_.heading(under, words, {(under.size.x - wide) / 2, 1, wide, 26}, game_.print(small() ? 12 : 20), WHITE)).aligned(Across::CENTRE);
  name.outline_width = 3;
  name.outline = rgb(0x2d1d4e);
}

void Results::add_buttons() {
  const bool more = first_ + count_ < results_.size();
  const Handle<Results> page(*this);
  // "Next" acknowledges nothing; that is left to the ways out. It must clear the flag first, or
  // open() would return at once.
  back_ = &named("FusionBack", more ? game_.button(*this, "Next", BACK_AT, [&game = game_, all = results_, next = first_ + count_, page] {
                                        if (page && page->closed()) return;
                                        game.gacha_animating = false;
                                        open(game, all, next);
                                      })
                                    : as(Means::BACK, game_.button(*this, "Back", BACK_AT, [&game = game_, from = source_, page] { go_back(game, from, page); })));
  again_ = &named("FusionRevealAction", game_.button(*this, "Auto Fuse", LAST_AT, [&game = game_, from = source_, page] { combine_more(game, from, page); }, 22));
  again_->icon = pictures::load("assets/ui/imagegen_v0769/base/fusion.png");
  again_->icon_width = 32;
  again_->visible = false;
  all_ = &named("FusionOpenAll", game_.button(*this, "Open all", LAST_AT, {}, 22));
  all_->pressed.connect([this] { open_all(); });
  // lay_out() frees "Open all", and complete() frees this one.
  back_->disabled = all_->disabled = true;
}

// ---- out of the gate: four backs go in, white, and the results come out ----

constexpr double GATHERED = 1.0, WHITE_AT = 1.15, FLASHES = 0.15, DEALS = 1.2, FLIES = 0.28, CALM = 0.35, LONGEST = 0.9;  // seconds
// Up to seven cards follow each other by 0.12 seconds. From eight on they share 0.9 seconds, so 27
// cards come about 0.033 apart and the deal does not grow longer.
double apart(size_t cards) { return std::min(0.12, LONGEST / double(cards)); }
double share_of(double time, double from, double seconds) { return std::clamp((time - from) / seconds, 0.0, 1.0); }

void Results::begin() {
  constexpr Vec2 BACK{140, 197};
  celebration_ = &named("FusionCelebration", game_.modal->add<Celebration>(game_));
  celebration_->finished.connect([this] { check(); });
  // Asked for all results, not only those of this page, as copies on other pages are in the
  // profile's count too.
  const std::vector<std::string> fresh = new_cards(game_, results_);
  for (size_t i = 0; i < count_; i++) {
    const Value& result = results_[first_ + i];
    add_card(i, won(result) && std::count(fresh.begin(), fresh.end(), key_of(result)));
  }
  add_buttons();
  for (int i = 0; i < int(FUSE); i++) {
    PictureArea& back = gate_->add<PictureArea>(pictures::load("assets/gems/v080/card_back.png"), Canvas::STRETCH);
    back.place({Vec2(), BACK});
    back.pivot = BACK / 2;
    backs_.push_back(&back);
  }
  if (game_.sfx) game_.sfx->play("fusion");
  pose(0);
  // The last card has landed and the gate is calm by then. Four cards take 1.2 + 4 * 0.12 + 0.35 =
  // 2.03 seconds, and the last of them lands at 1.84.
  const double seconds = DEALS + apart(count_) * double(count_) + std::max(FLIES, CALM);
  Tween dealing = tween(*this);
  // The value runs as fast as the clock, so pose() gets plain seconds.
  dealing.value(0, seconds, seconds, [this](double time) { if (!dealt_) pose(time); }).call([this] { lay_out(); });
  // Skipping poses the last moment and lays the cards out itself.
  skip_button::attach(game_, body_, SKIP_AT, std::move(dealing), [this, seconds] {
    pose(seconds);
    lay_out();
  });
}

// Everything is set from time alone and nothing is carried over from the call before, which is why
// a skip can jump straight to the end.
void Results::pose(double time) {
  const double gathered = eased(Ease::CUBIC_BOTH, share_of(time, 0, GATHERED)), calm = share_of(time, DEALS, CALM);
  for (size_t i = 0; i < backs_.size(); i++) {
    PictureArea& back = *backs_[i];
    const double side = double(i) - 1.5;
    // side is -1.5, -0.5, 0.5 and 1.5, so the backs start at x 178, 414, 650 and 886, the outer
    // two 26 lower than the inner ones.
    const Vec2 from{TABLE.width / 2 + 236 * side, TABLE.height / 2 + 26 * std::abs(side)};
    back.position = from.mix(HEART, gathered) - back.pivot;
    back.rotation = side * 0.18 * (1 - gathered) + maths::TURN * gathered;
    back.scale = Vec2(1, 1) * (1 - 0.72 * gathered);
    back.tint = WHITE.alpha(1 - share_of(time, GATHERED - 0.12, 0.15));
    back.visible = time < WHITE_AT;
  }
  gate_->spin(time < DEALS ? share_of(time, 0.2, WHITE_AT - 0.2) : 1 - eased(Ease::QUAD_OUT, calm));
  gate_->dim(calm);                              // then the cards are the bright things
  flash_->visible = time >= WHITE_AT && time < WHITE_AT + FLASHES;
  flash_->tint = WHITE.alpha(1 - share_of(time, WHITE_AT, FLASHES));
  for (size_t i = 0; i < cards_.size(); i++) {
    RevealCard& card = *cards_[i];
    const double out = share_of(time, DEALS + apart(count_) * double(i), FLIES), there = eased(Ease::CUBIC_OUT, out);
    card.visible = out > 0;
    card.tint = WHITE.alpha(std::min(1.0, out * 4));
    // The shift is measured from the card's own place: at first it puts the middle of the card on
    // the heart of the gate, and at the end it is zero.
    card.shift = (TABLE.place() + HEART - card.rect().middle()) * (1 - there);
    card.scale = Vec2(1, 1) * (0.4 + 0.6 * there);
  }
}

void Results::lay_out() {
  constexpr double SEEN = 0.3;                   // seconds in which they lie face down, for who skips all of it
  // Both the end of the timeline and a skip come here; only the first call does the work.
  if (std::exchange(dealt_, true)) return;
  for (RevealCard* card : cards_) {
    card->ready_to_open = true;
    card->art().material = shimmer();
  }
  all_->disabled = false;
  all_->take_focus();
  if (game_.settings->auto_skip) after(*this, SEEN, [this] { open_all(); });
  body_.find<CheckBox>(skip_button::ALWAYS)->toggled.connect(*this, [this](bool always) { if (always) all_->press(); });
}

// ---- turning them ----

void Results::open_all() {
  // Disabled at once, which also tells check() not to give it the focus again.
  all_->disabled = true;
  RevealCard::reveal_in_turn(cards_, std::min(0.05, LONGEST / double(count_)));
}

void Results::opened(size_t which) {
  const Value& result = results_[first_ + which];
  RevealCard& card = *cards_[which];
  // A card of tier "ur" keeps the material it has by now.
  if (card.tier != "ur") card.art().material = Material();
  if (result.has("monster_id")) monster_card::add_name(game_, card.art(), result["monster_id"].text());
  if (result.has("hero_id")) hero_card::write_name(game_, card.art(), result["hero_id"].text());
  captions_[which]->visible = true;
  // Queued before the check() below, so that the last card's moment can hold back the end of the
  // page.
  celebration_->enqueue(card, name_of(result));
  const bool good = won(result), rare = tiers::place(card.tier) >= tiers::place("rare");
  if (game_.sfx) game_.sfx->play(!good ? "fusion_miss" : rare ? "reveal_rare" : "reveal");
  if (good) {
    // The burst is 2.2 times as high as the card and 16:9 in shape: for a large card of 181 about
    // 398 high and 708 wide.
    const Vec2 reach = Vec2(16.0 / 9, 1) * (2.2 * card.size.y);
    Flipbook& burst = gate_->add<Flipbook>(flipbook::BURST, Flipbook::ONCE);  // behind all cards: whoever was won is to be seen
    burst.place({card.rect().middle() - TABLE.place() - reach / 2, reach});
    burst.play();
  }
  check();
}

// Asked after each card and after each celebration, as either may be the last to end. complete_ is
// set in the same step, so complete() runs once.
void Results::check() {
  const bool all = std::all_of(cards_.begin(), cards_.end(), [](const RevealCard* card) { return card->opened(); });
  if (!all && !all_->disabled && !celebration_->busy()) all_->take_focus();  // an open card does nothing with Enter
  if (all && !celebration_->busy() && !std::exchange(complete_, true)) complete();
}

void Results::complete() {
  // Whether it was guaranteed is read from the first result and holds for the whole page.
  const bool more = first_ + count_ < results_.size(), sure = results_[first_]["guaranteed"].flag();
  const size_t left = left_over(game_, source_).size(), next = next_pick(game_, source_).size();
  // While pages are left the flag stays set, and "Next" clears it.
  if (!more) game_.gacha_animating = false;      // every way out does what "Back" does
  all_->visible = false;
  again_->visible = true;
  again_->disabled = more || sure || game_.profile->loadout_locked || left < FUSE;
  if (more || sure) again_->text = "Opened";
  else if (source_.mode == "monsters" && next >= FUSE) again_->text = fill(both("Fuse %d more", "ผสมต่ออีก %d ใบ"), next);
  back_->disabled = false;
  // The callback may come when the page is gone, so it goes through a Handle. Once claimed, the
  // button is hidden and lead_on() is asked again for the buttons that remain.
  claim_ = claim_button::add(game_, *this, CLAIM_AT, results_here(), [self = Handle(*this)] {
    if (!self) return;
    self->claim_->visible = false;
    self->lead_on();
  });
  lead_on();
  say(summary(results_here()));
  light_up();
}

// Claiming and the summary concern this page only, while results_ holds all of them.
Value Results::results_here() const {
  Value here = Value::list();
  for (size_t i = 0; i < count_; i++) here.push(results_[first_ + i]);
  return here;
}

// What has succeeded stands in light, all else steps back a little.
void Results::light_up() {
  constexpr double RISES = 0.4;
  for (size_t i = 0; i < count_; i++) {
    const RevealCard& card = *cards_[i];
    if (!won(results_[first_ + i])) {
      card.art().tint = Color(0.84, 0.82, 0.9);
      continue;
    }
    const float reach = card.size.y * 1.1f;
    // A square around the middle of the card, in the gate's own measure; for a large card it is
    // about 398 wide. Being on the gate, the rays lie behind the cards.
    const Rect room = Rect(card.rect().middle() - TABLE.place() - Vec2(reach, reach), Vec2(reach, reach) * 2);
    ColorArea& rays = sunlight(*gate_, room, Vec2(reach, reach), rgb(0xffe3a0, 0.8), {.count = 16, .reach = reach, .width = 0.5f});
    // With motion off the rays simply stand there; otherwise they start unseen and fade in.
    if (!motion::on()) continue;
    rays.tint.a = 0;
    tween(rays).fade(rays, 1, RISES);
  }
}

}  // namespace

void open(Game& game, const Value& results, size_t first) {
  // The second test also guards results[first], which is read here and in the constructor.
  if (game.gacha_animating || first >= results.size()) return;
  Panel& body = named("FusionResults", game.open_modal("COMBINE / REVEAL", 650, 1100));
  game.gacha_animating = true;
  flipbook::warm_up();
  Results& page = body.add<Results>(game, body, results, first);
  // Set before the page begins, so that leaving by this way does the same as "Back", also on a
  // page that shows "Next". go_back() refuses it until the page is complete.
  game.result_exit = [&game, from = source_of(results[first]), page = Handle<Results>(page)] { go_back(game, from, page); };
  page.begin();
}

}  // namespace combine_results
