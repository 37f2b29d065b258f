#include "game/fight/battlefield.h"
#include "base/edition.h"
#include "base/maths.h"
#include "base/written.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/surface.h"
#include "engine/tree/tween.h"
#include "game/fight/battle.h"
#include "game/fight/bunker.h"
#include "game/fight/fight.h"
#include "game/fight/hero_on_wall.h"
#include "game/fight/hit_numbers.h"
#include "game/fight/maps/battle_map.h"
#include "game/fight/maps/mission_layout.h"
#include "game/fight/maps/wall_mask.h"
#include "game/fight/marks.h"
#include "game/fight/triumph.h"
#include "game/fight/visual_polish.h"
#include "game/hub/game.h"
#include "game/look/aspect_bars.h"
#include "game/look/light.h"
#include "game/look/motion.h"
#include "game/look/scene_art.h"
#include "game/look/sky_and_ground.h"
#include "game/settings/user_settings.h"
#include "game/sound/game_audio.h"

namespace {

constexpr float NEST_FOOT = 440, NEST_EDGE = 386;    // who stands lower stands before the nest; the ground begins there
constexpr Vec2 NEST{296, 462}, NEST_RADIUS{86, 36};   // its foot, as content/art/stages/places.json has it
constexpr float NEST_HEIGHT = 74, NEST_LOWEST = 440;  // the hero is hidden down to there
constexpr int GROUND = 0, FAR = 1, NEAR = 25, SIGNS = 26, AIR = 30, NUMBERS = 31;
constexpr float SHAKEN = 8;
constexpr double FALLS = 0.18, LIFTS = 0.8, DUSK_FALLS = 0.35;  // seconds
constexpr Color DUSKY = rgb(0x6f6a92), DIM = rgb(0xa8a5c4), LOST = rgb(0x9c6f86);
constexpr double DUSKS = 0.6;                         // seconds in which a defeat grows dark
constexpr Color SUN = rgb(0xffe2a0, 0.42), SKY = rgb(0xffb040, 0.24), SOIL = rgb(0xff9a40, 0.1);  // a victory's
constexpr Vec2 HEAD{296, 312};                        // of the hero, behind whom this sun stands
constexpr double PALE_BY_DAY = 1.15;
constexpr double CLEARED = 0.12;                      // seconds in which a victory sweeps away the numbers
constexpr double FLOWN = 0.3;                         // seconds after the end: what still flies stands still then, and is gone
constexpr double READ = 0.6;                          // until the last numbers are
constexpr Rect CANVAS{0, 0, 1280, 720};
constexpr float HIGHER = 1000;                        // so far a phone that is held upright shows more above and below the scene
constexpr Rect HARMED{72, 160, 356, 372};             // as content/art/stages/stage.js cuts it out
constexpr const char* HARMS[] = {"cracked.png", "broken.png", "fallen.png"};
constexpr double CRUMBLES = 0.3;                      // seconds in which one state of the bunker gives way to the next
constexpr float GLOWS = 330;                          // so far the warm edge reaches into the picture
constexpr Color DANGER = rgb(0xff5236);
constexpr float OVERLAP = 4;                          // of what goes on beside the canvas with the rest, as content/art/stages/stage.js draws it
constexpr double BREAKS = 0.25;                       // seconds, by which time rubble hides it
constexpr double CHANGES = 0.6;                       // seconds in which one scene gives way to another

// What wide windows show beside a scene comes in two halves. Where nobody has painted them, it is seen as in a mirror.
void draw_beside(Canvas& canvas, const Picture& scene, const Later<Picture>& beside, float more = 0) {
  constexpr float WIDE = Battlefield::BESIDE;
  if (!beside.ready() || !beside.value()) {
    for (float side : {-1.0f, 1.0f}) canvas.picture(scene, CANVAS.moved({side * CANVAS.width, 0}), WHITE, Canvas::STRETCH, true);
    return;
  }
  const Picture& both = beside.value();
  const Vec2 half = both.size() / Vec2(2, 1);
  const Rect left{-WIDE, 0, WIDE + OVERLAP, CANVAS.height};
  canvas.picture(both.part({Vec2(), half}), left.grown(more));
  canvas.picture(both.part({Vec2(half.x, 0), half}), left.moved({WIDE + CANVAS.width - OVERLAP, 0}).grown(more));
}

void draw_golden(Canvas& canvas) {
  const Rect scene = CANVAS.grown(Battlefield::BESIDE), above{scene.x, scene.y - HIGHER, scene.width, HIGHER};
  canvas.gradient(scene, SKY, SKY, SOIL, SOIL);
  canvas.rect(above, SKY);
  canvas.rect(above.moved({0, HIGHER + scene.height}), SOIL);
}

bool is_lost(const Game& game) { return game.phase == Phase::LOST || bunker::fallen(game); }

// Each spot once, as it is seen through.
void draw_fading(Canvas& canvas, const Picture& scene, const std::optional<Later<Picture>>& beside) {
  const float edge = beside ? OVERLAP : 0, wide = CANVAS.width - 2 * edge;
  const Vec2 dots = scene.size() / CANVAS.size();
  if (beside) draw_beside(canvas, scene, *beside);
  canvas.picture(scene.part({edge * dots.x, 0, wide * dots.x, scene.size().y}), {edge, 0, wide, CANVAS.height});
}

void draw_part(Canvas& canvas, std::span<const Vec2> outline, const Picture& picture, Rect at) {
  std::vector<Vec2> places;
  for (Vec2 point : outline) places.push_back((point - at.place()) / at.size());
  canvas.polygon(outline, places, picture);
}

// The picture's edge on the wall's side glows while little is left of it. Numbers lie over it, and so does all that is read.
ColorArea& danger_edge(Node& field) {
  ColorArea& edge = field.add<ColorArea>(DANGER);
  edge.z = AIR;
  edge.material = Material::of("danger_edge", "", R"(
    float far = uv.x + 0.9 * (uv.y - 0.5) * (uv.y - 0.5), light = clamp(1.0 - far, 0.0, 1.0);
    return vec4(color.rgb, color.a * 0.62 * light * light * light);)");
  edge.visible = false;
  return edge;
}

}  // namespace

