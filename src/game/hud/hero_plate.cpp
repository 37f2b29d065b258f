#include "game/hud/hero_plate.h"
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "game/fight/battle.h"
#include "game/fight/bunker.h"
#include "game/fight/fight.h"
#include "game/fight/maps/runtime_layout.h"
#include "game/fight/spectacle.h"
#include "game/goods/portrait.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/hud/hero_numbers.h"
#include "game/hud/hud_room.h"
#include "game/look/hero_assets.h"
#include "game/look/light.h"
#include "game/look/ornaments.h"
#include "game/look/warm_glass.h"
#include "game/rules/combat_rules.h"

namespace {

constexpr Color TONES[] = {rgb(0xe8835f), rgb(0x6f92b8), rgb(0xde6b6b), rgb(0x4cae76), rgb(0x8e72d6)};
constexpr const char* CAPTIONS[] = {"ATK", "DEF", "STR", "DEX", "INT"};
constexpr hud_room::Two<Rect> FACE{{24, 572, 100, 126}, {446, 552, 104, 162}}, LEVEL{{90, 664, 38, 38}, {506, 546, 50, 50}};
constexpr hud_room::Two<Vec2> FREE{{100, 126}, {104, 88}};  // of it: on a small window a button covers the rest
constexpr hud_room::Two<Rect> BUST{{-32, -14, 164, 164}, {-8, -12, 120, 120}};
constexpr hud_room::Two<Rect> CLOSE{{-64, -71, 228, 228}, {-66, -95, 236, 236}};  // as near as on their card
constexpr hud_room::Two<Rect> STATS_BUTTON{{278, 622, 64, 46}, {446, 636, 104, 78}};
constexpr hud_room::Two<Rect> MAGAZINE{{140, 674, 202, 26}, {358, 552, 80, 78}}, PIPS{{198, 674, 88, 26}, {366, 602, 64, 18}};
constexpr hud_room::Two<Rect> AMMO{{149, 674, 48, 26}, {}}, ROUNDS{{290, 674, 46, 26}, {360, 562, 76, 34}};
constexpr int LARGEST_STAT = 15, SMALLEST_STAT = 9;
constexpr double SHINES = 0.3;

}  // namespace

HeroPlate::HeroPlate(Game& game, const HudColours& colours) : game_(game) {
  name = "HeroPlate";
  size = Game::CANVAS;
  add_portrait(colours);
  if (!game.hud.room.small) add_cards(colours);        // there they are read behind "Stats"
  add_stats(colours);
  add_magazine(colours);
  update(0);
}

void HeroPlate::add_portrait(const HudColours& colours) {
  Panel& frame = named("HUDPortrait", hud_look::panel(*this, FACE[game_], hud_look::box(colours.dark ? rgb(0x5a4a35) : rgb(0xffdf9f), CLEAR, 0, 14)));
  frame.clips = true;
  frame.clip_radius = 14;
  frame.add<Drawing>([](Canvas& canvas) { soft_dot(canvas, {62, 34}, {74, 74}, rgb(0xfff7d8, 0.95)); });
  face_ = &frame.add<PictureArea>();
  face_->fit = Canvas::STRETCH;
  BoxStyle border = hud_look::box(CLEAR, colours.edge, 3, 14, {colours.rim.alpha(0.9), 2});
  border.filled = false;
  named("HUDPortraitBorder", hud_look::panel(*this, FACE[game_], border));

  const bool chosen = game_.phase != Phase::SELECT;    // until then no level stands below, and the longer words cover no face there
  Panel& plate = named("HUDNamePlate", hud_look::panel(*this, {30, chosen ? 578 : 674, 0, 17}, hud_look::box(colours.fill.alpha(0.94), CLEAR, 0, 7)));
  Label& title = game_.heading(plate, chosen ? exact(game_.hero_definition["display_name"].text()) : Text("CHOOSE A HERO"), {7, 0, 78, 17}, 12, colours.head_ink);
  title.align_down = Down::MIDDLE;
  hud_look::fit(title, 12, 8);
  plate.size.x = text_width(title.text, title.font(), title.text_size) + 14;
  plate.visible = !game_.hud.room.small;

  ring_ = &named("LevelRing", add<LevelRing>());
  ring_->place(LEVEL[game_]);
  ring_->ground = colours.card;
  ring_->progress_color = rgb(0x5cc06f);
  ring_->pointer = Pointer::PASS;
  ring_->visible = chosen;
  level_ = &game_.heading(*ring_, Text(), Rect(Vec2(), ring_->size), game_.hud.room.small ? 22 : 16, colours.body_ink).aligned(Across::CENTRE);
}

