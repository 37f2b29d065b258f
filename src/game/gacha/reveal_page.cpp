/*
 * Plays the opening of a pack, lays the rewards out as closed cards, and offers claiming, rolling
 * again or leaving once all were seen. open_pending shows the same page with a trembling pack
 * while the server is asked; open then finds the mark on that page and goes on from there without
 * waking the pack again. From open_pack the way leads to lay_out, then through each card's
 * `revealed` to check, and at last to complete. game.gacha_animating is true from the start of
 * either page until complete.
 */
#include "game/gacha/reveal_page.h"
#include <cmath>
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "engine/tree/tween.h"
#include "game/gacha/card_pack.h"
#include "game/gacha/celebration.h"
#include "game/gacha/claim_button.h"
#include "game/gacha/draw_frame.h"
#include "game/gacha/draw_page.h"
#include "game/gacha/flipbook.h"
#include "game/gacha/reveal_card.h"
#include "game/gacha/skip_button.h"
#include "game/goods/amounts.h"
#include "game/goods/announce_popup.h"
#include "game/goods/hero_card.h"
#include "game/goods/names.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/light.h"
#include "game/look/means.h"
#include "game/look/motion.h"
#include "game/look/painted_window.h"
#include "game/look/paper.h"
#include "game/look/ui_backdrop.h"
#include "game/online/online_client.h"
#include "game/online/transactions.h"
#include "game/rules/card_rewards.h"
#include "game/rules/player_profile.h"
#include "game/rules/tiers.h"
#include "game/settings/user_settings.h"
#include "game/sound/game_audio.h"
#include "game/start/web_extra.h"

namespace reveal_page {
namespace {

constexpr const char* SKIPPED = "gacha_pending_skip";  // mark of the page that waits
// The row of buttons ends where the table does: 802 + 220 = 18 + 1004 = 1022. LAST_AT holds Open
// all first, and later the larger roll, or Back if there is no rolling.
constexpr Rect TABLE{18, 74, 1004, 482}, BACK_AT{492, 572, 150, 54}, ONE_AT{652, 572, 140, 54}, LAST_AT{802, 572, 220, 54};
constexpr Vec2 SKIP_AT{18, 572}, CLAIM_AT{205, 572}, LARGE_CARD{162, 243};
constexpr int OVER_CARDS = 3;                   // captions: the cards' own light lies beneath

// ---- what the page is made of, also while it waits ----

struct Ground { Panel *body, *table; };

Ground open_ground(Game& game, bool gems) {
  Panel& body = named("CardsReceived", game.open_modal(gems ? Text("GEM") : Text("CARDS RECEIVED"), 644, 1040));
  flipbook::warm_up();
  const std::string pays = gems ? "pick_axes" : "tickets";
  amount_chip(game, body, {776, 18, 126, 42}, pays, game.profile->state[pays].whole());
  Panel& table = body.add<Panel>();
  table.place(TABLE);
  table.clips = true;
  table.clip_radius = 20;
  painted_window(table, {Vec2(), TABLE.size()}, ui_backdrop::gacha_path(), {0.5, 0.1}, {.radius = 20, .colour = 1.2f}).tint = rgb(0x8f78c8);
  return {&body, &table};
}

struct Opening { CardPack* pack; MachineLight* light; };

// The light is added before the pack and so lies beneath it. The larger pack is 450 high on a
// table of 482, which leaves 16 above and below.
Opening add_pack(Panel& table, size_t count, bool rare) {
  const Vec2 size = count > 1 ? Vec2(300, 450) : Vec2(250, 375), heart = table.size / 2;
  MachineLight& light = table.add<MachineLight>(table.size, rare);
  return {&table.add<CardPack>(Rect(heart - size / 2, size), rare), &light};
}

// The machine wakes, and the pack begins to move.
void wake(Game& game, Tween& opening, const Opening& at) {
  if (game.sfx) game.sfx->play("draw");
  // These steps are only appended to the caller's tween. The light is captured by value, as `at`
  // belongs to the caller and may be gone when they run.
  opening.value(0, 1, 0.35, [light = at.light](double share) { light->strength = share; })
      .turn(*at.pack, -0.035, 0.2).turn(*at.pack, 0.025, 0.16).turn(*at.pack, 0, 0.12);
}

bool is_rare(const Value& reward) { return tiers::place(reward["tier_id"].text()) >= tiers::place("rare"); }

// ---- the cards on the table ----

class Table : public Control {
 public:
  // It covers the whole body, so its cards and captions are placed in body coordinates and are not
  // clipped by the table panel, unlike the pack and the light.
  Table(Game& game, const Reveal& reveal, const Ground& ground) : game_(game), reveal_(reveal), ground_(ground) {
    name = "RevealTable";
    place({Vec2(), ground.body->size});
  }
  void open_pack(bool begun);                   // `begun`: it lay there already while the server was asked

