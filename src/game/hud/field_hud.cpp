#include "game/hud/field_hud.h"
#include "base/edition.h"
#include "base/written.h"
#include "engine/controls/field.h"
#include "engine/tree/tree.h"
#include "game/fight/fight.h"
#include "game/fight/maps/mission_layout.h"
#include "game/fight/maps/runtime_layout.h"
#include "game/goods/new_marks.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/hud/boss_aura_card.h"
#include "game/hud/challenge_buttons.h"
#include "game/hud/damage_meter.h"
#include "game/hud/damage_test_panel.h"
#include "game/hud/edge_look.h"
#include "game/hud/hud_look.h"
#include "game/hud/hud_room.h"
#include "game/hud/plus_button.h"
#include "game/hud/raid_panel.h"
#include "game/hud/run_band.h"
#include "game/hud/run_offers.h"
#include "game/hud/speed_buttons.h"
#include "game/hud/victory_ribbon.h"
#include "game/hud/wave_ring.h"
#include "game/look/means.h"
#include "game/look/ui_theme.h"
#include "game/look/whole_window.h"
#include "game/run/journey.h"

namespace {

constexpr const char* SIGNS = "assets/ui/imagegen_v0769/base/";
constexpr int ABOVE_FIELD = 95, ABOVE_HUD = 1;
constexpr Vec2 METER{8, 40};
constexpr Rect BAND{16, 564, 1248, 148};
constexpr hud_room::Two<Rect> SPEED{{0, 0, 110, 44}, {0, 0, 78, 78}}, TEST_SPEED{{0, 0, 150, 44}, {0, 0, 78, 78}};

// Where this button stood, the camp has its Play: the second half of a double click must not start the next mission.
void go_home(Game& game) {
  constexpr double DOUBLE_CLICK = 0.5;
  journey::show_base(game);
  if (!game.base_menu) return;
  Control& rest = game.base_menu->add<Control>();
  cover_window(rest);
  rest.z = 1000;
  rest.pointer = Pointer::STOP;
  after(rest, DOUBLE_CLICK, [&rest] { rest.remove(); });
}

}  // namespace

// Where the corner of a part is seen: on a desktop, where `keeps` names what stays in place as it is drawn smaller ({0.5, 0}: its
// middle), and on a small window, with how much larger it is drawn there; and the side of each that it follows.
struct HudSpot {
  Vec2 wide, keeps, small;
  float side = hud_room::LEFT, side_if_small = side;
  double grown = 1;
};

FieldHud::FieldHud(Game& game) : game_(game) {
  name = "FieldHud";
  size = Game::CANVAS;
  z = ABOVE_FIELD;
  build();
}

void FieldHud::leave() { runtime_layout::forget_layouts(game_, *this); }

void FieldHud::stand(Control& part, const HudSpot& spot, const char* layout_id, const char* title) {
  const Vec2 aside = hud_room::along_the_top(game_, game_.hud.room.small ? spot.side_if_small : spot.side);
  if (game_.hud.room.small) {
    Control& holder = part.parent()->add<Control>();
    holder.position = spot.small + aside;
    holder.scale = Vec2(spot.grown, spot.grown);
    part.position = {};
    part.move_to(holder);
  } else {
    Control& holder = hud_look::smaller(*part.parent(), spot.wide + part.size * spot.keeps);
    holder.position += aside;
    part.position = spot.wide;
    part.move_to(holder);
  }
  if (layout_id) runtime_layout::register_layout(game_, layout_id, title, part);
}

void FieldHud::build() {
  runtime_layout::forget_layouts(game_, *this);
  remove_children();
  theme_ = ui_theme::current();
  language_ = locale::current();
  game_.hud.room = hud_room::of(game_);

  Button& plus = plus_button(game_, *this, written::area(game_.map_profile["plus_rect"]));  // where the map moves it to
  plus.z = ABOVE_HUD;
  runtime_layout::register_layout(game_, "deploy", "Deploy +", plus);
  Control& room = add<Control>();
  room.position = game_.hud.room.place;
  room.scale = Vec2(game_.hud.room.scale, game_.hud.room.scale);
  room.size = game_.hud.room.size;

  game_.hud.run_hud = room.add<RunBand>(game_);
  add_way_home(room);
  runtime_layout::group_layout(game_, "hud", "Bottom HUD (whole group)", BAND, {game_.hud.run_hud.get(), home_->above<Control>()});
  room.add<RunOffers>(game_);
  add_navigation(room);
  add_upper_edge(room);
  if (game_.fight.raid.kind.empty()) room.add<DamageTestPanel>(game_);
  else room.add<RaidPanel>(game_);
  room.add<RunChat>(game_, seen_whisper_);
  add_meter(room);
  add_words(room);
  add_version(room);
  add<VictoryRibbon>(game_);
  mission_layout::arrange(game_);
  hud_look::by_pointer_only(*this);
  show_phase();
}