Battlefield::Battlefield(Game& game) : game_(game) {
  name = "Battlefield";
  ground_ = &add<Drawing>([this](Canvas& canvas) { draw_backdrop(canvas); });
  further_ = &add<SkyAndGround>(BESIDE, SkyAndGround::BATTLEFIELD);
  plane(GROUND, &Battlefield::draw_gleams, Blend::ADD);
  lying_ = &plane(GROUND, &Battlefield::draw_ground);
  nest_ = &add<Drawing>([this](Canvas& canvas) { draw_nest(canvas); });
  golden_ = &add<Drawing>(draw_golden);
  rays_ = &sunlight(*golden_, CANVAS.grown(HIGHER), HEAD + Vec2(HIGHER, HIGHER), SUN, {.count = 15, .reach = 1000, .width = 0.55f, .in_motion = true});
  lit_.push_back(&plane(FAR, &Battlefield::draw_far_figures));
  hero_ = &add<HeroOnWall>(game);
  lit_.push_back(&plane(NEAR, &Battlefield::draw_near_figures));
  plane(SIGNS, &Battlefield::draw_signs);
  in_the_air_ = &plane(AIR, &Battlefield::draw_weather);
  shots_ = &plane(AIR, &Battlefield::draw_shots);
  plane(AIR, &Battlefield::draw_air);
  danger_ = &danger_edge(*this);
  add<SceneEnd>().z = NUMBERS;                           // they are to be read
  numbers_ = &plane(NUMBERS, &Battlefield::draw_numbers);
  plane(NUMBERS, &Battlefield::draw_thrown);
  add<VisualPolish>();
  game_.scene.hero_socket = hero_;
  game_.scene.hero = &hero_->art();
  use_map();
}

void Battlefield::enter() {
  game_.fight.spectacle = &spectacle_;
  if (!edition().developer) return;
  tree().watch_keys(*this, [this](const InputEvent& event) {
    if (event.kind != InputEvent::KEY_DOWN || event.key != Key::L || event.repeated) return false;
    light_on_ = !light_on_;
    return true;
  });
}