void HeroPlate::add_cards(const HudColours& colours) {
  for (int i = 0; i < int(std::size(STATS)); i++) {
    BoxStyle style = hud_look::box(colours.card, TONES[i], 0, 10);
    style.border_width = Sides(3, 0, 0, 0);
    Panel& card = named("HudStat_" + name_of(STATS[i]), hud_look::panel(*this, {140 + 69 * (i % 3), 572 + 50 * (i / 3), 64, 46}, style));
    card.pointer = Pointer::PASS;
    card.tip = stat_table::meaning(STATS[i]);
    game_.heading(card, exact(CAPTIONS[i]), {0, 4, 64, 13}, 10, colours.dark ? TONES[i].lighter(0.25) : TONES[i].darker(0.12)).aligned(Across::CENTRE);
    cards_[size_t(i)].value = &game_.heading(card, Text(), {0, 16, 64, 17}, LARGEST_STAT, colours.value_ink).aligned(Across::CENTRE);
    cards_[size_t(i)].bonus = &game_.label(card, Text(), {0, 32, 64, 12}, 10, colours.gain).aligned(Across::CENTRE);
  }
}

void HeroPlate::add_stats(const HudColours& colours) {
  const bool small = game_.hud.room.small;
  Button& stats = named("HudStatsButton", game_.button(*this, "Stats", STATS_BUTTON[game_], [&game = game_] { places::open(game, "hero_stats"); }, small ? 20 : 13));
  warm_glass::color_button(stats, hud_look::box(colours.button, colours.rim, 1, 10));
  stats.icon = Picture();
  for (Look look : ALL_LOOKS) stats.set_ink(look, colours.button_ink);
  runtime_layout::register_layout(game_, "stats", "Stats button", stats);
}

void HeroPlate::add_magazine(const HudColours& colours) {
  const bool small = game_.hud.room.small;
  named("HudAmmoBox", hud_look::panel(*this, MAGAZINE[game_], hud_look::box(colours.card, colours.soft, 1, small ? 14 : 9)));
  Label& caption = game_.label(*this, "Ammo", AMMO[game_], 11, colours.ammo);
  caption.align_down = Down::MIDDLE;
  caption.visible = !small;
  pips_ = &named("HudAmmoPips", add<hud_look::Pips>(colours));
  pips_->place(PIPS[game_]);
  rounds_ = &named("HudAmmoCount", game_.heading(*this, Text(), ROUNDS[game_], small ? 26 : 12, colours.value_ink)).aligned(small ? Across::CENTRE : Across::RIGHT);
  Button& reload = named("HudReload", add<Button>());    // a phone has no F
  reload.place(MAGAZINE[game_]);
  for (Look look : ALL_LOOKS) reload.set_style(look, BoxStyle::none());
  reload.titled(both("Reload (F)", "รีโหลด (F)"));
  reload.pressed.connect([&game = game_] { if (battle::on(game)) game.fight.weapon.reload(); });
}

void HeroPlate::update(double seconds) {
  shines_ = std::max(0.0, shines_ - seconds);
  show_face();
  show_level();
  show_stats();
  show_magazine();
}

