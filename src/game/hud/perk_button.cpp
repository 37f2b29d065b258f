/*
 * Shows the kills on a button that flames up once a perk is due, and a board of cards from which
 * one perk is taken. The kills, the offer and whether the board is open live in game.gains.perks;
 * both controls compare them in update with what they last showed. A press calls perks::open, the
 * board then finds open set and builds its cards, and a card hands its place in the offer to
 * perks::choose. The first value of each Two is for an ordinary window, the second for a small
 * one.
 */
#include "game/hud/perk_button.h"
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "game/fight/gains/run_gains.h"
#include "game/hud/hud_room.h"
#include "game/look/light.h"
#include "game/look/motion.h"
#include "game/look/warm_glass.h"

namespace {

constexpr Vec2 BUTTON{107, 42};
constexpr Rect CALL{-1, 50, 109, 24};                  // a number that burns doesn't say that it can be pressed
// On a small window it leaves the clock and the buttons above it free, and its cards are lower.
constexpr hud_room::Two<Rect> BOARD{{250, 118, 780, 430}, {250, 116, 780, 304}}, FOLD{{726, 14, 40, 40}, {714, 5, 60, 60}};
struct Card { float top, high; Rect art; float name, words, words_high; };
// An ordinary card ends at 82 + 330 = 412 on a board 430 high, a small one at 68 + 226 = 294 of
// 304. The picture stays in the middle of a card 230 wide: 60 + 110 + 60, or 87 + 56 + 87.
constexpr hud_room::Two<Card> CARD{{82, 330, {60, 37, 110, 150}, 194, 226, 56}, {68, 226, {87, 34, 56, 76}, 112, 141, 82}};
constexpr float CARD_WIDE = 230;
constexpr hud_room::Two<int> PRINT{13, 16};            // the smallest

// Three layers of five tongues, the middle one tallest.
void draw_flames(Canvas& canvas, Rect at, bool bright, double clock) {
  struct Layer { Color color; float base, high[5], wide; };
  constexpr Layer LAYERS[] = {{rgb(0xff7a4d), 96, {18, 22, 28, 22, 18}, 27}, {rgb(0xffb547), 70, {12, 16, 18, 16, 12}, 20}, {rgb(0xfff1b0), 44, {7, 9, 10, 9, 7}, 13}};
  constexpr int CURVE = 13;
  // Everything up to the pop is measured in a space of 96 by 30, which this transform stretches to
  // the given place.
  canvas.push(Transform::of(at.place(), 0, at.size() / Vec2(96, 30)));
  for (const Layer& layer : LAYERS) {
    for (int i = 0; i < 5; i++) {
      // Spreads the tongues evenly around the middle at 48. In the outermost layer the first
      // stands at 48 - 96 * 2 / 5.4, about 12.4, and the last at about 83.6.
      const float x = 48 + layer.base * (float(i) - 2) / 5.4f, w = layer.wide / 2;
      // When bright, a tongue moves between 0.86 and 1.14 of its height, and 1.9 * i shifts the
      // phase so that neighbours don't rise and fall together.
      const float h = layer.high[i] * float(bright ? 1 + 0.14 * std::sin(9 * clock + 1.9 * i) : 1);
      Vec2 shape[2 * CURVE];
      auto curve = [&shape](int from, Vec2 a, Vec2 b, Vec2 c, Vec2 d) {
        for (int k = 0; k < CURVE; k++) {
          const double t = k / double(CURVE - 1), u = 1 - t;
          shape[from + k] = a * (u * u * u) + b * (3 * u * u * t) + c * (3 * u * t * t) + d * (t * t * t);
        }
      };
      // Two cubic curves of 13 points each make the outline, up the left side and down the right.
      // The second has to start where the first ends, at the tip, which leans to the right by a
      // quarter of w.
      curve(0, {x - w, 31}, {x - w * 1.15f, 31 - h * 0.5f}, {x - w * 0.1f, 31 - h * 0.6f}, {x + w * 0.25f, 31 - h});
      curve(CURVE, {x + w * 0.25f, 31 - h}, {x + w * 0.5f, 31 - h * 0.6f}, {x + w * 1.15f, 31 - h * 0.5f}, {x + w, 31});
      canvas.polygon(shape, layer.color.alpha(bright ? 1 : 0.85));
    }
  }
  canvas.pop();
}

// What kind of perk it is, and how long it lasts.
Text kind_of(const Perk& perk) {
  switch (perk.effect) {
    case Perk::ELITES:
    case Perk::BOSS: return both("Mission", "ภารกิจ");
    // The cast cuts off any fraction, so 7.5 seconds are told as 7.
    case Perk::BUFF: return fill(both("Buff %ds", "บัฟ %d วิ"), int(perk.seconds));
    case Perk::HEAL: return fill(both("Heal %ds", "ฟื้นฟู %d วิ"), int(perk.seconds));
    case Perk::STORE_CARD: return both("Instant", "ทันที");
  }
  return {};
}

}  // namespace