void Battlefield::leave() {
  if (game_.fight.spectacle == &spectacle_) game_.fight.spectacle = nullptr;
  if (game_.scene.hero_socket == hero_) game_.scene = {};
  game_.shift = {};
}

Item& Battlefield::plane(int z, void (Battlefield::*draw)(Canvas&), Blend blend) {
  Item& item = add<Drawing>([this, draw](Canvas& canvas) { (this->*draw)(canvas); });
  item.z = z;
  item.blend = blend;
  planes_.push_back(&item);
  return item;
}

// ---- the map ----

void Battlefield::use_map() {
  map_ = game_.map_profile;
  const std::string& file = map_["background_file"].text();
  if (file != backdrop_file_) {
    if (backdrop_) dissolve();
    if (const Picture found = battle_map::picture(file)) {
      backdrop_ = found;
      backdrop_file_ = file;
    } else if (!backdrop_) {
      backdrop_ = battle_map::picture(battle_map::FALLBACK);
    }
    further_->follow(backdrop_);
    light_ = stage_light::of(backdrop_, written::point(map_["hero_socket"]));
    Image own;
    sun_ = StageSun::in(backdrop_.image(own));
    rays_->tint = WHITE.alpha(maths::clamp(PALE_BY_DAY - light_.air.luminance(), 0.0, 1.0));
    for (size_t i = 0; i < harmed_.size(); i++) harmed_[i] = other_view(HARMS[i]);
    harm_ = Harm::WHOLE;
    beside_.reset();
    ground_->redraw();
    nest_->redraw();
  }
  const Value place = mission_layout::hero(game_);
  weather_.choose(backdrop_file_);
  hero_->position = written::point(place["position"]);
  hero_->scale = written::point(place["scale"]);
  hero_->rotation = map_["hero_rotation"].real() * maths::PI / 180;
  hero_->z = int(map_["hero_z_index"].whole(10));
  build_wall();
  mission_layout::arrange(game_);
}

// The scene that was seen until now fades from the one that takes its place, with the piece of its wall that stands before the hero.
void Battlefield::dissolve() {
  if (!motion::on()) return;
  Drawing& before = add<Drawing>([scene = backdrop_, beside = beside_](Canvas& canvas) { draw_fading(canvas, scene, beside); });
  before.z = GROUND;
  before.add<SkyAndGround>(BESIDE, SkyAndGround::BATTLEFIELD).follow(backdrop_);
  fade_with_wall(before, CHANGES);
}

Later<Picture> Battlefield::other_view(const char* name) const {
  const std::string file = backdrop_file_.substr(0, backdrop_file_.rfind('/') + 1) + name;
  return pictures::has(file) ? pictures::request(file) : Later<Picture>();
}

// Only where somebody can see it.
void Battlefield::look_beside() {
  if (beside_ || game_canvas::in_window(tree()).x < 1) return;
  beside_ = other_view("beside.png");
  beside_->then([self = Handle(*this)](const Picture&) { if (self) self->ground_->redraw(); });
}

// The wall before the hero is a part of the same picture, cut out along its outline or through a painted mask.
void Battlefield::build_wall() {
  if (wall_) wall_->remove();
  const Picture backdrop = backdrop_;
  Own<Item> wall;
  bool fit = true;
  if (!map_["boundary_strokes"].empty()) {
    const Value painted = list_of(map_["parapet_outline"], map_["boundary_strokes"]);
    if (painted != painted_) mask_ = wall_mask::upload(wall_mask::paint(map_));
    painted_ = painted;
    wall = make<Drawing>([backdrop, harmed = harm_ == Harm::WHOLE ? Picture() : harmed()](Canvas& canvas) {
      canvas.picture(backdrop, CANVAS);
      if (harmed) canvas.picture(harmed, HARMED);
    });
    wall->material = mask_;
  } else {
    std::vector<Vec2> outline;
    for (const Value& point : map_["parapet_outline"].items()) outline.push_back(written::point(point));
    fit = battle_map::outline_valid(map_["parapet_outline"]);
    if (!fit) {
      wall = make<Item>();
    } else if (harm_ != Harm::WHOLE) {
      if (harm_ == Harm::FALLEN) for (Vec2& point : outline) point.y += point.y > NEST_LOWEST ? HeroOnWall::SINKS : 0;
      wall = make<Drawing>([harmed = harmed(), outline](Canvas& canvas) { draw_part(canvas, outline, harmed, HARMED); });
    } else {
      wall = scene_art::foreground(backdrop, outline, CANVAS.size());
    }
  }
  wall->z = int(map_["parapet_z_index"].whole(20));
  wall->visible = fit && map_["boundary_enabled"].flag();
  wall_ = game_.scene.parapet = wall.get();
  adopt(std::move(wall));
}

