#include "game/lobby/camp.h"
#include <algorithm>
#include <cmath>
#include "base/module_state.h"
#include "engine/canvas/spare_memory.h"
#include "game/farm/garden.h"
#include "game/fight/active_hero.h"
#include "game/fight/crafts.h"
#include "game/fight/world_boss.h"
#include "game/goods/host.h"
#include "game/hub/game.h"
#include "game/lobby/camp_hud.h"
#include "game/lobby/camp_life.h"
#include "game/lobby/camp_sounds.h"
#include "game/look/day_cycle.h"
#include "game/look/enemy_frames.h"
#include "game/look/larger_print.h"
#include "game/look/mirrored_sides.h"
#include "game/look/warm_glass.h"
#include "game/rules/game_clock.h"
#include "game/social/chat_panel.h"
#include "game/sound/game_audio.h"

namespace camp {
namespace {

constexpr const char* MENU_SIGN = "assets/ui/imagegen_v0769/base/settings.png";
constexpr float BEFORE_VAN = 104;  // there is only one
constexpr double STAYS = 60;  // seconds: whoever is still here does not go back to the same fight, and all that it showed makes room

ModuleState<Picture> clearing_seen;  // kept during a run, so that whoever comes home does not step into the dark

std::string_view phase_now() { return day_cycle::phase_at(game_clock::now()); }
std::string picture_now() { return day_cycle::picture_of(phase_now()); }

// What moves is hardly seen through a page, and costs as much as the page itself.
class Stillness : public Node {
 public:
  Stillness(const Game& game, CampLife& life, const Control& camp) : game_(game), life_(life), camp_(camp) {}

 protected:
  void update(double) override {
    const bool covered = game_.modal;
    if (life_.updating != covered) return;
    life_.rest(covered);
    if (Host* hero = camp_.find_kind<Host>()) hero->updating = !covered;
  }

 private:
  const Game& game_;
  CampLife& life_;
  const Control& camp_;
};

constexpr Rect SPOT{199, 46, 437, 564}, FACE{88, 14, 243, 250};  // where the hero stands; their face in it

// An open chat can reach up to the hero's face: they step aside for it.
class StepsAside : public Node {
 public:
  StepsAside(Control& hero, const Control& camp) : hero_(hero), camp_(camp) {}

 protected:
  void update(double seconds) override {
    constexpr double QUICK = 9;                   // how much of the way is left behind in a second
    const float way = aside() - hero_.shift.x;
    if (way != 0) hero_.shift.x += std::abs(way) < 0.5f ? way : way * float(std::min(1.0, QUICK * seconds));
  }

 private:
  float aside() {
    if (!chat_) chat_ = Handle(camp_.find<Control>(chat_panel::NAME));
    if (!chat_) return 0;
    const Vec2 corner = camp_.to_own(chat_->to_global({chat_->size.x, 0}));
    return corner.y > SPOT.y + FACE.bottom() ? 0 : std::max(0.0f, corner.x - SPOT.x - FACE.x);
  }

  Control& hero_;
  const Control& camp_;
  Handle<Control> chat_;
};

// Whoever the player fights with stands before the cabin, as soon as their picture is there.
void add_hero(Game& game, Control& clearing, const CampLife& life) {
  const std::string hero = game.hero_id, file = game.content["heroes"][hero]["assets"]["showcase_full"].text();
  if (!pictures::has(file)) return;
  Control& spot = named("ClearingHero", clearing.add<Control>());
  spot.place(SPOT);
  spot.add<StepsAside>(spot, clearing);
  pictures::request(file).then([&game, &life, hero, spot = Handle(spot)](const Picture&) {
    if (!spot) return;
    Host& figure = host(game, *spot, {Vec2(), spot->size}, hero);
    figure.stand_outside(life.phase());
    figure.updating = !game.modal;                       // a page may have opened meanwhile
    every(figure, 1, [&figure, &life, lit = life.phase()]() mutable {
      if (std::exchange(lit, life.phase()) != lit) figure.stand_outside(lit);
    });
  });
}

}  // namespace

std::vector<std::string> first_pictures() { return {picture_now(), MENU_SIGN}; }

void open(Game& game) {
  if (game.base_menu) game.base_menu->remove();
  if (game.in_tree()) game.tree().show_whole();
  Control& clearing = named("Clearing", game.add<Control>());
  clearing.place({Vec2(), Game::CANVAS});
  game.base_menu = &clearing;
  if (!*clearing_seen || pictures::in_memory(picture_now())) *clearing_seen = pictures::load(picture_now());
  PictureArea& painted = named(day_cycle::BACKGROUND, clearing.add<PictureArea>(*clearing_seen, Canvas::COVER));  // in another light it comes by itself
  painted.cover_parent();
  MirroredSides& sides = clearing.add<MirroredSides>(painted, BEFORE_VAN);
  sides.put_at(0);
  warm_glass::look_through(clearing);
  CampLife& life = clearing.add<CampLife>(painted, sides);
  clearing.add<Stillness>(game, life, clearing);
  clearing.add<CampSounds>(game, life);
  add_hero(game, clearing, life);
  camp_hud::add(game, clearing);
  at_frame_end(clearing, [&clearing] { larger_print::grow(clearing); });
  every(clearing, STAYS, [&game] {
    if (game.stage_loading) return;  // the next fight reads them now
    enemy_frames::keep_only({});
    for (const HeroCraft* craft : crafts::heroes()) effect_clips::let_go(craft->clips);
    world_boss::let_go_of_blows();
    active_hero::let_go_of_pictures(game);
    spare_memory::give_back();
  });
  if (game.sfx) game.sfx->play_music("lobby");
}

void rebuild_lobby(Game& game) {
  if (!game.base_menu) return;
  const int place = game.base_menu->place();
  const Garden* garden = Garden::of(game);
  const std::string seed = garden ? garden->seed() : "";
  const Value remembered = game.base_menu->marks;  // by its pages, until the player leaves it
  open(game);
  game.base_menu->marks = remembered;
  game.base_menu->put_at(place);
  if (seed.empty()) return;
  Garden::show_beneath(game);
  Garden::of(game)->plant_next(seed);
}

bool play(Game& game) {
  Button* golden = game.base_menu ? game.base_menu->find<Button>("Dock_Play") : nullptr;
  if (!golden || !golden->shown()) return false;
  golden->press();
  return true;
}

void turn_hour(Game& game) { if (CampLife* life = game.base_menu ? game.base_menu->find_kind<CampLife>() : nullptr) life->turn_hour(); }

}  // namespace camp
