// How the baked figures move, at the size the game shows them: a fight on every stage, a full field, every hero's clips.
// Nobody decides anything here; each figure plays its part by the clock, so that two pictures can be compared.
#include "base/maths.h"
#include "base/package.h"
#include "engine/canvas/canvas.h"
#include "game/hub/game.h"
#include "game/look/enemy_frames.h"
#include "game/look/hero_assets.h"
#include "game/look/scene_art.h"
#include "game/rules/monster_sets.h"
#include "stage/snap.h"

namespace {

// Units of the page per second, before a look's own speed factor: about 50.5 for the others and
// 17.6 for a boss.
constexpr double WALK = 27 * 1.872, BOSS_WALK = 27 * 0.65;  // the first wave's pace
constexpr double FIRE_EVERY = 0.4;

// Takes the first two entries of a list as x and y.
Vec2 pair(const Value& list) { return {list[0].real(), list[1].real()}; }
// A place past the end of the normal looks gives the boss. With three normal looks, places 0 to 2
// are those and 3 is the boss, which is what fight() asks for.
Value first_look(const std::string& cast, size_t place) {
  const Value set = monster_sets::sets()[cast];
  return place < set["normal"].size() ? set["normal"][place] : set["boss"];
}

// One clip of a monster, from its upper left corner; one that does not go round stays on its last frame.
class Figure : public Item {
 public:
  explicit Figure(FrameSetPtr frames) : frames(std::move(frames)) {}
  // Starts from the first frame even if the same clip is already running, and sets a halted figure
  // going again.
  void play(std::string_view clip) { clip_ = clip, age_ = 0, playing = true, redraw(); }
  const std::string& clip() const { return clip_; }
  // The frame follows from the clip's age alone. Monster uses the same index for the shadow, so
  // the two keep step.
  size_t frame() const { return size_t(frames->clip(clip_)->frame(age_)); }

  const FrameSetPtr frames;
  // While this is false the age stands still, and with it the picture.
  bool playing = false;
  Signal<> finished;

 protected:
  void draw(Canvas& canvas) override {
    const Picture& picture = frames->clip(clip_)->frames[frame()];
    canvas.picture(picture, {Vec2(), picture.size()});
  }
  // Looping clips leave before the end is announced, so finished comes only from clips that play
  // once.
  void update(double seconds) override {
    if (!playing) return;
    const FrameClip& clip = *frames->clip(clip_);
    age_ += seconds;
    redraw();
    if (clip.loop || age_ < clip.seconds()) return;
    // Must be cleared before finished is emitted: the listener may call play(), and clearing it
    // afterwards would freeze the clip just started.
    playing = false;
    finished.emit();
  }

 private:
  std::string clip_;
  double age_ = 0;
};

// Stands on its own origin. Walks to its line, strikes there, flinches between two strikes, and falls when its time has come.
class Monster : public Item {
 public:
  // The line to stop at is an x on the page. falls_at counts seconds from the monster's first
  // update, and 0 means it does not fall.
  Monster(const Value& look, bool boss, Vec2 at, double stop_x, double falls_at)
      : boss_(boss), stop_x_(stop_x), falls_at_(falls_at), pace_((boss ? BOSS_WALK : WALK) * look["speed"].real(1)) {
    const std::string sheet = look["sheet"].text();
    const Value entry = enemy_frames::info(sheet);
    const Vec2 canvas = pair(entry["canvas"]), body = pair(entry["body"]);
    // Scales the sheet so that the body, not the whole canvas, gets the height of the look. A body
    // of 280 pixels and a height of 140 give 0.5.
    const double size = look["height"].real() / body.y;
    position = at;
    figure_ = &add<Figure>(enemy_frames::frames(sheet));
    figure_->scale = {size, size};
    // Centres the canvas on the origin and puts its lower edge foot * size below it, so that the
    // feet and not the edge touch the ground.
    figure_->position = Vec2(-canvas.x / 2, entry["foot"].real() - canvas.y) * size;
    const Value under = entry["shadow"];
    // The shadow's canvas has a pixel size of its own: grain converts it to pixels of the sheet,
    // and size converts those to the page.
    const Vec2 ground = pair(under["canvas"]) * under["grain"].real() * size;
    shadow_ = {-ground.x / 2, float(under["foot"].real() * under["grain"].real() * size) - ground.y, ground.x, ground.y};
    figure_->play("walk");
    // Attack, cast and hit lead back to resting. A fallen monster is left on the last frame of its
    // death.
    figure_->finished.connect(*this, [this] { if (!fallen_) rest(); });
  }