void Battlefield::follow_health(double seconds) {
  const bool anew = game_.run.elapsed < std::exchange(fought_, game_.run.elapsed) || game_.phase == Phase::SELECT;
  if (anew) spectacle_.plight = {};
  if (battle::on(game_)) spectacle_.plight.follow(game_.run.hp, game_.stats[Stat::MAX_HP], seconds);
  glow_in_danger(battle::on(game_) ? spectacle_.plight.beat() : 0);
  show_harm();
}

void Battlefield::glow_in_danger(double beat) {
  danger_->visible = beat > 0;
  if (!danger_->visible) return;
  danger_->tint = WHITE.alpha(beat);
  const Vec2 bare = game_canvas::in_window(tree()).place() / game_canvas::unit(tree()), more{std::min(bare.x, BESIDE) + SHAKEN, std::min(bare.y, HIGHER) + SHAKEN};
  const Rect edge{-more.x, -more.y, GLOWS, CANVAS.height + 2 * more.y};
  if (danger_->position != edge.place() || danger_->size != edge.size()) danger_->place(edge);
}

// The bunker as the blows have left it. After the last one it stays so until the next run.
void Battlefield::show_harm() {
  const Harm harm = bunker::fallen(game_) && spectacle_.since_end > BREAKS ? Harm::FALLEN : spectacle_.plight.harm();
  if (harm == harm_) return;
  if (harm != Harm::WHOLE) {
    const Later<Picture>& seen = harmed_[size_t(harm) - 1];
    if (!seen.ready() || !seen.value()) return;
  }
  if (harm != Harm::FALLEN && harm_ != Harm::FALLEN) fade_harm();
  if (harm > harm_ && harm != Harm::FALLEN) marks::crumble(game_);
  if (harm < harm_ && battle::on(game_) && harm_ != Harm::FALLEN) marks::mend(game_);
  harm_ = harm;
  ground_->redraw();
  nest_->redraw();
  build_wall();
}

// What was seen until now fades from what takes its place.
void Battlefield::fade_harm() {
  if (!motion::on()) return;
  const Vec2 dots = backdrop_.size() / CANVAS.size();
  const Picture seen = harm_ == Harm::WHOLE ? backdrop_.part({HARMED.place() * dots, HARMED.size() * dots}) : harmed();
  Drawing& before = add<Drawing>([seen](Canvas& canvas) { canvas.picture(seen, HARMED); });
  before.z = GROUND;
  fade_with_wall(before, CRUMBLES);
}

// Both are the way it was; build_wall() brings the next one.
void Battlefield::fade_with_wall(Item& before, double seconds) {
  before.tint = ground_->tint;
  Item& wall = *std::exchange(wall_, nullptr);
  wall.z++;
  for (Item* gone : {&before, &wall}) tween(*gone).fade(*gone, 0, seconds).call([gone] { gone->remove(); });
}

// A part of the picture, as it is now.
void Battlefield::draw_scenery(Canvas& canvas, std::span<const Vec2> outline) const {
  if (harm_ == Harm::WHOLE) draw_part(canvas, outline, backdrop_, CANVAS);
  else draw_part(canvas, outline, harmed(), HARMED);
}

// ---- each frame ----