std::string_view HeroPlate::mood() const {
  const Spectacle* seen = game_.fight.spectacle;
  if (bunker::fallen(game_)) return "beaten";
  if (!seen) return "idle";
  if (seen->since_won >= 0) return "cheer";
  if (!battle::on(game_)) return "idle";
  switch (seen->plight.mood()) {
    case Mood::WORRIED: return "worried";
    case Mood::CLENCHED: case Mood::STRUCK: return "clenched";
    case Mood::RELIEVED: return "relieved";
    case Mood::CALM: break;
  }
  return "idle";
}

// As on their best card. But they take what happens to the wall as they do there.
void HeroPlate::show_face() {
  const double flinch = game_.fight.spectacle ? game_.fight.spectacle->plight.flinch() : 0;
  if (flinch > 0 || face_->shift != Vec2()) face_->shift = Vec2(5 * std::sin(40 * flinch) * flinch, 0);
  const std::string_view mood = this->mood();
  if (std::exchange(mood_, mood) == mood) return;
  const Picture card = mood == "idle" ? portrait::on_card(game_, FREE[game_]) : Picture();
  const std::vector<Picture>& busts = game_.hero_assets->textures("portrait", mood);
  face_->picture = card || busts.empty() ? card : busts[0];
  const bool whole = mood == "cheer" || mood == "beaten" || mood == "idle";
  face_->place(card ? Rect(Vec2(), FREE[game_]) : whole ? BUST[game_] : CLOSE[game_]);
}

void HeroPlate::show_level() {
  const RunState& run = game_.run;
  const int top = game_.fight.max_level;
  const double wanted = double(std::max<int64_t>(1, combat_rules::xp_required(run.level, game_.data)));
  if (shown_level_ && run.level > shown_level_) shines_ = SHINES;
  const float light = float(1 + 0.8 * shines_ / SHINES);
  if (ring_->tint.r != light) ring_->tint = {light, light, light};
  const double share = run.level >= top || shines_ > 0 ? 1 : maths::snap(double(run.xp) / wanted, 0.01);
  if (ring_->progress == share && shown_level_ == run.level) return;
  ring_->progress = share;
  if (std::exchange(shown_level_, run.level) != run.level) level_->text = exact(run.level);
  ring_->tip = run.level >= top ? Text("MAX LEVEL") : fill("LV %d / %d  ·  %d / %d EXP", run.level, top, run.xp, int64_t(wanted));
}

void HeroPlate::show_stats() {
  for (size_t i = 0; i < cards_.size(); i++) {
    Card& card = cards_[i];
    if (!card.value) return;
    if (std::exchange(card.shown, game_.stats[STATS[i]]) == game_.stats[STATS[i]]) continue;
    const hero_numbers::Parts now = hero_numbers::parts(game_, STATS[i]);
    card.value->text = exact(now.value);
    card.bonus->text = exact(now.bonus);
    hud_look::fit(*card.value, LARGEST_STAT, SMALLEST_STAT);
    hud_look::fit(*card.bonus, 10, 7);
  }
}

void HeroPlate::show_magazine() {
  const Weapon& weapon = game_.fight.weapon;
  const bool loads = weapon.reload_left > 0;
  pips_->show(weapon.unlimited ? weapon.capacity : weapon.ammo, weapon.capacity, loads ? 1 - weapon.reload_left / std::max(0.01, weapon.reload_seconds) : -1);
  const Rounds now{weapon.unlimited ? -2 : weapon.ammo, weapon.capacity, loads ? int(std::ceil(weapon.reload_left * 10)) : -1};
  if (std::exchange(shown_rounds_, now) == now) return;
  rounds_->text = loads ? fill(exact("%.1fs"), now.tenths / 10.0) : weapon.unlimited ? exact("∞") : fill(exact("%d/%d"), now.left, now.capacity);
  if (game_.hud.room.small) hud_look::fit(*rounds_, 26, 19);
}