void FieldHud::add_upper_edge(Node& room) {
  using namespace hud_room;
  stand(speed_buttons::add_test(game_, room, TEST_SPEED[game_]), {.wide = {252, 40}, .small = {482, 8}}, "speed", "Speed test button");
  stand(speed_buttons::add_double(game_, room, SPEED[game_]), {.wide = {420, 40}, .small = {396, 8}, .side = MIDDLE, .side_if_small = LEFT});
  stand(room.add<WaveRing>(game_), {.wide = {580, 14}, .keeps = {0.5, 0}, .small = {568, 4}, .side = MIDDLE, .grown = 1.2}, "wave", "Wave / circular timer");
  stand(room.add<ChallengeButtons>(game_), {.wide = {846, 22}, .small = {744, 8}, .side = RIGHT, .grown = 1.26}, "challenges", "Mission Challenges");
  // Below its button, beside whatever is chosen over the field.
  stand(room.add<WoodStatus>(game_), {.wide = {1038, 86}, .small = {816, 94}, .side = RIGHT, .grown = 1.6}, "wood_challenge", "Wood Challenge");
}

void FieldHud::add_meter(Node& room) {
  DamageMeter& meter = room.add<DamageMeter>(game_);
  game_.hud.damage_meter = meter;
  stand(meter, {.wide = METER, .small = DamageMeter::SMALL_PLACE, .grown = DamageMeter::SMALL_SCALE}, "damage_meter", "Damage meter");
  Control& canvas = meter.add<Control>();              // the health hangs on the meter, and a layout may take it elsewhere
  canvas.position = -METER;
  meter.health->position = METER;
  meter.health->move_to(canvas);
  runtime_layout::register_layout(game_, "bunker_hp", "Bunker HP bar", *meter.health);
}

// What is said over the field.
void FieldHud::add_words(Node& room) {
  using namespace hud_room;
  hint_ = &game_.heading(room, Text(), {0, 0, 600, 52}, 24, WHITE).aligned(Across::CENTRE);
  hint_->outline = rgb(0x27363b);
  hint_->outline_width = 2.5f;
  stand(*hint_, {.wide = {340, 158}, .keeps = {0.5, 0}, .small = {340, 170}, .side = MIDDLE}, "hint", "Objective text");

  Label& notice = game_.heading(room, Text(), {0, 0, 360, 44}, 26, WHITE).aligned(Across::CENTRE);
  notice.outline = rgb(0x394653);
  notice.outline_width = 2;
  stand(notice, {.wide = {460, 145}, .keeps = {0.5, 0}, .small = {460, 160}, .side = MIDDLE}, "headshot", "Headshot notice");
  game_.hud.headshot_notice = notice;
}

void FieldHud::add_way_home(Node& room) {
  home_ = &named("SelectBackToMenu", game_.button(room, "Back to Menu", {0, 0, 199, 60}, [&game = game_] { go_home(game); }, 20));
  edge_look::dress(sounds_as(Means::BACK, *home_));
  const Vec2 foot = hud_room::along_the_foot(game_, hud_room::LEFT);
  stand(*home_, {.wide = {1040, 607}, .keeps = {1, 1}, .small = Vec2(1012, 632) + foot, .side = hud_room::RIGHT, .grown = 1.3});
}

void FieldHud::add_version(Node& room) {
  Label& version = game_.label(room, exact("v" + edition().version), {0, 0, 110, 11}, 9, WHITE.alpha(0.6)).aligned(Across::RIGHT);
  version.visible = !game_.hud.room.small;             // nobody could read it
  stand(version, {.wide = {1158, 708}, .keeps = {1, 1}, .side = hud_room::RIGHT}, "version", "Version label");
}

void FieldHud::add_navigation(Node& room) {
  Button& menu = game_.navigation_button(room, "Menu", std::string(SIGNS) + "settings.png", {}, [&game = game_] { places::open(game, "menu"); });
  Button& loadout = game_.navigation_button(room, "Loadout", std::string(SIGNS) + "loadout.png", {}, [&game = game_] { places::open(game, "items"); });
  new_marks::dot(game_, loadout, "inventory");
  for (Button* button : {&menu, &loadout}) {
    edge_look::dress(*button, 15);
    if (!game_.hud.room.small) continue;
    Label& caption = *button->find<Label>("NavigationCaption");
    caption.place({1, 46, button->size.x - 2, 26});
    hud_look::fit(caption, 19, 12);
  }
  stand(menu, {.wide = {1110, 16}, .small = {1108, 8}, .side = hud_room::RIGHT, .grown = 1.05}, "menu", "Menu");
  stand(loadout, {.wide = {1190, 16}, .small = {1194, 8}, .side = hud_room::RIGHT, .grown = 1.05}, "field_loadout", "View current loadout");
}

// A phone's keyboard may take a part of the window: while somebody writes in the chat, it stays as it is.
bool FieldHud::has_other_room() const { return !dynamic_cast<const TextField*>(tree().focus()) && game_.hud.room != hud_room::of(game_); }

void FieldHud::update(double) {
  if (theme_ != ui_theme::current() || language_ != locale::current() || has_other_room()) return build();
  if (choosing_ != (game_.phase == Phase::SELECT)) show_phase();
  const Enemy* shelter = game_.fight.shelter.get();
  if (shelter && shelter->met && std::exchange(shelter_, shelter->serial) != shelter->serial) boss_aura_card::open(game_, shelter->aura);
}

void FieldHud::show_phase() {
  choosing_ = game_.phase == Phase::SELECT;
  hint_->text = choosing_ ? Text("Click + on the bunker to choose your defender") : Text();
  home_->visible = choosing_;
  if (in_tree()) tree().show_whole();
}