 protected:
  void enter() override;

 private:
  bool gems() const { return !reveal_.gems.empty(); }
  bool rolls() const { return bool(reveal_.again); }
  Text name_of(const Value& reward) const;
  Picture face_of(size_t which) const;
  Rect place_of(size_t which) const;
  void add_card(size_t which);
  Control& add_caption(size_t which);
  Control& add_way_to_claim(Rect at, const Text& words, const std::string& receipt);
  void add_buttons();
  void add_hint();
  void lay_out();
  void open_all();
  void check();
  void complete();
  void claimed();
  void lead_on() { claim_button::lead_on(*this, LAST_AT, claim_, ten_, back_); }
  void light_up_best();

  Game& game_;
  // A copy, because the callbacks below use it long after open has returned.
  const Reveal reveal_;
  const Ground ground_;
  // cards_, captions_ and reveal_.rewards share one index: the caption at i belongs to the card
  // and the reward at i.
  std::vector<RevealCard*> cards_;
  std::vector<Control*> captions_;
  Celebration* celebration_ = nullptr;
  Control* hint_ = nullptr;
  Button *back_ = nullptr, *one_ = nullptr, *ten_ = nullptr, *open_all_ = nullptr, *claim_ = nullptr;
  bool complete_ = false;
};

void Table::enter() {
  if (celebration_) return;
  // Has to exist before the cards, which add_card connects to it. The captions follow the cards
  // because they are placed by them.
  celebration_ = &game_.modal->add<Celebration>(game_, gems() ? Cutscene::LOTUS : Cutscene::ORB);
  celebration_->finished.connect([this] { check(); });
  for (size_t i = 0; i < reveal_.rewards.size(); i++) add_card(i);
  for (size_t i = 0; i < cards_.size(); i++) captions_.push_back(&add_caption(i));
  add_buttons();
}

Text Table::name_of(const Value& reward) const {
  if (gems()) return english(reward["display_name"].text());
  return names::hero(game_, reward["hero_id"].text());
}

Picture Table::face_of(size_t which) const {
  if (gems()) return which < reveal_.gems.size() ? reveal_.gems[which] : Picture();
  const Value& reward = reveal_.rewards[which];
  return hero_card::picture(game_, reward["hero_id"].text(), reward["tier_id"].text(), reveal_.rewards.size() == 1 ? LARGE_CARD.x : RevealCard::SIZE.x);
}

// Five in a row; fewer stand in the middle.
Rect Table::place_of(size_t which) const {
  constexpr size_t IN_ROW = 5;
  constexpr Vec2 FIRST{62, 119}, APART{192, 211};
  // With seven cards the second row holds two, so it starts (5 - 2) / 2 = 1.5 places in: card 5
  // lies at x = 62 + 1.5 * 192 = 350, y = 119 + 211 = 330. A single row is moved down by half a
  // step, to y = 224.5.
  const size_t all = reveal_.rewards.size(), row = which / IN_ROW, in_row = std::min(IN_ROW, all - row * IN_ROW);
  if (all == 1) return {(size - LARGE_CARD) / 2 - Vec2(0, 18), LARGE_CARD};
  const Vec2 aside(double(IN_ROW - in_row) / 2, all > IN_ROW ? 0.0 : 0.5);
  return {FIRST + APART * (Vec2(which % IN_ROW, row) + aside), RevealCard::SIZE};
}

void Table::add_card(size_t which) {
  const Value& reward = reveal_.rewards[which];
  const std::string& hero = reward["hero_id"].text();
  RevealCard& card = named("RevealCard_" + std::to_string(which), add<RevealCard>(place_of(which), reward["tier_id"].text(), face_of(which), hero));
  card.visible = false;
  // Connected ahead of check, which asks whether the celebration is busy: the last card has to be
  // queued before that, or the page could complete without waiting for its celebration.
  card.revealed.connect([this, &card, name = name_of(reward)] { celebration_->enqueue(card, name); });
  card.revealed.connect([this] { check(); });
  if (!hero.empty()) card.revealed.connect([this, &card, hero] { hero_card::write_name(game_, card.art(), hero); });
  card.revealed.connect([this, rare = is_rare(reward)] { if (game_.sfx) game_.sfx->play(rare ? "reveal_rare" : "reveal"); });
  if (card.precious()) celebration_->get_ready();
  if (card.tier == "ur" && !hero.empty()) CardShow::warm_up(hero);
  cards_.push_back(&card);
}

Control& Table::add_caption(size_t which) {
  const Value& reward = reveal_.rewards[which];
  // Read from the profile each time, not from the reward. So the same call gives "Pending" before
  // a claim and the number of cards after it.
  const bool waits = !card_rewards::find(game_.profile->state, reward["receipt_id"].text()).empty();
  Text words = waits ? Text("Pending") : fill(exact("x%d"), game_.profile->card_count(reward["hero_id"].text(), reward["tier_id"].text()));
  if (gems()) words = reward["duplicate"].flag() ? fill(exact("+%d"), reward["fragments"].whole()) : Text("Collected");
  const Rect card = cards_[which]->rect();
  const int size = game_.print(14);
  const float wide = std::max(52.0f, text_width(words, font(), size) + 26);
  const Rect at{card.middle().x - wide / 2, card.bottom() + 3, wide, float(size) + 8};
  Control& caption = waits ? add_way_to_claim(at, words, reward["receipt_id"].text()) : *pill(game_, *this, at, words, rgb(0x2d1d4e, 0.75), WHITE, size, CLEAR).above<Control>();
  caption.z = OVER_CARDS;
  caption.visible = false;
  return caption;
}

// A rare card is the player's only when they claim it, and not for ever: its caption leads to where it waits.
Control& Table::add_way_to_claim(Rect at, const Text& words, const std::string& receipt) {
  // The page may be gone by the time of the press, hence the handle. Until all cards were seen the
  // press does nothing.
  auto go = [self = Handle(*this), receipt] { if (self && self->complete_) places::open(self->game_, "rewards", dict_of("receipt", receipt)); };
  Button& way = named("RevealClaim", game_.button(*this, words, at, go, game_.print(14)));
  warm_glass::color_button(way, paper::slip(rgb(0xffe08a), at.height / 2, CLEAR, 0));
  for (Look look : ALL_LOOKS) way.set_ink(look, rgb(0x5a3b08));  // it is yellow in every theme
  way.titled(both("Claim it in Rewards", "รับได้ที่หน้ารางวัล"));
  return way;
}

void Table::add_buttons() {
  const std::string pays = gems() ? "pick_axes" : "tickets";
  const int most = gems() ? int(MOST) : draw_page::most(game_);
  back_ = &named(BACK, as(Means::BACK, game_.button(*this, "Back", BACK_AT, reveal_.back)));
  open_all_ = &named(OPEN_ALL, game_.button(*this, "Open all", LAST_AT, {}, 22));
  open_all_->pressed.connect([this] { open_all(); });
  back_->disabled = open_all_->disabled = true;
  if (!rolls()) return;
  // `pays` may be captured by reference since `roll` is used in this function only. The inner
  // action lives on with the button, so it holds its own copies.
  auto roll = [this, &pays](Rect at, int count, int size) {
    Button& button = draw_frame::roll_button(game_, *this, at, count, pays, false, [again = reveal_.again, count] { return again(count); }, size);
    // The name follows the place, not the count: the larger roll is called GachaRoll10 whatever
    // `most` gives.
    return &named("GachaRoll" + std::to_string(at == ONE_AT ? 1 : 10), button);
  };
  one_ = roll(ONE_AT, 1, 24);
  ten_ = roll(LAST_AT, most, 28);
  // Open all still stands in the same place; complete swaps them.
  ten_->visible = false;
}

// Until somebody has done it.
void Table::add_hint() {
  if (game_.settings->pulled_a_card) return;
  const Text words = both("Pull a card to open it", "ลากการ์ดเพื่อเปิด");
  const float wide = text_width(words, font(), 17) + 44;
  hint_ = pill(game_, *this, {(size.x - wide) / 2, TABLE.y + 8, wide, 30}, words, rgb(0x2d1d4e, 0.75), WHITE, 17, CLEAR).above<Control>();
  // Opening with a key or with Open all does not emit `pulled`, so the hint stays. The settings
  // are saved at the first pull only.
  for (RevealCard* card : cards_) card->pulled.connect([this] {
    hint_->visible = false;
    if (std::exchange(game_.settings->pulled_a_card, true)) return;
    game_.settings->save();
  });
}

// ---- from the pack to the cards ----

void Table::open_pack(bool begun) {
  bool rare = false;
  for (const Value& reward : reveal_.rewards.items()) rare = rare || is_rare(reward);
  const Opening at = add_pack(*ground_.table, cards_.size(), rare);
  Tween opening = tween(*this);
  // The pack on the waiting page was already awake, so this one starts in full light instead of
  // waking a second time.
  if (begun) at.light->strength = 1;
  else wake(game_, opening, at);
  opening.call([this] { if (game_.sfx) game_.sfx->play("pack_tear"); })
      .value(0, 1, 0.65, [at](double share) { at.pack->tear = share; }, Ease::CUBIC_OUT)
      .value(1, rare ? 1.6 : 1, 0.28, [at](double strength) { at.light->strength = strength; })
      .value(0, 1, 0.6, [at](double share) { at.pack->rise = share; }, Ease::CUBIC_OUT)
      .fade(*at.pack, 0, 0.35)
      .call([this, at] {
        at.pack->visible = false;
        // A tween of its own, so the light fades while the cards are being laid out.
        tween(*at.light).value(at.light->strength, 0, 0.55, [at](double strength) { at.light->strength = strength; });
        lay_out();
      });
  // The button takes over the tween. Its action sets at once what the chain would have led to,
  // pack and light gone, and then lays out the cards just the same.
  skip_button::attach(game_, *ground_.body, SKIP_AT, std::move(opening), [this, at] {
    at.pack->visible = at.light->visible = false;
    at.light->strength = 0;
    lay_out();
  });
}

void Table::lay_out() {
  constexpr double SEEN = 0.3;                  // seconds in which they lie face down, for who skips all of it
  std::vector<Item*> dealt;
  for (RevealCard* card : cards_) {
    card->visible = card->ready_to_open = true;
    dealt.push_back(card);
  }
  motion::one_by_one(dealt);
  open_all_->disabled = false;
  open_all_->take_focus();
  if (game_.settings->auto_skip) after(*this, SEEN, [this] { open_all(); });
  else add_hint();
  ground_.body->find<CheckBox>(skip_button::ALWAYS)->toggled.connect(*this, [this](bool always) { if (always) open_all_->press(); });
}

void Table::open_all() {
  // Disabled first, so that check no longer hands it the focus while the cards open. Ten closed
  // cards start within 9 * 0.05 = 0.45 seconds.
  open_all_->disabled = true;
  RevealCard::reveal_in_turn(cards_, 0.05);
}

// ---- when all was seen ----

void Table::check() {
  bool all = true;
  for (size_t i = 0; i < cards_.size(); i++) {
    captions_[i]->visible = cards_[i]->opened();
    all = all && cards_[i]->opened();
  }
  if (!all && !open_all_->disabled && !celebration_->busy()) open_all_->take_focus();  // an open card does nothing with Enter
  // Runs after each opened card and each time the celebration finishes, as either may be the last
  // to come. The exchange lets complete run once only.
  if (all && !celebration_->busy() && !std::exchange(complete_, true)) complete();
}

void Table::complete() {
  game_.gacha_animating = false;
  open_all_->visible = false;
  if (hint_) hint_->visible = false;
  back_->disabled = false;
  claim_ = claim_button::add(game_, *this, CLAIM_AT, reveal_.rewards, [self = Handle(*this)] { if (self) self->claimed(); });
  if (!rolls()) {
    back_->place(LAST_AT);
  } else {
    const int64_t axes = game_.profile->state["pick_axes"].whole();
    // The smaller is taken in 64 bits, so a huge number of axes cannot overflow the int.
    const int possible = gems() ? int(std::min<int64_t>(axes, MOST)) : draw_page::most(game_);
    one_->disabled = possible < 1;
    // For gems the larger roll needs the full MOST; for heroes it is open as soon as one card can
    // be rolled.
    ten_->disabled = possible < (gems() ? int(MOST) : 1);
    ten_->visible = true;
  }
  lead_on();
  light_up_best();
}

void Table::claimed() {
  claim_->visible = false;
  for (size_t i = 0; i < captions_.size(); i++) {
    // Captions do not follow the profile by themselves, so each one with a receipt is built anew.
    // add_caption returns it hidden, but its card has long been open, so it is shown at once.
    if (!reveal_.rewards[i].has("receipt_id")) continue;
    captions_[i]->remove();
    captions_[i] = &add_caption(i);
    captions_[i]->visible = true;
  }
  lead_on();
}

// The best of them stand in light, the plainest step back a little.
void Table::light_up_best() {
  constexpr double RISES = 0.5;
  for (const RevealCard* card : cards_) {
    if (card->tier == "common") card->art().tint = Color(0.9, 0.88, 0.94);
    const bool ur = card->tier == "ur";
    if (!ur && card->tier != "ssr") continue;
    // Cards are placed in the body, the rays in the table panel. The first of ten cards has its
    // middle at (122, 209), which is (104, 135) on the table.
    const Vec2 heart = card->rect().middle() - TABLE.place();
    ColorArea& rays = sunlight(*ground_.table, {Vec2(), TABLE.size()}, heart, ur ? rgb(0xffc6ee, 0.8) : rgb(0xffc860, 0.6), {ur ? 22.0f : 16.0f, ur ? 460.0f : 240.0f, 0.5f, ur ? 0.5f : 0});
    if (!motion::on()) continue;
    rays.tint.a = 0;
    tween(rays).fade(rays, 1, RISES);
  }
}

}  // namespace

void open(Game& game, const Reveal& reveal) {
  // Both marks are read before open_ground, which opens a new modal; afterwards game.modal would
  // no longer be the page that waited.
  const bool gems = !reveal.gems.empty(), begun = !gems && preroll(game), skips = begun && game.modal->marks.has(SKIPPED);
  const Ground ground = open_ground(game, gems);
  game.result_exit = reveal.back;
  game.gacha_animating = true;
  web_extra::soon(web_extra::FILMS);
  if (!gems) announce_popup::rare_drops(game, reveal.rewards, reveal.source);
  Table& table = ground.body->add<Table>(game, reveal, ground);
  table.open_pack(begun);
  // Whoever skipped while waiting has this pack skipped too. The button is there only after
  // open_pack, and is pressed at the end of the frame.
  if (skips) at_frame_end(table, [body = ground.body] { if (Button* skip = body->find<Button>(skip_button::NAME)) skip->press(); });
}

void open_pending(Game& game, int count) {
  constexpr double TREMBLES = 0.22, LONG = 3600;  // seconds each way; longer than any answer takes
  const Ground ground = open_ground(game, false);
  // By this mark preroll, and through it open, recognises the waiting page.
  game.modal->marks.set(Transactions::PAGE_WAITS, true);
  game.gacha_animating = true;
  // The buttons stand where Table will put its own, but have no action yet.
  named(BACK, as(Means::BACK, game.button(*ground.body, "Back", BACK_AT, {}))).disabled = true;
  draw_frame::roll_button(game, *ground.body, ONE_AT, 1, "tickets", false, {}, 24);
  named(OPEN_ALL, game.button(*ground.body, "Open all", LAST_AT, {}, 22)).disabled = true;

  // What was won is not known yet, so the pack shows itself as not rare.
  const Opening at = add_pack(*ground.table, size_t(count), false);
  Tween opening = tween(*at.pack);
  wake(game, opening, at);
  // The value runs from 0 to 3600 in as many seconds, so `time` is in seconds: 0.22 for a swing to
  // one side and back, 0.44 for both sides. It begins at sin(0) = 0, where wake left the pack, so
  // nothing jumps.
  opening.value(0, LONG, LONG, [at](double time) { at.pack->rotation = 0.015 * std::sin(maths::PI * time / TREMBLES); });
  // There are no cards to lay out yet. Skipping only stills the pack and leaves a mark for open.
  skip_button::attach(game, *ground.body, SKIP_AT, std::move(opening), [at, modal = Handle<Control>(game.modal)] {
    at.pack->rotation = 0;
    if (modal) modal->marks.set(SKIPPED, true);
  });
}

bool preroll(const Game& game) { return game.modal && game.modal->marks.has(Transactions::PAGE_WAITS); }

bool waiting(const Game& game, std::string_view operation) {
  // Without a connection nothing can be under way. Otherwise the answer is yes only if the request
  // now running is this very operation.
  if (!game.profile->online || !game.online_client) return false;
  const Transactions& presses = game.online_client->transactions();
  return presses.busy() && presses.asked() == operation;
}

}  // namespace reveal_page