 protected:
  void draw(Canvas& canvas) override {
    // The shadow is a clip of its own, named after the current one. It is looked up by the
    // figure's frame, so it needs a picture for each frame of that clip; without such a clip no
    // shadow is drawn.
    if (const FrameClip* shadow = figure_->frames->clip(figure_->clip() + " shadow")) canvas.picture(shadow->frames[figure_->frame()], shadow_);
  }

  void update(double seconds) override {
    const double before = age_;
    age_ += seconds;
    redraw();
    // True in the one step that crosses the moment, whatever the length of the step, so the fall
    // starts once.
    auto passes = [&](double moment) { return before < moment && age_ >= moment; };
    if (fallen_) {
      // Stays opaque until the death clip has run out, then fades within 0.3 seconds: 0.15 seconds
      // after gone_at_ the alpha is 0.5.
      own_tint = tint = WHITE.alpha(maths::clamp(1 - (age_ - gone_at_) / 0.3, 0.0, 1.0));
      return;
    }
    // Tested before walking and striking, so that a monster falls at its time wherever it is and
    // whatever it is doing.
    if (falls_at_ > 0 && passes(falls_at_)) {
      fallen_ = true;
      gone_at_ = age_ + enemy_frames::length(figure_->frames, "death");
      return figure_->play("death");
    }
    // The strike clock does not run on the way. It starts at zero, so the first strike needs no
    // wait once the walk is over.
    if (position.x > stop_x_) {
      // The lower bound keeps a long step from carrying the monster past its line.
      position.x = float(std::max(stop_x_, position.x - pace_ * seconds));
      return;
    }
    strike_in_ -= seconds;
    if (strike_in_ <= 0) {
      // Adding instead of assigning keeps what the step overshot: from -0.02 the next strike is
      // due in 1.48 seconds, so the rhythm does not drift with the step length.
      strike_in_ += boss_ ? 1.25 : 1.5;
      // Shorter than both strike intervals, so the flinch falls between two strikes.
      flinch_in_ = 0.85;
      strikes_++;
      // Strikes 3, 6, 9 and so on use the cast clip if the sheet has one; the rest are plain
      // attacks.
      figure_->play(strikes_ % 3 == 0 && figure_->frames->clip("cast") ? "cast" : "attack");
    }
    // Counts down inside the condition. Once it is at or below zero the first test fails, so there
    // is one flinch to a strike.
    if (flinch_in_ > 0 && (flinch_in_ -= seconds) <= 0) figure_->play("hit");
  }

 private:
  void rest() {
    figure_->play(figure_->frames->clip("idle") ? "idle" : "walk");
    // Without an idle clip the monster stands on the first frame of its walk. This has to follow
    // play(), which sets playing.
    if (figure_->clip() == "walk") figure_->playing = false;
  }

  Figure* figure_;
  bool boss_, fallen_ = false;
  double stop_x_, falls_at_, pace_, age_ = 0, gone_at_ = 0, strike_in_ = 0, flinch_in_ = 0;
  Rect shadow_;
  int strikes_ = 0;
};

// A hero on the wall, with the seat of the picture on its origin.
class Hero : public Item {
 public:
  // The id is both the key of the hero's visuals and the name of the folder with the clips.
  explicit Hero(const std::string& id) : visual_(package::document("data/scene_art.json")["hero_visuals"][id]) {
    assets_.read("assets/heroes/" + id + "/manifest.json");
    still_ = scene_art::cutout(visual_["field_file"].text(), scene_art::ROOT, visual_["field_bounds"]);
    // The width comes from the data and the height follows in proportion: a cutout of 400 by 600
    // at a width of 100 becomes 100 by 150.
    size_ = still_.size() * (visual_["field_width"].real() / still_.size().x);
  }