PerkButton::PerkButton(Game& game, const HudColours& colours) : game_(game), colours_(colours) {
  name = "PerkHud";
  size = BUTTON;
  // The fire is added before the panel and the button so that it lies behind them, and it draws
  // nothing unless a perk is ready.
  fire_ = &add<Drawing>([this](Canvas& canvas) {
    const bool ready = perks::ready(game_);
    if (ready) canvas.box(hud_look::box(Color(1, 0.45, 0.1, 0.35), Color(1, 0.72, 0.2, 0.95), 4, 28, {Color(1, 0.4, 0.05, 0.75), 16}), {-7, -7, 121, 56});
    if (ready) draw_flames(canvas, {0, -24, 107, 33}, true, clock_);
  });
  hud_look::panel(*this, {-2, -2, 111, 46}, hud_look::box(colours.card, CLEAR, 0, 23, {colours.shadow.alpha(0.3), 8, 3}));
  button_ = &named("PerkSlot", add<Button>());
  button_->place({Vec2(), BUTTON});
  button_->pressed.connect([&game] { perks::open(game); });
  warm_glass::color_button(*button_, hud_look::box(colours.card, colours.rim, 2, 21));
  hud_look::panel(*button_, {2, 2, 40, 38}, hud_look::box(colours.fill, CLEAR, 0, Corners(19, 0, 0, 19)));
  game.picture(*button_, perks::button_art().empty() ? "assets/ui/run_hud/skull.png" : perks::button_art(), {8, 7, 28, 28});
  count_ = &named("PerkCount", game.heading(*button_, Text(), {46, 0, 57, 42}, 22, colours.text)).aligned(Across::CENTRE);
  call_ = &named("PerkCall", hud_look::button(game, *this, both("Choose a bonus", "เลือกโบนัส"), CALL, [&game] { perks::open(game); }, 13));
  warm_glass::color_button(*call_, hud_look::box(colours.card, CLEAR, 0, 12, {colours.shadow.alpha(0.3), 8, 3}));
  // Hidden until update finds perks enabled, which relies on update running for a hidden control
  // too.
  visible = false;
}

void PerkButton::update(double seconds) {
  visible = perks::enabled(game_);
  if (!visible) return;
  const bool ready = perks::ready(game_);
  call_->visible = ready;
  // The text, ink, tip and disabled state are renewed only when the count has moved. As shown_
  // starts at -1, even a first count of 0 is written; the exchange has already stored the new
  // count when the lines below read shown_.
  if (std::exchange(shown_, game_.gains.perks.kills) != game_.gains.perks.kills) {
    count_->text = exact(format::grouped(shown_));
    count_->ink = ready ? rgb(0xc9771f) : colours_.text;
    hud_look::fit(*count_, 22, 12);
    button_->disabled = !ready;
    const Text kills = fill("Kills %s / %s", format::grouped(shown_), format::grouped(perks::kills_needed()));
    const Text now = both("Press to choose one of three bonuses", "กดเพื่อเลือกโบนัส 1 ใน 3 อย่าง"),
        later = both("When it is full, you choose one of three bonuses", "ครบแล้วเลือกโบนัสได้ 1 ใน 3 อย่าง");
    button_->tip = fill(exact("%s\n%s"), kills, ready ? now : later);
    fire_->redraw();
  }
  if (!ready) return;
  // The clock stands still while no perk is ready, so flames and pulse go on from where they
  // stopped.
  clock_ += seconds;
  const bool first = !field_cards::can_draw(game_);      // one thing calls at a time: a card that can be paid goes before
  // The strength swings between 0.6 and 1, about once in 0.8 seconds. While a field card can be
  // drawn it is held down to between 0.36 and 0.6.
  fire_->tint = WHITE.alpha((0.6 + 0.4 * std::abs(std::sin(4 * clock_))) * (first ? 1 : 0.6));
  fire_->redraw();
}

// ---- the choice ----

PerkChoice::PerkChoice(Game& game, const HudColours& colours) : game_(game), colours_(colours) {
  name = "PerkPick";
  place(BOARD[game]);
  z = 3;                                               // above what stands along the upper edge
  visible = false;
}

void PerkChoice::update(double) {
  if (!perks::enabled(game_)) perks::close(game_);
  // Read after the close above, so that perks being switched off can fold the board in the same
  // update.
  const bool open = game_.gains.perks.open;
  // Stepping aside only hides the board. open_ stays as it is, so the cards are kept and the
  // spring isn't played again when the board comes back. open_ still holds the state of the last
  // update here.
  visible = open && !steps_.now(game_, open_);
  // The cards are made once, when the board opens, and removed when it closes. An offer that
  // changes while the board stays open isn't drawn until it is opened again.
  if (std::exchange(open_, open) == open) return;
  remove_children();
  if (open) build();
}