void Battlefield::update(double seconds) {
  const bool goes_on_elsewhere = battle::on(game_) && triumph::since(game_) >= 0;  // the victory is seen where it was won
  if (!map_.same_as(game_.map_profile) && !goes_on_elsewhere) use_map();
  look_beside();
  aspect_bars::leave_to(*this, BESIDE, true);
  weather_.advance(seconds);
  see_the_end(seconds);
  follow_health(seconds);
  const float edge = CANVAS.width - game_.hud.room.place.x;
  entrance::watch(game_, spectacle_.entrance, edge);
  figures_.gather(spectacle_, victors_.all(), seconds);
  if (const Enemy* boss = spectacle_.entrance.boss.get()) entrance::place_name(spectacle_.entrance, figures_.health_bar(*boss), edge, game_.hud.room.small);
  shine(seconds);
  jolt(seconds);
  hum();
  for (Item* plane : planes_) plane->redraw();
}

// Nothing fights any more, but the last ones still fall.
void Battlefield::see_the_end(double seconds) {
  double& over = spectacle_.since_end;
  if (is_over(game_.phase) && over == 0) spectacle_.end_skills();
  over = is_over(game_.phase) ? over + seconds : 0;
  const double won = spectacle_.since_won = triumph::since(game_);
  if (won >= CLEARED) spectacle_.numbers.clear();
  shots_->tint = WHITE.alpha(std::max(0.0, 1 - over / FLOWN));
  numbers_->tint = WHITE.alpha(won >= 0 ? std::max(0.0, 1 - won / CLEARED) : maths::clamp(2 * (1 - over / READ), 0.0, 1.0));
  victors_.advance(game_, over > 0 && is_lost(game_), seconds);
  if (!battle::on(game_)) spectacle_.advance(seconds);
  else if (!goes_on()) spectacle_.fade(seconds);     // no blast stands still beneath a page
}

void Battlefield::shine(double seconds) {
  dimmed_ = maths::toward(dimmed_, spectacle_.dim > 0, seconds / (spectacle_.dim > 0 ? FALLS : LIFTS));
  const bool dusk = spectacle_.entrance.on() && spectacle_.since_end == 0;  // for a moment the world holds its breath
  dusk_ = maths::toward(dusk_, dusk, seconds / (dusk ? DUSK_FALLS : LIFTS));
  const Color dark = WHITE.mix(DUSKY, dusk_) * WHITE.mix(DIM, dimmed_);
  const double golden = triumph::light(spectacle_.since_won);
  const Color lost = WHITE.mix(LOST, is_lost(game_) ? std::min(1.0, spectacle_.since_end / DUSKS) : 0);
  const Color gold = WHITE.mix(triumph::gilded(light_.air), golden), on_figures = WHITE.mix(gold, 0.4);
  further_->tint = ground_->tint = nest_->tint = wall_->tint = dark.mix(WHITE, golden) * lost * gold;
  lying_->tint = WHITE.mix(DUSKY, dusk_);
  golden_->visible = golden > 0;
  golden_->tint = WHITE.alpha(golden);
  in_the_air_->tint = WHITE.alpha(1 - golden);         // no rain falls on it
  const StageLight light = light_on_ ? light_ : StageLight();
  figures_.stand_in(light, dusk_);
  for (Item* plane : lit_) plane->tint = light.tint(stage_light::ON_MONSTERS) * lost * on_figures;
  hero_->tint = light.tint(stage_light::ON_HERO) * figures_.lit(hero_->position) * WHITE.mix(lost, 0.5) * on_figures * WHITE.mix(DUSKY, 0.6 * dusk_);
}

// The whole picture jolts, with all that stands on it, but only while there is a fight, or its end, to be seen.
void Battlefield::jolt(double seconds) {
  const bool seen = !game_.modal && (battle::on(game_) || spectacle_.since_end > 0);
  if (!seen || game_.base_menu || !game_.settings->screen_shake) spectacle_.shake.left = 0;
  game_.shift = spectacle_.shake.advance(seconds);
}

bool Battlefield::goes_on() const { return battle::on(game_) && !game_.base_menu && !(game_.modal && game_.modal_pauses_combat); }

void Battlefield::hum() {
  if (!goes_on() || !game_.sfx) return;
  for (const Deployed& one : game_.fight.deployed) if (one.kind->hums && one.wait <= 0) game_.sfx->hold(one.kind->hums);
}