  // Both anchors are fractions of the picture, so their difference times the size is the way from
  // the seat, which is the origin, to the muzzle.
  Vec2 muzzle() const { return size_ * (pair(visual_["field_muzzle_anchor"]) - pair(visual_["field_seat_anchor"])); }
  const Value& clips() const { return assets_.manifest["field"]["clips"]; }

  // Looping clips, blink and cast are picked by elapsed seconds; the others by progress from 0 to
  // 1. Callers may pass 0 for the one that their clip does not use.
  void show(const std::string& clip, double progress, double elapsed) {
    const bool timed = assets_.clip("field", clip)["loop"].flag() || clip == "blink" || clip == "cast";
    Picture next = timed ? assets_.frame("field", clip, elapsed, still_) : assets_.posed_frame("field", clip, progress, still_);
    if (clip == "reload") {
      // Reloading comes as two pictures and a weight. The nearer one is shown whole instead of
      // mixing them.
      const auto blend = assets_.reload_sample(progress, still_);
      next = blend.weight > 0.5 ? blend.second : blend.first;
    }
    // Many steps give the same picture again, and those need no redraw.
    if (next == shown_) return;
    shown_ = next;
    redraw();
  }

 protected:
  // The still stands in until show() has chosen a picture.
  void draw(Canvas& canvas) override { canvas.picture(shown_ ? shown_ : still_, {-size_ * pair(visual_["field_seat_anchor"]), size_}); }

 private:
  Value visual_;
  HeroAssets assets_;
  Picture still_, shown_;
  Vec2 size_;
};

// Waits, fires a few times, reloads; its shots leave where the game lets them leave.
class Gunner : public Hero {
 public:
  explicit Gunner(const std::string& id) : Hero(id), ball_(pictures::load("assets/vfx/bullet.png")) {}

 protected:
  void update(double seconds) override {
    // One round takes 3.2 seconds, and its firing part has room for four shots 0.4 seconds apart.
    constexpr double WAIT = 0.4, FIRE = 1.6, RELOAD = 1.2;
    age_ += seconds;
    // At an age of 4.5 the round is at 1.3, which is 0.9 into the firing, so the latest shot left
    // 0.1 seconds ago. During the wait shot is negative and goes unused.
    const double at = std::fmod(age_, WAIT + FIRE + RELOAD), shot = std::fmod(at - WAIT, FIRE_EVERY), pose = clips()["fire"]["duration"].real();
    // Seconds the ball has been in the air, or -1 when there is none.
    flying_ = at >= WAIT && at < WAIT + FIRE ? shot : -1;
    if (at >= WAIT + FIRE) show("reload", (at - WAIT - FIRE) / RELOAD, 0);
    else if (flying_ >= 0 && shot < pose) show("fire", shot / pose, 0);
    else show("idle", 0, age_);
    // show() redraws only when the hero's picture changes, but the ball moves in between.
    redraw();
  }
  void draw(Canvas& canvas) override {
    Hero::draw(canvas);
    // The ball flies level at 900 a second and is gone when the next leaves, so it gets less than
    // 360 far. The 8 centres its 16 by 16 picture on the path.
    if (flying_ >= 0) canvas.picture(ball_, {muzzle() + Vec2(flying_ * 900 - 8, -8), {16, 16}}, Color(1, 0.9, 0.5));
  }

 private:
  Picture ball_;
  double age_ = 0, flying_ = -1;
};

// The part of the ground's picture that hides the hero.
Own<Item> parapet(const Value& map, const Picture& ground) {
  // The caller owns the item returned and has to hand it to a parent.
  std::vector<Vec2> outline;
  for (const Value& point : map["parapet_outline"].items()) outline.push_back(pair(point));
  return scene_art::foreground(ground, outline, pair(map["canvas_size"]));
}

// Sets up a page in the constructor and then takes monsters one by one. The items belong to the
// page, so a Field may go out of scope once everything is placed.
struct Field {
  Item& page;
  Value map;
  Item* monsters;

