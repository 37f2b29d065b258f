#include "game/hud/field_hud.h"
#include "base/edition.h"
#include "base/written.h"
#include "game/fight/fight.h"
#include "game/goods/new_marks.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/hud/boss_aura_card.h"
#include "game/hud/challenge_buttons.h"
#include "game/hud/damage_meter.h"
#include "game/hud/damage_test_panel.h"
#include "game/hud/edge_look.h"
#include "game/hud/hud_look.h"
#include "game/hud/plus_button.h"
#include "game/hud/raid_panel.h"
#include "game/hud/run_band.h"
#include "game/hud/run_chat.h"
#include "game/hud/runtime_layout.h"
#include "game/hud/speed_buttons.h"
#include "game/hud/wave_ring.h"
#include "game/look/ui_theme.h"
#include "game/run/journey.h"
#include "game/run/mission_layout.h"

namespace {

constexpr const char* SIGNS = "assets/ui/imagegen_v0769/base/";
constexpr int ABOVE_FIELD = 95, ABOVE_HUD = 1;
constexpr Vec2 MIDDLE{0.5, 0}, LOWER_RIGHT{1, 1};
constexpr Vec2 BAND{16, 564}, METER{8, 40};

// Where this button stood, the camp has its Play: the second half of a double click must not start the next mission.
void go_home(Game& game) {
  constexpr double DOUBLE_CLICK = 0.5;
  journey::show_base(game);
  if (!game.base_menu) return;
  Control& rest = game.base_menu->add<Control>();
  rest.size = Game::CANVAS;
  rest.z = 1000;
  rest.pointer = Pointer::STOP;
  after(rest, DOUBLE_CLICK, [&rest] { rest.remove(); });
}

}  // namespace

FieldHud::FieldHud(Game& game) : game_(game) {
  name = "FieldHud";
  size = Game::CANVAS;
  z = ABOVE_FIELD;
  build();
}

void FieldHud::leave() {
  std::erase_if(game_.hud.layout_targets, [this](const auto& target) { return target.second.node->is_below(*this); });
  if (game_.hud.damage_meter && game_.hud.damage_meter->is_below(*this)) game_.hud.damage_meter = nullptr;
  if (game_.hud.run_hud && game_.hud.run_hud->is_below(*this)) game_.hud.run_hud = nullptr;
}

void FieldHud::stand(Control& part, Vec2 at, Vec2 keeps, const char* layout_id, const char* title) {
  part.position = at;
  part.move_to(hud_look::smaller(*part.parent(), at + part.size * keeps));
  if (layout_id) runtime_layout::register_layout(game_, layout_id, title, part);
}

void FieldHud::build() {
  remove_children();
  theme_ = ui_theme::current();
  language_ = locale::current();

  Control& band = add<Control>();                      // with the way home, which stands in it
  band.position = BAND;
  runtime_layout::register_layout(game_, "hud", "Bottom HUD (whole group)", band);
  game_.hud.run_hud = &band.add<RunBand>(game_);
  game_.hud.run_hud->position = -BAND;
  Button& plus = plus_button(game_, *this, written::area(game_.map_profile["plus_rect"]));
  plus.z = ABOVE_HUD;
  runtime_layout::register_layout(game_, "deploy", "Deploy +", plus);
  add_navigation();
  stand(speed_buttons::add_test(game_, *this, {0, 0, 150, 44}), {252, 40}, {}, "speed", "Speed test button");
  stand(speed_buttons::add_double(game_, *this, {0, 0, 110, 44}), {420, 40});
  stand(add<WaveRing>(game_), {580, 14}, MIDDLE, "wave", "Wave / circular timer");

  stand(add<ChallengeButtons>(game_), {846, 22}, {}, "challenges", "Mission Challenges");
  stand(add<WoodStatus>(game_), {1038, 86}, {}, "wood_challenge", "Wood Challenge");  // below its button, beside whatever is chosen over the field

  if (game_.fight.raid.kind.empty()) add<DamageTestPanel>(game_);
  else add<RaidPanel>(game_);
  add<RunChat>(game_);

  DamageMeter& meter = add<DamageMeter>(game_);
  game_.hud.damage_meter = &meter;
  stand(meter, METER, {}, "damage_meter", "Damage meter");
  Control& canvas = meter.add<Control>();              // the health hangs on the meter, and a layout may take it elsewhere
  canvas.position = -METER;
  meter.health->position = METER;
  meter.health->move_to(canvas);
  runtime_layout::register_layout(game_, "bunker_hp", "Bunker HP bar", *meter.health);

  hint_ = &game_.heading(*this, Text(), {0, 0, 600, 52}, 24, WHITE).aligned(Across::CENTRE);
  hint_->outline = rgb(0x27363b);
  hint_->outline_width = 2.5f;
  stand(*hint_, {340, 158}, MIDDLE, "hint", "Objective text");

  Label& notice = game_.heading(*this, Text(), {0, 0, 360, 44}, 26, WHITE).aligned(Across::CENTRE);
  notice.outline = rgb(0x394653);
  notice.outline_width = 2;
  stand(notice, {460, 145}, MIDDLE, "headshot", "Headshot notice");
  game_.hud.headshot_notice = &notice;

  home_ = &named("SelectBackToMenu", game_.button(band, "Back to Menu", {0, 0, 199, 60}, [&game = game_] { go_home(game); }, 20));
  edge_look::dress(*home_);
  stand(*home_, Vec2(1040, 607) - BAND, LOWER_RIGHT);

  Label& version = game_.label(*this, exact("v" + edition().version), {0, 0, 110, 11}, 9, WHITE.alpha(0.6)).aligned(Across::RIGHT);
  stand(version, {1158, 708}, LOWER_RIGHT, "version", "Version label");
  mission_layout::arrange(game_);
  hud_look::by_pointer_only(*this);
  show_phase();
}

void FieldHud::add_navigation() {
  Button& menu = game_.navigation_button(*this, "Menu", std::string(SIGNS) + "settings.png", {}, [&game = game_] { places::open(game, "menu"); });
  Button& loadout = game_.navigation_button(*this, "Loadout", std::string(SIGNS) + "loadout.png", {}, [&game = game_] { places::open(game, "items"); });
  new_marks::dot(game_, loadout, "inventory");
  for (Button* button : {&menu, &loadout}) edge_look::dress(*button, 15);
  stand(menu, {1110, 16}, {}, "menu", "Menu");
  stand(loadout, {1190, 16}, {}, "field_loadout", "View current loadout");
}

void FieldHud::update(double) {
  if (theme_ != ui_theme::current() || language_ != locale::current()) return build();
  if (choosing_ != (game_.phase == Phase::SELECT)) show_phase();
  const Enemy* shelter = game_.fight.shelter.get();
  if (shelter && std::exchange(shelter_, shelter->serial) != shelter->serial) boss_aura_card::open(game_, shelter->aura);
}

void FieldHud::show_phase() {
  choosing_ = game_.phase == Phase::SELECT;
  hint_->text = choosing_ ? Text("Click + on the bunker to choose your defender") : Text();
  home_->visible = choosing_;
}