void PerkChoice::build() {
  Panel& board = hud_look::panel(*this, bounds(),
      hud_look::box(colours_.dark ? rgb(0x232a30) : rgb(0xf7f6f2), colours_.dark ? rgb(0x4b5761) : WHITE, 3, 26,
      {BLACK.alpha(colours_.dark ? 0.4 : 0.28), 18, 6}));
  board.pointer = Pointer::STOP;
  // On a small window the cards begin at 68 instead of 82. Raised by 9, the second line ends at 41
  // + 22 = 63 and stays clear of them.
  const float lift = game_.hud.room.small ? 9 : 0;
  game_.heading(board, exact("Killcount Challenge"), {60, 14 - lift, size.x - 120, 38}, 28, colours_.body_ink).aligned(Across::CENTRE);
  game_.label(board, fill(both("Every %s kills", "ทุก %s คิล"), format::grouped(perks::kills_needed())), {60, 50 - lift, size.x - 120, 22}, PRINT[game_] + 1, colours_.body_muted).aligned(Across::CENTRE);
  Button& fold = named("PerkPickClose", hud_look::button(game_, board, exact("×"), FOLD[game_], [&game = game_] { perks::close(game); }, 20));
  fold.titled(both("Fold away (pick later)", "พับไว้ก่อน (ยังไม่เลือก)"));
  for (size_t i = 0; i < game_.gains.perks.offer.size(); i++) add_card(board, i);
  motion::spring(*this);
}

void PerkChoice::add_card(Node& board, size_t place) {
  const Card& look = CARD[game_];
  const bool small = game_.hud.room.small;
  const size_t count = game_.gains.perks.offer.size();
  const Perk& perk = *game_.gains.perks.offer[place];
  const Color tone = perk.color, ink = colours_.dark ? tone.lighter(0.3) : tone.darker(0.22);
  // Centres the row, with 25 between cards and none after the last. Three cards on a board 780
  // wide give (780 - 765 + 25) / 2 = 20, so they stand at 20, 275 and 530, and the last ends at
  // 760.
  const float left = (size.x - (CARD_WIDE + 25) * float(count) + 25) / 2;
  Button& card = named("PerkCard" + std::to_string(place), hud_look::button(game_, board, Text(), {left + (CARD_WIDE + 25) * float(place), look.top, CARD_WIDE, look.high}, [this, place] {
    // The lambda is made before the card it belongs to, so it finds the card by name when a choice
    // is refused. The name must therefore stay the same as the one given above.
    if (!perks::choose(game_, place)) hud_look::refuse(game_, *find<Control>("PerkCard" + std::to_string(place)));
  }));
  warm_glass::color_button(card, hud_look::box(colours_.card, tone, 4, 20, {tone.alpha(0.45), 12}), 0.06, 0.04);
  // The values are captured by copy because the drawing runs later, when the locals of this method
  // are gone.
  card.add<Drawing>([tone, middle = look.art.middle(), far = look.art.height * 0.7f](Canvas& canvas) {
    soft_dot(canvas, middle, {far + 4, far + 4}, tone.alpha(0.28));
    // Eighteen rays stand 20 degrees apart, each 0.2 radians or about 11 degrees wide, which
    // leaves gaps between them. They are clear in the middle and strongest at the rim.
    for (int i = 0; i < 18; i++) {
      const double angle = maths::TURN * i / 18;
      const Vec2 ray[] = {middle, middle + Vec2::at_angle(angle - 0.1, far), middle + Vec2::at_angle(angle + 0.1, far)};
      const Color fade[] = {tone.alpha(0), tone.alpha(0.16), tone.alpha(0.16)};
      canvas.polygon(ray, fade);
    }
  });
  Panel& kind = named("PerkKind", hud_look::panel(card, {65, 2, 100, 26}, hud_look::box(tone, CLEAR, 0, Corners(4, 4, 12, 12))));
  hud_look::fit(game_.heading(kind, kind_of(perk), {2, 0, 96, 26}, PRINT[game_], WHITE).aligned(Across::CENTRE), PRINT[game_], 9);
  hud_look::panel(card, look.art.grown(3), hud_look::box(colours_.dark ? tone.mix(rgb(0x232a30), 0.72) : WHITE, CLEAR, 0, 8, {BLACK.alpha(0.25), 8, 3}));
  game_.picture(card, perk.art, look.art);
  hud_look::fit(game_.heading(card, english(perk.name), {8, look.name, 214, 32}, 22, ink).aligned(Across::CENTRE), 22, 14);
  Label& words = game_.label(card, perk.description.text(), {12, look.words, 206, look.words_high}, PRINT[game_], colours_.body_muted).aligned(Across::CENTRE);
  hud_look::fit_lines(words, small ? 15 : 10, small ? 4 : 3);
  if (small) return;                                   // there the words need the room, and a card is pressed without being told
  hud_look::panel(card, {20, 286, 190, 32}, hud_look::box(colours_.card, tone, 2, 12));
  game_.heading(card, both("Tap to pick", "กดเพื่อเลือก"), {20, 286, 190, 32}, 15, ink).aligned(Across::CENTRE);
}