  Field(Item& page_, const std::string& id, const std::string& hero) : page(page_), map(package::document("data/published_maps/" + id + ".json")["profile"]) {
    const Picture ground = pictures::load(map["background_file"].text());
    // The picture is captured by value because the drawing outlives this constructor.
    page.add<Drawing>([ground](Canvas& canvas) { canvas.picture(ground, {0, 0, 1280, 720}); });
    auto& gunner = page.add<Gunner>(hero);
    gunner.position = pair(map["hero_socket"]);
    gunner.z = int(map["hero_z_index"].whole());
    Own<Item> wall = parapet(map, ground);
    wall->z = int(map["parapet_z_index"].whole());
    page.adopt(std::move(wall));
    // Monsters get a parent of their own, so that they are sorted among themselves and not with
    // the gunner and the wall.
    monsters = &page.add<Item>();
    monsters->sort_children = true;
  }

  // Finds where the monster must stop at its height. The stop line is a chain of points relative
  // to the hero's socket, which must run downwards, with y growing.
  void monster(const Value& look, bool boss, Vec2 at, double falls_at = 0) {
    const Value line = package::document("data/combat.json")["melee_stop_line"];
    const Vec2 socket = pair(map["hero_socket"]);
    double x = line["points"][0][0].real(), y = at.y - socket.y;
    // The last segment that begins above y decides. Between (100, -50) and (80, 50), a y of 0
    // gives 90. Above the first point its x holds, and below the last one the cap at 1 keeps the
    // end's x.
    for (size_t i = 1; i < line["points"].size(); i++) {
      const Vec2 from = pair(line["points"][i - 1]), to = pair(line["points"][i]);
      if (y > from.y) x = maths::mix(double(from.x), double(to.x), std::min(1.0, (y - from.y) / (to.y - from.y)));
    }
    // Whoever is placed at or left of the resulting x does not walk and starts striking at once.
    monsters->add<Monster>(look, boss, at, socket.x + x + (boss ? line["boss_offset"].real() : 0), falls_at);
  }
};

void fight(Item& page, const std::string& map, const std::string& cast, const std::string& hero) {
  Field field(page, map, hero);
  Value zombie = package::document("data/scene_art.json")["zombies"][0];
  // Monster derives its scale from this height.
  zombie.set("height", 140);
  field.monster(first_look(cast, 0), false, {440, 330});        // at the wall
  field.monster(first_look(cast, 1), false, {450, 470});
  field.monster(first_look(cast, 2), false, {560, 390}, 0.9);   // falls on its way
  field.monster(first_look(cast, 0), false, {640, 520}, 1.6);
  field.monster(first_look(cast, 1), false, {740, 320});
  field.monster(first_look(cast, 2), false, {800, 545});
  field.monster(first_look(cast, 0), false, {1120, 310});
  field.monster(first_look(cast, 1), false, {1180, 520});
  field.monster(zombie, false, {690, 430});
  // The flag, not the look, brings the slower pace, the quicker strikes and the boss's offset from
  // the line.
  field.monster(first_look(cast, 3), true, {940, 440});
}

}  // namespace

// The ids are the map's file name, the key of the monster set and the key of the hero's visuals.
SNAP_PAGE("fight_desert") { fight(page, "desert_bunker", "stage_01", "jane"); }
SNAP_PAGE("fight_city") { fight(page, "city_rooftops", "stage_02", "kenny"); }
SNAP_PAGE("fight_school") { fight(page, "haunted_school", "stage_03", "charlotte"); }
SNAP_PAGE("fight_harbour") { fight(page, "storm_harbor", "stage_04", "lucas"); }
SNAP_PAGE("fight_hospital") { fight(page, "night_hospital", "stage_05", "saki"); }