// ---- planes ----

void Battlefield::draw_backdrop(Canvas& canvas) {
  canvas.picture(backdrop_, CANVAS.grown(SHAKEN));     // no bare edge while it shakes
  if (beside_) for (float more : {SHAKEN, 0.0f}) draw_beside(canvas, backdrop_, *beside_, more);
  canvas.picture(backdrop_, CANVAS);
  if (harm_ != Harm::WHOLE) canvas.picture(harmed(), HARMED);
}

// Once more, over what lies on the ground: light and shadows there end at its stones.
void Battlefield::draw_nest(Canvas& canvas) {
  constexpr int CORNERS = 32;
  std::array<Vec2, CORNERS> points;
  for (int i = 0; i < CORNERS; i++) {
    const Vec2 round = Vec2::at_angle(maths::TURN * (i + 0.5) / CORNERS);
    points[size_t(i)] = NEST + round * NEST_RADIUS - Vec2(0, round.y < 0 ? NEST_HEIGHT : 0);
  }
  draw_scenery(canvas, points);
}

void Battlefield::draw_gleams(Canvas& canvas) {
  sun_.draw(canvas, backdrop_, ground_->tint);
  for (const Gleam& gleam : spectacle_.gleams) {
    const float radius = std::min(gleam.radius, std::max(60.0f, gleam.at.x - NEST_EDGE));  // it would end where the nest's front begins
    const Vec2 at{std::max(gleam.at.x, NEST_EDGE + radius), gleam.at.y};
    soft_dot(canvas, at, Vec2(1, 0.42) * radius, gleam.color.faded(0.7 * gleam.strength()));
  }
}

void Battlefield::draw_ground(Canvas& canvas) {
  weather_.draw_sky(canvas);
  figures_.draw_ground(canvas);
  draw_kinds(canvas, Depth::GROUND);
}

void Battlefield::draw_far_figures(Canvas& canvas) { figures_.draw(canvas, -1e9f, NEST_FOOT); }
void Battlefield::draw_near_figures(Canvas& canvas) { figures_.draw(canvas, NEST_FOOT, 1e9f); }
void Battlefield::draw_signs(Canvas& canvas) { if (victors_.all().empty()) figures_.draw_signs(canvas); }

void Battlefield::draw_weather(Canvas& canvas) { weather_.draw(canvas); }

void Battlefield::draw_thrown(Canvas& canvas) {
  if (spectacle_.since_won >= 0) triumph::draw_thrown(canvas, backdrop_file_, spectacle_.since_won);
}

void Battlefield::draw_shots(Canvas& canvas) {
  for (const Bullet& bullet : game_.fight.bullets) {
    canvas.push(Transform::of(bullet.beside));
    bullet.look->draw(canvas, bullet);
    canvas.pop();
  }
  for (const HostileShot& shot : game_.fight.hostile_shots) hostile_shots::draw(canvas, shot);
  draw_deployed(canvas, Depth::AIR);
}

void Battlefield::draw_air(Canvas& canvas) {
  if (harm_ == Harm::BROKEN) marks::draw_smoke(canvas, game_.run.elapsed);
  draw_sights(canvas, Depth::AIR);
}

void Battlefield::draw_numbers(Canvas& canvas) {
  draw_kinds(canvas, Depth::TOP);
  hit_numbers::draw(canvas, spectacle_);
}

void Battlefield::draw_kinds(Canvas& canvas, Depth depth) {
  draw_deployed(canvas, depth);
  draw_sights(canvas, depth);
}

void Battlefield::draw_deployed(Canvas& canvas, Depth depth) {
  const bool effects = show::skill_effects();
  for (const Deployed& one : game_.fight.deployed)
    if (one.kind->draw && one.kind->depth == depth && one.wait <= 0 && (effects || one.kind->solid)) deployed::draw(canvas, one, spectacle_.since_end);
}

void Battlefield::draw_sights(Canvas& canvas, Depth depth) {
  for (const Sight& sight : spectacle_.sights) if (sight.kind->depth == depth && sight.age >= 0) show::draw(canvas, sight, spectacle_.since_end);
}