// Where everyone stands who has come as far as they can, from the wall's upper end to its lower one.
SNAP_PAGE("fight_wall") {
  Field field(page, "storm_harbor", "marry");
  const char* casts[] = {"stage_04", "stage_01", "stage_02", "stage_05"};
  // The heights run from 300 to 548 in steps of 31, with the four casts taking turns.
  for (int i = 0; i < 9; i++) field.monster(first_look(casts[i % 4], 0), false, {440, 300 + 31 * i});
}

// As many as the field can hold.
SNAP_PAGE("fight_crowd") {
  Field field(page, "desert_bunker", "max");
  // Places come from a hash of the index, so the crowd is the same in each run. One in five falls,
  // at 0.1 * i seconds: number 5 after 0.5, number 115 after 11.5. Number 0 gets 0 and so stays
  // up.
  for (int i = 0; i < 120; i++)
    field.monster(first_look("stage_01", size_t(i % 3)), false, {460 + 790 * maths::sine_hash(i + 1), 300 + 248 * maths::sine_hash(i + 500)}, i % 5 ? 0 : 0.1 * i);
}

// Each hero plays all of their clips, one after another.
SNAP_PAGE("heroes_clips") {
  class Player : public Hero {
   public:
    using Hero::Hero;

   protected:
    void draw(Canvas& canvas) override {
      Hero::draw(canvas);
      canvas.disc(muzzle(), 2.5, WHITE);  // where shots leave
    }
    // Finds the clip of the moment by taking the lengths off the age, in the order of the
    // manifest, and starts over after the last. At least one clip that is not skipped must have a
    // length above zero, or the loop would not end.
    void update(double seconds) override {
      age_ += seconds;
      double at = age_;
      for (;;) {
        for (const auto& [name, clip] : clips().entries()) {
          // Clips with an overlay centre are passed over and take no time.
          if (clip.has("overlay_center")) continue;
          // Without a duration the length is frames over rate: 12 frames at 24 a second last 0.5
          // seconds.
          const double length = clip["duration"].real(double(clip["frames"].size()) / clip["fps"].real());
          // Hands over both progress and seconds, since show() decides by the clip which of them
          // counts.
          if (at < length) return show(name, at / length, at);
          at -= length;
        }
      }
    }

   private:
    double age_ = 0;
  };
  // Each stands in a nest of their own, cut from the same ground.
  const Vec2 tile{256, 240}, corner{170, 214};
  const Value map = package::document("data/published_maps/desert_bunker.json")["profile"];
  const Picture ground = pictures::load(map["background_file"].text());
  // Pixels of the ground's picture to one unit of the page: 2 for a picture 2560 wide.
  const float sharp = ground.size().x / 1280;
  const Value heroes = package::document("data/scene_art.json")["hero_visuals"];
  // Five columns and three rows hold 15 heroes. For more, the grid grows to 6 by 3, then 7 by 4,
  // and the scale of 5 / across keeps it within 1280 by 720.
  int across = 5, place = 0;
  while (across * (across * 3 / 5) < int(heroes.size())) across++;
  Item& all = page.add<Item>();
  all.scale = Vec2(1, 1) * 5 / across;
  for (const auto& [id, visual] : heroes.entries()) {
    Item& nest = all.add<Item>();
    // Taking the corner off lets everything in a nest keep its coordinates of the full page, so
    // the socket and the parapet fit as they are.
    nest.position = tile * Vec2(place % across, place / across) - corner;
    place++;
    // The part is cut in pixels of the picture but drawn in page units, hence sharp on one side
    // only.
    nest.add<Drawing>([=](Canvas& canvas) { canvas.picture(ground.part({corner * sharp, tile * sharp}), {corner, tile}); });
    nest.add<Player>(id).position = pair(map["hero_socket"]);
    // The wall is built anew for each nest because adopting it gives it away. No z is set here,
    // unlike in Field: ground, hero and wall are added from back to front.
    nest.adopt(parapet(map, ground));
  }
}
